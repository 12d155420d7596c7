#include "title/QORNetworkManager.h"

#include "assets/ClientVersion.h"
#include "core/AudioManager.h"
#include "core/Utility.h"
#include "data/views/DataManager.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/settings/AccountLinking.h"
#include "pages/settings/GDPRManager.h"
#include "pages/settings/PanelPopupAgreementGDPR.h"
#include "pages/settings/PanelTerms.h"
#include "phases/PhaseManager.h"
#include "platform/AdJustManager.h"
#include "platform/Device.h"
#include "platform/GCMManager.h"
#include "platform/SignInServices.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "player/rewards/RewardManager.h"
#include "player/server/AccountAnswers.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/SystemNotices.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(QORNetworkManager);

// --- life ---

void QORNetworkManager::OnAwake() {
    CNetworkManager& front = CNetworkManager::Instance();
    front.ExceptionHandler = [](const std::exception& error) { log::warning("game server: ", error.what()); };
    front.JoinServerHandler = [this] { OnJoinServerComplete(); };
    front.LeaveServerHandler = [this] { OnLeaveServer(); };
    front.RejectServerHandler = [this] { OnRejectServer(); };
    front.ChangeServerHandler = [this] {
        m_isChangeServer = true;
        UIPopupPanelManager::Instance()->CloseTouchDefence();
    };
    initialize();
    assignHandlers();
    assignAnswers();
    PanelPopupNotice::OnMaintenanceOver = OnDisconnectOk;
}

bool QORNetworkManager::initialize() {
    return CNetworkManager::Instance().Initialize(CNetworkManager::Settings, ClientVersion::BuildVersionDetailString());
}

void QORNetworkManager::update() {
    CNetworkManager::Instance().Update();
}

void QORNetworkManager::OnDestroyed() {
    m_isDestroy = true;
    CNetworkManager& front = CNetworkManager::Instance();
    front.Close(true);
    front.JoinServerHandler = front.LeaveServerHandler = front.RejectServerHandler = front.ChangeServerHandler =
        nullptr;
}

static void endWaiting() {
    UIPopupPanelManager::Instance()->CloseTouchDefence();
}

static void tellRefusal(EErrorCode code) {
    if (code != EErrorCode::SUCCESS) UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(code));
}

// Answers to what the player did in the lobby. Here they end the waiting and a refusal is told; what a success
// brings comes as a notice before. A page that goes on after its answer listens to the same event.
void QORNetworkManager::assignAnswers() {
    CNetworkManager& front = CNetworkManager::Instance();
    const auto answer = [this](auto&... events) {
        const auto take = [](const auto& ack) { IsGranted(ack->ErrorCode); };
        (events.add(this, take), ...);
    };
    answer(front.AttachBowAckEvent, front.LevelUpBowAckEvent, front.RankUpBowAckEvent,
           front.ImmediatelyCompleteBowRankUpMissionAckEvent, front.LevelUpLureAckEvent, front.AttachCharacterAckEvent,
           front.PurchaseCharacterAckEvent, front.AttachCostumeAckEvent, front.PurchaseCostumeAckEvent,
           front.ToggleConsumableItemAckEvent, front.ToggleConsumableItemsAckEvent);
    answer(front.UnlockVictoryChestAckEvent, front.OpenVictoryChestAckEvent, front.ReduceVictoryChestOpenTimeAckEvent,
           front.ReserveUnlockVictoryChestAckEvent, front.OpenDuelChestAckEvent, front.RecvGiftAckEvent);
    answer(front.ChangeDailyQuestAckEvent, front.RewardDailyQuestAckEvent, front.RewardDailyGiftAckEvent,
           front.RewardQuestPassTierAckEvent);
    answer(front.PurchaseCardCurationProductAckEvent, front.PurchaseProductAckEvent);

    front.ResetCardCurationAckEvent.add(this, [](const auto&) { endWaiting(); });
    front.ResetEventQuestCampaignAckEvent.add(this, [](const auto&) { endWaiting(); });
    front.NotifyOpenedChestRewardInfoEvent.add(this, [](const auto&) { endWaiting(); });
    front.RefreshDailyGiftAndDailyQuestAckEvent.add(this, [](const auto& ack) { tellRefusal(ack->ErrorCode); });
    // The stage of a new lure has yet to load: the lobby ends the waiting then.
    front.AttachAnimalAckEvent.add(this, [](const auto& ack) {
        AccountManager& account = AccountManager::Instance();
        if (account.ValidCheckTutorial(ETutorialStep::LureChange, false)) {
            account.SetTutorialStep(ETutorialStep::LureChange, true);
            PanelPopupTutorial::HideTutorial();
        }
        if (ack->ErrorCode != EErrorCode::SUCCESS) IsGranted(ack->ErrorCode);
    });
    // A beginner has learnt how to open a chest.
    front.OpenVictoryChestAckEvent.add(this, "tutorial", [](const auto& ack) {
        AccountManager& account = AccountManager::Instance();
        if (ack->ErrorCode != EErrorCode::SUCCESS || !account.ValidCheckTutorial(ETutorialStep::ChestOpen, false))
            return;
        PanelPopupTutorial::HideTutorial();
        account.SetTutorialStep(ETutorialStep::ChestOpen, true);
    });
    // A campaign that has begun anew has to be taken up first.
    front.RewardEventMilestoneTierAckEvent.add(this, [](const auto& ack) {
        endWaiting();
        if (ack->ErrorCode == EErrorCode::QUEST_NEED_TO_RESET_EVENT_QUEST_CAMPAIGN && ack->CampaignID > 0)
            SendResetEventQuestCampaignReq(ack->CampaignID);
        else
            tellRefusal(ack->ErrorCode);
    });
}

// One entry a message: what arrives and who takes it.
void QORNetworkManager::assignHandlers() {
    CNetworkManager& front = CNetworkManager::Instance();
    const auto on = [this](auto& event, auto handler) { event.add(this, handler); };
    const auto account = []() -> AccountManager& { return AccountManager::Instance(); };

    on(front.LoginAckEvent, [this](const auto& ack) { OnRequestLogin(*ack); });

    on(front.NotifyTutorialStepInfoEvent, [=](const auto& info) { account().SetTutorialStepInfo(*info); });
    on(front.NotifyMoneyInfoEvent, [=](const auto& info) { account().SetMoneyInfo(*info); });
    on(front.NotifyCharacterInfosEvent, [=](const auto& info) { account().SetCharacterInfos(info->CharacterInfos); });
    on(front.NotifyCostumeInfosEvent, [=](const auto& info) { account().SetCostumeInfos(info->CostumeInfos); });
    on(front.NotifyBowInfosEvent, [=](const auto& info) {
        account().SetBowInfos(info->BowInfos);
        account().SetBowMasteryInfos(info->BowMasteryInfos);
    });
    on(front.NotifyExpInfoEvent, [=](const auto& info) { account().SetLevelInfo(*info); });
    on(front.NotifyAnimalInfosEvent, [=](const auto& info) { account().SetAnimalLureInfos(info->AnimalInfos); });
    on(front.NotifyConsumableItemInfosEvent,
       [=](const auto& info) { account().SetConsumItemInfos(info->ConsumableItemInfos); });
    on(front.NotifyDuelMatchRecordInfoEvent, [=](const auto& info) { account().SetDuelMathInfo(info); });
    on(front.NotifyNickNameInfoEvent, [=](const auto& info) { account().SetNickNameInfo(*info); });
    on(front.NotifyProfileRankingCareersInfoEvent, [=](const auto& info) { account().SetRankingCareersInfo(info); });
    on(front.NotifyCardCurationProductInfosEvent, [=](const auto& info) { account().UpdateCurationData(*info); });
    on(front.NotifyPurchasedLimitedProductInfosEvent,
       [=](const auto& info) { account().UpdateLimitedPurchaseRecord(info->PurchasedLimitedProductInfos); });

    on(front.NotifyFieldStartInfoEvent, [](const auto& info) { OnNotifyFieldStartInfo(*info); });
    on(front.StartHuntingRoundAckEvent, [](const auto& ack) { OnStartHuntingRoundAck(*ack); });
    on(front.NotifyHuntingRoundEndInfoEvent,
       [](const auto& info) { RoundManager::Instance()->OnNotifyHuntingRoundEndInfo(info); });
    on(front.NotifyFieldEndInfoEvent, [](const auto& info) {
        UIPopupPanelManager::Instance()->CloseTouchDefence();
        RoundManager::Instance()->OnNotifyFieldEndInfo(info);
    });
    on(front.NotifyOpponentHuntingRoundStartInfoEvent, [] { EventManager::ExcuteEvent_OpponentRounStart(); });

    on(front.NotifyGiftInfosEvent,
       [](const auto& info) { RewardManager::Instance().AddRewardBoxItem(info->GiftInfos); });

    on(front.NotifyVictoryChestInfosEvent,
       [](const auto& info) { ChestManager::Instance()->SetVictoryChestInfo(*info); });
    on(front.NotifyDuelChestInfoEvent,
       [](const auto& info) { ChestManager::Instance()->SetDuelChestInfo(info->DuelChestInfo); });

    on(front.NotifyRankingSeasonInfoEvent, [](const auto& info) {
        if (!info->RankingSeasonInfo) return;
        RankingManager::Instance()->SetRankingSeasonInfo(info->RankingSeasonInfo);
        QuestManager::Instance()->CheckEventQuestTimeValues(*info->RankingSeasonInfo);
    });
    on(front.SearchRankingRecordAckEvent,
       [](const auto& ack) { RankingManager::Instance()->OnSearchRankingInfo(ack->RankingRecordSearchResultInfo); });
    on(front.SearchAnimalTopRankerAckEvent,
       [](const auto& ack) { RankingManager::Instance()->OnSearcAnimalTopRankerInfo(*ack); });
    on(front.NotifyRankingPrevSeasonResultInfoEvent,
       [](const auto& info) { RankingManager::Instance()->OnRankingPrevSeasonResultInfo(info); });
    on(front.NotifyRankingSeasonRankRiseInfoEvent,
       [](const auto& info) { RankingManager::Instance()->OnRankingSeasonRankRiseInfo(info); });

    on(front.NotifyDailyQuestInfosEvent, [](const auto& info) { QuestManager::Instance()->SetDailyQuestInfo(info); });
    on(front.NotifyDailyGiftInfosEvent, [](const auto& info) { QuestManager::Instance()->SetDailyGiftInfo(info); });
    on(front.NotifyQuestPassTierInfosEvent,
       [](const auto& info) { QuestManager::Instance()->SetQuestPassTierInfo(info); });
    on(front.NotifyQuestPassSeasonInfoEvent,
       [](const auto& info) { QuestManager::Instance()->SetQuestPassSeasonInfo(info); });
    on(front.NotifyEventQuestCampaignInfosEvent,
       [](const auto& info) { QuestManager::Instance()->UpdateEventQuestCampaigns(info->EventQuestCampaignInfos); });
    on(front.NotifyEventQuestInfosEvent, [](const auto& info) {
        QuestManager::Instance()->UpdateEventQuestInfos(info->CampaignID, info->EventQuestInfos);
    });
    on(front.NotifyEventMilestoneTierInfosEvent, [](const auto& info) {
        QuestManager::Instance()->UpdateEventMilestone(info->CampaignID, info->EventMilestoneTierInfos);
    });

    AccountAnswers::assignHandlers(this);
    AccountLinking::assignHandlers(this);
}

// --- connection and login ---

bool QORNetworkManager::SendConnect(const std::string& serverUrl) {
    CNetworkManager& front = CNetworkManager::Instance();
    if (!front.IsInitialized() && !initialize()) return false;  // what was missing at the start may be there now
    if (!front.IsAllowedServer(serverUrl)) {
        log::error("the settings' allowed_hosts do not name the game server, or it is not a safe address");
        return false;
    }
    m_isChangeServer = front.NetClientState() == CNetClient::EState::Connected;
    front.Connect(serverUrl);
    return true;
}

// A known player logs in at once, a new one accepts the terms first. Where privacy rules apply, both
// answer the consent questions, a known one only if the rules are new to them.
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
    if (!triesPlatform || account.PID() != 0) return CNetworkManager::Instance().Login(std::move(info));
    constexpr float Patience = 10;  // seconds, in which a player who has signed in before is known
    GooglePlayGameManager::Instance().SignIn(answeredWithin(Patience, [info](bool isSignedIn) mutable {
        if (isSignedIn) {
            info.PlatformType = EPlatformType::GooglePlayGames;
            info.PlatformID = GooglePlayGameManager::Instance().PlatformID();
            info.PlatformNickName = GooglePlayGameManager::Instance().UserName();
        }
        CNetworkManager::Instance().Login(std::move(info));
    }));
}

void QORNetworkManager::OnRequestLogin(const CLoginAck& ack) {
    if (ack.ErrorCode == EErrorCode::COMMON_GDPR_NEED_TO_CHECK_OVER_16_AGE) {
        askConsent(true, OnDisconnectOk);  // the next login carries the answer
    } else if (ack.ErrorCode != EErrorCode::SUCCESS) {
        UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(ack.ErrorCode), NoticeButtonType::Ok,
                                                        OnDisconnectOk);
    } else {
        GDPRManager::Instance().SetPrevGDPRContry();
        m_isChangeServer = false;
        if (AccountManager::Instance().PID() == 0) AdJustManager::Instance()->FirstLogin(ack.PID);
        AccountManager::Instance().Login(ack);
    }
}

void QORNetworkManager::OnLeaveServer() {
    if (!m_isDestroy && !std::exchange(m_isChangeServer, false)) showConnectionLoss();
}

void QORNetworkManager::OnRejectServer() {
    if (!m_isDestroy) showConnectionLoss();
}

void QORNetworkManager::showConnectionLoss() {
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    AudioManager::Instance()->StopAllAudioClip();
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok, OnDisconnectOk,
                                                    {}, UIPopupLevel::Sky);
}

void QORNetworkManager::OnDisconnectOk() {
    AccountManager::Instance().Logout();
}

bool QORNetworkManager::OnWantsToQuit() {
    return Utility::IsApplicationQuit || !UIPopupPanelManager::Instance()->AskToQuit();
}

// --- hunts ---

// A duel begins only for a player who still waits for it.
void QORNetworkManager::OnNotifyFieldStartInfo(const CNotifyFieldStartInfo& info) {
    if (RoundManager::Instance()->CurrStageGameMode() == EGameMode::Duel) return;
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    PlayerManager::Instance()->SetRemainTime(info.EndTime);
    PlayerManager::Instance()->SetAnimalStartRunningTime();
    EventManager::ExcuteEvent_GameStart();
}

void QORNetworkManager::OnStartHuntingRoundAck(const CStartHuntingRoundAck& ack) {
    if (!IsGranted(ack.ErrorCode)) return;
    AnimalManager::Instance()->Clear();
    PlayerManager& players = *PlayerManager::Instance();
    players.m_AnimalKillInfo.reset();
    players.m_CurrTurn = ack.HuntRound;
    players.SetAnimalStartRunningTime();
    RoundManager::Instance()->SelectAnimalLure(ack.ChosenTargetAnimalID);
    RoundManager::Instance()->PreloadSpawnData(ack.SpawnedAnimalInfos, ack.HuntRound);
    EventManager::ExcuteEvent_RounStart();
}

}  // namespace archery
