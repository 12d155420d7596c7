#pragma once

// Checks that the middle third of the hunt's screen stays free for the animals and the sight, whatever its shape.

#include <gtest/gtest.h>

#include "engine/ui/UIRoot.h"
#include "engine/ui/UITexture.h"
#include "ingame/display/PanelIngameHunt.h"

namespace archery {

inline bool isDrawn(const UIWidget& widget) {
    const auto* sprite = dynamic_cast<const UISprite*>(&widget);
    return !sprite || !sprite->spriteName.empty();  // without a picture it is only a placeholder
}

// `runFrames` runs frames until the display has adapted to a new screen size. Then `arrange` may change what it shows.
inline void expectFreeMiddle(
    const PanelIngameHunt& display, const std::function<void()>& runFrames,
    const std::function<void()>& arrange = [] {}) {
    const Vec2 before = UIRoot::screenSize();
    for (const Vec2 screen : {Vec2(450, 1050), Vec2(450, 800), Vec2(450, 600)}) {
        UIRoot::setScreenSize(screen);
        runFrames();
        arrange();
        UIRoot::current()->refresh();
        const float height = UIRoot::size().y;
        for (const UIWidget* widget : display.object().getComponentsInChildren<UIWidget>()) {
            const SceneObject& object = widget->object();
            if (!isDrawn(*widget) || widget->height >= height) continue;  // dark edges may cover all
            UIBounds area;
            for (const Vec3& corner : widget->worldCorners())
                area.add(Vec2(display.object().inverseTransformPoint(corner)));
            std::string path = object.name;
            bool isSight = false;
            for (const SceneObject* at = object.parent(); at && at != &display.object(); at = at->parent()) {
                path = at->name + "/" + path;
                isSight |= at == display.m_objAim.get();
            }
            EXPECT_TRUE(isSight || area.min.y > height / 6 || area.max.y < -height / 6)
                << path << " reaches from " << area.min.y / height + 0.5f << " to " << area.max.y / height + 0.5f
                << " of the height at " << screen.x << "x" << screen.y;
        }
    }
    UIRoot::setScreenSize(before);
}

}  // namespace archery
