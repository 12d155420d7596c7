/*
 * Fills one row of a ranking from different kinds of record. The record methods turn their input
 * into a Standing, some adding a reward from the division's table or from the record itself, and
 * pass it to the SetRankInfo that takes a Standing, where the row is drawn. The player's own row
 * takes its profile from the account instead of the record.
 */
#include "pages/leaderboards/UISlotRankPlayerInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/RankingTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/account/AccountManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotRankPlayerInfo);

using namespace GameObjectUtility;
using UIUtility::GetNumberChange;

// The clan is null, so the player's own row shows no clan.
static CPlayerRankingProfileInfo ownProfile() {
    const AccountManager& account = AccountManager::Instance();
    return {static_cast<int16_t>(account.Level()), account.FacebookID(), account.NickName(), account.CountryCode(),
            nullptr};
}

void UISlotRankPlayerInfo::SetRankInfo(const Standing& standing) {
    const bool isMy = AccountManager::Instance().IsMyPidCheck(standing.PID);
    const bool hasReward = standing.RewardType != EItemType::None;
    SafeSetActive(m_texReward, hasReward);
    if (hasReward) RewardManager::ShowIcon(m_icon, m_texReward, standing.RewardType, standing.RewardID);
    // Set even without a reward, because a reused row may have held a chest.
    PanelPopupChestInfo::OpenOnTap(m_texReward, standing.RewardType, standing.RewardID);
    // The player gets the account's data, others the profile in the record, or a default one if
    // the record has none, so SetProfileInfo needs no null case.
    SetProfileInfo(isMy ? ownProfile() : standing.Profile ? *standing.Profile : CPlayerRankingProfileInfo{});
    SafeSetActive(m_objMyBg, isMy);
    SafeSetActive(m_objOtherBg, !isMy);
    SetRank(standing.Rank);
    SafeText(m_labelPoint, GetNumberChange(standing.Score));
    SafeTextFormat(m_labelTrophyCount, "x{0}", GetNumberChange(standing.Trophy));
}

// Other players choose these names: control characters such as line breaks become spaces.
static std::string oneLine(std::string name) {
    // A char may be signed: the byte 0xC3 of a UTF-8 letter would then be -61, below the space,
    // and be replaced. The cast makes it 195, so just the bytes 0 to 31 change.
    std::ranges::replace_if(
        name, [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
    return name;
}

void UISlotRankPlayerInfo::SetProfileInfo(const CPlayerRankingProfileInfo& profile) {
    m_picture.Show(m_texProfile, profile.FacebookID);
    SafeText(m_labelLevel, profile.Level > 0 ? GetNumberChange(int{profile.Level}) : "");
    SafeText(m_labelName, oneLine(profile.NickName));
    if (m_texNation) m_texNation->mainTexture = ResourceManager::GetFlag(profile.CountryCode);
    const auto& clan = profile.ClanInfo;
    SafeSetActive(m_objClanNone, false);
    SafeSetActive(m_texClan, clan != nullptr);
    SafeSetActive(m_labelClanName, clan != nullptr);
    if (!clan) return;
    SafeText(m_labelClanName, oneLine(clan->ClanName));
    if (const auto mark = ResourceManager::GetClanIcon(clan->MarkID); mark && m_texClan) m_texClan->mainTexture = mark;
}

void UISlotRankPlayerInfo::SetRank(int32_t rank) {
    // A rank of 0 or below reads "-" instead of a number.
    SafeText(m_labelRank, rank > 0 ? GetNumberChange(rank) : "-");
    CommonDefine::SetPlayerRankColor(m_sprRankBg.get(), rank);
}

// --- records ---

void UISlotRankPlayerInfo::SetRankPlayerInfo(const CRankingRecordInfo& info) {
    // The score goes in twice, as the score and as the trophy count, so both labels show the same
    // number.
    SetRankInfo({info.PID, info.RankingProfileInfo, info.Rank, info.Score, info.Score});
}

// Takes rows of either reward table, as both have RewardType and RewardKey. If there is no row for
// the rank, the Standing keeps its default reward.
template <class Row>
static UISlotRankPlayerInfo::Standing withReward(const CRankingRecordInfo& info, const Row* reward) {
    UISlotRankPlayerInfo::Standing standing{info.PID, info.RankingProfileInfo, info.Rank, info.Score};
    if (!reward) return standing;
    standing.RewardType = static_cast<EItemType>(reward->RewardType);
    standing.RewardID = reward->RewardKey;
    return standing;
}

void UISlotRankPlayerInfo::SetRankChampionshipInfo(int32_t divisionID, const CRankingRecordInfo& info) {
    SetRankInfo(withReward(info, DataManager::Instance().GetChampionshipRewardRef(divisionID, info.Rank)));
}

void UISlotRankPlayerInfo::SetRankWinpointInfo(int32_t divisionID, const CRankingRecordInfo& info) {
    SetRankInfo(withReward(info, DataManager::Instance().GetWinpointRewardRef(divisionID, info.Rank)));
}

void UISlotRankPlayerInfo::SetRankInfo(const CPrevSeasonRankingRecordInfo& info) {
    // A record without a reward uses a default CRewardInfo, so its fields can be read below
    // without a null check.
    const CRewardInfo reward = info.RewardInfo ? *info.RewardInfo : CRewardInfo{};
    SetRankInfo({info.PID, info.RankingProfileInfo, info.Rank, info.Score, 0, reward.ItemType, reward.ItemID});
}

}  // namespace archery
