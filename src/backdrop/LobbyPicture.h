#pragma once

// Shows the picture of the lobby's stand in the UITexture on the same object: its middle part, undistorted at any size
// of the widget.

#include "engine/ui/UITexture.h"

namespace archery {

using namespace engine;

class LobbyPicture : public Component {
public:
    Vec2 shift{0};    // moves to another part, as a share of the picture
    float scale = 1;  // above 1 a larger part is shown
    FIELDS(LobbyPicture, shift, scale)

    void onEnable() override { show(); }
    void lateUpdate() override { show(); }
    void onDisable() override;  // releases the picture, which is as large as the screen

private:
    void show();
    UITexture* widget() const;
};

}  // namespace archery
