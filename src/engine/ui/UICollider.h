#pragma once

// Makes an object touchable: a box in the object's own space, as large as the widget beside it unless
// it has a size of its own. Switch the component off to let touches through.

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

class UIPanel;
class UIWidget;

class UICollider : public Component {
public:
    Vec2 center{0};
    Vec2 size{0};  // 0: that of the widget
    FIELDS(UICollider, center, size)

    ~UICollider() override;
    void onEnable() override;
    void onDisable() override;
    void onParentChanged() override;

    UIPanel* panel() const { return m_panel.get(); }
    bool contains(Vec3 worldPoint) const;
    Rect area() const;
    // Whose place in the drawing order it has: the widget beside it, else the lowest one below.
    const UIWidget* widget() const;

private:
    Ref<UIPanel> m_panel;
};

}  // namespace engine
