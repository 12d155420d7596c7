/*
 * Scrolls by moving the panel's object one way and its clip offset the other, which MoveRelative()
 * does for drags, momentum and bars alike. Press() and Drag() follow one finger and build up
 * currentMomentum, and Scroll() adds to it from the wheel. lateUpdate() uses it up through
 * friction and then lets RestrictWithinBounds() bring the content back. UpdateScrollbars() shows
 * the position on the bars, and followBars() scrolls when a bar is changed from elsewhere.
 */
#include "engine/ui/UIScrollView.h"

#include <cmath>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/SpringPanel.h"
#include "engine/ui/UICenterOnChild.h"
#include "engine/ui/UIEvents.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIScrollBar.h"

namespace engine {

REGISTER_COMPONENT(UIScrollView);

namespace {
constexpr float SpringStrength = 13;
constexpr float Friction = 3.5f;       // momentum shrinks to e^-3.5 of itself in a second
constexpr float OutsideFriction = 25;  // beyond the content's end
constexpr float SlowestMomentum = 15;  // units a second
// From rest, one step carries the content about (900 - 15) / 3.5, or some 250 units, before it
// counts as stopped.
constexpr float WheelSpeed = 900;      // units a second for one step
constexpr float TapSpeed = 100;        // units a second; at a higher speed a touch only stops the content
}  // namespace

UIPanel* UIScrollView::panel() const {
    return object().getComponent<UIPanel>();
}

void UIScrollView::start() {
    OnAwaken();
    for (const Ref<UIProgressBar>& bar : {horizontalScrollBar, verticalScrollBar})
        if (bar) bar->onChange.add(this, [this](float) { followBars(); });
    UpdateScrollbars(true);
}

// --- content ---

UIBounds UIScrollView::bounds() {
    // The bounds are in the panel's own space, so scrolling does not outdate them. A change in the
    // content does, and needs InvalidateBounds().
    if (!m_areBoundsKnown) {
        m_bounds = widgetBounds(object(), object());
        m_areBoundsKnown = true;
    }
    return m_bounds;
}

UIBounds UIScrollView::view() const {
    if (!panel()) return {};
    // The softness is taken off at both ends, so the view shrinks by twice that amount along an
    // axis.
    const Vec2 half = panel()->clipSize() * 0.5f - panel()->clipSoftness;
    return {panel()->clipCenter() - half, panel()->clipCenter() + half};
}

bool UIScrollView::shouldMoveHorizontally() {
    return bounds().size().x > view().size().x;
}
bool UIScrollView::shouldMoveVertically() {
    return bounds().size().y > view().size().y;
}
bool UIScrollView::shouldMove() {
    if (!disableDragIfFits) return true;
    return (canMoveHorizontally() && shouldMoveHorizontally()) || (canMoveVertically() && shouldMoveVertically());
}

// The two changes must stay equal and opposite: moving the content up by 100 lowers the clip
// offset by 100, and the visible window stays where it was. Needs a panel, which callers check for
// first.
void UIScrollView::MoveRelative(Vec2 relative) {
    object().setLocalPosition(object().localPosition() + Vec3(relative, 0));
    panel()->setClipOffset(panel()->clipOffset() - relative);
}

void UIScrollView::SetDragAmount(float x, float y, bool updateScrollbars) {
    if (!panel()) return;
    DisableSpring();
    const UIBounds content = bounds(), visible = view();
    if (content.isEmpty()) return;
    // Negative along an axis where the content is smaller than the view; the same formula then
    // places it within the view, with 0.5 centring it.
    const Vec2 hidden = content.size() - visible.size();
    // The point of the content that belongs in the visible part's upper left corner.
    const Vec2 corner(content.min.x + hidden.x * x, content.max.y - hidden.y * y);
    Vec2 move = Vec2(visible.min.x, visible.max.y) - corner;
    if (!canMoveHorizontally()) move.x = 0;
    if (!canMoveVertically()) move.y = 0;
    MoveRelative(move);
    if (updateScrollbars) UpdateScrollbars(false);
}

void UIScrollView::ResetPosition() {
    if (object().activeInHierarchy()) ResetPos();
}

void UIScrollView::ResetPos() {
    DisableSpring();
    currentMomentum = {0, 0};
    InvalidateBounds();
    Vec2 start = pivotOffset(contentPivot);
    if (contentPivot == UIPivot::Center)  // content larger than the view is shown from its start
        start = {shouldMoveHorizontally() ? 0 : start.x, shouldMoveVertically() ? 1 : start.y};
    // The pivot counts upwards from the bottom but the drag amount downwards from the top, hence 1
    // - start.y.
    SetDragAmount(start.x, 1 - start.y, false);
    SetDragAmount(start.x, 1 - start.y, true);
}

bool UIScrollView::RestrictWithinBounds(bool instant) {
    if (!panel()) return false;
    const UIBounds content = bounds(), visible = view();
    if (content.isEmpty()) return false;
    Vec2 offset = panel()->constrainOffset(content);
    // Content that fits goes back to where it starts.
    const Vec2 start = pivotOffset(contentPivot);
    for (int axis = 0; axis < 2; ++axis) {
        // For content 300 high in a view of 400, a start of 1 puts the spare 100 below it, and a
        // start of 0 puts it above.
        if (content.size()[axis] <= visible.size()[axis])
            offset[axis] = (visible.min - content.min + (visible.size() - content.size()) * start)[axis];
    }
    if (!canMoveHorizontally()) offset.x = 0;
    if (!canMoveVertically()) offset.y = 0;
    // Tiny remainders count as being in place, so that they do not start another spring.
    if (glm::length(offset) < 0.1f) return false;
    // Left-over momentum would pull against the spring in lateUpdate().
    currentMomentum = {0, 0};
    if (instant) {
        MoveRelative(offset);
        UpdateScrollbars(false);
    } else {
        SpringPanel::Begin(object(), glm::round(object().localPosition() + Vec3(offset, 0)), SpringStrength);
    }
    return true;
}

void UIScrollView::DisableSpring() {
    if (auto* spring = object().getComponent<SpringPanel>()) spring->setEnabled(false);
}

// --- touch ---

Vec3 UIScrollView::fingerPoint() {
    const UIRoot* root = UIRoot::current();
    return root ? root->worldPoint(UIEvents::Instance().lastTouchPosition()) : Vec3(0);
}

void UIScrollView::Press(bool pressed) {
    const auto touch = UIEvents::Instance().currentTouch();
    const bool isFollowed = m_isPressed && touch == m_touch;
    // Skips a press that is already followed and the release of a finger that is not. If a second
    // finger lands, it takes over, and lifting the first one then changes nothing.
    if (!m_isScroll || !panel() || pressed == isFollowed) return;
    m_isPressed = pressed;
    m_isThrown = !pressed;
    if (pressed) {
        InvalidateBounds();
        DisableSpring();
        currentMomentum = {0, 0};
        m_isDragStarted = false;
        m_touch = touch;
        m_lastPoint = fingerPoint();
    } else if (centerOnChild) {
        centerOnChild->Recenter();
    } else if (restrictWithinPanel && currentMomentum == Vec2(0)) {
        // With momentum left this waits, as lateUpdate() does the same once the content has slowed
        // down.
        RestrictWithinBounds(false);
    }
}

void UIScrollView::Drag() {
    if (!m_isPressed) Press(true);  // the latest finger was lifted, and this one is still down
    // Press(true) above may have declined, so m_isPressed is tested again.
    if (!m_isPressed || !m_isScroll || !shouldMove() || m_touch != UIEvents::Instance().currentTouch()) return;
    const Vec3 point = fingerPoint();
    const SceneObject* space = object().parent();
    const auto inSpace = [&](Vec3 world) { return Vec2(space ? space->inverseTransformPoint(world) : world); };
    // Both points are converted with the parent's present transform, so a parent that moved
    // between two calls does not count as finger movement.
    Vec2 offset = inSpace(point) - inSpace(m_lastPoint);
    m_lastPoint = point;
    if (!m_isDragStarted) {  // the distance that told a drag from a tap does not move the content
        m_isDragStarted = true;
        onDragStarted();
        return;
    }
    if (!canMoveHorizontally()) offset.x = 0;
    if (!canMoveVertically()) offset.y = 0;
    if (restrictWithinPanel) {  // beyond its end the content moves half as far as the finger
        const Vec2 outside = panel()->constrainOffset(bounds());
        // constrainOffset() gives the way back, so opposite signs mean a pull further out: with 30
        // to go back, a finger movement of -10 moves the content by -5.
        for (int axis = 0; axis < 2; ++axis)
            if (outside[axis] * offset[axis] < 0) offset[axis] *= 0.5f;
    }
    // The lower limit keeps the division below from blowing up in a frame that took no time.
    const float seconds = std::max(world().clock().unscaledDeltaTime, 0.001f);
    // Averages with earlier movement to even out jitter: from rest, 10 units in 0.02 seconds is a
    // speed of 500 and gives a momentum of 250.
    currentMomentum = glm::mix(currentMomentum, offset / seconds, 0.5f);
    MoveRelative(offset);
    UpdateScrollbars(false);
}

UIScrollView* UIScrollView::viewAround() const {
    // Starts at the parent, as a search from this object would find this view again.
    const SceneObject* around = object().parent();
    return around ? around->getComponentInParent<UIScrollView>() : nullptr;
}

UIScrollView* UIScrollView::thrownView() {
    UIScrollView* view = this;
    while (view && !(view->m_isThrown && glm::length(view->currentMomentum) > TapSpeed)) view = view->viewAround();
    return view;
}

UIScrollView* UIScrollView::viewFor(Vec2 movement) {
    // An exact diagonal counts as horizontal.
    const bool isUpright = std::abs(movement.y) > std::abs(movement.x);
    for (UIScrollView* view = this; view; view = view->viewAround())
        if ((isUpright ? view->canMoveVertically() : view->canMoveHorizontally()) && view->shouldMove()) return view;
    return this;
}

void UIScrollView::Scroll(float steps) {
    if (!m_isScroll || !panel() || !shouldMove()) return;
    // Momentum from the wheel must not make thrownView() treat the next touch as one that stops a
    // throw.
    m_isThrown = false;
    DisableSpring();
    InvalidateBounds();
    if (canMoveVertically())
        currentMomentum.y -= steps * WheelSpeed;
    else
        currentMomentum.x += steps * WheelSpeed;
}

// Moves the content when the window's shape changes the region, so that what was at the region's start stays there.
// Then both the region and its size in the world change; when an opening page is scaled up, only one of them.
void UIScrollView::followRegion() {
    constexpr float Least = 0.5f;  // smaller changes are rounding errors
    const auto corners = panel()->worldCorners();
    const Region now{panel()->clipRegion, Vec2(corners[2] - corners[0])};
    // Stores the new region and takes out the old one. In the first frame after opening there is
    // no old one, so nothing appears to have changed.
    const Region before = std::exchange(m_region, now).value_or(now);
    if (glm::distance(now.area, before.area) < Least || glm::distance(now.size, before.size) < Least) return;
    const auto startOf = [&](const Vec4& area) {
        // The area holds a centre and a size. With a start at the top, a region growing from 800
        // to 900 around the same centre moves its start from 400 to 450, so the content goes up by
        // 50.
        return Vec2(area) + (pivotOffset(contentPivot) - 0.5f) * Vec2(area.z, area.w);
    };
    Vec2 move = startOf(now.area) - startOf(before.area);
    if (!canMoveHorizontally()) move.x = 0;
    if (!canMoveVertically()) move.y = 0;
    MoveRelative(move);
    InvalidateBounds();
    if (restrictWithinPanel) RestrictWithinBounds(true);
}

void UIScrollView::lateUpdate() {
    if (!panel()) return;
    // Comes before the test for momentum, because content at rest must follow the region too.
    followRegion();
    if (currentMomentum == Vec2(0)) return;
    const float seconds = world().clock().unscaledDeltaTime;
    if (m_isPressed) {  // a finger that rests before it is lifted leaves no momentum
        // After a rest of 0.1 seconds about 8% is left, e^-2.5. The content itself is moved by
        // Drag() meanwhile.
        currentMomentum *= std::exp(-OutsideFriction * seconds);
        return;
    }
    const bool isOutside = restrictWithinPanel && glm::length(panel()->constrainOffset(bounds())) > 0.5f;
    MoveRelative(currentMomentum * seconds);
    // The exponential makes the slowing depend on elapsed time rather than on the number of
    // frames.
    currentMomentum *= std::exp(-(isOutside ? OutsideFriction : Friction) * seconds);
    UpdateScrollbars(false);
    onMomentumMove();
    // Outside, 150 units a second is already slow enough, so the way back starts sooner.
    if (glm::length(currentMomentum) > (isOutside ? SlowestMomentum * 10 : SlowestMomentum)) return;
    currentMomentum = {0, 0};
    if (restrictWithinPanel) RestrictWithinBounds(false);
}

// --- bars ---

void UIScrollView::UpdateScrollbars(bool recalculateBounds) {
    if (recalculateBounds) InvalidateBounds();
    if (!panel() || (!horizontalScrollBar && !verticalScrollBar)) return;
    // Setting a bar's value fires onChange, and followBars() would otherwise answer by stopping
    // the momentum and scrolling again.
    m_ignoresBars = true;
    showOnBar(horizontalScrollBar.get(), 0, false);
    showOnBar(verticalScrollBar.get(), 1, true);
    m_ignoresBars = false;
}

void UIScrollView::showOnBar(UIProgressBar* bar, int axis, bool startsAtTop) {
    if (!bar) return;
    const UIBounds content = bounds(), visible = view();
    const float length = visible.size()[axis], hidden = content.size()[axis] - length;
    const float before = startsAtTop ? content.max[axis] - visible.max[axis] : visible.min[axis] - content.min[axis];
    // How far the content is pulled past either end. It shortens the thumb: 400 visible of 1000
    // gives 0.4, and 100 beyond the end gives 400 / 1100, about 0.36.
    const float outside = std::max({0.0f, -before, before - hidden});
    if (auto* scrollBar = dynamic_cast<UIScrollBar*>(bar))
        scrollBar->setBarSize(hidden > 0 ? length / (length + hidden + outside) : 1);
    const float start = pivotOffset(contentPivot)[axis];
    // Content that fits puts the bar at 0, or at 1 if it starts at the bottom or the right.
    bar->setValue(hidden > 0 ? before / hidden : (startsAtTop ? start == 0 : start == 1));
}

void UIScrollView::followBars() {
    if (m_ignoresBars) return;
    currentMomentum = {0, 0};
    // Passes false so that the bar being moved is not written back to.
    SetDragAmount(horizontalScrollBar ? horizontalScrollBar->value() : 0,
                  verticalScrollBar ? verticalScrollBar->value() : 0, false);
}

}  // namespace engine
