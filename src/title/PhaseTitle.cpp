/*
 * Takes the app from its start to the lobby or the terms through a fixed row of states. On
 * entering a state, enter runs its action once; update then polls until the result is there and
 * moves on. Most callbacks only set flags or store answers for that polling. A failed server
 * check, patch or connection shows a notice whose button calls startOver, which begins again at
 * TitleIntro. The notices' buttons are bound to m_callbackOwner, which startOver replaces and
 * OnLeave drops.
 */
#include "title/PhaseTitle.h"

#include "assets/AssetManager.h"
#include "assets/ClientVersion.h"
#include "assets/LocalVersionChecker.h"
#include "backdrop/LobbyManager.h"
#include "core/Utility.h"
#include "data/views/DataManager.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "net/game/CNetworkManager.h"
#include "phases/PhaseManager.h"
#include "platform/LocalData.h"
#include "platform/SignInServices.h"
#include "player/account/AccountManager.h"
#include "title/Phases.h"
#include "title/QORNetworkManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/SystemNotices.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseTitle);

// Takes the place of an error code when the resource server gave no result at all, so that this
// case is handled as a failure like the others.
static constexpr int NoAnswerCode = 9999999;

void PhaseTitle::OnInit() {
    ClientVersion::Initialize();
}

void PhaseTitle::OnEnter() {
    // A value left from the last visit would leave the title as soon as Complete is reached.
    panelTitle->isStart = false;
    m_isOpen = false;
    UIPopupPanelManager::Instance()->Init();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    AssetManager::Instance()->Clear();
    AnimalManager::Instance()->Initialize();
    startOver();
}

void PhaseTitle::OnLeave() {
    m_callbackOwner.reset();
    panelTitle->OutNow();
}

void PhaseTitle::startOver() {
    // The new owner comes before the first state, because the callbacks made from here on are
    // bound to it. m_isOpen is left alone, so a restart does not play the panel a second time.
    m_callbackOwner = std::make_unique<Tracked>();
    enter(State::TitleIntro);
}

// A state with nothing to wait for calls nextState right here, so one call can run through several
// states. The state is stored first, since the actions may already change it.
void PhaseTitle::enter(State state) {
    m_state = state;
    panelTitle->PlayState(state);
    log::info("title: ", enumName(state));
    switch (state) {
        case State::TitleIntro:
            if (!std::exchange(m_isOpen, true)) UIPopupPanelManager::Play(panelTitle.get());
            return;
        case State::ServerSelect:
            return nextState();
        case State::ResouceServerCheck:
            return checkResourceServer();
        case State::ForceUpdateApp:
            // updateState has no case for this state, so once the popup is asked for, the title
            // goes no further.
            return m_isForceUpdateApp ? showForcedUpdate() : nextState();
        case State::RecommendUpdateApp:
            return showRecommendedUpdate();
        case State::FacebookInit:
            // The result is ignored: the login goes on without this service too. The check of the
            // state keeps a late or repeated answer from skipping a later step.
            return FacebookManager::Instance().Init(cancelOnRestart([this](bool) {
                if (m_state == State::FacebookInit) nextState();
            }));
        case State::GoogelePlayGameInit:
            GooglePlayGameManager::Instance().Init();
            return nextState();
        case State::GameServerLogin:
            return connect();
        case State::CheckAssetLoadState:
            PhaseMain::Prepare();
            // Needs the player's current stage, which is why it comes after the login.
            return LobbyManager::Instance()->CreateLobby(AccountManager::Instance().CurrStageID());
        case State::Complete:
        case State::None:
            return;
    }
}

void PhaseTitle::update() {
    if (m_isOpen && m_state == State::Complete) {
        // isStart may be set long before Complete, by the panel's wait; it takes effect only here.
        if (panelTitle->isStart) leaveTitle();
    } else {
        updateState();
    }
}

void PhaseTitle::updateState() {
    switch (m_state) {
        case State::TitleIntro:
            return nextState();
        case State::ResouceServerCheck:
            // Texts and patch finish in either order, and both are needed. During maintenance the
            // patch is not started, so the title stays in this state. The exchange makes sure that
            // an answer is handled once and not on every update.
            if (m_isResouceLoadComplete && m_isLocalFileLoadComplete)
                nextState();
            else if (std::exchange(m_hasResourceAnswer, false))
                handleResourceAnswer();
            return;
        case State::RecommendUpdateApp:
            // The flag also means that the popup is still open; it is cleared when the popup is
            // answered or not shown at all.
            if (!m_isRecommendUpdateApp) nextState();
            return;
        case State::GameServerLogin:
            if (HasPlayerArrived()) nextState();
            return;
        case State::CheckAssetLoadState:
            return waitForGround();
        default:
            return;
    }
}

// --- resource server: the game server's address, texts and patch ---

void PhaseTitle::checkResourceServer() {
    // A restart comes through here with the values of the last attempt. They are cleared before
    // the request is sent, so that a quick answer is not wiped out.
    m_hasResourceAnswer = false;
    m_isLocalFileLoadComplete = false;
    m_isResouceLoadComplete = false;
    m_isForceUpdateApp = false;
    m_ResourceServerResult.reset();
    VersionManager::Instance()->CheckDownLoadVersion();
    CNetworkManager& network = CNetworkManager::Instance();
    network.CheckResourceServerHandler = cancelOnRestart([this](const std::optional<CResultResourceServer>& result) {
        // Only stores the answer; updateState handles it on the next update. An empty result still
        // counts as an answer.
        m_ResourceServerResult = result;
        m_hasResourceAnswer = true;
    });
    network.CheckResourceServer(ClientVersion::ResVersion(), EServerGroupType::None);
}

void PhaseTitle::handleResourceAnswer() {
    const auto code = m_ResourceServerResult ? m_ResourceServerResult->ErrorCode : EResourceErrorCode{NoAnswerCode};
    // Maintenance is let through, because the texts are still loaded for its notice. An empty
    // result gets NoAnswerCode and returns here, so the code below can rely on having a result.
    if (code != EResourceErrorCode::SUCCESS && code != EResourceErrorCode::MAINTENANCE_TIME) {
        UIPopupPanelManager::Instance()->SetNoticeResourceError(static_cast<int>(code), NoticeButtonType::Ok,
                                                                {m_callbackOwner.get(), [this] { startOver(); }}, {},
                                                                UIPopupLevel::Top);
        return;
    }
    const CResultResourceServer& answer = *m_ResourceServerResult;
    // A market address means that this version of the app may not go on: the texts and the patch
    // are skipped. Without one, the state ForceUpdateApp is still passed later, but moves straight
    // on.
    if (!answer.MarketURL.empty()) {
        m_isForceUpdateApp = true;
        return enter(State::ForceUpdateApp);
    }
    ClientVersion::CurrServer = answer.ServerGroupType;
    m_isRecommendUpdateApp = answer.IsRecommendUpdate;
    LocalVersionChecker::Instance()->CheckLocalizationVersion(answer.LocalFileName,
                                                              cancelOnRestart([this] { onLocalizationDone(); }));
    // With 600 seconds of maintenance left only the texts are loaded, and onLocalizationDone then
    // shows the notice. With 0 the patch runs alongside the texts.
    if (answer.RemainMaintenanceSec <= 0) patch();
}

// The maintenance notice waits for this point so that its texts are up to date.
void PhaseTitle::onLocalizationDone() {
    m_isLocalFileLoadComplete = true;
    if (m_ResourceServerResult->RemainMaintenanceSec <= 0) return;
    PanelPopupNotice* notice = PrefabManager::panel<PanelPopupNotice>();
    if (!notice) return;
    notice->SetRemainSecond(m_ResourceServerResult->RemainMaintenanceSec, m_ResourceServerResult->MaintenanceURL);
    UIPopupPanelManager::PlayPopup(notice, false, UIPopupLevel::Sky);
}

void PhaseTitle::patch() {
    const CResultResourceServer& answer = *m_ResourceServerResult;
    AssetManager::Instance()->m_assetBaseUrl = answer.BaseAssetURL;
    VersionManager* patcher = VersionManager::Instance();
    patcher->m_eventProcessing = cancelOnRestart([this](VersionManager::VersionType type, float progress) {
        // The end is reported by the type and not by the progress, so None is turned into 1, which
        // hides the bar.
        const float done = type == VersionManager::VersionType::None ? 1 : progress;  // None: finished
        if (done > 0) panelTitle->SetTitleProgress(done);  // a file on the device is read too fast for a bar
    });
    patcher->LoadResourceData(
        answer.ResourceVersion, answer.RefsFileName, answer.AvFileName, {},
        [](bool isAttached, const std::string& bytes) { AssetManager::Instance()->LoadAssetList(isAttached, bytes); },
        cancelOnRestart([this](bool success) { onPatchDone(success); }));
}

// Unreadable design tables count as a failed patch; the retry downloads their file again.
void PhaseTitle::onPatchDone(bool success) {
    // The tables are read only after a successful download, and a failure of either step leads to
    // the same notice.
    if (success && !DataManager::Instance().Load()) {
        VersionManager::Instance()->DropCachedTables();
        success = false;
    }
    if (!success) {
        UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::PatchFail, NoticeButtonType::Ok,
                                                        {m_callbackOwner.get(), [this] { startOver(); }}, {},
                                                        UIPopupLevel::Top);
        return;
    }
    AccountManager::Instance().InitEquipData();
    AssetManager::Instance()->LoadLookupTable();
    // Set last: updateState may leave this state as soon as it is true, and later states rely on
    // the tables loaded above.
    m_isResouceLoadComplete = true;
}

// --- a newer version of the app ---

void PhaseTitle::showForcedUpdate() {
    PanelPopupUpdate* popup = PrefabManager::panel<PanelPopupUpdate>();
    if (!popup) return;
    popup->Init(true, m_ResourceServerResult->MarketURL, {});
    UIPopupPanelManager::PlayPopup(popup);
}

void PhaseTitle::showRecommendedUpdate() {
    // Leaving the flag set keeps the title waiting in this state, so each path that shows no popup
    // has to clear it.
    if (!m_isRecommendUpdateApp) return;
    static constexpr const char* LastShown = "RecommendUpdateDay";
    const int day = DateTime::utcNow().day();
    // The address comes from the design tables, so this state must follow the patch.
    const std::string address = DataManager::Instance().GetCommonConfig<TableText>("MarketURL_Android");
    PanelPopupUpdate* popup = PrefabManager::panel<PanelPopupUpdate>();
    // Shown once on a given day. The default of -1 equals no day of the month, so the popup also
    // appears when nothing has been stored yet.
    if (!popup || address.empty() || serverSettings().getInt(LastShown, -1) == day) {
        m_isRecommendUpdateApp = false;
        return;
    }
    popup->Init(false, address, cancelOnRestart([this] { m_isRecommendUpdateApp = false; }));
    UIPopupPanelManager::PlayPopup(popup);
    // Stored only after the popup has been played, so a day without an address or a popup is not
    // used up.
    serverSettings().setInt(LastShown, day);
}

// --- login, loading the hunting ground, leaving the title ---

// Waits for the hunting ground. Progress stays 0 for a ground on the device: it loads too fast for a bar. If loading
// fails, RoundGround tells the player.
void PhaseTitle::waitForGround() {
    const RoundManager& round = *RoundManager::Instance();
    if (const float progress = round.GetProgress(); progress > 0) panelTitle->SetTitleProgress(progress);
    if (round.IsLoadComplete()) nextState();
}

// Has three outcomes: an unreadable player leads to a question, a sent request leaves updateState
// waiting for the player, and a request that cannot be sent leads to a notice that starts over.
void PhaseTitle::connect() {
    if (!AccountManager::Instance().IsStoredPlayerKnown()) return showUnreadablePlayer();
    if (QORNetworkManager::Instance()->SendConnect(m_ResourceServerResult->ServerURL)) return;
    UIPopupPanelManager::Instance()->SetNoticeResourceError(
        static_cast<int>(EResourceErrorCode::NOT_FOUND_CONNECT_INFO), NoticeButtonType::Ok,
        {m_callbackOwner.get(), [this] { startOver(); }}, {}, UIPopupLevel::Top);
}

// The stored player cannot be read: offers to retry or quit, because a login would replace them with a new player.
void PhaseTitle::showUnreadablePlayer() {
    log::error("the saved player cannot be read; --reset-account starts as a new player");
    // Reads the player again and repeats only the login. If that fails too, connect comes back
    // here and asks once more; the state stays GameServerLogin, so the patch is not repeated.
    const auto retry = [this] {
        AccountManager::Instance().Load();
        connect();
    };
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::PlayerUnreadable, NoticeButtonType::CancelOk,
                                                    {m_callbackOwner.get(), retry},
                                                    {m_callbackOwner.get(), Utility::OnAppQuit}, UIPopupLevel::Top);
}

void PhaseTitle::leaveTitle() {
    // update calls this on each pass while isStart is set, so a running entry must not be started
    // again.
    if (m_entry.isRunning()) return;
    // The terms are a phase of their own and take the place of entering the game from here.
    if (AccountManager::Instance().ValidCheckTutorial(ETutorialStep::Terms, false))
        PhaseManager::Instance()->ChangePhase(CommonDefine::Phase::TutorialTerms, true, true, true);
    else
        m_entry.play(this, EnterGame());
}

}  // namespace archery
