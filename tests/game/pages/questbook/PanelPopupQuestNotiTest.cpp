/*
 * Feeds the quest manager two successive states of the same two daily quests and checks that the
 * banner plays the differences one quest at a time. The first quest, now complete, is shown before
 * the second, which is still in progress. Time passes only in run(), so each check belongs to one
 * moment of the animation.
 */
#include "game/hunt/HuntFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "pages/questbook/PanelPopupQuestNoti.h"
#include "player/quests/QuestManager.h"

using namespace archery;

TEST_F(HuntTest, QuestProgressIsShownOneQuestAtATime) {
    QuestManager& quests = *QuestManager::Instance();
    const auto setProgress = [&](int32_t first, int32_t second) {
        auto day = std::make_shared<CNotifyDailyQuestInfos>();
        for (const int32_t done : {first, second})
            day->DailyQuestInfos.push_back(std::make_shared<CDailyQuestInfo>(
                CDailyQuestInfo{.Slot = static_cast<uint8_t>(day->DailyQuestInfos.size() + 1),
                                .QuestID = static_cast<int32_t>(day->DailyQuestInfos.size() + 1),
                                .QuestType = EDailyQuestType::Kill,
                                .CompleteCnt = 5,
                                .ProgressCnt = done,
                                .State = done < 5 ? EDailyQuestState::Progress : EDailyQuestState::Complete}));
        quests.SetDailyQuestInfo(day);
    };
    // The base to compare with: the next call raises the first quest by 5 - 2 = 3 and the second
    // by 3 - 2 = 1, hence "+3" and "+1".
    setProgress(2, 2);
    setProgress(5, 3);

    auto* banner = PrefabManager::panel<PanelPopupQuestNoti>();
    ASSERT_TRUE(banner);
    banner->In();
    EXPECT_TRUE(banner->m_objNoti->activeSelf());
    EXPECT_EQ(banner->m_labelQuestCount->text, "+3");
    EXPECT_FALSE(banner->m_objComplete->activeSelf());
    run(1.2);
    EXPECT_TRUE(banner->m_objComplete->activeSelf());
    EXPECT_EQ(quests.GetQueueProgressQuestCount(), 1);

    // Short steps, at most 100 * 0.05 = 5 seconds, stop soon after the second quest has left the
    // queue, while its "+1" can still be read.
    for (int i = 0; i < 100 && quests.GetQueueProgressQuestCount() > 0; ++i) run(0.05);
    EXPECT_EQ(banner->m_labelQuestCount->text, "+1");
    run(1.2);
    EXPECT_FALSE(banner->m_objComplete->activeSelf());
    EXPECT_EQ(banner->m_labelProgressValue->text, "3 / 5");
    run(4);
    EXPECT_FALSE(banner->m_objNoti->activeSelf());
}
