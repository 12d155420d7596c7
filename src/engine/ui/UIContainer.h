#pragma once

// Base of everything that arranges the children of its object: which of them take part, and in which
// order. Arranges them once before its first frame, and later when asked.

#include <functional>

#include "engine/base/Signal.h"
#include "engine/ui/UIGeometry.h"
#include "engine/ui/UIRect.h"

namespace engine {

class UIContainer : public Component {
public:
    NESTED_ENUM(Sorting, uint8_t, None, Alphabetic, Horizontal, Vertical, Custom)

    Sorting sorting = Sorting::None;
    UIPivot pivot = UIPivot::TopLeft;  // the part of the whole that lies on the object's origin
    bool hideInactive = true;          // leaves out children that are switched off
    bool keepWithinPanel = false;
    FIELDS(UIContainer, sorting, pivot, hideInactive, keepWithinPanel)

    Signal<> onReposition;
    std::function<bool(const SceneObject*, const SceneObject*)> onCustomSort;  // whether the first comes first

    void start() override { Reposition(); }
    void lateUpdate() override;

    void setRepositionNow(bool isDue) { m_isDue |= isDue; }  // at the end of this frame
    virtual void Reposition();

    std::vector<SceneObject*> GetChildList() const;            // those that take part, in order
    virtual void Sort(std::vector<SceneObject*>& list) const;  // Custom without a comparison: by name

protected:
    virtual bool takesPart(const SceneObject& child) const { return !hideInactive || child.activeSelf(); }
    virtual void arrange(const std::vector<SceneObject*>& children) = 0;

    // Moves a child there, or lets the spring that is on its way lead there.
    static void place(SceneObject& child, Vec2 position);
    // Moves all children so that this point of the whole comes to lie on the origin.
    void moveToOrigin(Vec2 point) const;

private:
    void constrainToPanel() const;

    bool m_isDue = false;
};

}  // namespace engine
