#pragma once

// Scrollable content: follows the finger, keeps its momentum and springs back into the panel's clip region. Belongs on
// the same object as the panel. Scrolling moves the panel, and its clip region the other way.

#include <optional>

#include "engine/ui/UIGeometry.h"
#include "engine/ui/UIPanel.h"

namespace engine {

class UICenterOnChild;
class UIProgressBar;

class UIScrollView : public Component {
public:
    NESTED_ENUM(Movement, uint8_t, Horizontal, Vertical, Unrestricted)

    Movement movement = Movement::Vertical;
    UIPivot contentPivot = UIPivot::Top;  // where the content starts
    bool restrictWithinPanel = true;
    bool disableDragIfFits = false;
    Ref<UIProgressBar> horizontalScrollBar;
    Ref<UIProgressBar> verticalScrollBar;
    FIELDS(UIScrollView, movement, contentPivot, restrictWithinPanel, disableDragIfFits, horizontalScrollBar,
           verticalScrollBar)

    Ref<UICenterOnChild> centerOnChild;  // set by the UICenterOnChild while it is enabled
    Vec2 currentMomentum{0};             // in units a second
    Signal<> onDragStarted;
    Signal<> onMomentumMove;  // every frame in which momentum moves the content

    UIPanel* panel() const;
    UIBounds view() const;  // the panel's region without its fading edges

    // While false, neither touches nor the mouse wheel scroll.
    bool isScroll() const { return m_isScroll; }
    void setIsScroll(bool isScroll) { m_isScroll = isScroll; }

    bool canMoveHorizontally() const { return movement != Movement::Vertical; }
    bool canMoveVertically() const { return movement != Movement::Horizontal; }
    bool isPressed() const { return m_isPressed; }

    virtual UIBounds bounds();  // of the content, in the panel's space
    virtual bool shouldMoveHorizontally();
    virtual bool shouldMoveVertically();
    virtual bool shouldMove();
    virtual void OnAwaken() {}
    virtual void UpdateScrollbars(bool recalculateBounds);
    // Scrolls to a position between the content's ends, from 0 (left, top) to 1 (right, bottom).
    virtual void SetDragAmount(float x, float y, bool updateScrollbars);
    virtual void MoveRelative(Vec2 relative);
    virtual void Press(bool pressed);
    virtual void Drag();
    virtual void OnMoveScroll(bool /*isNext*/) {}
    virtual void OnMoveScroll(int /*index*/) {}
    virtual void OnMoveScroll(int /*index*/, bool /*isForce*/) {}

    void Scroll(float steps);
    // The innermost view, starting with this one, that can scroll in the movement's direction; this one if none can.
    UIScrollView* viewFor(Vec2 movement);
    // This view or one around it, if a finger has left it moving fast: the next touch is meant to stop it. Else null.
    UIScrollView* thrownView();
    void InvalidateBounds() { m_areBoundsKnown = false; }
    // Moves the content back into the region, at once or by a spring. Returns false if it is already there.
    bool RestrictWithinBounds(bool instant);
    void DisableSpring();
    void ResetPosition();  // scrolls to the start of the content if the object is active
    void ResetPos();       // even if the object is inactive

    void start() override;
    void lateUpdate() override;
    void onDisable() override { m_region.reset(); }  // followRegion() starts anew when the view is reopened

protected:
    // The finger's position in world space.
    static Vec3 fingerPoint();

    bool m_isPressed = false;
    bool m_ignoresBars = false;  // while the view itself moves its scroll bars
    Vec3 m_lastPoint{0};         // of the finger

private:
    UIScrollView* viewAround() const;
    void followRegion();
    void showOnBar(UIProgressBar* bar, int axis, bool startsAtTop);
    void followBars();

    bool m_isScroll = true;
    bool m_isDragStarted = false;
    bool m_isThrown = false;  // the last momentum comes from a finger, not from the mouse wheel
    bool m_areBoundsKnown = false;
    std::optional<int> m_touch;  // the finger that the content follows: the latest one
    UIBounds m_bounds;
    struct Region {
        Vec4 area;  // in the panel's space
        Vec2 size;  // in the world
    };
    std::optional<Region> m_region;  // a frame ago
};

}  // namespace engine
