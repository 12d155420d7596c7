/*
 * Computes the place of an item from its index and moves a few row objects to the places around
 * the middle of the view. Calls that reset, refresh or centre the list first run Awaken(), which
 * finds the scroll view. layOut() then numbers the rows from 0, and WrapContent() shifts them to
 * the current view and lets fillRows() call onInitializeItem for rows with another item. Scrolling
 * wraps the rows in the same way through the panel's onClipMove.
 */
#include "ui/lists/CustomUIWrapContent.h"

#include <cmath>

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/SpringPanel.h"
#include "engine/ui/UICollider.h"

namespace archery {

REGISTER_COMPONENT(CustomUIWrapContent);

static bool isRow(const SceneObject& child) {
    return child.getComponent<UICollider>() || child.getComponent<MonoBehaviourObject>();
}

bool CustomUIWrapContent::Awaken() {
    // Later calls end here, so the handler below is added once and m_firstPlace stays the
    // template's place after rows have moved.
    if (mScroll) return true;
    mScroll = object().getComponentInParent<UIScrollView>();
    if (!mScroll || !mScroll->panel()) return false;
    const Vec2 start = pivotOffset(mScroll->contentPivot);
    m_axis = mScroll->canMoveVertically() ? 1 : 0;
    m_lineSign = start[m_axis] == 1 ? -1 : 1;
    // Runs backwards, so that the last assignment comes from the first row.
    for (int i = object().childCount() - 1; i >= 0; --i)
        if (isRow(*object().child(i))) m_firstPlace = Vec2(object().child(i)->localPosition());
    mScroll->panel()->onClipMove.add(this, [this](UIPanel&) {
        if (m_isJumping) return;
        WrapContent();
        onMoveItem();
    });
    return true;
}

void CustomUIWrapContent::start() {
    if (m_rows.empty()) RefreshContents(maxIndex);
}

// --- places ---

int CustomUIWrapContent::lineOf(int index) const {
    return static_cast<int>(std::floor(static_cast<float>(index) / static_cast<float>(columns())));
}

Vec2 CustomUIWrapContent::placeOf(int index) const {
    const int line = lineOf(index), column = index - line * columns(), across = 1 - m_axis;
    Vec2 place = m_firstPlace;
    place[m_axis] += static_cast<float>(line * itemSize * m_lineSign);
    if (columns() == 1) return place;
    const bool isCentered = pivotOffset(mScroll->contentPivot)[across] == 0.5f;
    const float columnSign = m_axis == 0 ? -static_cast<float>(m_lineSign) : 1;
    const float firstColumn = isCentered ? static_cast<float>(columns() - 1) / 2 : 0;
    place[across] = columnSign * static_cast<float>(otherItemSize) * (static_cast<float>(column) - firstColumn);
    return place;
}

UIBounds CustomUIWrapContent::itemBounds(int index) const {
    Vec2 half(static_cast<float>(otherItemSize) / 2);
    half[m_axis] = static_cast<float>(itemSize) / 2;
    const Transform2D inPanel = transformToAncestor(mScroll->object(), object());
    UIBounds bounds;
    bounds.add(inPanel * (placeOf(index) - half));
    bounds.add(inPanel * (placeOf(index) + half));
    return bounds;
}

// Two items suffice along the scroll axis, as the lines are evenly spaced. Across it, only their
// own columns are covered: with 3 columns and 7 items, both are in column 0.
UIBounds CustomUIWrapContent::contentBounds() const {
    UIBounds bounds;
    if (maxIndex <= 0) return bounds;
    bounds.add(itemBounds(0));
    bounds.add(itemBounds(maxIndex - 1));
    return bounds;
}

float CustomUIWrapContent::centerLine() const {
    const float first = itemBounds(0).center()[m_axis], second = itemBounds(columns()).center()[m_axis];
    return first == second ? 0 : (mScroll->view().center()[m_axis] - first) / (second - first);
}

// --- rows ---

void CustomUIWrapContent::layOut(int max_count) {
    maxIndex = std::max(max_count, 0);
    // Rows start again at index 0 and unfilled, so WrapContent() has to follow to place and fill
    // them.
    m_rows.clear();
    for (int i = 0; i < object().childCount(); ++i) {
        SceneObject* child = object().child(i);
        if (!isRow(*child)) continue;
        const int index = static_cast<int>(m_rows.size());
        const bool isUsed = IsLoop || index < maxIndex;
        child->setActive(isUsed);
        if (isUsed) m_rows.push_back({child, index});
    }
}

void CustomUIWrapContent::WrapContent() {
    // The number of lines that all rows cover. A row further than half of that from the middle moves to the other end.
    const int lines = (static_cast<int>(m_rows.size()) + columns() - 1) / columns();
    const float center = centerLine();
    for (Row& row : m_rows) {
        if (!row.object) continue;
        const float away = center - static_cast<float>(lineOf(row.index));
        // A step is a whole number of lines, so a row keeps its column and no two rows get the
        // same item.
        const int step = away < 0 ? -lines * columns() : lines * columns();
        int steps = static_cast<int>(std::ceil(std::abs(away) / static_cast<float>(lines) - 0.5f));
        while (steps > 0 && !IsInIndexRange(row.index + steps * step)) --steps;
        if (steps > 0) {
            row.index += steps * step;
            row.isFilled = false;
        }
        row.object->setLocalPosition(Vec3(placeOf(row.index), 0));
    }
    mScroll->InvalidateBounds();
    fillRows();
    onWrappedContent();
}

void CustomUIWrapContent::fillRows() {
    for (size_t i = 0; i < m_rows.size(); ++i) {  // the screen may reset the list meanwhile
        const Row row = m_rows[i];
        if (row.isFilled || !row.object) continue;
        // Set before the callback, so that a wrap started from there passes over this row.
        m_rows[i].isFilled = true;
        row.object->name = std::to_string(row.index);
        if (onInitializeItem) onInitializeItem(row.object.get(), static_cast<int>(i), row.index);
    }
}

void CustomUIWrapContent::UpdateItemForRefresh() {
    for (Row& row : m_rows) row.isFilled = false;
    fillRows();
}

// Also hides children that are not rows; layOut() shows only rows again.
void CustomUIWrapContent::HideChildItem() {
    for (int i = 0; i < object().childCount(); ++i) object().child(i)->setActive(false);
}

// --- movement ---

Vec2 CustomUIWrapContent::offsetTo(int index, WrapContentMoveTypes type) const {
    const UIBounds view = mScroll->view(), item = itemBounds(index), whole = contentBounds();
    // These align the item's low or high edge with that of the view; their mean aligns the
    // middles. High is the top in y but the right in x, hence the comparison with the axis.
    const float toLow = (view.min - item.min)[m_axis], toHigh = (view.max - item.max)[m_axis];
    Vec2 offset{0};
    if (type == WrapContentMoveTypes::Center)
        offset[m_axis] = (toLow + toHigh) / 2;
    else
        offset[m_axis] = (type == WrapContentMoveTypes::LeftorTop) == (m_axis == 0) ? toLow : toHigh;
    if (IsLoop || whole.isEmpty()) return offset;
    // Does not scroll past either end. If the whole list fits into the view, its first item stays at the edge.
    const float lowEnd = (view.min - whole.min)[m_axis], highEnd = (view.max - whole.max)[m_axis];
    const float first = m_lineSign > 0 ? lowEnd : highEnd;
    // With a view from 0 to 500 and a list from -700 to 500, the offset stays between 0 and 700. A
    // list from 300 to 500 fits: highEnd 0 exceeds lowEnd -300, and clamp() would get its limits
    // in the wrong order.
    offset[m_axis] = highEnd > lowEnd ? first : glm::clamp(offset[m_axis], highEnd, lowEnd);
    return offset;
}

void CustomUIWrapContent::jump(int index, WrapContentMoveTypes type) {
    mScroll->DisableSpring();
    mScroll->currentMomentum = {0, 0};
    // Keeps the onClipMove handler quiet; the rows are wrapped once below, and onMoveItem is not
    // sent.
    m_isJumping = true;
    mScroll->MoveRelative(offsetTo(index, type));
    m_isJumping = false;
    WrapContent();
    mScroll->RestrictWithinBounds(true);
    mScroll->UpdateScrollbars(true);
    m_start = {index, type, mScroll->panel()->clipSize()};
}

void CustomUIWrapContent::lateUpdate() {
    if (!m_start || !mScroll) return;
    // A press or remaining momentum means that the player has taken over, so a later change of
    // size must not pull the list back.
    if (mScroll->isPressed() || mScroll->currentMomentum != Vec2(0)) return m_start.reset();
    if (mScroll->panel()->clipSize() != m_start->viewSize) jump(m_start->index, m_start->type);
}

void CustomUIWrapContent::ResetPosition() {
    if (Awaken()) jump(0, WrapContentMoveTypes::LeftorTop);
}

void CustomUIWrapContent::ResetContents(int max_count, int move_index, WrapContentMoveTypes type,
                                        std::function<void()> callback, bool isSpring, float strength,
                                        float scroll_delay) {
    if (!Awaken()) return;
    mScroll->panel()->UpdateAnchors();
    layOut(max_count);
    const int index = IsLoop ? move_index : glm::clamp(move_index, 0, std::max(maxIndex - 1, 0));
    // An animated opening starts at the first item; ScrollModifier() then springs to the wanted
    // one.
    jump(isSpring ? 0 : index, type);
    m_ScrollModifier.play(this, ScrollModifier(index, type, std::move(callback), isSpring, strength, scroll_delay));
}

Routine CustomUIWrapContent::ScrollModifier(int index, WrapContentMoveTypes type, std::function<void()> callback,
                                            bool isSpring, float strength, float delay) {
    if (delay > 0) co_await realSeconds(delay);
    // Waits a frame even without a delay, so the callback does not run inside ResetContents().
    // With a spring, it runs when the spring has finished.
    co_await nextFrame();
    if (isSpring)
        StartScrollMoveSpring(index, type, std::move(callback), strength);
    else if (callback)
        callback();
}

void CustomUIWrapContent::RefreshContents(int max_count) {
    if (!Awaken()) return;
    layOut(max_count);
    // Brings the rows, which layOut() has numbered from 0, back to the part of the list in view.
    WrapContent();
    mScroll->RestrictWithinBounds(false);
    mScroll->UpdateScrollbars(true);
}

void CustomUIWrapContent::StartScrollMoveSpring(int center_index, WrapContentMoveTypes type,
                                                std::function<void()> callback, float strength) {
    if (!Awaken()) return;
    // Otherwise lateUpdate() could jump back to the opening item when the view's size changes.
    m_start.reset();
    mScroll->currentMomentum = {0, 0};
    const Vec3 target = mScroll->object().localPosition() + Vec3(offsetTo(center_index, type), 0);
    SpringPanel::Begin(mScroll->object(), target, strength)->onFinished = [callback, scroll = mScroll] {
        if (callback) callback();
        if (scroll) scroll->RestrictWithinBounds(false);
    };
}

SceneObject* CustomUIWrapContent::SetCenter(int max_count, int data_index, bool reset) {
    const bool isOther = std::exchange(maxIndex, max_count) != max_count;
    return SetCenter(data_index, reset || isOther);
}

SceneObject* CustomUIWrapContent::SetCenter(int data_index, bool reset) {
    if (!Awaken()) return nullptr;
    // Scrolling does not clear mCenterIndex. The same index without `reset` therefore leaves the
    // view where it is, and the result is null if no row holds that item now.
    if (reset || mCenterIndex != data_index) {
        mCenterIndex = data_index;
        layOut(maxIndex);
        jump(data_index, WrapContentMoveTypes::Center);
    }
    const auto row = std::find_if(m_rows.begin(), m_rows.end(), [&](const Row& r) { return r.index == data_index; });
    return row == m_rows.end() ? nullptr : row->object.get();
}

SceneObject* CustomUIWrapContent::GetCenterItem() {
    // Also guards mScroll, which is set before any row is added.
    if (m_rows.empty()) return nullptr;
    const float center = mScroll->view().center()[m_axis];
    const auto distance = [&](const Row& row) { return std::abs(itemBounds(row.index).center()[m_axis] - center); };
    return std::min_element(m_rows.begin(), m_rows.end(),
                            [&](const Row& a, const Row& b) { return distance(a) < distance(b); })
        ->object.get();
}

}  // namespace archery
