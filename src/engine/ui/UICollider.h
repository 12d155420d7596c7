#pragma once

// Makes an object touchable: a box in the object's own space, as large as the widget on the same object unless `size`
// is set. Disable the component to let touches through.

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

class UIPanel;
class UIWidget;

class UICollider : public Component {
public:
    Vec2 center{0};
    Vec2 size{0};  // 0: size of the widget
    FIELDS(UICollider, center, size)

    ~UICollider() override;
    void onEnable() override;
    void onDisable() override;
    void onParentChanged() override;

    UIPanel* panel() const { return m_panel.get(); }
    double enabledTime() const { return m_enabledTime; }  // when it became touchable, in real seconds since the start
    bool contains(Vec3 worldPoint) const;
    Rect area() const;
    // The widget that decides which of several colliders is on top: the one on the same object, else the lowest one
    // among its children.
    const UIWidget* widget() const;

private:
    Ref<UIPanel> m_panel;
    double m_enabledTime = 0;
};

}  // namespace engine
