/*
 * Tests how QuestManager joins successive notices about daily quests, daily gifts and tiers of the
 * quest pass. The end of the day, or the number of the season, decides whether a notice extends
 * the stored list or replaces it.
 */
#include "game/data/account/AccountFixture.h"
#include "quests/QuestManager.h"

namespace archery {

class QuestManagerTest : public AccountFixture {
protected:
    QuestManager& quests = *QuestManager::Instance();
};

TEST_F(QuestManagerTest, ChangesOfADayAreMergedAndANewDayStartsAfresh) {
    const DateTime today = DateTime::fromParts(2026, 3, 2), tomorrow = DateTime::fromParts(2026, 3, 3);
    // The end is the only other content of the two notices, so it alone can separate one day from
    // the next.
    const auto tell = [&](DateTime end, std::initializer_list<uint8_t> slots) {
        auto day = std::make_shared<CNotifyDailyQuestInfos>(CNotifyDailyQuestInfos{end});
        auto gifts = std::make_shared<CNotifyDailyGiftInfos>(CNotifyDailyGiftInfos{end});
        for (const uint8_t slot : slots) {
            day->DailyQuestInfos.push_back(std::make_shared<CDailyQuestInfo>(CDailyQuestInfo{.Slot = slot}));
            gifts->DailyGiftInfos.push_back(std::make_shared<CDailyGiftInfo>(CDailyGiftInfo{slot}));
        }
        quests.SetDailyQuestInfo(day);
        quests.SetDailyGiftInfo(gifts);
        return std::pair(quests.DailyQuestInfo()->DailyQuestInfos.size(),
                         quests.DailyGiftInfo()->DailyGiftInfos.size());
    };
    EXPECT_EQ(tell(today, {1, 2, 3}), std::pair(size_t{3}, size_t{3}));
    // Slot 2 is known and slot 4 is new, so three entries become four and not five.
    EXPECT_EQ(tell(today, {2, 4}), std::pair(size_t{4}, size_t{4}));
    EXPECT_EQ(tell(tomorrow, {1}), std::pair(size_t{1}, size_t{1}));
}

TEST_F(QuestManagerTest, ANewSeasonHasNoTiersOfTheOldOne) {
    const auto tell = [&](int32_t season, std::initializer_list<CQuestPassTierInfo> tiers) {
        // Each notice holds only the tiers passed in, so any others in the returned list were kept
        // from before.
        quests.SetQuestPassTierInfo(std::make_shared<CNotifyQuestPassTierInfos>(
            CNotifyQuestPassTierInfos{.QuestPassSeasonNum = season, .QuestPassTierInfos = records(tiers)}));
        std::vector<int> ids;
        for (const auto& tier : quests.QuestPassTierInfo()->QuestPassTierInfos) ids.push_back(tier->TierID);
        return ids;
    };
    EXPECT_EQ(tell(1, {{2}}), (std::vector{2}));
    // Tier 1 arrives after tier 2 but stands before it, as the list is sorted by ID.
    EXPECT_EQ(tell(1, {{1}}), (std::vector{1, 2}));
    EXPECT_EQ(tell(2, {}), std::vector<int>{});
}

}  // namespace archery
