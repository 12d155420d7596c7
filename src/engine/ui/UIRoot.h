#pragma once

// The top of the interface: 640 units wide on every screen, as high as the screen's shape asks for,
// its middle at the object's origin. Lays out and draws all panels. Each scene has one at most.

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "engine/render/QuadRenderer.h"

namespace engine {

class UIRoot : public Component {
public:
    static constexpr float Width = 640;

    // In pixels; told by the main loop, and known without a window or a scene.
    static Vec2 screenSize();
    static void setScreenSize(Vec2 pixels);
    // Pixels to the inch of the screen under the finger; 160 until it is known.
    static float screenDpi();
    static void setScreenDpi(float dpi);

    static UIRoot* current();  // the one that is switched on
    // Of the whole screen in the world: bottom left, top left, top right, bottom right.
    static std::array<Vec3, 4> screenCorners();

    void onEnable() override;
    void onDisable() override;
    void lateUpdate() override;  // anchors

    static Vec2 size() { return {Width, Width * screenSize().y / screenSize().x}; }
    static float pixelsPerUnit() { return screenSize().x / Width; }

    Vec3 worldPoint(Vec2 pixel) const;  // pixels from the bottom left corner, as touches come
    Vec2 screenPoint(Vec3 world) const;

    // From an object's plane to clip space, with its origin on a whole pixel.
    Mat4 toFrame(const SceneObject& object) const;

    void refresh();  // brings all panels up to date, without drawing
    void draw(QuadRenderer& renderer);
};

}  // namespace engine
