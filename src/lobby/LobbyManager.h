#pragma once

// The scene behind the lobby's pages: the ground of the present stage with the player's archer, and the stand
// on which a page shows one animal. Pages say what they need with SetGameState, and ResetGameState when they go.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"
#include "hunt/AnimalManager.h"

namespace archery {

class LobbyManager : public MonoObjectSingleton<LobbyManager> {
public:
    using GameStateTypes = CommonDefine::GameStateTypes;
    using LoadStageWating = CommonDefine::LoadStageWating;

    void SetGameState(GameStateTypes type, bool isForce);  // forced: even when it is in that state
    void ResetGameState();
    GameStateTypes GameState() const { return m_state; }

    // The ground and the archer, unless they stand there. LoadingStageWait shows them when they have come.
    void CreateLobby(int32_t stageID);
    void LoadingStageWait(LoadStageWating next);

    // The part of the stand's picture that fits into a widget of so many pixels: x, y, width, height from 0 to 1.
    Vec4 GetRenderTexture(float width, float height) const;
    Transform* GetAnimalPos(LobbyAnimalType type);
    void ClearLobby();

private:
    GameStateTypes m_state = GameStateTypes::None;
    GameStateTypes m_prevState = GameStateTypes::None;
};

}  // namespace archery
