#pragma once

// A list or grid of any length in a scroll view, shown with the few rows of its template: a row that is scrolled out of
// sight comes back at the other end with another item. The rows of the template must cover the view and one row more;
// in a grid, they must fill whole lines. The first item is placed where the template's first row is.
//
//     m_wrapRank->onInitializeItem = [this](SceneObject* go, int, int realIndex) {
//         if (auto* slot = go->getComponent<UISlotRankPlayerInfo>()) slot->SetInfo(m_players[realIndex]);
//     };
//     m_wrapRank->ResetContents(int(m_players.size()), myIndex);   // each time the screen opens
//     m_wrapRank->UpdateItemForRefresh();                          // the same items have other values now
//
// Rows are the children with a collider or a MonoBehaviourObject. Other children, such as a line behind the rows, are
// left alone.

#include "core/MonoBehaviourObject.h"
#include "engine/base/Signal.h"
#include "engine/ui/UIScrollView.h"

namespace archery {

// Where in the view an item is placed.
ENUM(WrapContentMoveTypes, uint8_t, Center, LeftorTop, RightorBottom)

class CustomUIWrapContent : public MonoBehaviourObject {
public:
    using OnInitializeItem = std::function<void(SceneObject* go, int wrapIndex, int realIndex)>;

    int32_t itemSize = 100;  // from one line to the next
    int32_t minIndex = 0;
    int32_t maxIndex = 0;  // one past the last item
    bool IsLoop = false;   // endless in both directions; onInitializeItem maps indices to items
    int32_t columnLimit = 0;
    int32_t otherItemSize = 0;  // from one column to the next
    FIELDS(CustomUIWrapContent, itemSize, minIndex, maxIndex, IsLoop, columnLimit, otherItemSize)

    OnInitializeItem onInitializeItem;  // fills a row with an item
    Signal<> onMoveItem;                // the view was moved, and the rows have followed
    Signal<> onWrappedContent;          // the rows have been placed, even if none has moved

    // Shows a list of max_count items from the start, or from the item move_index. The callback runs when the list is
    // in place.
    void ResetContents(int max_count, int move_index = 0, WrapContentMoveTypes type = WrapContentMoveTypes::Center,
                       std::function<void()> callback = nullptr, bool isSpring = false, float strength = 8,
                       float scroll_delay = 0.02f);
    void RefreshContents(int max_count);  // keeps the scroll position as far as possible
    void UpdateItemForRefresh();
    void StartScrollMoveSpring(int center_index, WrapContentMoveTypes type, std::function<void()> callback = nullptr,
                               float strength = 8);
    void ResetPosition();

    // Moves an item to the middle at once and returns its row. Without `reset`, only if the item is another one than
    // last time.
    SceneObject* SetCenter(int max_count, int data_index, bool reset);
    SceneObject* SetCenter(int data_index, bool reset);
    SceneObject* GetCenterItem();
    void HideChildItem();

    void SetLoop(bool is_loop) { IsLoop = is_loop; }
    bool IsInIndexRange(int index) const { return IsLoop || (minIndex <= index && index < maxIndex); }

    // The area of one item, and of all, in the panel's space. Items without a row count, too.
    UIBounds itemBounds(int index) const;
    UIBounds contentBounds() const;
    bool isLaidOut() const { return static_cast<bool>(mScroll); }
    int axis() const { return m_axis; }  // along which it scrolls: 0 is x, 1 is y

    void start() override;
    void lateUpdate() override;

private:
    struct Row {
        Ref<SceneObject> object;
        int index;
        bool isFilled = false;
    };

    bool Awaken();
    void layOut(int max_count);
    void WrapContent();
    void fillRows();

    int columns() const { return std::max(columnLimit, 1); }
    int lineOf(int index) const;
    Vec2 placeOf(int index) const;
    float centerLine() const;                                   // line in the middle of the view, as a fraction
    Vec2 offsetTo(int index, WrapContentMoveTypes type) const;  // how far the content has to move
    void jump(int index, WrapContentMoveTypes type);
    Routine ScrollModifier(int index, WrapContentMoveTypes type, std::function<void()> callback, bool isSpring,
                           float strength, float delay);

    Ref<UIScrollView> mScroll;
    int m_axis = 1;
    int m_lineSign = -1;  // -1: later lines have smaller coordinates
    Vec2 m_firstPlace{0};
    std::vector<Row> m_rows;
    bool m_isJumping = false;  // rows are not moved until the view has arrived
    // The item at which the list was opened; none once the player has scrolled. A screen that grows while it opens
    // changes the view's size: then the list jumps to this item again.
    struct Start {
        int index;
        WrapContentMoveTypes type;
        Vec2 viewSize;
    };
    std::optional<Start> m_start;
    std::optional<int> mCenterIndex;
    RoutineSlot m_ScrollModifier;
};

}  // namespace archery
