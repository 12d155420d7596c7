/*
 * Tests the routines that count a label up, fill a bar and let two rows change places. The label
 * runs them, run takes the time to the middle or the end of a motion, and callbacks count how many
 * have ended.
 */
#include "game/ui/InterfaceFixture.h"
#include "ui/controls/Motion.h"

using namespace archery;
using namespace archery::UIUtility;

namespace {

struct MotionTest : InterfaceTest {
    // The base class is built before these members, so the world they are created in already
    // exists.
    SceneObject* host = SceneObject::create("host");
    UILabel* label = host->addComponent<UILabel>();
    UIProgressBar* bar = host->addComponent<UIProgressBar>();
    void start(Routine routine) { label->startRoutine(std::move(routine)); }
};

}  // namespace

TEST_F(MotionTest, CountsUpAndFillsBars) {
    int ends = 0;
    start(LabelAnim(label, 0.2f, 1.2f, 1000, 3000, true, [&] { ++ends; }));
    EXPECT_EQ(label->text, "1,000");
    run(0.7);
    // 0.7 s is half way from 0.2 to 1.2 s, so the count is near 2,000. stoi would stop at the
    // comma, which is therefore removed first.
    EXPECT_NEAR(std::stoi(label->text.erase(1, 1)), 2000, 120);
    run(0.6);
    EXPECT_EQ(label->text, "3,000");
    start(LabelAnim(label, 0, 0, 1, 7, false, [&] { ++ends; }));
    EXPECT_EQ(label->text, "7");
    EXPECT_EQ(ends, 2);

    // 12 of 10 fills the bar only to 1, so half way from 0.2 it stands near 0.6, while the label
    // shows the full 12.
    start(AmountAcquireDirectCoroutine(bar, label, 2, 12, 10, 1, 0.1f, [&] { ++ends; }));
    EXPECT_EQ(label->text, "2 / 10");
    EXPECT_FLOAT_EQ(bar->value(), 0.2f);
    run(0.6);
    EXPECT_NEAR(bar->value(), 0.6f, 0.1f);
    run(0.7);
    EXPECT_EQ(label->text, "12 / 10");
    EXPECT_EQ(bar->value(), 1);
    start(AmountAcquireDirectCoroutine(bar, label, 0, 3, 0, 0, 0, [&] { ++ends; }));
    EXPECT_EQ(bar->value(), 0) << "the maximum is 0";
    EXPECT_EQ(ends, 4);

    start(UpgradeDirectCoroutine("{0} - {1}", label, 10, 20, bar, 0.5f, 0.2f, 1, 2));
    run(0.4);
    EXPECT_EQ(label->text, "2 - 20");
    EXPECT_FLOAT_EQ(bar->value(), 0.5f);
}

TEST_F(MotionTest, RowsChangePlacesAndMayDisappearOnTheWay) {
    SceneObject *a = SceneObject::create("a", host), *b = SceneObject::create("b", host);
    b->setLocalPosition({0, 100, 0});
    int moves = 0;
    start(MoveSlotPosChange(a, b, 0, 0.3f, [&](auto*, auto*) { ++moves; }));
    run(0.5);
    EXPECT_EQ(a->localPosition().y, 100);
    EXPECT_EQ(b->localPosition().y, 0);
    // Adds 1 only if the destroyed row is passed as null, so a total of 2 shows that the end is
    // still reported without it.
    start(MoveSlotPosChange(a, b, 0, 0.3f, [&](auto*, SceneObject* second) { moves += second == nullptr; }));
    run(0.1);
    b->destroyNow();
    run(0.5);
    EXPECT_EQ(moves, 2);
    EXPECT_EQ(a->localPosition().y, 0);
}
