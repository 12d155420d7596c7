#pragma once

// A list or grid of any length in a scroll view, shown by the few rows that its template has: one that is
// scrolled out of sight comes back at the other end as another item. Enough rows must be there to cover the
// view and one more; in a grid, whole lines of them. The first one's place is that of the first item.
//
//     m_wrapRank->onInitializeItem = [this](SceneObject* go, int, int realIndex) {
//         if (auto* slot = go->getComponent<UISlotRankPlayerInfo>()) slot->SetInfo(m_players[realIndex]);
//     };
//     m_wrapRank->ResetContents(int(m_players.size()), myIndex);   // each time the screen opens
//     m_wrapRank->UpdateItemForRefresh();                          // the same items have other values now
//
// A row is a child with a collider or with a component of the game's own. Others, such as a line behind the
// rows, are left alone.

#include "core/MonoBehaviourObject.h"
#include "engine/base/Signal.h"
#include "engine/ui/UIScrollView.h"

namespace archery {

// Where in the view an item comes to lie.
ENUM(WrapContentMoveTypes, uint8_t, Center, LeftorTop, RightorBottom)

class CustomUIWrapContent : public MonoBehaviourObject {
public:
    using OnInitializeItem = std::function<void(SceneObject* go, int wrapIndex, int realIndex)>;

    int32_t itemSize = 100;  // from one line to the next
    int32_t minIndex = 0;
    int32_t maxIndex = 0;  // one past the last item
    bool IsLoop = false;   // goes on and on in both directions; the screen maps the index itself
    int32_t columnLimit = 0;
    int32_t otherItemSize = 0;  // from one column to the next
    FIELDS(CustomUIWrapContent, itemSize, minIndex, maxIndex, IsLoop, columnLimit, otherItemSize)

    OnInitializeItem onInitializeItem;  // fills a row with an item
    Signal<> onMoveItem;                // the view was moved, and the rows have followed
    Signal<> onWrappedContent;          // every row stands where it belongs, moved or not

    // Shows so many items from the start, or this one. The callback comes once the screen has settled.
    void ResetContents(int max_count, int move_index = 0, WrapContentMoveTypes type = WrapContentMoveTypes::Center,
                       std::function<void()> callback = nullptr, bool isSpring = false, float strength = 8,
                       float scroll_delay = 0.02f);
    void RefreshContents(int max_count);  // stays where it is, as far as there are items
    void UpdateItemForRefresh();
    void StartScrollMoveSpring(int center_index, WrapContentMoveTypes type, std::function<void()> callback = nullptr,
                               float strength = 8);
    void ResetPosition();

    // Brings an item to the middle at once; answers its row. Without `reset`, only if it is another one than before.
    SceneObject* SetCenter(int max_count, int data_index, bool reset);
    SceneObject* SetCenter(int data_index, bool reset);
    SceneObject* GetCenterItem();
    void HideChildItem();

    void SetLoop(bool is_loop) { IsLoop = is_loop; }
    bool IsInIndexRange(int index) const { return IsLoop || (minIndex <= index && index < maxIndex); }

    // In the panel's space, whether a row shows them or not.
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
    float centerLine() const;                                // the one in the middle of the view, with its fraction
    Vec2 wayTo(int index, WrapContentMoveTypes type) const;  // that the content has to go
    void jump(int index, WrapContentMoveTypes type);
    Routine ScrollModifier(int index, WrapContentMoveTypes type, std::function<void()> callback, bool isSpring,
                           float strength, float delay);

    Ref<UIScrollView> mScroll;
    int m_axis = 1;
    int m_lineSign = -1;  // lines follow each other towards negative places
    Vec2 m_firstPlace{0};
    std::vector<Row> m_rows;
    bool m_isJumping = false;  // rows wait until the view has arrived
    // What the list was opened at, until it is scrolled: a screen that grows while it opens moves the view.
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
