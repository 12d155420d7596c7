#include "title/QORNetworkManager.h"

#include "assets/ClientVersion.h"
#include "core/AudioManager.h"
#include "core/Utility.h"
#include "data/views/DataManager.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/legal/GDPRManager.h"
#include "pages/legal/PanelPopupAgreementGDPR.h"
#include "pages/legal/PanelTerms.h"
#include "pages/settings/AccountLinking.h"
#include "phases/PhaseManager.h"
#include "platform/AdJustManager.h"
#include "platform/Device.h"
#include "platform/GCMManager.h"
#include "platform/SignInServices.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "player/reminders/PushManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/panels/PanelPopupCommon.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/SystemNotices.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(QORNetworkManager);

// Creates the managers that subscribe to server messages: they must exist before the first message arrives.
static void createManagers() {
    AccountManager::Instance();
    RankingManager::Instance();
    QuestManager::Instance();
    ChestManager::Instance();
    RewardManager::Instance();
    PushManager::Instance();
    RoundManager::Instance();
}

// --- life cycle ---

void QORNetworkManager::OnAwake() {
    CNetworkManager& network = CNetworkManager::Instance();
    network.ExceptionHandler = [](const std::exception& error) {
        log::throttledWarning("game server: ", error.what());
    };
    network.JoinServerHandler = [this] { OnJoinServerComplete(); };
    network.LeaveServerHandler = [this] { OnLeaveServer(); };
    network.RejectServerHandler = [this] { OnRejectServer(); };
    network.ChangeServerHandler = [this] {
        m_isChangeServer = true;
        UIPopupPanelManager::Instance()->CloseTouchDefence();
    };
    initialize();
    network.LoginAckEvent.add(this, [this](const auto& ack) { OnRequestLogin(*ack); });
    AccountLinking::assignHandlers(this);
    subscribeToAnswers();
    createManagers();
    PanelPopupNotice::OnMaintenanceOver = OnDisconnectOk;
}

bool QORNetworkManager::initialize() {
    return CNetworkManager::Instance().Initialize(CNetworkManager::Settings, ClientVersion::BuildVersionDetailString());
}

void QORNetworkManager::update() {
    CNetworkManager::Instance().Update();
    if (isOverdue()) giveUp();
    if (!isLost()) return;
    const auto* notice = PrefabManager::panel<PanelPopupCommon>();
    if (notice && !notice->HasToBeAnswered()) showConnectionLoss();
}

// A logged-in player has no connection. update() then shows the notice again whenever something has closed it.
bool QORNetworkManager::isLost() const {
    return AccountManager::Instance().IsLoggedIn() &&
           CNetworkManager::Instance().NetClientState() == CNetClient::EState::Closed;
}

// The server has not answered in time. Closes the connection, which may still be open, and reports it as lost.
void QORNetworkManager::giveUp() {
    log::error("the game server does not answer");
    Disconnect();
    showConnectionLoss();
}

void QORNetworkManager::OnDestroyed() {
    m_isDestroy = true;
    CNetworkManager& network = CNetworkManager::Instance();
    network.Close(true);
    network.JoinServerHandler = network.LeaveServerHandler = network.RejectServerHandler = network.ChangeServerHandler =
        nullptr;
}

static void unblockInput() {
    UIPopupPanelManager::Instance()->CloseTouchDefence();
}

static void showRefusal(EErrorCode code) {
    if (code != EErrorCode::SUCCESS) UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(code));
}

// The player has done what the tutorial's coach mark showed: completes the step and closes the coach mark.
static void completeTutorialStep(ETutorialStep step, bool isClosing = true) {
    AccountManager& account = AccountManager::Instance();
    if (!account.ValidCheckTutorial(step, false)) return;
    if (isClosing) PanelPopupTutorial::HideTutorial();
    account.SetTutorialStep(step, true);
}

// Subscribes to an answer that may be passed to await(): it unblocks the input, and a refusal is shown.
template <class Message>
void QORNetworkManager::subscribeToAnswer(MessageEvent<Message>& event) {
    if constexpr (requires { Message::ErrorCode; })
        event.add(this, "awaited", [](const auto& ack) {
            if (s_unblocksInput<Message>) IsGranted(ack->ErrorCode);
        });
}

// Handles answers to requests from the lobby: unblocks the input and shows refusals. On success, the results arrive in
// other messages before the answer. A page that continues after an answer subscribes to the same event.
void QORNetworkManager::subscribeToAnswers() {
    CNetworkManager& network = CNetworkManager::Instance();
#define SUBSCRIBE(id, name) subscribeToAnswer(network.name##Event);
#define NOTHING(id, name)
    SERVER_MESSAGES(SUBSCRIBE, SUBSCRIBE, NOTHING, NOTHING)
#undef SUBSCRIBE
#undef NOTHING

    // These answers need other handling as well, or instead.
    network.ResetCardCurationAckEvent.add(this, [](const auto&) { unblockInput(); });
    network.ResetEventQuestCampaignAckEvent.add(this, [](const auto&) { unblockInput(); });
    network.NotifyOpenedChestRewardInfoEvent.add(this, [](const auto&) { unblockInput(); });
    network.RefreshDailyGiftAndDailyQuestAckEvent.add(this, [](const auto& ack) { showRefusal(ack->ErrorCode); });
    network.ToggleConsumableItemsAckEvent.add(this, [](const auto& ack) { showRefusal(ack->ErrorCode); });
    // On success, the input stays blocked until the lobby has loaded the new lure's stage.
    network.AttachAnimalAckEvent.add(this, [](const auto& ack) {
        noteAnswer();
        if (ack->ErrorCode != EErrorCode::SUCCESS) IsGranted(ack->ErrorCode);
    });
    // Refusals complete the tutorial step, too: a player who cannot change the lure or open the chest would be stuck.
    // If the lure was changed, the animal book closes, and its coach mark with it. Until then the screen stays dark.
    network.AttachAnimalAckEvent.add(this, "tutorial", [](const auto& ack) {
        completeTutorialStep(ETutorialStep::LureChange, ack->ErrorCode != EErrorCode::SUCCESS);
    });
    const auto endIfRefused = [](const auto& ack) {
        const bool isNext = AccountManager::Instance().ValidCheckTutorial(ETutorialStep::ChestOpen, true);
        if (isNext && ack->ErrorCode != EErrorCode::SUCCESS) completeTutorialStep(ETutorialStep::ChestOpen);
    };
    network.UnlockVictoryChestAckEvent.add(this, "refused", endIfRefused);
    network.OpenVictoryChestAckEvent.add(this, "refused", endIfRefused);
    network.OpenVictoryChestAckEvent.add(this, "tutorial", [](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) completeTutorialStep(ETutorialStep::ChestOpen);
    });
    // If the event campaign has restarted, it must be reset before rewards can be claimed.
    network.RewardEventMilestoneTierAckEvent.add(this, [](const auto& ack) {
        unblockInput();
        if (ack->ErrorCode == EErrorCode::QUEST_NEED_TO_RESET_EVENT_QUEST_CAMPAIGN && ack->CampaignID > 0)
            SendResetEventQuestCampaignReq(ack->CampaignID);
        else
            showRefusal(ack->ErrorCode);
    });
}

// --- connection and login ---

bool QORNetworkManager::SendConnect(const std::string& serverUrl) {
    CNetworkManager& network = CNetworkManager::Instance();
    if (!network.IsInitialized() && !initialize()) return false;  // what was missing at the start may be there now
    if (!network.IsAllowedServer(serverUrl)) {
        log::error("the game server is not in the settings' allowed_hosts, or its address is not safe");
        return false;
    }
    m_isChangeServer = network.NetClientState() == CNetClient::EState::Connected;
    network.Connect(serverUrl);
    return true;
}

// A known player logs in at once, a new one accepts the terms first. Where privacy rules apply, new players answer the
// consent questions instead, and so do known players for whom these rules did not apply at the last login.
void QORNetworkManager::OnJoinServerComplete() {
    const GDPRManager& consent = GDPRManager::Instance();
    const bool isNewPlayer = AccountManager::Instance().PID() == 0;
    if (consent.IsEnable() && (isNewPlayer || !consent.IsPrevGDPRContry())) {
        askConsent(false, [this] { SendLogin(); });
    } else if (isNewPlayer) {
        PanelTerms* terms = PrefabManager::panel<PanelTerms>();
        if (terms) terms->SetStartEvent([this] { SendLogin(); });
        UIPopupPanelManager::Play(terms);
    } else {
        SendLogin();
    }
}

void QORNetworkManager::askConsent(bool isOnlyAge, std::function<void()> whenAnswered) {
    PanelPopupAgreementGDPR* panel = PrefabManager::panel<PanelPopupAgreementGDPR>();
    if (panel) panel->Init(isOnlyAge, std::move(whenAnswered));
    UIPopupPanelManager::Play(panel);
}

void QORNetworkManager::SendLogin() {
    const AccountManager& account = AccountManager::Instance();
    CLoginInfo info;
    info.PID = account.PID();
    info.AccessKey = account.AccessKey();
    info.LanguageCode = CommonDefine::ConvertToLanguageCode(Device::SystemLanguage());
    info.DeviceID = Device::Model();
    info.DeviceName = Device::Name();
    info.OsVersion = Device::OperatingSystem();
    info.PushID = GCMManager::SaveRegisterId();
    info.IsUnder16 = std::exchange(GDPRManager::Instance().IsUnder16, std::nullopt);

    const bool triesPlatform =
        DataManager::Instance().GetCommonConfig<int32_t>("GPG_AutoLoginFirstSession_Switch") == 1;
    m_login.play(this, awaitLogin());
    if (!triesPlatform || account.PID() != 0) return CNetworkManager::Instance().Login(std::move(info));
    constexpr float Patience = 10;  // seconds: enough to recognise a player who has signed in before
    GooglePlayGameManager::Instance().SignIn(withTimeout(Patience, [info](bool isSignedIn) mutable {
        if (isSignedIn) {
            info.PlatformType = EPlatformType::GooglePlayGames;
            info.PlatformID = GooglePlayGameManager::Instance().PlatformID();
            info.PlatformNickName = GooglePlayGameManager::Instance().UserName();
        }
        CNetworkManager::Instance().Login(std::move(info));
    }));
}

Routine QORNetworkManager::awaitLogin() {
    co_await seconds(LongestWait);
    giveUp();
}

void QORNetworkManager::OnRequestLogin(const CLoginAck& ack) {
    m_login.clear();
    if (ack.ErrorCode == EErrorCode::COMMON_GDPR_NEED_TO_CHECK_OVER_16_AGE) {
        askConsent(true, OnDisconnectOk);  // the next login carries the answer
    } else if (ack.ErrorCode != EErrorCode::SUCCESS) {
        UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(ack.ErrorCode), NoticeButtonType::Ok,
                                                        {this, OnDisconnectOk});
    } else {
        GDPRManager::Instance().SetPrevGDPRContry();
        m_isChangeServer = false;
        if (AccountManager::Instance().PID() == 0) AdJustManager::Instance()->FirstLogin(ack.PID);
        AccountManager::Instance().Login(ack);
    }
}

void QORNetworkManager::OnLeaveServer() {
    m_login.clear();
    if (!m_isDestroy && !std::exchange(m_isChangeServer, false)) showConnectionLoss();
}

void QORNetworkManager::OnRejectServer() {
    if (!m_isDestroy) showConnectionLoss();
}

void QORNetworkManager::showConnectionLoss() {
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    AudioManager::Instance()->StopAllAudioClip();
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok,
                                                    {Instance(), OnDisconnectOk}, {}, UIPopupLevel::Sky);
}

void QORNetworkManager::OnDisconnectOk() {
    AccountManager::Instance().Logout();
}

bool QORNetworkManager::OnWantsToQuit() {
    return Utility::IsApplicationQuit || !UIPopupPanelManager::Instance()->AskToQuit();
}

}  // namespace archery
