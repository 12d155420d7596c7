#pragma once

// Lets the texture beside it show what stands in the lobby for the present page: the middle of the stand's picture,
// undistorted, in whatever size the widget has.

#include "engine/ui/UITexture.h"

namespace archery {

using namespace engine;

class LobbyPicture : public Component {
public:
    Vec2 shift{0};    // towards another part, as a share of the picture
    float scale = 1;  // above 1 it shows more of it
    FIELDS(LobbyPicture, shift, scale)

    void lateUpdate() override;
    void onDisable() override;  // it is as large as the screen

private:
    UITexture* widget() const;
};

}  // namespace archery
