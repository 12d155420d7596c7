#pragma once

// Shows a player of the duel in the texture of the same object: yourself in warm light, the opponent in cold light and
// from the other side. The opponent's outfit is known only if their profile picture is the face of an outfit. Otherwise
// the opponent is shown as a character other than yours.

#include "engine/ui/UITexture.h"

namespace archery {

using namespace engine;

class DuelFigure : public Component {
public:
    bool isOpponent = false;
    std::string pose = "Stand";  // or "Aim"
    FIELDS(DuelFigure, isOpponent, pose)

    void onEnable() override;  // loads the picture anew, as each duel has other players
    void onDisable() override;

private:
    void show(TexturePointer picture) const;
};

}  // namespace archery
