/*
 * Runs two popups: one claims a reached milestone, the other presents a finished ranking. For a
 * milestone, SetData has to return true before the popup opens, because OnIn uses the campaign's
 * row unchecked. OnIn fills the widgets and listens for the server's answer, which closes the
 * popup. The outcome stays in m_isClaimed, where the next SetData finds it and decides whether the
 * following milestone claims itself.
 */
#include "pages/events/EventResultPopups.h"

#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/EventQuestTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/events/EventQuestWidgets.h"
#include "pages/events/UIObjectSimpleItem.h"
#include "player/quests/QuestManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupEventQuestReward);
REGISTER_COMPONENT(PanelPopupEventQuestRankingResult);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

static const CRefEventQuestCampaign* rowOf(int32_t campaignID) {
    return CReferenceManager::Instance().FindRefEventQuestCampaign(campaignID);
}

// --- a milestone ---

bool PanelPopupEventQuestReward::SetData(int32_t campaignID, uint8_t tier, bool followsAnother) {
    m_isClaimed &= followsAnother;
    // Compares with the previous campaign, so it must come before m_campaignID is overwritten.
    // After tier 1 was claimed, tier 2 of the same campaign claims itself if followsAnother is
    // true; a milestone of another campaign waits for a tap.
    m_isAutoClaim = m_isClaimed && campaignID == m_campaignID;
    m_campaignID = campaignID;
    m_targetTier = tier;
    return rowOf(campaignID) && isClaimable();
}

bool PanelPopupEventQuestReward::isClaimable() const {
    const auto campaign = QuestManager::Instance()->GetEventQuest(m_campaignID);
    const auto tiers = campaign ? campaign->UnclaimedTiers() : std::vector<uint8_t>();
    // A campaign that the QuestManager no longer has yields an empty list, so nothing is claimable
    // then.
    return std::ranges::find(tiers, m_targetTier) != tiers.end();
}

void PanelPopupEventQuestReward::awake() {
    SafeSetClickEvent(btnClaim, [this] {
        // Stops a pending automatic claim, which would otherwise send the same request a second
        // time.
        m_ClaimCoroutine.clear();
        claim();
    });
}

void PanelPopupEventQuestReward::claim() const {
    if (IsIn()) ServerRequests::SendRewardEventMilestoneTierReq(m_campaignID, m_targetTier);
}

// Claims after a short time for reading. Only time on top counts: the previous milestone's chest may still be opening
// above this popup.
Routine PanelPopupEventQuestReward::claimOnceRead() {
    constexpr float ReadingTime = 0.7f;
    // Frames that do not count leave the sum as it is, so the wait pauses under another popup and
    // does not start over.
    for (float read = 0; read < ReadingTime; co_await nextFrame())
        if (UIPopupPanelManager::Instance()->CurrentPopup() == this && IsStopAnimation())
            read += TimeHelper::CheckDeltaTime();
    claim();
}

void PanelPopupEventQuestReward::OnIn(bool) {
    // Only a successful answer sets this again. A popup that closes without one thus ends the
    // series of automatic claims.
    m_isClaimed = false;
    m_ClaimCoroutine.clear();
    if (m_isAutoClaim) m_ClaimCoroutine.play(this, claimOnceRead());
    CNetworkManager::Instance().RewardEventMilestoneTierAckEvent.add(whileOpen(), [this](const auto& ack) {
        m_isClaimed = ack->ErrorCode == EErrorCode::SUCCESS;
        // The popup closes after a refusal too, so the QuestManager is told which milestone was
        // refused.
        if (!m_isClaimed) QuestManager::Instance()->RefuseMilestone(m_campaignID, m_targetTier);
        Out();
    });
    // If the campaign's next round begins before the claim, the reward arrives as a gift, and this popup closes.
    QuestManager::Instance()->RefreshEventQuestCampaigns.add(whileOpen(), [this] {
        if (!isClaimable()) Out();
    });
    const CRefEventQuestCampaign& campaign = *rowOf(m_campaignID);
    ShowBanner(m_icon, texIcon, campaign, false);
    SafeText(labelEventName, Localize(campaign.Name));
    SafeText(labelMilestoneNumber, LocalizeFormat("EventQuest_Point_Reached", int{m_targetTier}));
    ShowRewards(wrapContent, DataManager::Instance().GetEventQuestPointRewardGroup(m_campaignID, m_targetTier), true);
}

// --- a ranking that is over ---

void PanelPopupEventQuestRankingResult::OnIn(bool isFirstCall) {
    SeasonResultPopup::OnIn(isFirstCall);
    // Without a result or a table row the title is emptied and the banner is not touched.
    const auto* campaign = m_targetResultData ? rowOf(m_targetResultData->EventQuestCampaignID) : nullptr;
    SafeText(labelTitle, campaign ? Localize(campaign->Name) : std::string());
    if (campaign) ShowBanner(m_icon, texBanner, *campaign, false);
}

// Looks into the design tables, which contain all rewards of a rank: the record contains at most one item.
bool PanelPopupEventQuestRankingResult::isRewarded(const CPrevSeasonRankingRecordInfo& record) const {
    const auto* rewards =
        DataManager::Instance().GetEventQuestRankingRewardGroup(m_targetResultData->EventQuestCampaignID, record.Rank);
    // A rank without a reward group and one with an empty group both count as unrewarded.
    return rewards && !rewards->empty();
}

}  // namespace archery
