/*
 * The widget's texture and visible part are set again every frame, so a new render target or a
 * changed widget size arrives without any notice. While the stand is inactive, the texture is
 * null.
 */
#include "backdrop/LobbyPicture.h"

#include "backdrop/LobbyManager.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(LobbyPicture);

UITexture* LobbyPicture::widget() const {
    return object().getComponent<UITexture>();
}

void LobbyPicture::show() {
    const LobbyManager* lobby = LobbyManager::Existing();
    UITexture* shown = widget();
    if (!lobby || !shown) return;
    shown->mainTexture = lobby->Picture();
    // With scale 2, a widget 300 wide gets the part meant for one 600 wide, so the animal looks
    // half as large.
    const Vec4 part =
        lobby->GetRenderTexture(static_cast<float>(shown->width) * scale, static_cast<float>(shown->height) * scale);
    shown->uvRect = {part.x + shift.x, part.y + shift.y, part.z, part.w};
}

void LobbyPicture::onDisable() {
    if (UITexture* shown = widget()) shown->mainTexture = nullptr;
}

}  // namespace archery
