/*
 * Tests paging views, a drag handle outside its view and helpers that scroll to a target. The
 * fixture lays out five pages with page 0 in the middle; tests swipe or call the view, let frames
 * pass until it rests and then look at the centred page. A page at rest has x 0, so position and
 * name are checked together.
 */
#include "engine/ui/UIFixture.h"
#include "ui/lists/CustomDragScrollView.h"
#include "ui/lists/PagingScrollViews.h"
#include "ui/lists/ScrollExtension.h"

using namespace archery;

namespace {

struct ScrollViewsTest : UIFixture {
    // Five pages side by side, the first one in the middle.
    template <class View>
    View* makePages() {
        auto* panel = make<UIPanel>("Pages");
        panel->isClipped = true;
        panel->clipRegion = {0, 0, 300, 500};
        auto* view = panel->object().addComponent<View>();
        view->movement = UIScrollView::Movement::Horizontal;
        auto* center = make<UICenterOnChild>("Row", &panel->object());
        // The pages are created out of order, so the next page has to be found by position and not
        // by child index.
        for (const int i : {3, 0, 1, 4, 2})
            makeArea(std::to_string(i), {300.0f * float(i), 0}, {300, 500}, &center->object());
        rest();
        return view;
    }
    void rest(int frames = 200) {
        for (int i = 0; i < frames; ++i) frame();
    }
};

}  // namespace

TEST_F(ScrollViewsTest, ASwipeGoesToTheNextPageHoweverLongItIs) {
    auto* view = makePages<UIScrollViewSmooth>();
    struct Case {
        float way;
        const char* expected;
    };
    // Each swipe goes on from the page that the last one reached. Both 290 and 20 units move one
    // page, no movement stays, and a swipe before page 0 remains there.
    for (const Case& c :
         {Case{-290, "1"}, Case{-20, "2"}, Case{0, "2"}, Case{200, "1"}, Case{200, "0"}, Case{200, "0"}}) {
        drag({0, 0}, {c.way, 0});
        rest();
        EXPECT_EQ(view->CenteredObject()->name, c.expected) << c.way;
        EXPECT_NEAR(view->CenteredObject()->position().x, 0, 0.01f);
    }
    drag({0, 0}, {-100, 0});
    frame();
    // The touch catches the page between two places, and the view must still settle on one of
    // them.
    tap({0, 0});  // stops the page on its way
    rest();
    EXPECT_NEAR(view->CenteredObject()->position().x, 0, 0.01f);
}

TEST_F(ScrollViewsTest, PagesCannotBeSwipedWhileCodeMovesThem) {
    auto* view = makePages<UICenterOnChildScrollView>();
    // The centred page is the target from the start of the move, while swiping stays off until the
    // view has come to rest.
    const auto moved = [&](const char* expected) {
        EXPECT_FALSE(view->isScroll());
        EXPECT_EQ(view->CenteredObject()->name, expected);
        rest();
        EXPECT_TRUE(view->isScroll());
    };
    view->OnMoveScroll(true);
    moved("1");
    view->OnMoveScroll(2, false);
    moved("3");
    // Index 9 is past the end, so page 4 is shown. Even a move without animation keeps swiping off
    // until frames have passed.
    view->OnIndexMoveScroll(9, true);
    EXPECT_NEAR(view->CenteredObject()->position().x, 0, 0.01f) << "at once";
    moved("4");

    // Without pages no move can finish, so a lock taken here would never be released.
    SceneObject* row = view->object().child(0);
    while (row->childCount() > 0) row->child(0)->destroyNow();
    view->OnMoveScroll(true);
    EXPECT_TRUE(view->isScroll()) << "there is nothing to wait for";
}

TEST_F(ScrollViewsTest, DragsOnAnotherObjectMoveTheView) {
    auto* view = makePages<UIScrollView>();
    // Lies at y 400 while the view ends at 250, so the drag cannot touch a page itself.
    auto* handle = makeArea("handle", {0, 400}, {300, 50});
    auto* drags = handle->object().addComponent<CustomDragScrollView>();
    drags->scrollView = view;
    drag({100, 400}, {-150, 400});
    rest();
    EXPECT_NE(view->centerOnChild->centeredObject()->name, "0");
}

TEST_F(ScrollViewsTest, BringsATargetToTheTopAsFarAsThereIsContent) {
    auto* panel = make<UIPanel>("List");
    panel->isClipped = true;
    panel->clipRegion = {0, 0, 300, 500};
    auto* view = panel->object().addComponent<UIScrollView>();
    for (int i = 0; i < 10; ++i) makeArea("row", {0, -100.0f * float(i)}, {300, 100}, &panel->object());
    // The top edge is at 250. Row 8 cannot reach it: the content ends at -950 and may rise by 700
    // until it meets the lower edge at -250, which leaves the row at -800 + 700 = -100. The second
    // round repeats this with animation.
    for (const bool isInstant : {true, false})
        for (const auto& [index, y] : {std::pair(3, 250.0f), std::pair(8, -100.0f), std::pair(0, 250.0f)}) {
            ScrollExtension::SetTop(view, panel->object().child(index), isInstant);
            if (!isInstant) rest();
            EXPECT_FLOAT_EQ(panel->object().child(index)->position().y, y) << index;
        }
    ScrollExtension::SetCenter(view, panel->object().child(5), true);
    EXPECT_FLOAT_EQ(panel->object().child(5)->position().y, 0);
}
