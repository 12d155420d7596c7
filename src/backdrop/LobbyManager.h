#pragma once

// The scene behind the lobby's pages: the ground of the present stage with the player's archer, and the stand
// on which a page shows one animal. Pages say what they need with SetGameState, and ResetGameState when they go, in
// whatever order: then it is what the page below needs, or the home page.

#include "backdrop/EquipLobbyInfo.h"
#include "backdrop/LobbyAnimalInfo.h"
#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

class LobbyManager : public MonoObjectSingleton<LobbyManager> {
public:
    using GameStateTypes = CommonDefine::GameStateTypes;
    using LoadStageWating = CommonDefine::LoadStageWating;

    // What is on and off in one state. In all others both lists are off.
    struct GameObjectInfo {
        GameStateTypes StateType = GameStateTypes::MainLobby;
        std::vector<Ref<SceneObject>> ListOn, ListOff;
        FIELDS(GameObjectInfo, StateType, ListOn, ListOff)
    };
    std::vector<GameObjectInfo> m_listGameObjects;
    Ref<LobbyAnimalInfo> m_AnimalBook;     // the stand
    Ref<EquipLobbyInfo> m_EquipLobbyInfo;  // on the same land
    FIELDS(LobbyManager, m_listGameObjects, m_AnimalBook, m_EquipLobbyInfo)

    void SetGameState(GameStateTypes type, bool isForce);  // forced: even when it is in that state
    void ResetGameState(GameStateTypes type);
    GameStateTypes GameState() const { return m_listStates.empty() ? GameStateTypes::None : m_listStates.back(); }

    // The ground and the archer, unless they stand there. LoadingStageWait shows them when they have come.
    void CreateLobby(int32_t stageID);
    void LoadingStageWait(LoadStageWating next);
    Signal<> OnLureAttached;  // the stage of the lure that was just equipped is there
    void LoadingStageWaitDuelResult() { LoadingStageWait(LoadStageWating::DuelResult); }

    // What the stand's camera sees while it is on, as large as the screen, and the middle part of it that a widget of
    // that size shows undistorted: x, y, width, height from 0 to 1.
    std::shared_ptr<Texture> Picture() const;
    Vec4 GetRenderTexture(float width, float height) const;
    Transform* GetAnimalPos(LobbyAnimalType type);

    // --- the showcase of the equipment page ---
    void SetVisibleBow(bool isVisibleBow);  // else the dressed character
    void CreateLobbyBow(int32_t bowID);     // turns it anew when it is there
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

    std::vector<GameStateTypes> m_listStates;  // each once, the latest last
    Ref<SceneObject> m_objBow;
    int32_t m_CurrBowID = 0;
    RoutineSlot m_LoadSceneWaitCoroutine;
};

}  // namespace archery
