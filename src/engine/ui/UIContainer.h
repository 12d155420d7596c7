#pragma once

// Base of UIGrid and UITable, which arrange the children of their object. Decides which children take part and in which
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
    UIPivot pivot = UIPivot::TopLeft;  // the point of the whole arrangement that lies on the object's origin
    bool hideInactive = true;          // inactive children take no space
    bool keepWithinPanel = false;
    FIELDS(UIContainer, sorting, pivot, hideInactive, keepWithinPanel)

    Signal<> onReposition;
    std::function<bool(const SceneObject*, const SceneObject*)> onCustomSort;  // true: the first goes before the second

    void start() override { Reposition(); }
    void lateUpdate() override;

    void setRepositionNow(bool isDue) { m_isDue |= isDue; }  // true: repositions at the end of this frame
    virtual void Reposition();

    std::vector<SceneObject*> GetChildList() const;            // the children to arrange, in order
    virtual void Sort(std::vector<SceneObject*>& list) const;  // for Sorting::Custom without onCustomSort: by name

protected:
    virtual bool takesPart(const SceneObject& child) const { return !hideInactive || child.activeSelf(); }
    virtual void arrange(const std::vector<SceneObject*>& children) = 0;

    // Moves a child to a position. If a spring is already moving the child, it ends there instead.
    static void place(SceneObject& child, Vec2 position);
    // Moves all children so that this point of the arrangement lies on the origin.
    void moveToOrigin(Vec2 point) const;

private:
    void constrainToPanel() const;

    bool m_isDue = false;
};

}  // namespace engine
