#include "lobby/LobbyManager.h"

namespace archery {

void LobbyManager::SetGameState(GameStateTypes type, bool isForce) {
    if (type != m_state || isForce) m_prevState = std::exchange(m_state, type);
}

}  // namespace archery
