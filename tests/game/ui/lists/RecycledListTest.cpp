/*
 * Tests a scrolling list that shows many items with a few row objects, which are renamed and
 * filled again as they leave one end and enter at the other. The fixture builds such a list in
 * code, logs each fill through the list's callback and reads the visible items back from the rows'
 * positions. Tests then jump, drag, resize or refill the list and compare the text from shown()
 * with the expected indexes. The last test builds a whole page from a JSON template and picks rows
 * by touch, as a player would.
 */
#include "core/GameObjectUtility.h"
#include "engine/object/ObjectDocument.h"
#include "engine/ui/UIFixture.h"
#include "engine/ui/UIScrollBar.h"
#include "ui/lists/CustomScrollView.h"
#include "ui/lists/FixedScrollObject.h"

using namespace archery;

namespace {

// Holds one list at a time: makeList() overwrites scroll and list, so a test that builds several
// destroys the former one first.
struct RecycledListTest : UIFixture {
    using Types = WrapContentMoveTypes;

    struct Look {
        UIPivot pivot = UIPivot::Top;
        // Counts the row objects that are created, not the items. The item count comes later, with
        // ResetContents().
        int rows = 7;
        int columns = 0;
        bool isLoop = false;
        Vec2 view{300, 500};
    };
    CustomScrollView* scroll = nullptr;
    CustomUIWrapContent* list = nullptr;
    // Indexes in the order in which rows were filled, each followed by a space. Tests empty it
    // before a step to see just the fills which that step causes.
    std::string filled;

    void makeList(const Look& look) {
        // Top and Bottom pivots lie at x 0.5 and scroll vertically; Left and Right lie at 0 or 1
        // and scroll horizontally.
        const bool isUpright = pivotOffset(look.pivot).x == 0.5f;
        auto* panel = make<UIPanel>("List");
        panel->isClipped = true;
        panel->clipRegion = Vec4(0, 0, look.view);
        scroll = panel->object().addComponent<CustomScrollView>();
        scroll->contentPivot = look.pivot;
        scroll->movement = isUpright ? UIScrollView::Movement::Vertical : UIScrollView::Movement::Horizontal;
        list = make<CustomUIWrapContent>("Rows", &panel->object());
        list->columnLimit = look.columns;
        list->otherItemSize = 100;
        list->IsLoop = look.isLoop;
        // A decoration that comes before the rows. The list must neither rename nor hide it, and
        // shown() starts at child 1 to skip it.
        make<UITexture>("Line", &list->object())->mainTexture = Texture::white();
        for (int i = 0; i < look.rows; ++i) makeArea("row", {0, 0}, {100, 100}, &list->object());
        // By the time the callback runs, the row must already carry its new index as its name and
        // be active, because pages rely on both.
        list->onInitializeItem = [this](SceneObject* go, int, int index) {
            EXPECT_EQ(go->name, std::to_string(index));
            EXPECT_TRUE(go->activeSelf());
            filled += go->name + " ";
        };
        frame();
    }
    // The items in the view, from its left to its right and from its top to its bottom.
    std::string shown() {
        // Goes by position, since recycling leaves the children in no useful order. It visits the
        // centre of each 100 by 100 cell in the view, so a view of 100 by 500 has five. Centres
        // are 100 apart and a row must lie within 49 of one, so no row is counted twice, and a row
        // that is scrolled half out of its cell is left out.
        std::string text;
        const UIBounds view = scroll->view();
        const Vec2 corner(view.min.x, view.max.y);
        for (Vec2 at = corner + Vec2(50, -50); at.y > view.min.y; at.y -= 100)
            for (at.x = corner.x + 50; at.x < view.max.x; at.x += 100)
                for (int i = 1; i < list->object().childCount(); ++i) {
                    const SceneObject& row = *list->object().child(i);
                    // Brings the row into the space of the scroll object, in which the view and
                    // the cell centres are measured.
                    const Vec2 place(scroll->object().inverseTransformPoint(row.position()));
                    if (row.activeSelf() && glm::distance(place, at) < 49) text += row.name + " ";
                }
        return text;
    }
    // The default is long enough for the animated scrolls in these tests to come to rest.
    void rest(int frames = 200) {
        for (int i = 0; i < frames; ++i) frame();
    }
};

}  // namespace

TEST_F(RecycledListTest, ShowsTheItemWhereItIsWanted) {
    struct Case {
        Look look;
        int count, index;
        Types type;
        const char* expected;
    };
    const Vec2 narrow(100, 500), wide(300, 100);
    for (const Case& c : {
             Case{{.view = narrow}, 20, 0, Types::Center, "0 1 2 3 4 "},
             Case{{.view = narrow}, 20, 10, Types::Center, "8 9 10 11 12 "},
             Case{{.view = narrow}, 20, 10, Types::LeftorTop, "10 11 12 13 14 "},
             Case{{.view = narrow}, 20, 10, Types::RightorBottom, "6 7 8 9 10 "},
             Case{{.view = narrow}, 20, 17, Types::LeftorTop, "15 16 17 18 19 "},
             Case{{.view = narrow}, 20, 99, Types::Center, "15 16 17 18 19 "},
             Case{{.view = narrow}, 10000, 9000, Types::LeftorTop, "9000 9001 9002 9003 9004 "},
             Case{{.view = narrow}, 3, 2, Types::Center, "0 1 2 "},
             Case{{.view = narrow}, 0, 0, Types::Center, ""},
             Case{{.isLoop = true, .view = narrow}, 4, -10, Types::LeftorTop, "-10 -9 -8 -7 -6 "},
             Case{{.pivot = UIPivot::Bottom, .view = narrow}, 20, 1, Types::RightorBottom, "5 4 3 2 1 "},
             Case{{.pivot = UIPivot::Left, .view = wide}, 20, 10, Types::LeftorTop, "10 11 12 "},
             Case{{.pivot = UIPivot::Right, .view = wide}, 20, 10, Types::RightorBottom, "12 11 10 "},
             Case{
                 {.rows = 18, .columns = 3}, 50, 31, Types::LeftorTop, "30 31 32 33 34 35 36 37 38 39 40 41 42 43 44 "},
             Case{{.rows = 18, .columns = 3}, 7, 0, Types::Center, "0 1 2 3 4 5 6 "},
         }) {
        makeList(c.look);
        filled.clear();
        bool isDone = false;
        list->ResetContents(c.count, c.index, c.type, [&] { isDone = true; });
        // No frame has passed since ResetContents(), so the rows have to be in place when it
        // returns. The completion callback, in contrast, comes in a later frame.
        EXPECT_EQ(shown(), c.expected) << c.count << " at " << c.index;
        // The space put before both texts keeps item 1 from being found inside 11.
        std::istringstream items(shown());
        for (std::string item; items >> item;)
            EXPECT_NE((" " + filled).find(" " + item + " "), std::string::npos) << item << " was not filled";
        EXPECT_FALSE(isDone);
        rest(5);
        EXPECT_TRUE(isDone);
        EXPECT_EQ(list->object().child(0)->name, "Line");
        EXPECT_TRUE(list->object().child(0)->activeSelf());

        // Animated scrolling ends at the same place as a jump.
        const std::string jumped = shown();
        // The list already rests at the target here, so this also checks that an animated reset
        // does not drift away from it.
        list->ResetContents(c.count, c.index, c.type, nullptr, true);
        rest();
        EXPECT_EQ(shown(), jumped);
        scroll->object().destroyNow();
    }
}

TEST_F(RecycledListTest, FillsARowOnlyWhenItBecomesAnotherItem) {
    // Five rows fill the view, which leaves a single spare one.
    makeList({.rows = 6, .view = {100, 500}});
    list->ResetContents(20);
    EXPECT_EQ(std::exchange(filled, ""), "0 1 2 3 4 5 ");
    scroll->MoveRelative({0, 50});
    EXPECT_EQ(std::exchange(filled, ""), "") << "half of the first row is still visible";
    // The list has now moved 101 units, so row 0 is just out of sight and turns into item 6.
    scroll->MoveRelative({0, 51});
    EXPECT_EQ(std::exchange(filled, ""), "6 ");
    scroll->MoveRelative({0, 0.5f});
    EXPECT_EQ(std::exchange(filled, ""), "");
    // The total is now 801.5, which puts item 8 at the top. No row can get there by moving on one
    // place, so the rows have to be assigned afresh.
    scroll->MoveRelative({0, 700});  // farther than all its rows reach
    EXPECT_EQ(shown(), "8 9 10 11 12 ");
    filled.clear();
    list->UpdateItemForRefresh();
    // Each fill adds one space, so a refresh fills each of the six rows exactly once.
    EXPECT_EQ(std::count(filled.begin(), filled.end(), ' '), 6);

    // Ten items end with the view 5 to 9, so the list has to come back from 8. Growing to 30
    // afterwards must not move it.
    list->RefreshContents(10);  // fewer than it shows
    rest();
    EXPECT_EQ(shown(), "5 6 7 8 9 ");
    list->RefreshContents(30);
    EXPECT_EQ(shown(), "5 6 7 8 9 ");
    EXPECT_EQ(list->SetCenter(20, true)->name, "20");
    EXPECT_EQ(list->GetCenterItem()->name, "20");
}

TEST_F(RecycledListTest, FingerWheelAndKeysReachBothEnds) {
    makeList({.view = {100, 500}});
    list->ResetContents(40);
    // Forty items leave 3500 units to scroll. Thirty drags of 400 are far more, so the list must
    // stop at its last item.
    for (int i = 0; i < 30; ++i) drag({0, -200}, {0, 200}, 3);
    rest();
    EXPECT_EQ(shown(), "35 36 37 38 39 ");
    for (int i = 0; i < 40; ++i) {
        // Positive wheel steps lead towards the start; the resize test uses -1 to leave it.
        input.injectWheel(1, {320, 480});
        rest(10);
    }
    rest();
    EXPECT_EQ(shown(), "0 1 2 3 4 ");
    input.injectKey(Key::Down);
    rest();
    EXPECT_NE(shown(), "0 1 2 3 4 ");
}

TEST_F(RecycledListTest, KeepsItsPlaceWhenTheWindowIsResized) {
    makeList({.view = {100, 500}});
    list->ResetContents(40);
    input.injectWheel(-1, {320, 480});
    rest();
    EXPECT_NE(shown(), "0 1 2 3 4 ");
    // A smaller view makes the list lay itself out again, which must not send it back to the first
    // item.
    scroll->panel()->clipRegion.w = 490;
    rest();
    EXPECT_NE(shown(), "0 1 2 3 4 ");
}

TEST_F(RecycledListTest, ScrollBarSpansTheWholeList) {
    struct Case {
        Look look;
        int count;
        float size, value;
    };
    // The bar's size is the visible share of the lines: 5 of 50 items give 0.1, and 7 items in 3
    // columns make 3 lines, of which 2 fit. Six items make 2 lines and fill the bar. A list that
    // starts at the bottom rests at value 1, the lower end of the bar.
    for (const Case& c :
         {Case{{}, 50, 0.1f, 0}, Case{{.rows = 9, .columns = 3, .view = {300, 200}}, 7, 2 / 3.0f, 0},
          Case{{.rows = 9, .columns = 3, .view = {300, 200}}, 6, 1, 0}, Case{{.pivot = UIPivot::Bottom}, 3, 1, 1}}) {
        makeList(c.look);
        auto* bar = make<UIScrollBar>("bar");
        bar->direction = UIProgressBar::Direction::TopToBottom;
        scroll->verticalScrollBar = bar;
        scroll->targetWrapContent = list;
        // Called by hand after the bar and the list are assigned and before the list is filled, so
        // that the bar is connected when the contents arrive.
        scroll->start();
        list->ResetContents(c.count);
        EXPECT_FLOAT_EQ(bar->barSize(), c.size);
        EXPECT_NEAR(bar->value(), c.value, 0.001f);
        if (c.size < 0.5f) {
            // Just the case with 50 items gets here. Its seven rows have to jump straight to the
            // last five items.
            bar->setValue(1);
            EXPECT_EQ(shown(), "45 46 47 48 49 ") << "dragging the bar reaches items that no row has shown";
        }
        list->ResetContents(c.count);
        const std::string before = shown();
        list->ResetContents(0);
        list->ResetContents(c.count);
        EXPECT_EQ(shown(), before) << "an empty list does not lose its place";
        scroll->object().destroyNow();
    }
}

TEST_F(RecycledListTest, OwnRowStaysAtTheEdgeWhileItIsOutOfSight) {
    makeList({.view = {100, 500}});
    auto* pin = make<FixedScrollObject>("My", nullptr, {0, -30});
    SceneObject* copy = SceneObject::create("Pin", &pin->object());
    pin->wrapContent = list;
    pin->scrollView = scroll;
    pin->transFixxedTarget = copy;
    struct Case {
        int shownFirst;
        bool isPinned;
        float y;
    };
    // The own item is 10 and five items are visible. From 0 the view ends at 4, so the copy waits
    // at the lower edge: 250 less half a row is 200. From 6 the item is the last visible one and
    // from 10 the first, so no copy is needed. From 11 it has left at the top.
    for (const Case& c : {Case{0, true, -200}, Case{6, false, 0}, Case{10, false, 0}, Case{11, true, 200}}) {
        list->ResetContents(30, c.shownFirst, Types::LeftorTop);
        pin->Activate(10);
        EXPECT_EQ(copy->activeSelf(), c.isPinned) << c.shownFirst;
        // The place of a hidden copy does not matter, so 0 is compared with 0 then.
        EXPECT_FLOAT_EQ(c.isPinned ? copy->position().y : 0, c.y);
    }
    pin->Clear();
    // Item 10 is still out of sight after this move, so the copy would come back if Clear() had
    // not let go of it.
    scroll->MoveRelative({0, 100});
    EXPECT_FALSE(copy->activeSelf());
}

TEST_F(RecycledListTest, NestedListsLeaveTheOtherDirectionToTheOuterList) {
    makeList({.view = {300, 500}});
    // The inner view covers the whole outer one and lies above it, so both drags below start on
    // the inner view. Its strip is 900 wide in a view of 300, which leaves it room to move
    // sideways.
    auto* inner = make<UIPanel>("Rewards", &scroll->object());
    inner->depth = 5;
    inner->isClipped = true;
    inner->clipRegion = {0, 0, 300, 500};
    auto* sideways = inner->object().addComponent<UIScrollView>();
    sideways->movement = UIScrollView::Movement::Horizontal;
    sideways->contentPivot = UIPivot::Left;
    makeArea("strip", {0, 0}, {900, 100}, &inner->object());
    list->ResetContents(40);

    const float startX = inner->object().localPosition().x;
    // Ten units of height in a mostly sideways drag must not move the outer list.
    drag({0, 0}, {-100, 10});
    EXPECT_LT(inner->object().localPosition().x, startX - 50);
    EXPECT_EQ(shown(), "0 1 2 3 4 ");
    drag({0, -200}, {0, 200});
    EXPECT_NE(shown(), "0 1 2 3 4 ");
}

namespace {

// How a page uses the list: the template binds it, the page fills its rows.
class FriendsPage : public MonoBehaviourObject {
public:
    // The template fills this reference and the next from paths such as #List/Rows, so they are
    // set before SetFriends() is called.
    Ref<CustomUIWrapContent> m_wrapFriends;
    Ref<FixedScrollObject> m_My;
    // Names the members that a document may set. The chosen name is a result for the test and
    // stays out.
    FIELDS(FriendsPage, m_wrapFriends, m_My)

    std::string chosen;

    // The callback has to be in place before ResetContents(), which fills the visible rows at
    // once. It keeps its own copy of the names, because rows are filled again while scrolling,
    // long after the argument is gone. An index is used directly as a position in the names, so
    // this page must not loop its list.
    void SetFriends(const std::vector<std::string>& names, int myIndex) {
        m_wrapFriends->onInitializeItem = [this, names](SceneObject* go, int, int index) {
            const std::string& name = names[static_cast<size_t>(index)];
            GameObjectUtility::SafeText(go->find("Title")->getComponent<UILabel>(), name);
            // Set anew at each fill, since the same row stands for another friend after it is
            // recycled.
            GameObjectUtility::SafeSetClickEvent(go, [this, name] { chosen = name; });
        };
        m_wrapFriends->ResetContents(static_cast<int>(names.size()), myIndex);
        m_My->Activate(myIndex);
    }
};
REGISTER_COMPONENT(FriendsPage);

// Becomes valid JSON once ROWS is replaced by the row entries. The list is anchored to the screen
// with 100 units left free above and below, so its height follows the screen while the rows stay
// 104 apart.
constexpr const char* FriendsTemplate = R"({
    "format": 1, "name": "Friends",
    "components": [{"type": "FriendsPage", "data": {"m_wrapFriends": "#List/Rows", "m_My": "#My"}}],
    "children": [
        {"name": "List",
         "components": [
             {"type": "UIPanel", "data": {"isClipped": true, "clipSoftness": [0, 14],
                 "leftAnchor": {"to": "Screen"}, "rightAnchor": {"to": "Screen", "relative": 1},
                 "bottomAnchor": {"to": "Screen", "absolute": 100},
                 "topAnchor": {"to": "Screen", "relative": 1, "absolute": -100}}},
             {"type": "UIScrollView", "data": {"disableDragIfFits": true}}],
         "children": [{"name": "Rows", "pos": [0, 200, 0],
             "components": [{"type": "CustomUIWrapContent", "data": {"itemSize": 104}}],
             "children": [ROWS]}]},
        {"name": "My",
         "components": [{"type": "FixedScrollObject",
             "data": {"wrapContent": "#List/Rows", "scrollView": "#List", "transFixxedTarget": "#My/Pin"}}],
         "children": [{"name": "Pin", "use": "UI/Common/ListRow"}]}]})";

}  // namespace

TEST_F(RecycledListTest, APageFillsTheRowsOfItsTemplateOnEveryScreen) {
    std::string text = FriendsTemplate, rows;
    // The tallest screen below leaves 1293 units for the list, which is 12.4 rows of 104, so 15
    // rows cover it with some to spare.
    for (int i = 0; i < 15; ++i) rows += std::string(i ? "," : "") + R"({"name": "Row", "use": "UI/Common/ListRow"})";
    text.replace(text.find("ROWS"), 4, rows);
    const ObjectDocument document(parseJson(text), "Friends");
    std::vector<std::string> names;
    for (int i = 0; i < 1000; ++i) names.push_back("Friend " + std::to_string(i));

    for (const Vec2 screen : {Vec2(640, 960), Vec2(640, 1493), Vec2(640, 853)}) {
        // Set before the page is built, so that its anchors are resolved for this screen.
        UIRoot::setScreenSize(screen);
        SceneObject* object = document.build(rootObject);
        object->setActive(true);
        auto* page = object->getComponent<FriendsPage>();
        // Measured from the middle of the screen: a height of 960 gives 380 and -380. Touches
        // count from the bottom, so choose() adds half the height again.
        const float top = screen.y / 2 - 100, bottom = 100 - screen.y / 2;
        // Presses and lets go in separate frames, then returns the name that the click has left.
        // The old name is cleared first, so a touch that hits nothing gives an empty text.
        const auto choose = [&](float y) {
            page->chosen.clear();
            input.injectTouch(1, TouchPhase::Began, Vec2(320, y + screen.y / 2));
            frame();
            input.injectTouch(1, TouchPhase::Ended, Vec2(320, y + screen.y / 2));
            rest(5);
            return page->chosen;
        };
        page->SetFriends(names, 0);
        // Sixty units inside the edge is within the first row, which is 104 high. The same
        // distance from the bottom finds the last one.
        EXPECT_EQ(choose(top - 60), "Friend 0");
        page->SetFriends(names, 999);
        EXPECT_EQ(choose(bottom + 60), "Friend 999");
        page->SetFriends(names, 500);
        EXPECT_EQ(choose(0), "Friend 500");
        EXPECT_FALSE(object->find("My/Pin")->activeSelf());
        object->destroyNow();
    }
}
