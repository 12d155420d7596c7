/*
 * Turns the game server's answers and notices into the state of one player, and keeps that
 * player's ID and access key in step with the stored ones. Login stores the player before it fires
 * OnLogin; notices then fill in the rest, and IsLoggedIn waits for the flags that several of them
 * raise. The first money and level notices set a starting point, while later ones signal a change.
 * Logout and SwitchPlayer both go through endSession, which lowers the flags and reloads the
 * stored player for the next login.
 */
#include "player/account/AccountManager.h"

#include <algorithm>

#include "core/Session.h"
#include "core/SharedRandom.h"
#include "core/Utility.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "platform/LocalData.h"
#include "player/account/AccountStorage.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

// Keys in the player settings. Values saved under these names are no longer found if a key is
// renamed.
static const std::string playerpref_tutorialanimalfinddir = "tutorialanimalfinddir";
static const std::string playerpref_prevunlockstage = "prevunlockstage";

static DateTime serverTime() {
    return CNetworkManager::Instance().ServerTime();
}

// RefreshEquipmentData is static and finds the items through their own registry, so its
// subscription needs no object.
AccountManager::AccountManager() {
    DataManager::Instance().onTablesReloaded.add(nullptr, "owned items", BaseEquipment::RefreshEquipmentData);
    subscribeToServer();
    Load();
}

void AccountManager::subscribeToServer() {
    CNetworkManager& network = CNetworkManager::Instance();
    const auto on = [this](auto& notice, auto handler) { notice.add(this, handler); };
    on(network.NotifyTutorialStepInfoEvent, [this](const auto& info) { SetTutorialStepInfo(*info); });
    on(network.NotifyMoneyInfoEvent, [this](const auto& info) { SetMoneyInfo(*info); });
    on(network.NotifyExpInfoEvent, [this](const auto& info) { SetLevelInfo(*info); });
    on(network.NotifyNickNameInfoEvent, [this](const auto& info) { SetNickNameInfo(*info); });
    on(network.NotifyInterlockedPlatformInfosEvent, [this](const auto& info) { SetPlatformInfos(*info); });
    // The duel and ranking notices are handed over as shared pointers because the account keeps
    // the whole notice. The others are unpacked.
    on(network.NotifyDuelMatchRecordInfoEvent, [this](const auto& info) { SetDuelMathInfo(info); });
    on(network.NotifyProfileRankingCareersInfoEvent, [this](const auto& info) { SetRankingCareersInfo(info); });

    on(network.NotifyCharacterInfosEvent, [this](const auto& info) { SetCharacterInfos(info->CharacterInfos); });
    on(network.NotifyCostumeInfosEvent, [this](const auto& info) { SetCostumeInfos(info->CostumeInfos); });
    on(network.NotifyBowInfosEvent, [this](const auto& info) {
        SetBowInfos(info->BowInfos);
        SetBowMasteryInfos(info->BowMasteryInfos);
    });
    on(network.NotifyAnimalInfosEvent, [this](const auto& info) { SetAnimalLureInfos(info->AnimalInfos); });
    on(network.NotifyConsumableItemInfosEvent,
       [this](const auto& info) { SetConsumItemInfos(info->ConsumableItemInfos); });

    on(network.NotifyCardCurationProductInfosEvent, [this](const auto& info) { UpdateCurationData(*info); });
    on(network.NotifyPurchasedLimitedProductInfosEvent,
       [this](const auto& info) { UpdateLimitedPurchaseRecord(info->PurchasedLimitedProductInfos); });
    // A granted answer only fires OnNickName. The name itself is stored by SetNickNameInfo when
    // its notice comes.
    on(network.ChangeNickNameAckEvent, [this](const auto& ack) {
        if (ServerRequests::IsGranted(ack->ErrorCode)) OnNickName();
    });
}

// --- who plays ---

void AccountManager::Load() {
    const auto player = AccountStorage::load();
    m_isStored = player.has_value();
    m_PID = player ? player->pid : 0;
    m_AccessKey = player ? player->accessKey : "";
}

// Memory takes the new player even if storing fails. m_isStored is then false, so the next call
// with the same values writes again instead of returning early.
bool AccountManager::Save(int64_t pid, const std::string& accessKey) {
    if (m_isStored && pid == m_PID && accessKey == m_AccessKey) return true;  // avoids the slow keyring
    m_PID = pid;
    m_AccessKey = accessKey;
    return m_isStored = AccountStorage::save({pid, accessKey});
}

// --- login ---

// If the player cannot be stored, they must try again or quit: otherwise they would be lost at the next start.
void AccountManager::Login(const CLoginAck& packet) {
    // Must run before Save, which overwrites the m_PID that the check compares with. On a retry
    // after a failed Save the IDs already match, so nothing is deleted twice.
    if (!m_isLoggedIn) CheckLocalData(packet.PID);
    m_CountryCode = packet.CountryCode;
    if (!Save(packet.PID, packet.AccessKey)) {
        return UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::PlayerNotStored, NoticeButtonType::CancelOk,
                                                               {this, [this, packet] { Login(packet); }},
                                                               {this, Utility::OnAppQuit}, UIPopupLevel::Sky);
    }
    m_isLoggedIn = true;
    OnLogin();
}

// When another player logs in, deletes what this device remembers of the one before.
void AccountManager::CheckLocalData(int64_t pid) {
    // The zeros below make the getters read the settings again. Without them the previous player's
    // cached values would stay in use after the settings are gone.
    if (pid == m_PID) return;
    resetBadges();
    forgetPlayerSettings();
    m_PrevUnlockStageID = 0;
    m_TutorialAnimalFindDirCount = 0;
}

// Duel record, ranking and platform links are not waited for, so they may still be missing when
// this is true.
bool AccountManager::IsLoggedIn() const {
    return m_isLoggedIn && m_isNickNameInfo && m_isTutorial && m_isMoneyInfo && m_isLevel &&
           hasArrived(EquipTypes::Character) && hasArrived(EquipTypes::Costume) && hasArrived(EquipTypes::Bow) &&
           hasArrived(EquipTypes::BowMastery) && hasArrived(EquipTypes::AnimalLure);
}

void AccountManager::Logout() {
    endSession(true);
    PhaseManager::Instance()->ChangePhase(CommonDefine::Phase::Title, true, true, true);
}

bool AccountManager::SwitchPlayer(int64_t pid, const std::string& accessKey) {
    // Storing comes first so that a failure leaves the session untouched. CheckLocalData must come
    // before endSession, whose Load replaces m_PID with the new ID and would make the two look
    // like the same player.
    if (!AccountStorage::save({pid, accessKey})) return false;
    CheckLocalData(pid);
    endSession(false);
    return true;
}

void AccountManager::endSession(bool isStepReported) {
    UIPopupPanelManager::Instance()->CloseAll();  // before the data that they show is cleared
    clearAccount();
    // clearAccount leaves the tutorial step alone, so the change to None is still noticed here and
    // can be reported. If the step was None already, nothing is sent.
    SetTutorialStep(ETutorialStep::None, isStepReported);
    GameClear();
    // After SwitchPlayer this picks up the player just stored, after Logout the same one as
    // before.
    Load();
    ClearShopData();
    Session::OnLogout();
}

// Keeps the items, which the title clears later, and the highest stage, which the next notice replaces.
void AccountManager::clearAccount() {
    m_isLoggedIn = m_isMoneyInfo = m_isLevel = m_isNickNameInfo = m_isTutorial = false;
    expectFirstNotices();
    SetCurrStageID(0);
    m_Coin = m_Cash = 0;
    m_PrevLevel = m_PrevExp = m_Level = m_Exp = 0;
    m_PrevInGameLevel = 0;
    m_FacebookID.clear();
    m_NickName.clear();
    m_NickNameChangeCount = 0;
    m_NickNameChangeableTime.reset();
    m_RankingCareersInfo = nullptr;
    m_DuelMatchInfo = nullptr;
}

// --- money and level ---

void AccountManager::SetMoneyInfo(const CNotifyMoneyInfo& packet) {
    m_Coin = packet.Coin;
    m_Cash = packet.Cash;
    // std::exchange returns the old flag, so the first notice after a logout only stores the
    // amounts. If 500 coins arrive first and 450 later, only the second notice fires RefreshCost.
    if (std::exchange(m_isMoneyInfo, true)) RefreshCost();
}

// Any type other than cash or coins counts as not affordable.
bool AccountManager::CostCheck(ECostType type, int32_t price) const {
    if (type == ECostType::Cash) return m_Cash >= price;
    return type == ECostType::Coin && m_Coin >= price;
}

// The level at login counts as already shown to the player. A later level-up counts only after its celebration.
void AccountManager::SetLevelInfo(const CNotifyExpInfo& packet) {
    // Set before PrevMaxUnlockStageID below, which may take this value as the stage already
    // announced.
    m_MaxUnlockStageID = packet.MaxUnlockStageID;
    m_Level = packet.Level;
    m_Exp = packet.Exp;
    // A login at level 5 sets m_PrevLevel to 5. A later notice with level 6 leaves it at 5, so
    // IsLevelUp stays true until RefreshLevel is called.
    if (std::exchange(m_isLevel, true)) return void(RefreshLevelInfo(false));
    PrevMaxUnlockStageID();  // remembers the current stage if none was announced yet
    RefreshLevel();
}

void AccountManager::RefreshLevel() {
    m_PrevLevel = m_Level;
    m_PrevExp = m_Exp;
    RefreshLevelInfo(true);
}

// --- stages ---

int32_t AccountManager::PrevMaxUnlockStageID() {
    // 0 means not known yet: first the settings are asked, then the highest stage now open is
    // taken as announced. With 3 saved and 4 open this returns 3, and IsUnlockStage is true until
    // RefreshUnlockStage saves the 4.
    if (m_PrevUnlockStageID == 0) m_PrevUnlockStageID = playerSettings().getInt(playerpref_prevunlockstage);
    if (m_PrevUnlockStageID == 0) RefreshUnlockStage();
    return m_PrevUnlockStageID;
}

void AccountManager::RefreshUnlockStage() {
    m_PrevUnlockStageID = m_MaxUnlockStageID;
    playerSettings().setInt(playerpref_prevunlockstage, m_PrevUnlockStageID);
}

int32_t AccountManager::CurrCountryID() const {
    const CRefStage* stage = DataManager::Instance().GetStageRef(CurrStageID());
    return stage ? stage->CountryID : 0;
}

// --- profile ---

void AccountManager::SetNickNameInfo(const CNotifyNickNameInfo& packet) {
    m_isNickNameInfo = true;
    // A player without a name is shown by ID, such as "42". This uses the m_PID of this moment, so
    // the login answer must have been handled before.
    m_NickName = packet.NickName.empty() ? std::to_string(m_PID) : packet.NickName;
    m_NickNameChangeCount = packet.ChangedCnt;
    m_NickNameChangeableTime = packet.ChangeableTime;
}

void AccountManager::SetPlatformInfos(const CNotifyInterlockedPlatformInfos& packet) {
    // A list without a Facebook link leaves the known ID as it is. With several such links the
    // last one wins.
    for (const auto& link : packet.InterlockedPlatformInfos)
        if (link && link->PlatformType == EPlatformType::Facebook) m_FacebookID = link->PlatformID;
}

bool AccountManager::IsNickNameChangeAble() const {
    // Without a set time the name can be changed at once. The exact moment itself already counts
    // as allowed.
    return !m_NickNameChangeableTime || *m_NickNameChangeableTime <= serverTime();
}

// --- shop ---

void AccountManager::UpdateCurationData(const CNotifyCardCurationProductInfos& packet) {
    m_ResetTime = packet.ResetTime;
    m_listCardCurationProductInfos = packet.CardCurationProductInfos;
    // The sort and GetCurationData read every entry without a null check, so empty ones must go
    // first.
    std::erase(m_listCardCurationProductInfos, nullptr);
    // Products with the same slot keep the order in which the server sent them, and
    // GetCurationData returns the first of them.
    std::stable_sort(m_listCardCurationProductInfos.begin(), m_listCardCurationProductInfos.end(),
                     [](const auto& a, const auto& b) { return a->Slot < b->Slot; });
}

const CCardCurationProductInfo* AccountManager::GetCurationData(uint8_t slot) const {
    for (const auto& product : m_listCardCurationProductInfos)
        if (product->Slot == slot) return product.get();
    return nullptr;
}

bool AccountManager::IsValidCurations() const {
    return m_ResetTime.isSet() && serverTime() < m_ResetTime;
}

float AccountManager::GetCurationRemainTime() const {
    // The check keeps the result from going below zero once the offer has ended or when no time is
    // set.
    return IsValidCurations() ? static_cast<float>((m_ResetTime - serverTime()).totalSeconds()) : 0;
}

// Merges, unlike UpdateCurationData, which replaces its list. Products not named here keep their
// record, and a named one takes the new count instead of adding to it: 1 and then 2 gives 2.
void AccountManager::UpdateLimitedPurchaseRecord(const Records<CPurchasedLimitedProductInfo>& infos) {
    for (const auto& info : infos)
        if (info) m_dicLimitedProduct[info->ProductID] = info;
}

int32_t AccountManager::GetLimitedPurchaseCount(int32_t productID) const {
    const auto found = m_dicLimitedProduct.find(productID);
    return found == m_dicLimitedProduct.end() ? 0 : found->second->PurchasedCnt;
}

void AccountManager::ClearShopData() {
    m_ResetTime = {};
    m_listCardCurationProductInfos.clear();
    m_dicLimitedProduct.clear();
}

// --- duels ---

int32_t AccountManager::Trophy() const {
    return m_DuelMatchInfo ? m_DuelMatchInfo->Trophy : 0;
}

bool AccountManager::HasDuelled() const {
    const auto& duels = m_DuelMatchInfo;
    // Draws count as duels too. Until the record has arrived the answer is false.
    return duels && duels->TotalWinCnt + duels->TotalLoseCnt + duels->TotalDrawCnt > 0;
}

bool AccountManager::IsFirstDuel() const {
    return ValidCheckTutorial(ETutorialStep::DuelMode, false) && !HasDuelled();
}

// --- tutorial ---

void AccountManager::SetTutorialStepInfo(const CNotifyTutorialStepInfo& packet) {
    m_isTutorial = true;
    // The step came from the server, so it is not sent back.
    SetTutorialStep(packet.TutorialStep, false);
}

void AccountManager::SetTutorialStep(ETutorialStep step, bool isSendPacket) {
    // The new step is in place before TutorialEnded fires, so its listeners already read it. The
    // signal fires for Max even if the step was Max before, whereas the server hears only of a
    // change.
    const bool isChanged = std::exchange(m_TutorialStep, step) != step;
    if (step == ETutorialStep::Max) TutorialEnded();
    if (isSendPacket && isChanged) ServerRequests::SendNotifyCompletedTutorialStepInfo(step);
}

bool AccountManager::ValidCheckTutorial(ETutorialStep step, bool isPrevCheck) const {
    // For a step with the value 5, isPrevCheck accepts only 4, while the other test accepts
    // everything below 5.
    if (isPrevCheck) return static_cast<int>(m_TutorialStep) == static_cast<int>(step) - 1;
    return m_TutorialStep < step;
}

bool AccountManager::ValidCheckRankDisplay() const {
    return m_TutorialStep == ETutorialStep::SoloMode || m_TutorialStep == ETutorialStep::SoloMode2;
}

uint8_t AccountManager::TutorialAnimalFindDirCount() {
    // 0 also stands for not read yet, so the settings are asked again on each call until the count
    // is above 0.
    if (m_TutorialAnimalFindDirCount == 0)
        m_TutorialAnimalFindDirCount = static_cast<uint8_t>(playerSettings().getInt(playerpref_tutorialanimalfinddir));
    return m_TutorialAnimalFindDirCount;
}

void AccountManager::SetTutorialAnimalFindDirCount(uint8_t count) {
    if (m_TutorialAnimalFindDirCount > 2) {
        m_TutorialAnimalFindDirCount = 2;
        return;
    }
    m_TutorialAnimalFindDirCount = count;
    playerSettings().setInt(playerpref_tutorialanimalfinddir, count);
}

// --- around a hunt ---

void AccountManager::GameClear() {
    Utility::ClearRandomValue();
    Session::OnGameClear();
}

}  // namespace archery
