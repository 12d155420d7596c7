/*
 * Remembers the lobby's present state and the one before it; setting the same state again has no
 * effect unless it is forced.
 */
#include "lobby/LobbyManager.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(LobbyManager);

void LobbyManager::SetGameState(GameStateTypes type, bool isForce) {
    // A forced repeat overwrites the previous state too: MainLobby set twice leaves MainLobby in
    // both fields.
    if (type != m_state || isForce) m_prevState = std::exchange(m_state, type);
}
void LobbyManager::ResetGameState() {}
void LobbyManager::CreateLobby(int32_t) {}
void LobbyManager::LoadingStageWait(LoadStageWating) {}
Vec4 LobbyManager::GetRenderTexture(float, float) const {
    return {0, 0, 1, 1};
}
Transform* LobbyManager::GetAnimalPos(LobbyAnimalType) {
    return nullptr;
}
void LobbyManager::ClearLobby() {}

}  // namespace archery
