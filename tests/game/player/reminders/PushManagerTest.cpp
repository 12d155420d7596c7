/*
 * Tests which reminders appear after the player has left the game. The fixture replaces the
 * notifier of AlarmControl with one that records the IDs, and leave() sends the player's push
 * level, pauses the world and lets two days pass. The tables say what is announced, while the
 * chest, gift and campaign data supply the times.
 */
#include <ctime>

#include "game/player/account/AccountFixture.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "platform/AlarmControl.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/reminders/PushManager.h"

using namespace archery;

namespace {

class Reminders : public AccountFixture {
protected:
    Reminders() {
        // Starting at noon turns the delays used in the tests into known hours of the day or
        // night.
        setHour(12);
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefPushConfig({{"Night_Push_Start_Hour", "22"}, {"Night_Push_End_Hour", "8"}});
        m_former = AlarmControl::SetNotifier(
            [this](const std::string&, const std::string&, int32_t id) { shown.push_back(id); });
    }
    // The notifier captured this object and the time zone belongs to the whole process, so both
    // are put back before another test runs.
    ~Reminders() override {
        AlarmControl::SetNotifier(m_former);
        unsetenv("TZ");
        tzset();
    }

    // Sets the time zone to one in which it is this hour now.
    static void setHour(int hour) {
        // Offsets in TZ count westwards, so they are UTC minus local time: at 15 hours UTC,
        // setHour(12) sets TST3. The minutes stay as they are.
        const std::time_t now = std::time(nullptr);
        setenv("TZ", ("TST" + std::to_string(std::gmtime(&now)->tm_hour - hour)).c_str(), 1);
        tzset();
    }
    static void remindAfter(std::initializer_list<int32_t> minutes) {
        std::vector<CRefPushInfo> rows;
        // The ID comes from the number of rows so far, so the rows are numbered from 1 in the
        // order of the arguments.
        for (const int32_t minute : minutes)
            rows.push_back({.PushID = static_cast<int32_t>(rows.size()) + 1,
                            .PushType = 1,
                            .PushConditionType = static_cast<int32_t>(EPushConditionType::Return),
                            .PushConditionValue = minute});
        CReferenceManager::Instance().RegistRefPushInfo(rows);
    }
    // Minimises the game (for a moment only, with `comesBack`) and returns the notifications of the next two days.
    std::vector<int32_t> leave(EPushConfigLevel level, bool comesBack = false) {
        shown.clear();
        // The first call creates the manager, which has to exist before the event below is raised.
        PushManager::Instance();
        CNetworkManager::Instance().NotifyPushConfigInfoEvent(
            std::make_shared<CNotifyPushConfigInfo>(CNotifyPushConfigInfo{level}));
        world.frame(0.01);
        world.pause(true);
        // Coming back at once has to withdraw the reminders that the pause has set up.
        if (comesBack) world.pause(false);
        // Each frame lasts a minute of game time, so 2880 of them go well past the longest delay
        // of 20 and a half hours.
        for (int minute = 0; minute < 2 * 24 * 60; ++minute) world.frame(60);
        return shown;
    }

    std::vector<int32_t> shown;

private:
    AlarmControl::Notifier m_former;
};

TEST_F(Reminders, RemindersAtNightCanBeSwitchedOff) {
    remindAfter({20 * 60 + 30, 11 * 60, 9 * 60});  // at 8:30, 23:00 and 21:00
    // Reminders arrive by time and not by row. The third row is due after 9 hours and comes first,
    // with 1002, since the IDs count up from 1000.
    EXPECT_EQ(leave(EPushConfigLevel::PushOn), (std::vector{1002, 1001, 1000}));
    // Only 23:00 lies between 22 and 8 o'clock, so the second row, 1001, is missing.
    EXPECT_EQ(leave(EPushConfigLevel::NightPushOff), (std::vector{1002, 1000}));
    EXPECT_EQ(leave(EPushConfigLevel::PushOff), std::vector<int32_t>());
    EXPECT_EQ(leave(EPushConfigLevel::PushOn, true), std::vector<int32_t>()) << "the player came back";
    CReferenceManager::Instance().RegistRefPushConfig(
        {{"Night_Push_Start_Hour", "late"}, {"Night_Push_End_Hour", "8"}});
    // A start hour that is not a number stops the reminders altogether, even at the level that
    // allows them.
    EXPECT_EQ(leave(EPushConfigLevel::PushOn), std::vector<int32_t>());
}

TEST_F(Reminders, OnlyFutureEventsAreAnnounced) {
    const auto rule = [](int32_t id, EPushConditionType type) {
        return CRefPushInfo{.PushID = id, .PushType = 1, .PushConditionType = static_cast<int32_t>(type)};
    };
    const auto in = [](int hours) { return DateTime::utcNow() + TimeSpan::seconds(3600 * hours); };
    CReferenceManager::Instance().RegistRefPushInfo({rule(1, EPushConditionType::DuelChest),
                                                     rule(2, EPushConditionType::DailyGift),
                                                     rule(3, EPushConditionType::EventQuestCampaignEnd)});
    EXPECT_EQ(leave(EPushConfigLevel::PushOn), std::vector<int32_t>()) << "nothing is known yet";

    const auto campaign = [&](int32_t id) { return CRefEventQuestCampaign{.CampaignID = id, .StartTime = in(-1)}; };
    CReferenceManager::Instance().RegistRefEventQuestCampaign({campaign(7), campaign(8)});

    ChestManager::Instance()->SetDuelChestInfo(
        std::make_shared<CDuelChestInfo>(CDuelChestInfo{.NextRefillTime = in(-1)}));
    const auto gift = [&](int rewardHours) {
        QuestManager::Instance()->SetDailyGiftInfo(std::make_shared<CNotifyDailyGiftInfos>(
            CNotifyDailyGiftInfos{.NextDailyRefreshTime = in(5), .RewardedSlot = 1, .RewardTime = in(rewardHours)}));
    };
    // The chest was refilled an hour ago, and this gift would come an hour after the daily refresh
    // in 5 hours.
    gift(6);
    EXPECT_EQ(leave(EPushConfigLevel::PushOn), std::vector<int32_t>()) << "past, or after the day's end";
    gift(2);
    QuestManager::Instance()->UpdateEventQuestCampaigns(
        records<CEventQuestCampaignInfo>({{.CampaignID = 7, .EndTime = in(3)}, {.CampaignID = 8, .EndTime = in(1)}}));
    // The gift in 2 hours now precedes the refresh, and the single campaign rule gives one
    // reminder for each of the two ends. The chest still adds none.
    EXPECT_EQ(leave(EPushConfigLevel::PushOn).size(), 3u);
}

}  // namespace
