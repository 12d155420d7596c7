/*
 * Runs the client's login, consent, linking and restart paths against a local server in the same
 * process. The server works on a thread of its own, while the client moves on only when a test
 * plays frames, so tests wait by polling a condition in playUntil. Settings for the server go into
 * the fixture first, then start builds the server from them, and connect comes last because it
 * needs the server's address. Panels are fetched from the prefab manager and answered with taps.
 */
#include <thread>

#include "base/PackedTables.h"
#include "core/AssetDefines.h"
#include "core/AudioManager.h"
#include "game/player/account/AccountFixture.h"
#include "game/ui/InterfaceFixture.h"
#include "lobby/PanelMainLobby.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/legal/GDPRManager.h"
#include "pages/legal/PanelPopupAgreementGDPR.h"
#include "pages/legal/PanelTerms.h"
#include "pages/settings/AccountLinking.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountStorage.h"
#include "server/GameServer.h"
#include "server/ResourceCheck.h"
#include "title/Phases.h"
#include "title/QORNetworkManager.h"
#include "ui/panels/PanelPopupCommon.h"
#include "ui/panels/SystemNotices.h"

using namespace archery;

namespace {

// The local game server on a thread of its own, with the resource check page that names its address.
class ServerThread {
public:
    explicit ServerThread(const ServerSettings& settings)
        : m_server(m_io, nullptr, settings), m_host(m_io, nullptr, 0, {}) {
        // The address is put into the answer when the page is requested, so the client learns
        // where the game server listens without a fixed port in the test.
        m_host.setFormHandler("/CheckClient.aspx", ResourceCheck(settings.exchange_key, [this] {
                                  CResultResourceServer answer = newestContent({}, {});
                                  answer.ServerURL = address();
                                  return answer;
                              }));
        // The thread starts last, when the server, the host and the page handler are all in place.
        // From then on their handlers run there and not on the test's thread.
        m_thread = std::thread([this] { m_io.run(); });
    }
    ~ServerThread() {
        // Without the stop, run would go on as long as the listeners wait for connections, and the
        // join could block for ever. The join has to end before the members are destroyed, or a
        // handler could still be using them.
        m_io.stop();
        m_thread.join();
    }
    std::string address() const { return m_server.address(); }
    std::string checkPage() const { return m_host.address() + "/CheckClient.aspx"; }

private:
    // Declared first so that it is destroyed last, since the server and the host are built on it.
    // The 1 tells the library that a single thread will run it.
    boost::asio::io_context m_io{1};
    GameServer m_server;
    ContentHost m_host;
    std::thread m_thread;
};

class ServerCalls : public InterfaceTest {
protected:
    ServerCalls() {
        startFresh();
        // mkdtemp replaces the six X in the string itself, so it needs a string that may be
        // changed. The result is a new folder for each test, and no players are carried over from
        // another one.
        std::string pattern = (fs::temp_directory_path() / "players.XXXXXX").string();
        server.data_dir = mkdtemp(pattern.data());
        server.resource_url = "https://localhost/CheckClient.aspx";
        server.dh_prime = "DC1DDB0D9D16ED68EDA6A8E0B5C9F2E26ECB72ABE8A605F27E167EE472CC0747";
        server.dh_generator = "2";
        server.exchange_key = "sixteen letters!";
        server.allowed_hosts = {"localhost"};
        // Both ends must agree on the prime, the generator and the exchange key. Tests that later
        // change server, for example its login_error, affect only the next server and not these
        // client settings.
        CNetworkManager::Settings = server;
    }
    ~ServerCalls() override {
        // The server has to stop before its data folder is removed. Left to the member's own
        // destruction it would outlive the folder, because members are destroyed after this body.
        running.reset();
        fs::remove_all(server.data_dir);
        CNetworkManager::Settings = {};
    }

    static AccountManager& account() { return AccountManager::Instance(); }
    PanelTerms& terms() { return *PrefabManager::panel<PanelTerms>(); }
    PanelPopupAgreementGDPR& consent() { return *PrefabManager::panel<PanelPopupAgreementGDPR>(); }
    PanelPopupCommon& notice() { return *PrefabManager::panel<PanelPopupCommon>(); }

    // Plays at most 5000 frames of 16 ms, which is 80 s of game time. The pause of 2 ms in real
    // time gives the server's thread a chance to answer, so a condition that stays false fails
    // after 10 s or more instead of hanging. The condition is asked once more at the end and
    // should therefore change nothing.
    template <class Condition>
    bool playUntil(Condition condition) {
        for (int frame = 0; frame < 5000 && !condition(); ++frame) {
            world.frame(0.016);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return condition();
    }
    // Waits for the opening animation too, because the tests tap the panel next and a tap is aimed
    // at the place where the button is at that moment.
    bool playUntilShown(UIPopupPanel& panel) {
        return playUntil([&] { return panel.IsIn() && panel.IsStopAnimation(); });
    }
    bool playUntilLoggedIn() { return playUntil(HasPlayerArrived); }
    // Needs a running server. True means only that the attempt has begun; what comes of it shows
    // in later frames.
    void connect() { EXPECT_TRUE(QORNetworkManager::Instance()->SendConnect(running->address())); }
    // On a second call the new server is built before the old one is destroyed, since the
    // assignment releases the old object last. A test that wants the old one gone first resets
    // running itself.
    void start() { running = std::make_unique<ServerThread>(server); }
    // Searches the world instead of calling Instance, so that None is returned when a scene has no
    // manager yet, as can happen during a restart.
    static CommonDefine::Phase phase() {
        const PhaseManager* phases = engine::world().findComponent<PhaseManager>();
        return phases ? phases->CurrentPhase() : CommonDefine::Phase::None;
    }
    void startWholeGame() {
        AssetDefines::s_shippedFolder = BINARY_DIR "/shipped";
        GameSettings keys;
        loadSettings(keys, testKeys() / "settings.json");
        DataManager::Instance().SetArchive([] { return readFile(packedTables()); }, keys.table_password);
        DataManager::Instance().Load();
        // The address of the check page exists only once the server runs, so the server starts
        // before the client is pointed at the page, and the first scene is loaded last, when
        // tables and settings are ready.
        start();
        CNetworkManager::Settings.resource_url = running->checkPage();
        restart();
    }
    // Starts the game again from its first scene.
    void restart() {
        world.loadScene("splash");
        world.frame(0.016);
    }
    // Looks for the panel in the current scene, which may change meanwhile.
    template <class Panel>
    bool playUntilShown() {
        return playUntil([] {
            const Panel* panel = engine::world().findComponent<Panel>();
            return panel && panel->IsIn() && panel->IsStopAnimation();
        });
    }
    // A manager that survived a scene change beside its successor would make two here. The size is
    // asserted so that front is never read from an empty list.
    template <class Manager>
    void expectOne() {
        const auto found = world.findComponents<Manager>();
        ASSERT_EQ(found.size(), 1u) << typeid(Manager).name();
        EXPECT_EQ(found.front(), Manager::Instance()) << typeid(Manager).name();
    }
    // Takes codes separated by commas. Case and blanks do not matter, as \"DE, us\" applies to a
    // player from US, and the word all stands for every country.
    void requireConsentIn(const char* countries) {
        CReferenceManager::Instance().RegistRefCommonConfig({{.Name = "GDPRCountryCodes", .Value = countries}});
    }

    ServerSettings server;
    std::unique_ptr<ServerThread> running;
};

TEST_F(ServerCalls, NewPlayersAcceptTheTermsOnlyOnce) {
    start();
    connect();
    ASSERT_TRUE(playUntilShown(terms()));
    // Six more frames, in which a login sent too early would have a chance to set the PID.
    run(0.3);
    EXPECT_EQ(account().PID(), 0) << "nothing is sent before the terms are accepted";
    tap(terms().m_btnStart.get());
    ASSERT_TRUE(playUntilLoggedIn());
    const int64_t pid = account().PID();
    EXPECT_GT(pid, 0);
    EXPECT_GT(account().Coin(), 0);
    EXPECT_EQ(account().Level(), 1);
    EXPECT_EQ(account().CountryCode(), "US");
    const auto bow = account().GetEquippedBow(account().CurrCountryID());
    ASSERT_TRUE(bow);
    EXPECT_EQ(bow->GetMinDamage(), 90);

    account().Logout();
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Title);
    // Nobody taps the terms this time, so the login could not finish if they were asked again. The
    // equal PID shows that the stored account was found and no second player was made.
    connect();
    EXPECT_TRUE(playUntilLoggedIn());
    EXPECT_EQ(account().PID(), pid);
    EXPECT_FALSE(notice().activeSelf()) << "a logout is not reported as a lost connection";
}

TEST_F(ServerCalls, PrivacyQuestionsAreAskedOnceWhereTheyApply) {
    requireConsentIn("DE, us");
    start();
    connect();
    ASSERT_TRUE(playUntilShown(consent()));
    // The start button is hidden until the notice has been opened, so the order of the two taps
    // below matters.
    EXPECT_FALSE(consent().m_btnStart->activeSelf());
    tap(consent().m_btnReadNotice.get());
    EXPECT_TRUE(consent().m_btnStart->activeSelf());
    tap(consent().m_btnStart.get());
    ASSERT_TRUE(playUntilLoggedIn());
    EXPECT_FALSE(GDPRManager::Instance().IsUnder16) << "the answer is sent once";
    EXPECT_TRUE(account().ValidCheckTutorial(ETutorialStep::Terms, false)) << "the terms of use are still to come";

    account().Logout();
    connect();
    EXPECT_TRUE(playUntilLoggedIn()) << "without another question";
}

TEST_F(ServerCalls, PrivacyRulesForAllCountriesApplyWithoutAKnownCountry) {
    const struct {
        const char* countries;
        bool isEnabled;
    } cases[] = {{"all", true}, {"ALL", true}, {"DE,FR", false}, {"", false}};
    // Nobody logs in here, so no country is known and a list of codes cannot match. Only the word
    // all, in small or capital letters, turns the rules on; an empty list turns them on for
    // nobody.
    for (const auto& [countries, isEnabled] : cases) {
        requireConsentIn(countries);
        EXPECT_EQ(GDPRManager::Instance().IsEnable(), isEnabled) << countries;
    }
}

TEST_F(ServerCalls, TheServerMayAskForTheAgeAlone) {
    // The server answers the login with this code. The consent panel then opens after the terms,
    // without the part about the notice, and its start button can be tapped as soon as the age is
    // chosen.
    server.login_error = static_cast<int>(EErrorCode::COMMON_GDPR_NEED_TO_CHECK_OVER_16_AGE);
    start();
    connect();
    ASSERT_TRUE(playUntilShown(terms()));
    tap(terms().m_btnStart.get());
    ASSERT_TRUE(playUntilShown(consent()));
    EXPECT_FALSE(consent().m_objReadNotice->activeSelf());
    tap(consent().m_btnUnder16.get());
    tap(consent().m_btnStart.get());
    // No login has succeeded yet, so the answer is still held here, whereas a completed login
    // clears it.
    EXPECT_EQ(GDPRManager::Instance().IsUnder16, true);
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Title);
    EXPECT_FALSE(consent().activeSelf());
}

TEST_F(ServerCalls, ARefusedLoginAndALostServerEndAtTheTitle) {
    server.login_error = 19;
    start();
    connect();
    ASSERT_TRUE(playUntilShown(terms()));
    tap(terms().m_btnStart.get());
    ASSERT_TRUE(playUntilShown(notice()));
    tap(notice().m_CenterOkBtn.get());
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Title);
    EXPECT_FALSE(notice().activeSelf());

    // The first server is stopped before the settings change, and the next one is built from the
    // new values.
    running.reset();
    server.login_error = 0;
    server.reject_after = 3;  // the login and the two searches for rankings
    start();
    connect();
    // The refused login left no accepted terms behind, so they are shown again.
    ASSERT_TRUE(playUntilShown(terms()));
    tap(terms().m_btnStart.get());
    ASSERT_TRUE(playUntilShown(notice()));
    const std::string loss = notice().m_TitleLabel->text;
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    // The second notice takes over the same panel. Closing it has to bring back the first, which
    // is recognised by the title text saved above, and the 0.4 s leave time for the panel to
    // change.
    panels.SetNoticePopup(NoticeType::PatchFail, NoticeButtonType::Ok, {&panels, [] {}});
    EXPECT_NE(notice().m_TitleLabel->text, loss);
    tap(notice().m_CenterOkBtn.get());
    run(0.4);
    EXPECT_TRUE(notice().activeSelf() && notice().m_TitleLabel->text == loss) << "the notice of the loss returns";
    // The 5 coins are a marker: confirming the loss at the end has to set them back to 0 and yet
    // keep the PID.
    account().SetMoneyInfo({.Coin = 5});
    QORNetworkManager& calls = *QORNetworkManager::Instance();
    // The first request to quit is held back and opens the question, while a second one passes.
    // The question is then cancelled, so that the notice below it can be tapped.
    EXPECT_FALSE(calls.OnWantsToQuit()) << "the player is asked first";
    EXPECT_TRUE(calls.OnWantsToQuit());
    run(0.4);
    tap(PrefabManager::panel<PanelPopupQuit>()->btnCancel.get());
    tap(notice().m_CenterOkBtn.get());
    EXPECT_EQ(account().Coin(), 0);
    EXPECT_GT(account().PID(), 0);
}

TEST_F(ServerCalls, AnUnansweredRequestCountsAsALostConnection) {
    // The notice must be missing after 57 s and there after 63 s, which leaves 3 s on either side
    // of a minute. run does not sleep, so this is game time and passes quickly. The input defence
    // must have ended as well, since the notice is tapped next.
    const auto isLostAfterAMinute = [&] {
        run(57);
        const bool isEarly = notice().activeSelf();
        run(6);
        return !isEarly && notice().activeSelf() && !UIPopupPanelManager::IsActiveInputDefence();
    };
    // Numbers of the requests that the server is told to leave unanswered.
    constexpr int Login = 10000, NewName = 10041;
    using enum CommonDefine::Phase;
    // One request is lost during the login and the other after it, on two different pages. All
    // three cases have to end at the title.
    for (const auto& [request, page] : {std::pair(Login, Title), {NewName, Main}, {NewName, InGameResult}}) {
        SCOPED_TRACE(testing::Message() << request << " in " << enumName(page));
        // Takes the player of the previous round away, so that the terms come up again and each
        // round starts alike.
        account().SwitchPlayer(0, {});
        server.deaf_to = request;
        start();
        connect();
        ASSERT_TRUE(playUntilShown(terms()));
        tap(terms().m_btnStart.get());
        if (request == NewName) {
            ASSERT_TRUE(playUntilLoggedIn());
            PhaseManager::Instance()->ChangePhase(page, false, false, false);
            QORNetworkManager::Instance()->SendChangeNickNameReq("Robin");
        }
        EXPECT_TRUE(isLostAfterAMinute());
        tap(notice().m_CenterOkBtn.get());
        EXPECT_EQ(phase(), Title);
    }
}

TEST_F(ServerCalls, ContactsOnlyServersThatAreSafeAndAllowed) {
    // Only localhost is on the list of hosts. The cases are missing and unreadable addresses,
    // wrong schemes, an encrypted address of a host not on the list, a host whose name merely
    // begins with the allowed one, and an unencrypted address given by number. Comparing only the
    // beginning of the name would let the longer one through.
    for (const char* address : {"", "nonsense", "ws://example.com/", "file:///etc/passwd", "wss://example.com/",
                                "wss://localhost.example.com/", "ws://127.0.0.1/"})
        EXPECT_FALSE(QORNetworkManager::Instance()->SendConnect(address)) << address;
}

TEST_F(ServerCalls, NoConnectionIsMadeWithInvalidEncryptionSettings) {
    start();
    GameSettings& settings = CNetworkManager::Settings;
    // Only the client's prime is replaced, as the server already runs with the good one. exchange
    // hands the old value back, and the connection that succeeds after restoring it shows that the
    // prime alone caused the refusal.
    const std::string prime = std::exchange(settings.dh_prime, "15");
    EXPECT_FALSE(QORNetworkManager::Instance()->SendConnect(running->address()));
    settings.dh_prime = prime;
    connect();
    EXPECT_TRUE(playUntilShown(terms()));
}

TEST_F(ServerCalls, TheTutorialGoesOnAfterALureChangeEvenIfItIsRefused) {
    using enum ETutorialStep;
    // Called so that the manager exists before the events below are raised. The answers are handed
    // to these events directly, so the test needs no server.
    QORNetworkManager::Instance();
    account().SetTutorialStep(Championship, false);
    CNetworkManager& network = CNetworkManager::Instance();
    network.AttachAnimalAckEvent(std::make_shared<CAttachAnimalAck>(CAttachAnimalAck{EErrorCode::INVALID}));
    EXPECT_EQ(account().TutorialStep(), LureChange);

    account().SetTutorialStep(Championship, false);
    PanelPopupTutorial::PlayTutorial();
    network.AttachAnimalAckEvent(std::make_shared<CAttachAnimalAck>(CAttachAnimalAck{EErrorCode::SUCCESS}));
    EXPECT_EQ(account().TutorialStep(), LureChange);
    EXPECT_TRUE(PrefabManager::panel<PanelPopupTutorial>()->activeSelf()) << "dark until the animal book closes";
    // A refused chest must leave the step as it is, unlike the refused lure change above, which
    // moves the tutorial on.
    network.OpenVictoryChestAckEvent(std::make_shared<COpenVictoryChestAck>(COpenVictoryChestAck{EErrorCode::INVALID}));
    EXPECT_EQ(account().TutorialStep(), LureChange) << "a chest can be opened later";
}

TEST_F(ServerCalls, TheGameStartsAnewFromAnywhere) {
    using enum CommonDefine::Phase;
    startWholeGame();
    ASSERT_TRUE(playUntilShown<PanelTerms>()) << "connected, and still at the title";
    restart();
    ASSERT_TRUE(playUntilShown<PanelTerms>());
    tap(terms().m_btnStart.get());
    ASSERT_TRUE(playUntil([] { return phase() == InGameReady; })) << "a new player begins with a hunt";
    const int64_t pid = account().PID();
    // With this step a restart leads to the lobby, where a new player would be sent to the hunt
    // again.
    account().SetTutorialStep(ETutorialStep::SoloMode, true);

    // The first round restarts once from the hunt. The second restarts from the lobby with the
    // exit question open, and then again as soon as the title is reached, before the login is
    // complete. Both have to end in the lobby with the same player and one manager of each kind.
    for (int times : {1, 2}) {
        for (int i = 0; i < times; ++i) {
            restart();
            ASSERT_TRUE(playUntil([] { return phase() == Title; }));
        }
        EXPECT_FALSE(account().IsLoggedIn());
        expectOne<QORNetworkManager>();
        expectOne<AudioManager>();
        expectOne<PhaseManager>();
        expectOne<PrefabManager>();
        expectOne<UIPopupPanelManager>();
        ASSERT_TRUE(playUntilShown<PanelMainLobby>());
        EXPECT_EQ(phase(), Main);
        EXPECT_EQ(account().PID(), pid);
        EXPECT_FALSE(notice().activeSelf());
        pressBack();
        EXPECT_TRUE(PrefabManager::panel<PanelPopupExit>()->IsIn());
    }
}

TEST_F(ServerCalls, LinkingAnotherPlayersAccountSwitchesToThatPlayer) {
    using enum CommonDefine::Phase;
    server.linkable_accounts = {"robin"};
    startWholeGame();
    const auto acceptTerms = [&] {
        ASSERT_TRUE(playUntilShown<PanelTerms>());
        tap(terms().m_btnStart.get());
        ASSERT_TRUE(playUntil([] { return phase() == InGameReady; }));
    };
    const auto link = [] { QORNetworkManager::Instance()->InterlockPlatformReq(EPlatformType::Facebook, "robin", ""); };
    acceptTerms();
    const int64_t first = account().PID();
    bool isLinked = false;
    AccountLinking::OnLinked.add(QORNetworkManager::Instance(), [&] { isLinked = true; });
    // No player has this account yet, so the link succeeds and ties it to the first one.
    link();
    ASSERT_TRUE(playUntil([&] { return isLinked; }));

    // A logout alone would bring the first player back at the next login. Once the stored account
    // is forgotten, the login creates a second player, who has to accept the terms again.
    AccountStorage::forget();
    account().Logout();
    acceptTerms();
    const int64_t second = account().PID();
    EXPECT_NE(second, first);
    // A value other than 0, because 0 is what the setting reads after the switch has removed it.
    playerSettings().setInt("prevunlockstage", 6);
    link();
    // The PID changes first and the login for it follows, so the check that nobody is logged in
    // belongs between the two waits.
    ASSERT_TRUE(playUntil([&] { return account().PID() == first; }));
    EXPECT_FALSE(account().IsLoggedIn());
    EXPECT_EQ(playerSettings().getInt("prevunlockstage"), 0) << "the setting belonged to the other player";
    EXPECT_TRUE(playUntilLoggedIn());
    EXPECT_EQ(account().PID(), first);
    EXPECT_FALSE(notice().activeSelf());
}

}  // namespace
