#pragma once

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

// What the lobby shows beside its panels.
class LobbyManager : public MonoSingleton<LobbyManager> {
public:
    using GameStateTypes = CommonDefine::GameStateTypes;

    void SetGameState(GameStateTypes type, bool isForce);  // forced: even when it is in that state
    GameStateTypes GameState() const { return m_state; }

private:
    GameStateTypes m_state = GameStateTypes::None;
    GameStateTypes m_prevState = GameStateTypes::None;
};

}  // namespace archery
