/*
 * Connects each button of a developers' page to the call that opens one common dialog, with fixed
 * arguments where the game would need a server. awake attaches the handlers; start then calls Init
 * on the popup manager and only after that plays the page through it. The language dialog belongs
 * to the page itself, so it is shown and hidden with SetActive and does not pass through the
 * manager.
 */
#include "workbench/PanelShowroom.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/SystemNotices.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelShowroom);

using GameObjectUtility::SafeSetClickEvent;
using LocalizeUtility::Localize;

void PanelShowroom::awake() {
    const auto manager = [] { return UIPopupPanelManager::Instance(); };
    // The handlers copy the small function, not its result, so the manager is looked up at each
    // click and not during awake, which runs before Init.
    SafeSetClickEvent(m_btnNotice,
                      [=] { manager()->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok); });
    SafeSetClickEvent(m_btnQuestion,
                      [=] { manager()->SetNoticePopup(NoticeType::GameQuit, NoticeButtonType::CancelOk); });
    SafeSetClickEvent(m_btnToast, [=] { manager()->SetAlarm(Localize("Settings_Push_OnDayTime"), false); });
    SafeSetClickEvent(m_btnMaintenance, [] {
        PanelPopupNotice* notice = PrefabManager::panel<PanelPopupNotice>();
        if (!notice) return;
        notice->SetRemainSecond(4, "");
        PanelPopupNotice::OnMaintenanceOver = [notice] { notice->Out(); };
        UIPopupPanelManager::PlayPopup(notice, false, UIPopupLevel::Sky);
    });
    SafeSetClickEvent(m_btnUpdate, [] {
        PanelPopupUpdate* update = PrefabManager::panel<PanelPopupUpdate>();
        if (!update) return;
        update->Init(false, "", nullptr);
        UIPopupPanelManager::PlayPopup(update);
    });
    SafeSetClickEvent(m_btnBlocker, [=] { manager()->SetInputDefenceLoadingIcon(0, 2); });
    SafeSetClickEvent(m_btnLanguage, [this] { showLanguages(); });
    // The text is put together inside the observer, so number, weight and time are formatted anew
    // whenever the event calls it.
    LocalizeUtility::ObserveLocalizeEvent(this, "culture", [this] {
        GameObjectUtility::SafeText(m_labelCulture, UIUtility::GetNumberChange(1234567) + "  ·  " +
                                                        UIUtility::GetWeight(82.5f, true) + "  ·  " +
                                                        UIUtility::GetTimeString(90000.0));
    });
}

void PanelShowroom::start() {
    UIPopupPanelManager::Instance()->Init();
    UIPopupPanelManager::Play(this);
}

void PanelShowroom::showLanguages() {
    if (!m_Language) return;
    m_Language->SetActive(true);
    m_Language->SetLanguagePopup([this] { m_Language->SetActive(false); });
}

// Closes only the language dialog. The base class is not called, so the page itself stays open.
void PanelShowroom::OnBackButton() {
    if (m_Language) m_Language->SetActive(false);
}

}  // namespace archery
