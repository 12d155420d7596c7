#pragma once

// Lets the texture beside it show a player of the duel in what they wear: yourself warmly lit, the opponent in a cold
// light and from the other side. What an opponent wears is known by their profile picture, when that is an outfit's
// face; else they are drawn as somebody who is not taken for you.

#include "engine/ui/UITexture.h"

namespace archery {

using namespace engine;

class DuelFigure : public Component {
public:
    bool isOpponent = false;
    std::string pose = "Stand";  // or "Aim"
    FIELDS(DuelFigure, isOpponent, pose)

    void onEnable() override;  // the next duel has other players
    void onDisable() override;

private:
    void show(TexturePointer picture) const;
};

}  // namespace archery
