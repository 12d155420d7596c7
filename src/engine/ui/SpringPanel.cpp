/*
 * Adds to the shared spring motion a clip region that shifts against the panel, and scroll bars
 * that follow.
 */
#include "engine/ui/SpringPanel.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIScrollView.h"

namespace engine {

REGISTER_COMPONENT(SpringPanel);

void SpringPanel::moveTo(Vec3 position) {
    // Needs the old position, so it comes before the move.
    const Vec2 movement(position - object().localPosition());
    object().setLocalPosition(position);
    // A panel moving up by 5 has its clip offset lowered by 5.
    if (auto* panel = object().getComponent<UIPanel>()) panel->setClipOffset(panel->clipOffset() - movement);
    if (auto* scroll = object().getComponent<UIScrollView>()) scroll->UpdateScrollbars(false);
}

}  // namespace engine
