/*
 * Keeps the last season notice and the merged tier notices, and answers from them, together with
 * the reward tables, what the player has unlocked, taken and can still claim. Setting either
 * notice ends with RefreshQuest, and a change in owning the pro pass calls OnProPass first. Until
 * a notice has arrived, the getters fall back to false, 0 or null. Time limits are compared with
 * the server's time, and which rewards are open depends on both the season's state and the
 * unlocked tier.
 */
#include "player/quests/QuestPass.h"

#include <algorithm>

#include "data/tables/QuestTables.h"
#include "data/tables/ShopTables.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"
#include "player/quests/MergeNotice.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

void QuestPass::SetQuestPassTierInfo(const std::shared_ptr<CNotifyQuestPassTierInfos>& packet) {
    // Must be read before the merge, which replaces the stored flag. OnProPass is thus called only
    // on a change, not with each tier notice.
    const bool hadProPass = IsHaveQuestProPass();
    mergeNotice(m_QuestPassTierInfo, packet, &CNotifyQuestPassTierInfos::QuestPassSeasonNum,
                &CNotifyQuestPassTierInfos::QuestPassTierInfos, &CQuestPassTierInfo::TierID);
    // The merge appends tiers it did not know: stored 1, 2, 5 and a new 3 give 1, 2, 5, 3 until
    // they are sorted.
    std::ranges::stable_sort(m_QuestPassTierInfo->QuestPassTierInfos, {},
                             [](const auto& tier) { return tier->TierID; });
    if (hadProPass != IsHaveQuestProPass()) OnProPass();
    RefreshQuest();
}

void QuestPass::SetQuestPassSeasonInfo(const std::shared_ptr<CNotifyQuestPassSeasonInfo>& packet) {
    m_QuestPassSeasonInfo = packet;
    RefreshQuest();
}

void QuestPass::clearQuestPass() {
    m_QuestPassTierInfo = nullptr;
    m_QuestPassSeasonInfo = nullptr;
}

// --- season ---

static bool isToCome(std::optional<DateTime> time) {
    // A missing time counts as not to come. The server's time is used so that the device's clock
    // has no influence.
    return time && *time > CNetworkManager::Instance().ServerTime();
}

std::optional<DateTime> QuestPass::NextSeasonStartTime() const {
    return m_QuestPassSeasonInfo ? m_QuestPassSeasonInfo->NextSeasonStartTime : std::nullopt;
}

bool QuestPass::IsRunningQuestPass() const {
    return m_QuestPassSeasonInfo && m_QuestPassSeasonInfo->State == EQuestPassSeasonState::Running;
}

bool QuestPass::IsDormancyQuestPass() const {
    return m_QuestPassSeasonInfo && m_QuestPassSeasonInfo->State == EQuestPassSeasonState::Dormancy;
}

bool QuestPass::IsDormancyQuestPassAndNextStartTime() const {
    // True whenever the next start lies ahead; the season's state is not looked at.
    return isToCome(NextSeasonStartTime());
}

bool QuestPass::IsDormancyQuestPassAndRewardAble() const {
    // The state test comes first because it also ensures that the season info exists.
    return IsDormancyQuestPass() && isToCome(m_QuestPassSeasonInfo->RewardEndTime);
}

bool QuestPass::IsProPassSaleEnd() const {
    // The sale ends with the running season or at its own end time, whichever comes first. Without
    // season info the first test already returns true, so the pointer is not used.
    return !IsRunningQuestPass() || !isToCome(m_QuestPassSeasonInfo->ProPassSaleEndTime);
}

// Asking has an effect: a call that gets past the first test records the current season and day as
// seen, even if it then returns false. Call it only when the popup would really be opened on true.
bool QuestPass::IsProPassPurchasePopupShow() const {
    constexpr int OncePerSeason = 1, OncePerDay = 2;
    constexpr const char* PlayerPrefs_PopupQuestIn = "playerprefs_popupquestin";  // season * 100 + day of the month
    if (IsHaveQuestProPass() || IsProPassSaleEnd()) return false;
    // The season info exists here, since IsProPassSaleEnd returns true without it.
    const int season = m_QuestPassSeasonInfo->SeasonNum, day = DateTime::utcNow().day();
    const int last = playerSettings().getInt(PlayerPrefs_PopupQuestIn);
    // Season 12 on the 7th is stored as 1207, from which last / 100 gives 12 and last % 100 gives
    // 7. The previous value has to be read before this line overwrites it.
    playerSettings().setInt(PlayerPrefs_PopupQuestIn, static_cast<int>(int64_t{season} * 100 + day));
    const auto rule = DataManager::Instance().GetQuestConfig<int32_t>("ProPass_PurchasePopup_ShowSetup");
    // With nothing recorded yet, any rule other than 0 shows the popup.
    if (last <= 0) return rule != 0;
    return (rule == OncePerSeason && season != last / 100) || (rule == OncePerDay && day != last % 100);
}

std::string QuestPass::QuestPassSeasonName() {
    return LocalizeUtility::Localize(DataManager::Instance().GetQuestConfig<TableText>("QuestPass_SeasonName"));
}

std::string QuestPass::QuestPassSeasonNumText() const {
    return LocalizeUtility::LocalizeFormat("ProPass_SeasonNum",
                                           m_QuestPassSeasonInfo ? m_QuestPassSeasonInfo->SeasonNum : 0);
}

std::string QuestPass::QuestPassMainAssetID() {
    return DataManager::Instance().GetQuestConfig<TableText>("QuestMain_Background_AssetName");
}

std::string QuestPass::ProPassAssetID() {
    return DataManager::Instance().GetQuestConfig<TableText>("ProPass_PurchasePopup_AssetName");
}

// --- tiers ---

bool QuestPass::IsHaveQuestProPass() const {
    return m_QuestPassTierInfo && m_QuestPassTierInfo->IsHaveProPass;
}
uint8_t QuestPass::QuestPassUnlockTierID() const {
    return m_QuestPassTierInfo ? m_QuestPassTierInfo->UnlockTierID : 0;
}
int16_t QuestPass::QuestPassPoint() const {
    return m_QuestPassTierInfo ? m_QuestPassTierInfo->QuestPoint : 0;
}
int16_t QuestPass::QuestTargetPoint() const {
    return m_QuestPassTierInfo ? m_QuestPassTierInfo->TargetQuestPoint : 0;
}

bool QuestPass::IsLastTierUnlock() const {
    return QuestPassUnlockTierID() == DataManager::Instance().GetQuestPassLastTierID();
}

// The notice carries reward info for a tier only once that reward is taken, so null means not
// taken yet. The result belongs to the stored notice and must not be kept beyond the next one.
const CRewardInfo* QuestPass::received(uint8_t tierID, bool isFree) const {
    if (!m_QuestPassTierInfo) return nullptr;
    const auto& tiers = m_QuestPassTierInfo->QuestPassTierInfos;
    const auto tier = std::ranges::find_if(tiers, [=](const auto& info) { return info->TierID == tierID; });
    if (tier == tiers.end()) return nullptr;
    return (isFree ? (*tier)->FreePassRewardInfo : (*tier)->ProPassRewardInfo).get();
}

int QuestPass::rewardAbleCount(const CRefQuestPass& tier) const {
    if (tier.ID > QuestPassUnlockTierID()) return 0;
    // A reward type of 0 in the table means that the tier has no reward on that side.
    const bool isFreeLeft = tier.FreeRewardType != 0 && !received(tier.ID, true);
    const bool isProLeft = IsHaveQuestProPass() && tier.ProRewardType != 0 && !received(tier.ID, false);
    // Adds two bools, giving 0 to 2. An unlocked tier with both rewards, of which the free one is
    // taken, gives 1 to an owner of the pro pass and 0 to others.
    return isFreeLeft + isProLeft;
}

int QuestPass::GetQuestPassRewardAbleCount() const {
    // Rewards can be claimed while the season runs and, once it is dormant, until RewardEndTime.
    // Outside these times even untaken rewards count as none.
    if (!IsRunningQuestPass() && !IsDormancyQuestPassAndRewardAble()) return 0;
    int count = 0;
    for (const CRefQuestPass* tier : DataManager::Instance().GetQuestPassRefList()) count += rewardAbleCount(*tier);
    return count;
}

// The first tier in table order with a reward to claim, else the last unlocked one. At least 1 is
// returned, so there is a position even before any tier is unlocked.
uint8_t QuestPass::GetQuestPassTierPos() const {
    for (const CRefQuestPass* tier : DataManager::Instance().GetQuestPassRefList())
        if (rewardAbleCount(*tier) > 0) return tier->ID;
    return std::max<uint8_t>(QuestPassUnlockTierID(), 1);
}

QuestPass::TierReward QuestPass::GetQuestPassTierRewardInfo(const CRefQuestPass& tier, bool isFree) const {
    // A taken reward is reported as the server gave it, because the table may name an item for
    // which the player got a substitute.
    if (const CRewardInfo* taken = received(tier.ID, isFree))
        return {taken->ItemType, taken->ItemID, taken->ItemAmount, true};
    const auto type = static_cast<EItemType>(isFree ? tier.FreeRewardType : tier.ProRewardType);
    const int32_t id = isFree ? tier.FreeRewardKey : tier.ProRewardKey;
    const bool isCharacter = type == EItemType::Character;
    const auto kind = isCharacter ? CommonDefine::EquipTypes::Character : CommonDefine::EquipTypes::Costume;
    const bool isUnique = isCharacter || type == EItemType::Costume;
    // Only characters and costumes can be owned just once. For other types the first test decides,
    // so the kind chosen above, which would be Costume, is not used.
    if (!isUnique || !AccountManager::Instance().GetEquipment(kind, id))
        return {type, id, isFree ? tier.FreeRewardAmount : tier.ProRewardAmount};
    const DataManager& data = DataManager::Instance();
    // An item that the player already owns is replaced by its own substitute from the table, if
    // there is one, and otherwise by a configured amount of coins.
    if (const auto* other = data.GetQuestPassSubstitute(type, id))
        return {static_cast<EItemType>(other->SubstituteRewardType), other->SubstituteRewardKey,
                other->SubstituteRewardAmount};
    return {EItemType::Coin, 0,
            data.GetQuestConfig<int32_t>(isCharacter ? "QuestPass_DefaultSubstitute_Character_CoinAmount"
                                                     : "QuestPass_DefaultSubstitute_Costume_CoinAmount")};
}

const CRefShopProduct* QuestPass::QuestPassShopProduct() const {
    const auto products = DataManager::Instance().GetShopProductRef(EItemType::ProPass);
    const DateTime start = m_QuestPassSeasonInfo ? m_QuestPassSeasonInfo->StartTime : DateTime{};
    // Looks for the product whose sales period matches the start of the season, not the current
    // time, so the choice stays the same throughout the season.
    const auto ofSeason = std::ranges::find_if(products, [&](const CRefShopProduct* product) {
        return UIUtility::CheckTime(product->SalesStartTime, product->SalesEndTime, start) == 0;
    });
    // If no product matches, the first one is used; null is returned only when there are no pro
    // pass products at all.
    return ofSeason != products.end() ? *ofSeason : products.empty() ? nullptr : products.front();
}

float QuestPass::ReduceVictoryChestOpenTimePer() {
    return DataManager::Instance().GetQuestConfig<float>("QuestPass_ProPass_Perk_ReduceVictoryChestUnlockTime_Percent");
}

}  // namespace archery
