/*
 * Builds small widget trees, moves or drags them and checks where everything ends up: anchored
 * widgets, grids, tables and scrolling lists. Reposition() has its effect at once, whereas running
 * on, springing back and centring take frames, so those tests call rest() before they look. The
 * list tests rely on makeList() and scrolled() using the same starting height.
 */
#include "engine/ui/SpringPanel.h"
#include "engine/ui/UICenterOnChild.h"
#include "engine/ui/UIFixture.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollBar.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITable.h"

using namespace engine;

namespace {

struct LayoutTest : UIFixture {
    // Gives the rounded places in child order, whatever order the container sorted them in.
    // Inactive children are listed too, which shows whether the layout left them alone.
    std::string places(const SceneObject& parent) {
        std::string text;
        for (int i = 0; i < parent.childCount(); ++i) {
            const Vec3 p = parent.child(i)->localPosition();
            text += std::to_string(std::lround(p.x)) + "," + std::to_string(std::lround(p.y)) + " ";
        }
        return text;
    }

    // A list of rows, 100 high each, in a view of 300 x 500.
    UIScrollView* makeList(int rows) {
        auto* panel = make<UIPanel>("List");
        panel->isClipped = true;
        panel->clipRegion = {0, 0, 300, 500};
        auto* scroll = panel->object().addComponent<UIScrollView>();
        for (int i = 0; i < rows; ++i)
            makeArea(std::to_string(i), {0, -100.0f * float(i)}, {300, 100}, &panel->object());
        frame();
        // The top of the view is at 500 / 2 = 250 and that of the first row at 100 / 2 = 50.
        // Aligning them lifts the list by 200, which scrolled() takes off again.
        scroll->ResetPosition();
        return scroll;
    }
    // How far a list of makeList() is scrolled down; its object starts at a height of 200.
    float scrolled(const UIScrollView* list) const { return list->object().localPosition().y - 200; }
    void rest(int frames = 200) {
        for (int i = 0; i < frames; ++i) frame();
    }
};

}  // namespace

namespace {
// Changes its place only in cameraUpdate(), so an anchor worked out before that call would still
// see the old one.
struct Walker : Component {
    void cameraUpdate() override { object().setLocalPosition({200, 0, 0}); }
};
}  // namespace

TEST_F(LayoutTest, AnchorsFollowTargetsThatMoveLateInTheFrame) {
    auto* walker = make<Walker>("walker");
    auto* label = make<UITexture>("label");
    label->leftAnchor = {.target = &walker->object()};
    label->setEnabled(false);
    label->setEnabled(true);
    frame();
    // Only the left side is anchored, so the label keeps its width and its middle lies half of
    // that to the right of the target.
    EXPECT_EQ(label->object().localPosition().x, 200 + label->width / 2);
}

TEST_F(LayoutTest, AnchorsFollowScreenAndParent) {
    auto* bar = make<UITexture>("bar");
    bar->height = 80;
    bar->leftAnchor = {.to = UIAnchorTo::Screen, .absolute = 20};
    bar->rightAnchor = {.to = UIAnchorTo::Screen, .relative = 1, .absolute = -20};
    bar->topAnchor = {.to = UIAnchorTo::Screen, .relative = 1, .absolute = -10};
    // Enabling a widget applies its anchors at once, so they are set first and the widget is then
    // switched off and on. The checks below need no frame for that reason.
    bar->setEnabled(false);
    bar->setEnabled(true);
    auto* icon = make<UITexture>("icon", &bar->object());
    icon->leftAnchor = {.to = UIAnchorTo::Parent, .relative = 0.5f};
    icon->setEnabled(false);
    icon->setEnabled(true);

    // The screen is 640 x 960 units with its origin in the middle. The width is 640 - 20 - 20 =
    // 600, and the centre is at 480 - 10 - 80 / 2 = 430.
    EXPECT_EQ(bar->width, 600);
    EXPECT_EQ(bar->height, 80);
    EXPECT_EQ(bar->object().localPosition(), Vec3(0, 430, 0));
    EXPECT_EQ(icon->object().localPosition(), Vec3(50, 0, 0));
    // The width stays 640 units, so the height becomes 2160 * 640 / 1080 = 1280 and the bar's
    // centre 640 - 10 - 40 = 590.
    UIRoot::setScreenSize({1080, 2160});
    frame();
    EXPECT_EQ(bar->width, 600);
    EXPECT_EQ(bar->object().localPosition(), Vec3(0, 590, 0));
}

TEST_F(LayoutTest, GridPlacesCellsAroundItsPivot) {
    auto* grid = make<UIGrid>("grid");
    for (const char* name : {"c", "a", "b", "off", "d"}) SceneObject::create(name, &grid->object());
    grid->object().find("off")->setActive(false);
    grid->maxPerLine = 2;
    grid->cellWidth = 10;
    grid->cellHeight = 20;
    grid->Reposition();
    // Listed as c, a, b, off, d. The inactive child takes no cell, so d comes right after b and
    // off stays at 0,0.
    EXPECT_EQ(places(grid->object()), "0,0 10,0 0,-20 0,0 10,-20 ");
    grid->sorting = UIContainer::Sorting::Alphabetic;
    grid->pivot = UIPivot::Center;
    grid->Reposition();
    // Sorting hands out the cells as a, b, c, d but keeps the child order, so c is still listed
    // first. The cells' places span 10 x 20, and half of that is taken off to centre them.
    EXPECT_EQ(places(grid->object()), "-5,-10 -5,10 5,10 0,0 5,-10 ");
    grid->arrangement = UIGrid::Arrangement::Vertical;
    grid->pivot = UIPivot::TopLeft;
    grid->Reposition();
    // Two cells now go below each other before the next column starts: a and b, then c and d.
    EXPECT_EQ(places(grid->object()), "10,0 0,0 0,-20 0,0 10,-20 ");
}

TEST_F(LayoutTest, TableFitsColumnsAndRowsToTheirLargestCell) {
    auto* table = make<UITable>("table");
    table->columns = 2;
    table->padding = {1, 2};
    for (const Vec2 size : {Vec2(10, 10), Vec2(20, 30), Vec2(40, 20)}) makeArea("cell", {}, size, &table->object());
    // The left column is 40 + 2 * 1 = 42 wide and the first row 30 + 2 * 2 = 34 high. So the
    // second cell has its middle at x = 42 + 1 + 10 = 53 and the third at y = -(34 + 2 + 10) =
    // -46.
    table->Reposition();
    // The widgets have their origin in the middle.
    EXPECT_EQ(places(table->object()), "6,-7 53,-17 21,-46 ");
    table->pivot = UIPivot::Top;
    table->cellAlignment = UIPivot::Center;
    table->Reposition();
    EXPECT_EQ(places(table->object()), "-10,-17 22,-17 -10,-46 ");
}

TEST_F(LayoutTest, ListScrollsRunsOnAndSpringsBack) {
    UIScrollView* list = makeList(20);
    auto* bar = make<UIScrollBar>("bar");
    bar->direction = UIProgressBar::Direction::TopToBottom;
    list->verticalScrollBar = bar;
    list->start();
    EXPECT_FLOAT_EQ(scrolled(list), 0);

    drag({0, -100}, {0, 100}, 20);
    const float afterDrag = scrolled(list);
    EXPECT_GT(afterDrag, 150);
    rest();
    EXPECT_GT(scrolled(list), afterDrag + 20) << "the list must go on scrolling after the drag";
    // Twenty rows are 2000 high and the view shows 500, which leaves 1500 to scroll and gives the
    // bar a size of 500 / 2000 = 0.25.
    EXPECT_NEAR(bar->value(), scrolled(list) / 1500, 0.01f);
    EXPECT_NEAR(bar->barSize(), 0.25f, 0.01f);

    for (int i = 0; i < 3; ++i) drag({0, 200}, {0, -200}, 5);
    rest();
    EXPECT_NEAR(scrolled(list), 0, 0.5f) << "back at its start";
    // Scrolling moves the panel's object and shifts its clip centre the opposite way, so the two
    // must cancel out.
    EXPECT_EQ(list->panel()->clipCenter().y, -scrolled(list) - 200) << "the region stayed in place";

    list->SetDragAmount(0, 1, true);
    EXPECT_FLOAT_EQ(scrolled(list), 1500);
    EXPECT_FLOAT_EQ(bar->value(), 1);
    // The bar also drives the list: 0.5 * 1500 = 750.
    bar->setValue(0.5f);
    EXPECT_FLOAT_EQ(scrolled(list), 750);
    input.injectWheel(-2, {320, 480});
    rest();
    EXPECT_GT(scrolled(list), 800);
}

// Two thumbs that take turns often overlap.
TEST_F(LayoutTest, AListFollowsTheLatestFinger) {
    UIScrollView* list = makeList(20);
    const auto move = [&](int finger, TouchPhase phase, float y) {
        input.injectTouch(finger, phase, {320, 480 + y});
        frame();
        return scrolled(list);
    };
    for (const int finger : {1, 2}) move(finger, TouchPhase::Began, -100);
    move(2, TouchPhase::Moved, -50);
    // The first move only starts the drag. The way from -50 to 50 counts, which is 100 and not
    // 150.
    EXPECT_FLOAT_EQ(move(2, TouchPhase::Moved, 50), 100);
    EXPECT_FLOAT_EQ(move(1, TouchPhase::Moved, 0), 100);
    move(2, TouchPhase::Ended, 50);
    // The remaining finger takes over with this move, so the comparison starts after it: 60 - 10 =
    // 50.
    const float before = move(1, TouchPhase::Moved, 10);
    EXPECT_FLOAT_EQ(move(1, TouchPhase::Moved, 60), before + 50) << "the finger that is still down goes on";
}

TEST_F(LayoutTest, ATouchThatStopsAListTapsNothing) {
    UIScrollView* list = makeList(20);
    // A row that itself scrolls sideways covers the whole list.
    auto* row = make<UIPanel>("row", &list->object());
    row->isClipped = true;
    row->depth = 1;
    row->clipRegion = {0, -1000, 300, 2000};
    row->object().addComponent<UIScrollView>()->movement = UIScrollView::Movement::Horizontal;
    makeArea("wide", {0, -1000}, {600, 2000}, &row->object());
    frame();
    std::string taps;
    // A tap that hits nothing is reported as well, with null.
    UIEvents::Instance().onTap.add(nullptr, [&](SceneObject* tapped) { taps += tapped ? "row " : "nothing "; });
    // The finger lands on the row, which only moves sideways, so this upward drag has to reach the
    // list around it.
    drag({0, -100}, {0, 100}, 5);
    tap({0, 0});
    const float stopped = scrolled(list);
    tap({0, 0});
    EXPECT_FLOAT_EQ(scrolled(list), stopped);
    input.injectWheel(-2, {320, 480});
    frame();
    tap({0, 0});
    EXPECT_EQ(taps, "nothing row row ") << "the mouse wheel does not keep from tapping";
}

TEST_F(LayoutTest, LockedAndShortListsStayInPlaceAndHiddenRowsIgnoreTouches) {
    UIScrollView* list = makeList(20);
    list->setIsScroll(false);
    drag({0, -100}, {0, 100});
    input.injectWheel(-2, {320, 480});
    rest();
    EXPECT_FLOAT_EQ(scrolled(list), 0);
    // Unlocking while a finger is down must not keep the next drag from scrolling.
    touch(TouchPhase::Began, {0, 0});
    list->setIsScroll(true);
    touch(TouchPhase::Ended, {0, 0});
    drag({0, -100}, {0, 100});
    EXPECT_GT(scrolled(list), 100);
    // The list's top is now more than 250 + 100 high. The point is 800 - 480 = 320 above the
    // middle, so it is on a row but beyond the region's edge at 250.
    EXPECT_EQ(UIEvents::objectAt({320, 800}), nullptr) << "rows outside the region cannot be touched";
    list->object().destroyNow();

    // Two rows are only 200 high in a view of 500, so there is nowhere to scroll to and the list
    // returns to its start.
    list = makeList(2);
    drag({0, 200}, {0, 0});
    rest();
    EXPECT_NEAR(scrolled(list), 0, 0.5f);
}

TEST_F(LayoutTest, CentringUnlocksTheViewFromTheSecondTimeOn) {
    UIScrollView* list = makeList(10);
    auto* pages = list->object().addComponent<UICenterOnChild>();
    rest();
    int finished = 0;
    pages->onFinished = [&] { ++finished; };
    list->setIsScroll(false);
    pages->CenterOn(list->object().child(4));
    rest();
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(list->isScroll());
    EXPECT_NEAR(list->object().child(4)->position().y, 0, 0.01f);
    pages->CenterOn(list->object().child(5), true);
    EXPECT_NEAR(list->object().child(5)->position().y, 0, 0.01f) << "the child must be centred at once";
    rest(2);
    EXPECT_TRUE(list->isScroll());
    // The drag of 130 is longer than a row of 100, so another child than "5" has to end up in the
    // middle.
    drag({0, 0}, {0, 130}, 30);
    rest();
    EXPECT_NE(pages->centeredObject()->name, "5");
    EXPECT_NEAR(pages->centeredObject()->position().y, 0, 0.01f);
}
