/*
 * Schedules local notifications when the player leaves the game and cancels them when the player
 * returns. On a pause, MakePush goes through the rules of the design tables, and delaysOf turns
 * each into delays from now, using what the chest, quest and ranking managers know at that moment.
 * The results are given ids, sorted by time and handed to AlarmControl, unless the player's push
 * level or the night hours rule them out. The level comes from the server, at first by notice and
 * later as the answer to a change of the setting.
 */
#include "player/reminders/PushManager.h"

#include <charconv>
#include <ctime>

#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "platform/AlarmControl.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PushManager);

namespace {

struct PushInfo {
    int64_t remainTime;  // seconds
    std::string title, message;
    int32_t id;
};

// --- what happens when ---

using Times = std::vector<DateTime>;

// Empty both when the server has not reported the season and when it has not named the next start;
// either way no reminder is made.
std::optional<DateTime> seasonStart(ERankingType type) {
    const CRankingSeasonInfo* season = RankingManager::Instance()->GetRankingSeasonInfo(type);
    return season ? season->NextSeasonStartTime : std::nullopt;
}

// Takes the first chest that is being unlocked and has a known opening time; further ones are not
// considered.
std::optional<DateTime> openingOfChest() {
    for (const auto& chest : ChestManager::Instance()->ListVictoryChest())
        if (chest->OpenType == CommonDefine::VictoryChestOpenType::Unlocking && chest->ChestInfo->OpenTime)
            return chest->ChestInfo->OpenTime;
    return std::nullopt;
}

bool isChestLocked() {
    return std::ranges::any_of(ChestManager::Instance()->ListVictoryChest(), [](const auto& chest) {
        return chest->OpenType == CommonDefine::VictoryChestOpenType::Lock;
    });
}

// Ignores a gift that would come after the day's end: the next day begins with new gifts.
std::optional<DateTime> nextGift() {
    const QuestManager& quests = *QuestManager::Instance();
    const auto time = quests.NextGiftTime();
    // DailyGiftInfo is dereferenced only once a next gift time is known, so the order of the two
    // conditions matters. A gift due exactly at the refresh still counts.
    return time && *time <= quests.DailyGiftInfo()->NextDailyRefreshTime ? time : std::nullopt;
}

std::optional<DateTime> refillOfDuelChest() {
    const CDuelChestInfo* chest = ChestManager::Instance()->DuelChestInfo();
    return chest ? std::optional(chest->NextRefillTime) : std::nullopt;
}

// Several campaigns give several times, so a single rule can lead to more than one notification.
Times endsOfCampaigns() {
    Times ends;
    for (const auto& campaign : QuestManager::Instance()->GetEventQuests(true)) ends.push_back(campaign->endTime);
    return ends;
}

// The delays in seconds from now. Times that have passed are left out.
std::vector<int64_t> delaysOf(const CRefPushInfo& rule) {
    // The table's value is in minutes: 90 becomes 5400 seconds. Widening before the multiplication
    // keeps large values from overflowing.
    const int64_t configured = int64_t{rule.PushConditionValue} * 60;
    // The offset is added before the check, so a moment that has passed may still count. With a
    // season that began 10 minutes ago and a configured 30 minutes, the reminder is due in 20
    // minutes, or 1200 seconds.
    const auto until = [](const Times& times, int64_t later = 0) {
        std::vector<int64_t> delays;
        for (const DateTime time : times)
            if (const int64_t delay = UIUtility::TimeUntil(time).wholeSeconds() + later; delay > 0)
                delays.push_back(delay);
        return delays;
    };
    const auto maybe = [](const std::optional<DateTime>& time) { return time ? Times{*time} : Times(); };
    using enum EPushConditionType;
    // A rule whose number matches no case yields no delays, so an unfamiliar row in the table is
    // ignored.
    switch (static_cast<EPushConditionType>(rule.PushConditionType)) {
        case VictoryChestOpenable:
            return until(maybe(openingOfChest()));
        case VictoryChestUnlockable:
            // Nothing is under way that has an end, so the configured time simply counts from now,
            // the moment the player leaves.
            return isChestLocked() ? std::vector{configured} : std::vector<int64_t>();
        case DailyGift:
            return until(maybe(nextGift()));
        case WinPointRankingSeasonStart:
            return until(maybe(seasonStart(ERankingType::WinPoint)), configured);
        case ChampionshipRankingSeasonStart:
            return until(maybe(seasonStart(ERankingType::Championship)), configured);
        case QuestPassSeasonStart:
            return until(maybe(QuestManager::Instance()->NextSeasonStartTime()));
        case DuelChest:
            return until(maybe(refillOfDuelChest()));
        case EventQuestCampaignEnd:
            return until(endsOfCampaigns());
        case Return:
            // Since returning cancels the notifications and the next pause schedules them anew,
            // this one appears only after an unbroken absence of the configured length.
            return {configured};
        default:
            return {};
    }
}

// --- when the player sleeps ---

std::optional<int> hourOf(const char* name) {
    const CRefPushConfig* row = CReferenceManager::Instance().FindRefPushConfig(name);
    if (!row) return std::nullopt;
    const std::string text = row->value;
    int hour = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), hour);
    // The whole text has to be a number: "22" gives 22, while "22h" or an empty text gives
    // nothing. The range is not checked here.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(hour) : std::nullopt;
}

// Uses the device's time zone, as the night is meant where the player is. At 21:30, a delay of
// 7200 seconds gives 23. If the conversion fails, the result is 0.
int localHourIn(int64_t seconds) {
    const std::time_t then = std::time(nullptr) + seconds;
    std::tm parts{};
    return localtime_r(&then, &parts) ? parts.tm_hour : 0;
}

}  // namespace

void PushManager::OnAwake() {
    CNetworkManager& network = CNetworkManager::Instance();
    network.NotifyPushConfigInfoEvent.add(this, [this](const auto& info) { m_level = info->PushConfigLevel; });
    network.ChangePushConfigAckEvent.add(this, [this](const auto& ack) { ChangePushConfigAck(*ack); });
}

// The level changes only once the server has granted it; after a refusal the old one stays in
// force and is not announced.
void PushManager::ChangePushConfigAck(const CChangePushConfigAck& ack) {
    if (!ServerRequests::IsGranted(ack.ErrorCode)) return;
    m_level = ack.PushConfigLevel;
    OnPushLevel(m_level);
    const char* text = m_level == EPushConfigLevel::PushOn         ? "Settings_Push_OnAll"
                       : m_level == EPushConfigLevel::NightPushOff ? "Settings_Push_OnDayTime"
                       : m_level == EPushConfigLevel::PushOff      ? "Settings_Push_Off"
                                                                   : nullptr;
    // A level without a text of its own is still stored and announced, but no message appears.
    if (text) UIPopupPanelManager::Instance()->SetAlarm(LocalizeUtility::Localize(text), false);
}

void PushManager::MakePush() const {
    // Clearing comes first, so that a second call does not leave duplicates and switching to
    // PushOff also removes what was scheduled earlier.
    ClearPush();
    const auto nightStart = hourOf("Night_Push_Start_Hour"), nightEnd = hourOf("Night_Push_End_Hour");
    // Both night hours must be readable at any level. If one is missing, nothing is scheduled,
    // even for players who allow notifications at night.
    if (m_level == EPushConfigLevel::PushOff || !nightStart || !nightEnd) return;

    std::vector<PushInfo> pushes;
    for (const CRefPushInfo& rule : CReferenceManager::Instance().GetRefPushInfos()) {
        if (rule.PushType == 0) continue;
        // The id counts the entries made so far, so the third one gets FirstNotificationID + 2.
        // Ids are given before sorting and thus follow the table, not the time.
        for (const int64_t delay : delaysOf(rule))
            pushes.push_back({delay, LocalizeUtility::Localize(rule.PushTitleKey),
                              LocalizeUtility::Localize(rule.PushMsgKey),
                              FirstNotificationID + static_cast<int32_t>(pushes.size())});
    }
    std::ranges::stable_sort(pushes, {}, &PushInfo::remainTime);
    for (const PushInfo& push : pushes) {
        const int hour = localHourIn(push.remainTime);
        // With a night from 22 to 8, the hours 8 to 21 are day. This expects a night that spans
        // midnight, so that its end is the smaller number. A notification that falls into the
        // night is dropped for NightPushOff, not postponed.
        const bool isDay = *nightEnd <= hour && hour < *nightStart;
        if (m_level != EPushConfigLevel::NightPushOff || isDay)
            AlarmControl::LocalNotification(push.remainTime, push.title, push.message, push.id);
    }
}

void PushManager::ClearPush() {
    AlarmControl::CancelLocalNotification();
}

// The reminders rest on the state at the moment of leaving. They are cancelled on return because
// playing on can make them untrue, for instance when the chest has been opened.
void PushManager::onApplicationPause(bool isPaused) {
    if (isPaused)
        MakePush();
    else
        ClearPush();
}

}  // namespace archery
