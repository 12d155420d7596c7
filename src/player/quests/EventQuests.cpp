/*
 * Collects the server's notices into one EventQuestData per campaign and answers questions across
 * all of them: what runs, what can be claimed, what an animal counts for, and which weekly rounds
 * need a reset. Whichever notice comes first creates the campaign's entry, and the others add to
 * it. The progress that the player has seen is kept in the local settings as scrambled JSON: it is
 * loaded into the entries once, after the quests have been reported, and saved from them again.
 * ClearEvents drops the entries and allows a new load.
 */
#include "player/quests/EventQuests.h"

#include <algorithm>

#include "core/Utility.h"
#include "data/tables/EventQuestTables.h"
#include "data/views/DataManager.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "net/game/QuestInfos.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"
#include "player/ranking/RankingManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"

namespace archery {

static DateTime now() {
    return CNetworkManager::Instance().ServerTime();
}

// --- notices ---

EventQuestData& EventQuests::entry(int32_t campaignID) {
    if (const auto known = GetEventQuest(campaignID)) return *known;
    // The data is held by shared_ptr, so the returned reference stays good when the list grows.
    return *m_listEventQuests.emplace_back(std::make_shared<EventQuestData>(campaignID));
}

void EventQuests::UpdateEventQuestCampaigns(const std::vector<std::shared_ptr<CEventQuestCampaignInfo>>& campaigns) {
    for (const auto& campaign : campaigns)
        if (campaign) entry(campaign->CampaignID).Update(campaign);
    RefreshEventQuestCampaigns();
}

void EventQuests::UpdateEventQuestInfos(int32_t campaignID,
                                        const std::vector<std::shared_ptr<CEventQuestInfo>>& quests) {
    EventQuestData& data = entry(campaignID);
    for (const auto& quest : quests)
        if (quest) data.dicQuests[quest->Slot] = quest;
    RefreshEventQuestCampaigns();
}

void EventQuests::UpdateEventMilestone(int32_t campaignID,
                                       const std::vector<std::shared_ptr<CEventMilestoneTierInfo>>& tiers) {
    EventQuestData& data = entry(campaignID);
    // Having an entry here is what marks a tier as claimed, even if its reward list is empty.
    for (const auto& tier : tiers)
        if (tier) data.dicReceived[tier->TierID] = tier->RewardedInfos;
}

void EventQuests::CheckEventQuestTimeValues(const CRankingSeasonInfo& season) {
    if (season.RankingType != ERankingType::EventQuestCampaign) return;
    const auto data = GetEventQuest(season.EventQuestCampaignID);
    if (!data) return;
    // This reads the season from RankingManager and not from the argument, so the season must be
    // stored there before this method is called.
    data->CalcTimeValues();
    if (!data->IsValid(now()) && data->IsAbleGetReward(now()))  // asks for the final ranks
        RankingManager::Instance()->SendSearchRankingInfo({ERankingType::EventQuestCampaign, data->CampaignID});
}

void EventQuests::ClearEvents() {
    m_listEventQuests.clear();
    m_resetRequestedFor.clear();
    m_isProgressStatusLoaded = false;
}

// --- queries ---

EventQuests::EventQuestList EventQuests::GetEventQuests(bool check_valid) const {
    // A copy, so that filtering and sorting leave the stored order alone.
    EventQuestList list = m_listEventQuests;
    if (check_valid) std::erase_if(list, [time = now()](const auto& data) { return !data->IsValid(time); });
    // Newest round first. Campaigns whose own record has not come are sorted by a default
    // DateTime.
    std::ranges::stable_sort(list, std::greater(), [](const auto& data) {
        return data->campaignInfo ? data->campaignInfo->RegistrationTime : DateTime();
    });
    return list;
}

std::shared_ptr<EventQuestData> EventQuests::GetEventQuest(int32_t campaignID) const {
    const auto found = std::ranges::find(m_listEventQuests, campaignID, &EventQuestData::CampaignID);
    return found == m_listEventQuests.end() ? nullptr : *found;
}

TimeSpan EventQuests::GetEventQuestRemainTime(EventQuestData& data) {
    // The stored period may be over, so it is brought up to date before the time left is measured.
    data.CalcTimeValues();
    return UIUtility::TimeUntil(data.endTime);
}

bool EventQuests::IsEventQuestTarget(int32_t animalID) const {
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(animalID);
    return animal && !AccountManager::Instance().ValidCheckTutorial(ETutorialStep::EventQuest, false) &&
           std::ranges::any_of(m_listEventQuests, [&](const auto& data) { return data->IsTargetAnimal(*animal); });
}

// With check_valid false, campaigns outside their reward period are included too. Refused tiers
// are left out either way; otherwise a caller that claims whatever is listed would send the same
// refused request again and again.
std::vector<EventQuests::PointReward> EventQuests::CheckEventQuestPointRewards(bool check_valid) const {
    std::vector<PointReward> rewards;
    for (const auto& data : m_listEventQuests)
        if (!check_valid || data->IsAbleGetReward(now()))
            for (const uint8_t tier : data->UnclaimedTiers())
                if (!data->refusedTiers.contains(tier)) rewards.push_back({data->CampaignID, tier});
    return rewards;
}

void EventQuests::RefuseMilestone(int32_t campaignID, uint8_t tier) {
    if (const auto data = GetEventQuest(campaignID)) data->refusedTiers.insert(tier);
}

void EventQuests::OfferRefusedMilestones() {
    for (const auto& data : m_listEventQuests) data->refusedTiers.clear();
}

// Asks only once per round, because the page calls this again and again, and each request keeps the player waiting. A
// round whose rewards can still be taken stays.
bool EventQuests::CheckNeedResetWeeklyEventQuest() {
    bool isAny = false;
    for (const auto& data : m_listEventQuests) {
        const CRefEventQuestCampaign* row = data->refQuestCampaign();
        if (!row || row->ProgressType != static_cast<uint8_t>(EEventQuestCampaignProgressType::WeeklyRepeat)) continue;
        // An end time that is not set means that the period is unknown, not that it is over.
        const bool isOver = data->endTime.isSet() && data->endTime <= now();
        if (!isOver || (data->IsAbleGetReward(now()) && !data->UnclaimedTiers().empty())) continue;
        // Stores the present end time and compares it with the one stored before. The first call
        // for a round finds a different value and sends the request; the next finds the same value
        // and skips it. A new round has another end time, so it is asked for again.
        if (std::exchange(m_resetRequestedFor[data->CampaignID], data->endTime) == data->endTime) continue;
        ServerRequests::SendResetEventQuestCampaignReq(data->CampaignID);
        isAny = true;
    }
    return isAny;
}

// --- what the player has seen ---

static constexpr const char* EVENTQUEST_PROGRESS_STATUS_KEY = "eqc";

// Saving and loading both use this, as applying it twice restores the text. The JSON consists of
// digits and punctuation, so widening each char to 16 bits and narrowing it again loses nothing.
static std::string scramble(const std::string& text) {
    constexpr uint32_t EVENTQUEST_CODE = 0x15;  // keeps ASCII text ASCII
    const std::u16string changed =
        Utility::XOR_EncryptDecrypt(std::u16string(text.begin(), text.end()), EVENTQUEST_CODE);
    return std::string(changed.begin(), changed.end());
}

void EventQuests::LoadEventQuestProcessStatus() {
    // Call this after the quests have been reported, as it fills in only those present in
    // dicQuests. Further calls do nothing until ClearEvents resets the flag.
    if (std::exchange(m_isProgressStatusLoaded, true) || m_listEventQuests.empty()) return;
    std::map<std::string, std::map<std::string, int32_t>> seen;  // points by campaign and quest
    const std::string text = playerSettings().getText(EVENTQUEST_PROGRESS_STATUS_KEY);
    try {
        if (!text.empty()) fromJson(parseJson(scramble(text)), seen);
    } catch (const JsonError& error) {
        log::warning("the seen progress of the event quests cannot be read: ", error.what());
        // Parsing may have stopped halfway, so what was read is dropped and all progress counts as
        // unseen.
        seen.clear();
    }
    for (const auto& data : m_listEventQuests)
        for (const auto& [slot, quest] : data->dicQuests) {
            // The lookups give 0 for a campaign or quest that was never saved. With 40 saved and
            // 50 points now, 40 are taken as seen. With 40 saved and 10 now, the value is ignored
            // and the 10 points count as new.
            const int32_t points = seen[std::to_string(data->CampaignID)][std::to_string(quest->QuestID)];
            if (points <= quest->EventQuestPoint)  // more points than now are from an earlier round
                data->dicCompletedQuests[quest->QuestID] = points;
        }
}

void EventQuests::SaveEventQuestProcessStatus() const {
    json::object campaigns;
    for (const auto& data : m_listEventQuests) {
        if (!data->HasPoints()) continue;
        json::object quests;
        // JSON names are text, so the IDs are written as strings, and loading looks them up in the
        // same form.
        for (const auto& [quest, points] : data->dicCompletedQuests) quests[std::to_string(quest)] = points;
        campaigns[std::to_string(data->CampaignID)] = quests;
    }
    // When no campaign has points, the text saved earlier stays. Otherwise it is replaced as a
    // whole, so campaigns left out above are gone from it.
    if (!campaigns.empty())
        playerSettings().setText(EVENTQUEST_PROGRESS_STATUS_KEY, scramble(json::serialize(campaigns)));
}

}  // namespace archery
