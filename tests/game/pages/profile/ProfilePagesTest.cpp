// The player's own pages: settings, profile and the change of name.

#include "core/ApplicationUtil.h"
#include "core/SettingManager.h"
#include "game/platform/ScriptedServices.h"
#include "game/player/account/AccountFixture.h"
#include "game/ui/InterfaceFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/legal/PanelReader.h"
#include "pages/profile/PanelPopupProfileChange.h"
#include "pages/profile/UIProfileCareer.h"
#include "pages/settings/PanelPopupLoginLink.h"
#include "pages/settings/PanelPopupSetting.h"
#include "pages/settings/PanelPopupSettingGDPR.h"
#include "player/reminders/PushManager.h"
#include "title/QORNetworkManager.h"
#include "ui/panels/SystemNotices.h"

using namespace archery;

namespace {

// The player is logged in as number 77, an id that later shows up in the mail to the support and
// in the change of player. The imported terms supply the texts that the tests compare.
class ProfilePages : public InterfaceTest {
protected:
    ProfilePages() {
        startFresh();
        Localization::Instance().import("chests", *readFile(fs::path(SOURCE_DIR) / "content/terms/chests.csv"));
        Localization::Instance().import("lobby", *readFile(fs::path(SOURCE_DIR) / "content/terms/lobby.csv"));
        account().Save(77, "key");
        QORNetworkManager::Instance();
    }
    // The store outlives a test, so it is replaced here. Otherwise a switch turned off in one test
    // would still be off in the next.
    ~ProfilePages() override { settings() = SettingsStore(); }

    static AccountManager& account() { return AccountManager::Instance(); }
    static bool isOn(const Ref<SceneObject>& object) { return object->activeInHierarchy(); }
    template <class Panel>
    static Panel* panel() {
        return PrefabManager::panel<Panel>();
    }
    static void configure(std::initializer_list<CRefCommonConfig> rows) {
        CReferenceManager::Instance().RegistRefCommonConfig(rows);
    }
};

// Opens the settings before each test and gives the page half a second to arrive.
class Settings : public ProfilePages {
protected:
    Settings() {
        PanelPopupSetting::PlayPopupSetting();
        run(0.5);
    }
    PanelPopupSetting* page = panel<PanelPopupSetting>();
};

// The first change is free, the second costs 100 and each further one 50 more. Names may have 3 to
// 8 characters. The tests rely on these numbers.
class NameChange : public ProfilePages {
protected:
    NameChange() {
        configure({{.Name = "PlayerName_Change_CostStart", .Value = "100"},
                   {.Name = "PlayerName_Change_CostIncrement", .Value = "50"},
                   {.Name = "PlayerName_WordLimitMin", .Value = "3"},
                   {.Name = "PlayerName_WordLimitMax", .Value = "8"}});
    }
    // The number of changes and the gems are set before the page opens, because they decide which
    // step it shows and at what price.
    void open(int32_t changes, int64_t cash) {
        account().SetNickNameInfo({.NickName = "Robin", .ChangedCnt = changes});
        account().SetMoneyInfo({.Cash = cash});
        PanelPopupProfileChange::PlayPopupNickNameChange();
        run(0.5);
    }
    PanelPopupProfileChange* page = panel<PanelPopupProfileChange>();
};

}  // namespace

TEST_F(Settings, EverySwitchIsRememberedAndSaysWhatItDid) {
    using enum CommonDefine::SoundOptionType;
    SettingManager& options = *SettingManager::Instance();
    const struct {
        const char* key;  // stored on players' devices, so it must not change
        Ref<SceneObject> button, on, off;
        std::function<bool()> isEnabled;
        const char* said;
    } switches[] = {
        {"PlayerPrefsEffectSountOption", page->m_btnEffectSound, page->m_objEffectSoundOn, page->m_objEffectSoundOff,
         [&] { return options.IsAudioPlayable(SoundEffect); }, "Sound effects are off."},
        {"PlayerPrefsBGMOption", page->m_btnBGM, page->m_objBGMOn, page->m_objBGMOff,
         [&] { return options.IsAudioPlayable(SoundBGM); }, "Music is off."},
        {"PlayerPrefsBloodEffect", page->m_btnBlood, page->m_objBloodOn, page->m_objBloodOff,
         [&] { return options.IsBloodEffect(); }, "Blood is hidden."},
    };
    // An option added to the enumeration without a row in the table makes this fail.
    EXPECT_EQ(std::size(switches), enumMembersOf<PlayerOption>().size()) << "an option is not tested";
    for (const auto& [key, button, on, off, isEnabled, said] : switches) {
        SCOPED_TRACE(key);
        EXPECT_TRUE(isEnabled() && isOn(on) && !isOn(off));
        tap(button.get());
        EXPECT_TRUE(!isOn(on) && isOn(off));
        EXPECT_EQ(panel<PanelPopupAlarm>()->labelMsg->text, said);
        // The default is 1, so a switch that was not stored at all would fail here, too.
        EXPECT_EQ(settings().getInt(key, 1), 0);
        options.Clear();  // as the next start does
        EXPECT_FALSE(isEnabled());
        run(5);  // until the message has gone
    }
}

// The list is part of the settings page. The first press of the back button closes just the list,
// the second one the page.
TEST_F(Settings, TheListOfLanguagesLeadsBackToTheSettings) {
    tap(page->m_btnLanguage.get());
    EXPECT_TRUE(page->m_PopupChangeLanguage->activeInHierarchy());
    EXPECT_FALSE(isOn(page->m_objNormalSetting));
    pressBack();
    EXPECT_FALSE(page->m_PopupChangeLanguage->activeInHierarchy());
    EXPECT_TRUE(isOn(page->m_objNormalSetting));
    pressBack();
    EXPECT_FALSE(page->activeSelf());
}

TEST_F(Settings, RemindersChangeWhenTheServerHasAgreed) {
    using enum EPushConfigLevel;
    // In Korea a tap goes from on to quiet nights, then to off, then to on again. Elsewhere the
    // step for the nights is left out, also when the country is not a real one. A level that was
    // not yet set turns on.
    const struct {
        EPushConfigLevel shown;
        const char* country;
        EPushConfigLevel next;
    } taps[] = {{PushOn, "KR", NightPushOff}, {NightPushOff, "KR", PushOff}, {PushOff, "KR", PushOn},
                {PushOn, "US", PushOff},      {PushOn, "--", PushOff},       {None, "", PushOn}};
    for (const auto& [shown, country, next] : taps)
        EXPECT_EQ(PanelPopupSetting::NextPushLevel(shown, country), next) << enumName(shown) << " in " << country;

    const auto answer = [](const CChangePushConfigAck& ack) {
        CNetworkManager::Instance().ChangePushConfigAckEvent(std::make_shared<CChangePushConfigAck>(ack));
    };
    // The page changes on the answer and not on the tap. With quiet nights, the reminders by day
    // still show as on.
    answer({EErrorCode::SUCCESS, NightPushOff});
    EXPECT_TRUE(isOn(page->m_objPushDayTimeOn));
    // The refused answer names another level, which neither the page nor the manager may take
    // over.
    answer({EErrorCode::INVALID, PushOff});
    EXPECT_TRUE(isOn(page->m_objPushDayTimeOn)) << "refused";
    EXPECT_EQ(PushManager::Instance()->CurrentPushConfigLevel(), NightPushOff);
    EXPECT_TRUE(panel<PanelPopupCommon>()->activeSelf());
}

// A browser may not trust the game server's certificate.
TEST_F(Settings, LegalPagesAreReadInsideTheGame) {
    bool hasLeft = false;
    // The replacement refers to a local variable, so the former opener must be put back before the
    // test ends.
    const auto former = ApplicationUtil::SetOpener([&](const std::string&) { return hasLeft = true; });
    // Taps a button and returns the title of the reader, or an empty text if it did not open. The
    // reader is closed again so that the next call starts from the page below.
    const auto titleOf = [&](const Ref<SceneObject>& button) {
        tap(button.get());
        run(0.5);
        auto* reader = panel<PanelReader>();
        const std::string title = reader->activeSelf() ? reader->m_labelTitle->text : "";
        reader->OutNow();
        run(0.1);
        return title;
    };
    EXPECT_EQ(titleOf(page->m_btnTerms), "Terms of use");
    EXPECT_EQ(titleOf(page->m_btnPolicy), "Privacy policy");
    // In countries with stricter privacy laws the texts have a page of their own, which opens above all other pages.
    page->OutNow();
    // With "all" the stricter rules apply whatever the player's country is. The page is closed at
    // this point and takes the value up when it opens again.
    configure({{.Name = "GDPRCountryCodes", .Value = "all"}});
    PanelPopupLoginLink::Show({});
    PanelPopupSetting::PlayPopupSetting();
    run(0.5);
    tap(page->m_btnGDPR.get());
    run(0.5);
    auto* privacy = panel<PanelPopupSettingGDPR>();
    EXPECT_EQ(titleOf(privacy->m_btnPP), "Privacy policy");
    EXPECT_EQ(titleOf(privacy->m_btnPN), "Privacy notice");
    EXPECT_FALSE(hasLeft);
    ApplicationUtil::SetOpener(former);
    // One press closes the privacy page and leaves the settings below it open.
    pressBack();
    EXPECT_TRUE(page->activeSelf());
}

TEST_F(Settings, AMailToTheSupportSaysWhoWrites) {
    std::string opened;
    const auto former = ApplicationUtil::SetOpener([&](const std::string& url) {
        opened = url;
        return true;
    });
    account().SetNickNameInfo({.NickName = "Robin Höd"});
    tap(page->m_btnSupport.get());
    // No address is configured yet, so the tap must open nothing.
    EXPECT_EQ(opened, "") << "there is no support";
    configure({{.Name = "Support_Email_Address", .Value = "mailto:help@example.com ?subject={0}, {2}, {6}"}});
    tap(page->m_btnSupport.get());
    // The placeholders become the platform, the player's number and the name, and the stray space
    // before the question mark goes. The name is escaped twice: the space becomes a plus and then
    // %2B, and the ö becomes %C3%B6 and then %25C3%25B6.
    EXPECT_EQ(opened, "mailto:help@example.com?subject=AOS,77,Robin%2BH%25C3%25B6d");
    ApplicationUtil::SetOpener(former);
}

TEST_F(NameChange, CostsNothingAtFirstAndThenMoreEachTime) {
    const struct {
        int32_t changes;
        // After five changes the price is 100 plus four times 50, which makes 300.
        const char* cost;
    } cases[] = {{0, "0"}, {1, "100"}, {2, "150"}, {5, "300"}};
    for (const auto& [changes, cost] : cases) {
        // The player has 299 gems, one too few for the last case. That page stays open for the tap
        // below.
        open(changes, 299);
        EXPECT_EQ(isOn(page->m_FreeStep), changes == 0);
        EXPECT_EQ(isOn(page->m_PayStep), changes != 0);
        EXPECT_EQ(page->m_labelChangeCost->text, cost);
        if (changes == 5) break;
        page->OutNow();
    }
    tap(page->m_btnChangCost.get());
    EXPECT_FALSE(isOn(page->m_CommonStep)) << "one gem is missing";
    run(0.5);
    // Confirming the notice closes the page for the name as well.
    tap(panel<PanelPopupCommon>()->m_CenterOkBtn.get());
    EXPECT_FALSE(page->activeSelf());
}

TEST_F(NameChange, TheNameMustBeEnteredTwiceBeforeItIsRequested) {
    // After one change the price is 100, exactly what the player has.
    open(1, 100);
    tap(page->m_btnChangCost.get());
    EXPECT_EQ(page->m_labelWarning->text, "This change costs 100 gems.");
    EXPECT_TRUE(page->m_Input->isSelected()) << "the field is selected without a tap";
    // Double spaces shrink to one, a leading space empties the field and a ninth letter is cut
    // off. A bow counts as more than one character: two of them reach the minimum of 3, while five
    // exceed 8. They are refused but not cut.
    const struct {
        const char *typed, *kept;
        bool isAccepted;
    } cases[] = {{"ab", "ab", false},
                 {"abc", "abc", true},
                 {"a  b", "a b", true},
                 {" abc", "", false},
                 {"123456789", "12345678", true},
                 {"\U0001F3F9\U0001F3F9", "\U0001F3F9\U0001F3F9", true},
                 {"\U0001F3F9\U0001F3F9\U0001F3F9\U0001F3F9\U0001F3F9",
                  "\U0001F3F9\U0001F3F9\U0001F3F9\U0001F3F9\U0001F3F9", false}};
    for (const auto& [typed, kept, isAccepted] : cases) {
        page->m_Input->setValue(typed);
        EXPECT_EQ(page->m_Input->value(), kept);
        EXPECT_EQ(isOn(page->m_btnContinue), isAccepted) << typed;
        EXPECT_NE(isOn(page->m_objNoContinue), isAccepted) << typed;
    }
    // Seven characters pass the check of the length, so the button is on. The name is turned down
    // when it is tapped.
    page->m_Input->setValue("B1tch x");
    run(0.5);
    tap(page->m_btnContinue.get());
    EXPECT_EQ(page->m_labelWarning->text, "This name cannot be used. Try another.");

    page->m_Input->setValue("Marian");
    tap(page->m_btnContinue.get());
    // The same field now takes the repetition, which must match the first entry in upper and lower
    // case as well.
    page->m_Input->setValue("marian");
    EXPECT_FALSE(isOn(page->m_btnConfirm));
    page->m_Input->setValue("Marian");
    run(0.5);
    tap(page->m_btnConfirm.get());
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence()) << "until the server answers";

    const auto answer = [](EErrorCode code) {
        CNetworkManager::Instance().ChangeNickNameAckEvent(
            std::make_shared<CChangeNickNameAck>(CChangeNickNameAck{code, "Marian"}));
    };
    // A refusal lifts the block and keeps the page at this step, so the name need not be entered
    // again.
    answer(EErrorCode::INVALID);
    run(0.5);
    EXPECT_TRUE(isOn(page->m_btnConfirm)) << "it can be tried again";
    answer(EErrorCode::SUCCESS);
    // The page is still there for a moment after the success, so this tap can reach the button.
    tap(page->m_btnConfirm.get());
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence()) << "an extra tap sends no request";
    run(0.5);
    EXPECT_FALSE(page->activeSelf());
}

TEST_F(ProfilePages, TheShareOfWonDuelsCountsAllThatWerePlayed) {
    // The component is built without its page and gets just the label under test, so SetUIData
    // must cope with the others being unset.
    auto* career = SceneObject::create("career")->addComponent<UIProfileCareer>();
    career->m_labelDuelWinRate = SceneObject::create("rate")->addComponent<UILabel>();
    career->SetUIData();
    EXPECT_EQ(career->m_labelDuelWinRate->text, "0%") << "without a record";
    const struct {
        // Draws count as played: 2 wins and 1 draw give 2 of 3, or 66.7%. With 2 wins and 6 losses
        // it is 2 of 8, shown as 25% without a decimal. No duels at all give 0% instead of a
        // division by zero.
        int won, drawn, lost;
        const char* share;
    } cases[] = {{0, 0, 0, "0%"}, {3, 0, 0, "100%"}, {2, 1, 0, "66.7%"}, {2, 0, 6, "25%"}, {0, 0, 1, "0%"}};
    for (const auto& [won, drawn, lost, share] : cases) {
        CNotifyDuelMatchRecordInfo duels;
        duels.TotalWinCnt = won;
        duels.TotalDrawCnt = drawn;
        duels.TotalLoseCnt = lost;
        account().SetDuelMathInfo(std::make_shared<CNotifyDuelMatchRecordInfo>(duels));
        career->SetUIData();
        EXPECT_EQ(career->m_labelDuelWinRate->text, share) << won << drawn << lost;
    }
}

TEST_F(ProfilePages, SwitchingToAnotherPlayerMustBeConfirmed) {
    auto scripted = std::make_unique<ScriptedNetwork>();
    // The reference is taken before the ownership moves to the services. It stays usable as long
    // as they keep this network.
    const ScriptedNetwork& network = *scripted;
    PlatformServices::current().network = std::move(scripted);
    PanelPopupSetting::PlayPopupSetting();
    run(0.5);
    const auto open = [this] {
        PanelPopupLoginLink::Show({.PlatformType = EPlatformType::Facebook, .PlayerLevel = 12, .NickName = "Marian"});
        run(0.5);
    };
    PanelPopupLoginLink& page = *panel<PanelPopupLoginLink>();
    open();
    EXPECT_EQ(page.m_otherPlayerInfo.nickName->text, "Lv. 12 Marian");
    tap(page.m_btnOtherPlayerSelect.get());
    // The whole word is required, in upper or lower case: neither a part of it nor an extra sign
    // will do. The empty text at the end checks that the button goes off again.
    for (const auto& [typed, isMeant] : {std::pair("", false), std::pair("swit", false), std::pair("sWiTcH", true),
                                         std::pair("switch!", false), std::pair("", false)}) {
        page.m_otherPlayerChangeConfirmInput->setValue(typed);
        EXPECT_EQ(isOn(page.m_btnEnableChangeOtherPlayer), isMeant) << typed;
        EXPECT_EQ(isOn(page.m_btnDisableChangeOtherPlayer), !isMeant) << typed;
    }
    pressBack();
    run(0.5);
    EXPECT_TRUE(panel<PanelPopupSetting>()->activeSelf()) << "the settings were open before";
    // Leaving the page without a decision must not touch the social network.
    EXPECT_TRUE(network.calls.empty());
    open();
    tap(page.m_btnOwnerPlayerSelect.get());
    // Keeping the own player logs out of the network that belongs to the other one, and the
    // account stays number 77.
    EXPECT_EQ(network.calls, std::vector<std::string>{"logout"});
    EXPECT_EQ(account().PID(), 77);
    // Comes last because it replaces the services that own the scripted network.
    PlatformServices::setCurrent({});
}
