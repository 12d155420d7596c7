/*
 * Runs the settings page, which has a normal view and a list of languages; m_isChangeLanguage
 * tells OnBackButton whether to return to the first or to close the page. OnIn redraws everything
 * and starts in the normal view. A tap on the push button only sends a request, and the display
 * follows when PushManager reports the new level. The support button builds an email address from
 * a table text, and the privacy button swaps this page for PanelPopupSettingGDPR, which reopens it
 * when closed.
 */
#include "pages/settings/PanelPopupSetting.h"

#include "assets/ClientVersion.h"
#include "core/ApplicationUtil.h"
#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/legal/GDPRManager.h"
#include "pages/legal/LegalPages.h"
#include "pages/settings/AccountLinking.h"
#include "pages/settings/PanelPopupSettingGDPR.h"
#include "platform/Device.h"
#include "player/account/AccountManager.h"
#include "player/reminders/PushManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupSetting);

using namespace GameObjectUtility;

void PanelPopupSetting::PlayPopupSetting() {
    auto* panel = PrefabManager::panel<PanelPopupSetting>();
    // An open page is left as it is, so its current view is not reset.
    if (panel && !panel->activeSelf()) UIPopupPanelManager::PlayPopup(panel);
}

// --- support ---

// Escapes the text as HTML forms do (a space becomes "+"), then once more as part of a URL.
static std::string escapedTwice(const std::string& text) {
    // For example, "a b" becomes "a%20b", then "a+b", and the result is escaped once more at the
    // end.
    std::string form = ApplicationUtil::EscapeURL(text);
    constexpr std::string_view Space = "%20";
    // The search goes on from the inserted "+", which cannot be part of another match.
    for (size_t at = 0; (at = form.find(Space, at)) != form.npos;) form.replace(at, Space.size(), "+");
    return ApplicationUtil::EscapeURL(form);
}

// No mail program has opened: shows the address, so that the player can write from elsewhere.
static void showAddress(std::string_view mail) {
    // Cuts out the part between the scheme and the parameters: "mailto:desk?subject=Hi" gives
    // "desk". Without a colon, npos + 1 wraps to 0 and the text is taken from its start; without a
    // question mark it is taken to its end.
    const std::string_view to = mail.substr(mail.find(':') + 1);
    UIPopupPanelManager::Instance()->SetNoticePopup(
        LocalizeUtility::LocalizeFormat("Settings_Support_Address", to.substr(0, to.find('?'))),
        LocalizeUtility::Localize("Settings_Support"), NoticeType::None, NoticeButtonType::Ok, {}, {},
        LocalizeUtility::Localize("Button_OK"), UIPopupLevel::Top);
}

// Opens an email to customer support that already contains the player's id and name, the game's version and the device.
static void writeToSupport() {
    const std::string format = DataManager::Instance().GetCommonConfig<TableText>("Support_Email_Address");
    // The order of the arguments has to match the placeholders in the table's text.
    std::string address = Utility::SafeStringFormat(
        format, enumName(static_cast<EStoreType>(CNetworkManager::Settings.store_type)),
        ClientVersion::BuildVersionDetailString(), AccountManager::Instance().PID(),
        ApplicationUtil::EscapeURL(Device::Model()), ApplicationUtil::EscapeURL(Device::OperatingSystem()),
        escapedTwice(LocalizeUtility::Localize("Cs_Caution")), escapedTwice(AccountManager::Instance().NickName()));
    // Removes spaces that come from the format or from unescaped arguments. Those in escaped
    // arguments survive, as they are no longer plain spaces.
    std::erase(address, ' ');
    // With no address nothing is opened and no notice appears.
    if (!address.empty() && !ApplicationUtil::OpenURL(address)) showAddress(address);
}

// --- buttons ---

void PanelPopupSetting::awake() {
    SafeSetClickEvent(m_btnClose, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnPush, [this] {
        const std::string country = CNetworkManager::Instance().CountryCode();
        // m_PushOption does not change here but in SetPushSetting, once OnPushLevel is raised.
        // Until then another tap requests the same level again.
        ServerRequests::ChangePushConfigReq(NextPushLevel(m_PushOption, country));
    });
    SafeSetClickEvent(m_btnLanguage, [this] { SetChangeLanguage(); });
    SafeSetClickEvent(m_btnSupport, writeToSupport);
    SafeSetClickEvent(m_btnEnableFaceBook, [] { AccountLinking::Start(EPlatformType::Facebook); });
    SafeSetClickEvent(m_btnEnableGoogle, [] { AccountLinking::Start(EPlatformType::GooglePlayGames); });
    SafeSetClickEvent(m_btnTerms, LegalPages::ReadTerms);
    SafeSetClickEvent(m_btnPolicy, LegalPages::ReadPolicy);
    // This page has to go out, because PlayPopupSetting, which the privacy page calls when it
    // closes, does nothing while this page is active.
    SafeSetClickEvent(m_btnGDPR, [this] {
        UIPopupPanelManager::PlayPopup(PrefabManager::panel<PanelPopupSettingGDPR>());
        OutNow();
    });

    PushManager::Instance()->OnPushLevel.add(this, [this](EPushConfigLevel level) { SetPushSetting(level); });
    AccountLinking::OnLinked.add(this, [this] { SetSocialButton(); });
}

EPushConfigLevel PanelPopupSetting::NextPushLevel(EPushConfigLevel level, std::string_view countryCode) {
    using enum EPushConfigLevel;
    // With "KR" the taps go from PushOn to NightPushOff to PushOff and back to PushOn; elsewhere
    // from PushOn to PushOff and back. NightPushOff leads to PushOff in any country, and None
    // leads to PushOn.
    if (level == PushOn) return countryCode == "KR" ? NightPushOff : PushOff;
    return level == NightPushOff ? PushOff : PushOn;
}

void PanelPopupSetting::OnBackButton() {
    if (m_isChangeLanguage)
        SetSetting();
    else
        OutNow();
}

// --- views ---

void PanelPopupSetting::OnIn(bool) {
    SetSocialButton();
    SetTermsButton();
    SetSetting();
}

// Accounts cannot be linked from this page: shows the disabled buttons and a text that says so.
void PanelPopupSetting::SetSocialButton() {
    for (const auto& button : {m_btnEnableGoogle, m_btnEnableFaceBook, m_btnEnableApple, m_btnDisableApple})
        SafeSetActive(button, false);
    for (const auto& button : {m_btnDisableGoogle, m_btnDisableFaceBook}) SafeSetActive(button, true);
    if (!m_labelSocialNoti) return;
    // Setting the term alone is not enough here; localize then applies it to the label.
    m_labelSocialNoti->term = "Settings_Social_None";
    m_labelSocialNoti->localize();
}

void PanelPopupSetting::SetTermsButton() {
    // Either the policy button or the privacy button is shown, never both, since the privacy page
    // has its own policy button.
    const bool hasPrivacyRules = GDPRManager::Instance().IsEnable();
    SafeSetActive(m_btnTerms, true);
    SafeSetActive(m_btnPolicy, !hasPrivacyRules);
    SafeSetActive(m_btnGDPR, hasPrivacyRules);
    SafeSetActive(m_btnProfileUpdate, false);
    // Comes after the buttons are switched, so that the grid is laid out for those now visible.
    if (m_Grid) m_Grid->Reposition();
}

// Serves both for opening the page and for coming back from the languages, so it undoes all that
// SetChangeLanguage does.
void PanelPopupSetting::SetSetting() {
    m_isChangeLanguage = false;
    SafeSetActive(m_PopupChangeLanguage, false);
    SafeSetActive(m_ToolTip, false);
    SafeSetActive(m_objNormalSetting, true);
    // Takes the level from PushManager rather than from m_PushOption, which may be out of date or
    // still None.
    SetPushSetting(PushManager::Instance()->CurrentPushConfigLevel());
    SafeTextFormat(m_labelVersion, "{0}.{1}.{2}", ClientVersion::BuildVersionDetailString(),
                   ClientVersion::ResVersion(), ClientVersion::ABVersion());
    SafeText(m_labelPID, std::to_string(AccountManager::Instance().PID()));
}

void PanelPopupSetting::SetPushSetting(EPushConfigLevel push) {
    // Kept because the next tap works out its request from it. For None, none of the three marks
    // is shown.
    m_PushOption = push;
    SafeSetActive(m_objPushOn, push == EPushConfigLevel::PushOn);
    SafeSetActive(m_objPushDayTimeOn, push == EPushConfigLevel::NightPushOff);
    SafeSetActive(m_objPushOff, push == EPushConfigLevel::PushOff);
}

void PanelPopupSetting::SetChangeLanguage() {
    // Checked before anything is hidden; otherwise the page would be left without any view.
    if (!m_PopupChangeLanguage) return;
    m_isChangeLanguage = true;
    SafeSetActive(m_ToolTip, false);
    SafeSetActive(m_objNormalSetting, false);
    m_PopupChangeLanguage->SetActive(true);
    // The callback finds m_isChangeLanguage set, so OnBackButton returns to the normal view
    // instead of closing the page.
    m_PopupChangeLanguage->SetLanguagePopup([this] { OnBackButton(); });
}

}  // namespace archery
