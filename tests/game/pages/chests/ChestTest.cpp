/*
 * Checks the rules for chests in ChestManager and the widgets that show them. Tests send chest
 * records to the manager, whose refresh event redraws the slots, and then compare the visible
 * parts as short strings of letters. Times are relative to the current time, whereas animations
 * advance only when a test runs frames.
 */
#include "engine/ui/UIEventListener.h"
#include "game/player/account/AccountFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/chests/UIDuelChestInfo.h"
#include "pages/chests/UIVictoryChestInfo.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"

namespace archery {

using OpenType = CommonDefine::VictoryChestOpenType;

// Grade 1 takes 3600 seconds or 60 cash and grade 2 takes 3 seconds or 5 cash. The pro pass takes
// 50 percent off the time.
class ChestTest : public AccountFixture {
protected:
    ChestTest() {
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefChest({{.ChestID = 1, .VictoryChestGrade = 1}, {.ChestID = 2, .VictoryChestGrade = 2}});
        tables.RegistRefVictoryChest({{.VictoryChestGrade = 1, .OpenTimeSec = 3600, .OpenCost = 60},
                                      {.VictoryChestGrade = 2, .OpenTimeSec = 3, .OpenCost = 5}});
        tables.RegistRefQuestConfig({{"QuestPass_ProPass_Perk_ReduceVictoryChestUnlockTime_Percent", "50"}});
        // Stands in for the page that normally owns the slots. The argument 0 draws them at once,
        // without waiting for an effect.
        chests.RefreshVictoryChest.add(nullptr, "slots", [this] {
            for (UIVictoryChestInfo* slot : slots) slot->RefreshVictoryChest(0);
        });
    }

    void receive(std::initializer_list<CVictoryChestInfo> infos) { chests.SetVictoryChestInfo({records(infos)}); }
    static void receiveProPass(bool hasIt) {
        QuestManager::Instance()->SetQuestPassTierInfo(
            std::make_shared<CNotifyQuestPassTierInfos>(CNotifyQuestPassTierInfos{.IsHaveProPass = hasIt}));
    }
    static DateTime in(double seconds) { return DateTime::utcNow() + TimeSpan::seconds(seconds); }

    // Gives a slot all the parts it switches, as a prefab would. The slot also joins the list that
    // the refresh event walks through, so it needs no redraw by hand.
    UIVictoryChestInfo* addSlot(uint8_t index) {
        auto* slot = SceneObject::create("Slot")->addComponent<UIVictoryChestInfo>();
        slot->m_SlotIndex = index;
        slot->m_texChest = part<UITexture>(*slot);
        slot->m_labelChestName = part<UILabel>(*slot);
        slot->m_labelUnlockingTime = part<UILabel>(*slot);
        for (auto* object : {&slot->m_objNone, &slot->m_objLock, &slot->m_objUnlock, &slot->m_objOpen,
                             &slot->m_btnTapUnlock, &slot->m_btnQueue, &slot->m_btnQueued})
            *object = SceneObject::create("Part", &slot->object());
        slots.push_back(slot);
        return slot;
    }
    template <class Widget>
    static Widget* part(const Component& owner) {
        return SceneObject::create("Part", &owner.object())->addComponent<Widget>();
    }
    // One letter for each visible part.
    static std::string look(const UIVictoryChestInfo& slot) {
        std::string parts;
        for (const auto& [letter, object] :
             {std::pair('N', slot.m_objNone), std::pair('L', slot.m_objLock), std::pair('U', slot.m_objUnlock),
              std::pair('O', slot.m_objOpen), std::pair('t', slot.m_btnTapUnlock), std::pair('q', slot.m_btnQueue),
              std::pair('d', slot.m_btnQueued)})
            if (object->activeSelf()) parts += letter;
        return parts;
    }
    void run(double seconds) {
        // Moves the world's clock in steps of 0.05 seconds. DateTime::utcNow does not follow it,
        // so running frames does not bring a chest's opening any closer.
        for (double end = world.clock().time + seconds; world.clock().time < end;) world.frame(0.05);
    }

    ChestManager& chests = *ChestManager::Instance();
    std::vector<UIVictoryChestInfo*> slots;
};

TEST_F(ChestTest, OpeningTimeAndPriceDependOnGradePassAndRemainingTime) {
    // Always uses slot 1, so each case replaces the chest of the one before. The pass, once
    // received, stays for the cases after it.
    const auto check = [&](CVictoryChestInfo info, int32_t seconds, int32_t cash) {
        receive({info});
        const auto chest = chests.GetSlotVictoryChestInfo(1);
        EXPECT_EQ(chest->OpenTotalSec(), seconds);
        EXPECT_EQ(ChestManager::CalculateCash(chest.get()), cash);
    };
    check({.Slot = 1, .ChestID = 1}, 3600, 60);
    // About 1000 of 3600 seconds remain: 60 * 1000 / 3600 = 16.7, which becomes 17. The total time
    // does not depend on what remains.
    check({.Slot = 1, .ChestID = 1, .OpenTime = in(1000.5)}, 3600, 17);
    check({.Slot = 1, .ChestID = 1, .OpenTime = in(-5)}, 3600, 60);
    check({.Slot = 1, .ChestID = 9}, 0, 999'999);  // unknown to the tables
    // The price would be about 3.3 billion, more than an int32_t holds, so it has to be limited
    // before the conversion.
    check({.Slot = 1, .ChestID = 1, .OpenTime = in(2e11)}, 3600, 999'999);
    receiveProPass(true);
    check({.Slot = 1, .ChestID = 2}, 2, 5);  // one and a half, rounded
    // Halves the time once more on top of the pass: 3600, 1800, 900. The price of a chest that has
    // not been started stays at 60. The setting is static and outlives the test, so it is set
    // again afterwards.
    CommonDefine::VictoryChestReductionRatio = 5000;
    check({.Slot = 1, .ChestID = 1, .IsQuicklyUnlockable = true}, 900, 60);
    CommonDefine::VictoryChestReductionRatio = 5;
    CommonDefine::TutorialVictoryChestID = 1;
    // The tutorial's chest has a fixed time of its own, which the pass does not shorten, and costs
    // nothing.
    check({.Slot = 1, .ChestID = 1, .OpenTime = in(4)}, CommonDefine::TutorialVictoryChestSec, 0);
    // No chest in these tables has this ID, so later tests get no tutorial chest by accident.
    CommonDefine::TutorialVictoryChestID = INT32_MAX;
}

TEST_F(ChestTest, SlotsOfferWhatCanBeDoneNow) {
    const UIVictoryChestInfo& first = *addSlot(1);
    const UIVictoryChestInfo& second = *addSlot(2);
    receive({});  // the login's notice redraws nothing
    receive({{.Slot = 1, .ChestID = 1}});
    EXPECT_EQ(look(first) + " " + look(second), "Lt N");
    receive({{.Slot = 1, .ChestID = 1, .OpenTime = in(60)}, {.Slot = 2, .ChestID = 1}});
    EXPECT_EQ(look(first) + " " + look(second), "U L");
    // The pass alone changes the slot, without a new notice about chests.
    receiveProPass(true);
    EXPECT_EQ(look(second), "Lq");
    receive({{.Slot = 2, .ChestID = 1, .IsOpenReserved = true}});
    EXPECT_EQ(look(second), "Ld");

    // Once the first chest is ready, the other one can be started.
    receive({{.Slot = 1, .ChestID = 1, .OpenTime = in(0.02)}, {.Slot = 2, .ChestID = 1}});
    EXPECT_EQ(look(first), "U");
    // Waits in real time, since the opening time is compared with the real clock. The frames after
    // it let the slots notice that the time has passed.
    while (DateTime::utcNow() < chests.GetSlotVictoryChestInfo(1)->UnlockTime) {
    }
    run(1);
    EXPECT_EQ(look(first) + " " + look(second), "O Lt");
}

TEST_F(ChestTest, FilledSlotsAndTheQueuedOneAreFound) {
    // Slot 2 is sent without a chest and counts as empty. Slots 0 and 4 are in no record and must
    // simply not be found.
    receive({{.Slot = 1, .ChestID = 1}, {.Slot = 2}, {.Slot = 3, .ChestID = 2, .IsOpenReserved = true}});
    EXPECT_EQ(chests.GetVictoryChestSlot(), (std::vector<uint8_t>{1, 3}));
    for (const auto& [slot, isNext] : {std::pair(0, false), {1, false}, {3, true}, {4, false}})
        EXPECT_EQ(chests.IsCheckQueueSlot(static_cast<uint8_t>(slot)), isNext) << slot;
}

TEST_F(ChestTest, ANewChestAppearsOnceItsEffectArrives) {
    UIVictoryChestInfo& slot = *addSlot(1);
    receive({{.Slot = 1, .ChestID = 1}});
    // The argument announces a new chest whose effect is still on its way. Until
    // OnCompleteEffectMove the slot looks empty, and the picture has size 0 so that it can grow
    // from nothing.
    slot.RefreshVictoryChest(1);
    EXPECT_EQ(look(slot), "N");
    EXPECT_EQ(slot.m_texChest->object().localScale().x, 0);
    slot.OnCompleteEffectMove();
    run(0.25);
    // Halfway through the growth. The wide tolerance allows for the steps of the frames.
    EXPECT_NEAR(slot.m_texChest->object().localScale().x, 0.5f, 0.15f);
    run(0.5);
    EXPECT_EQ(slot.m_texChest->object().localScale().x, 1);
    EXPECT_EQ(look(slot), "Lt");
}

TEST_F(ChestTest, TheDuelChestCountsNewPointsUpOnceTheirEffectArrives) {
    auto& duel = *SceneObject::create("Duel")->addComponent<UIDuelChestInfo>();
    duel.m_labelPoint = part<UILabel>(duel);
    duel.m_labelRefillTime = part<UILabel>(duel);
    for (auto* object : {&duel.m_objChestInfo, &duel.m_objClaimReward, &duel.m_objRefill})
        *object = SceneObject::create("Part", &duel.object());
    const auto look = [&] {
        return std::string(duel.m_objChestInfo->activeSelf() ? "points" : "") +
               (duel.m_objClaimReward->activeSelf() ? "claim" : "") + (duel.m_objRefill->activeSelf() ? "refill" : "");
    };
    // This and look hide the fixture's functions of the same name, which deal with victory chests.
    const auto receive = [&](const CDuelChestInfo& info) {
        chests.SetDuelChestInfo(std::make_shared<CDuelChestInfo>(info));
    };
    duel.RefreshDuelChest(ChestManager::NoDuelPoint);
    EXPECT_EQ(look(), "refill");
    EXPECT_FALSE(duel.m_labelRefillTime->object().activeSelf()) << "the refill time is unknown";

    receive({.ChestID = 1, .TargetPoint = 5, .Point = 5, .DailyRemainOpenCnt = 1});
    // The chest already has 5 points, but the display starts from the 3 it had before. It then
    // counts 3, 4, 5 and offers the reward only at the end, although the target was reached from
    // the start.
    duel.RefreshDuelChest(3);
    EXPECT_EQ(look() + duel.m_labelPoint->text, "points3 / 5");
    duel.OnCompleteEffectMove();
    run(0.3);
    EXPECT_EQ(duel.m_labelPoint->text, "4 / 5");
    run(0.5);
    EXPECT_EQ(look(), "claim");

    // No openings are left for today, but now the refill time is known and is shown.
    receive({.ChestID = 1, .TargetPoint = 5, .NextRefillTime = in(60)});
    duel.RefreshDuelChest(ChestManager::NoDuelPoint);
    EXPECT_EQ(look(), "refill");
    EXPECT_TRUE(duel.m_labelRefillTime->object().activeSelf());
}

}  // namespace archery
