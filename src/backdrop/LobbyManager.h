#pragma once

// Controls the scene behind the lobby's pages: the ground of the current stage with the player's archer, and the stand
// on which a page shows one animal. A page calls SetGameState to get what it needs, and ResetGameState when it closes.
// Then the scene shows what the page below needs, or the home page. Pages may close in any order.

#include "backdrop/EquipLobbyInfo.h"
#include "backdrop/LobbyAnimalInfo.h"
#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

class LobbyManager : public MonoObjectSingleton<LobbyManager> {
public:
    using GameStateTypes = CommonDefine::GameStateTypes;
    using LoadStageWating = CommonDefine::LoadStageWating;

    // The objects that are active and inactive in one state. In all other states both lists are inactive.
    struct GameObjectInfo {
        GameStateTypes StateType = GameStateTypes::MainLobby;
        std::vector<Ref<SceneObject>> ListOn, ListOff;
        FIELDS(GameObjectInfo, StateType, ListOn, ListOff)
    };
    std::vector<GameObjectInfo> m_listGameObjects;
    Ref<LobbyAnimalInfo> m_AnimalBook;     // the stand for animals
    Ref<EquipLobbyInfo> m_EquipLobbyInfo;  // for bows and characters, on the same land
    FIELDS(LobbyManager, m_listGameObjects, m_AnimalBook, m_EquipLobbyInfo)

    void SetGameState(GameStateTypes type, bool isForce);  // isForce: even if it is already in this state
    void ResetGameState(GameStateTypes type);
    GameStateTypes GameState() const { return m_listStates.empty() ? GameStateTypes::None : m_listStates.back(); }

    // Loads the ground and the archer, unless they are there. LoadingStageWait also shows them once they are loaded.
    void CreateLobby(int32_t stageID);
    void LoadingStageWait(LoadStageWating next);
    Signal<> OnLureAttached;  // the stage of the newly equipped lure is loaded
    void LoadingStageWaitDuelResult() { LoadingStageWait(LoadStageWating::DuelResult); }

    // Picture: what the stand's camera sees, as large as the screen; null while the stand is inactive.
    // GetRenderTexture: the middle part of it that a widget of this size shows undistorted, as x, y, width and height
    // from 0 to 1.
    std::shared_ptr<Texture> Picture() const;
    Vec4 GetRenderTexture(float width, float height) const;
    Transform* GetAnimalPos(LobbyAnimalType type);

    // --- the showcase of the equipment page ---
    void SetVisibleBow(bool isVisibleBow);  // false: shows the character instead
    void CreateLobbyBow(int32_t bowID);     // shows this bow and lets it turn
    void ClearBow();
    void RotationBow(float degrees);
    void RotationCharacter(float degrees);
    Transform* GetCharacterPos() const;

    void ClearLobby();

    void OnAwake() override;

private:
    void ShowGameState();
    void SetGameObjects(GameStateTypes type);
    void SetLobbyState(GameStateTypes type);
    Routine LoadSceneWaitCoroutine(LoadStageWating next);
    Routine LeaveGroundCoroutine();

    std::vector<GameStateTypes> m_listStates;  // each state once, the current one last
    Ref<SceneObject> m_objBow;
    int32_t m_CurrBowID = 0;
    RoutineSlot m_LoadSceneWaitCoroutine;
};

}  // namespace archery
