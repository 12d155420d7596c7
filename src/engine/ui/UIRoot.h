#pragma once

// Root of the interface: 640 units wide on every screen, with a height that follows the screen's shape, and centred on
// the object's origin. Lays out and draws all panels. Each scene has at most one.

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "engine/render/QuadRenderer.h"

namespace engine {

class UIRoot : public Component {
public:
    static constexpr float Width = 640;

    // In pixels. Set by the main loop; also valid without a window or a scene.
    static Vec2 screenSize();
    static void setScreenSize(Vec2 pixels);
    // Pixels per inch of the screen that the player touches; 160 until it is known.
    static float screenDpi();
    static void setScreenDpi(float dpi);

    static UIRoot* current();  // the enabled one, or null
    // The screen's corners in world space: bottom left, top left, top right, bottom right.
    static std::array<Vec3, 4> screenCorners();

    void onEnable() override;
    void onDisable() override;
    void lateUpdate() override;  // updates all anchors

    static Vec2 size() { return {Width, Width * screenSize().y / screenSize().x}; }
    static float pixelsPerUnit() { return screenSize().x / Width; }

    Vec3 worldPoint(Vec2 pixel) const;  // pixels from the bottom left corner, like touches
    Vec2 screenPoint(Vec3 world) const;

    // Matrix from an object's plane to clip space. Puts the object's origin on a whole pixel.
    Mat4 toFrame(const SceneObject& object) const;

    void refresh();  // brings all panels up to date, without drawing
    void draw(QuadRenderer& renderer);
};

}  // namespace engine
