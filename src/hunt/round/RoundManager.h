#pragma once

// Owns the hunting ground: loads the map of a stage with one of its presets, shows it behind the lobby and in
// the hunt, and switches a round on and off for touch, archer and camera.
//
// A load ends as loaded or failed. A failed one has told the player, whose OK leads back to where the game can
// go on; whoever waits for the ground need not care. A newer load takes the place of one under way.

#include <memory>

#include "core/MonoSingleton.h"
#include "engine/audio/AudioClip.h"
#include "engine/render/Camera.h"
#include "engine/scene/SceneAir.h"
#include "hunt/ground/BaseRound.h"
#include "hunt/round/RoundScores.h"
#include "hunt/round/RoundSpawns.h"

namespace archery {

struct CRefMode;
struct CRefStage;
class loaderMap;
class loaderMapAmbient;

class RoundManager : public SceneSingleton<RoundManager, RoundSpawns>, public RoundScores {
public:
    RoundManager();
    ~RoundManager() override;
    void OnAwake() override;

    // --- the ground ---
    // The solo map of a stage, behind the lobby. After a hunt on the same stage only its preset changes.
    void LoadMainMap(int stageID);
    // False, with nothing changed, when the stage has no duels.
    bool LoadDuelMap(int stageID);
    enum class LoadResult { None, Loading, Loaded, Failed };
    LoadResult Result() const { return m_result; }
    bool IsLoadComplete() const { return m_result == LoadResult::Loaded; }
    float GetProgress() const;

    void SetVisbleRoundObject(bool isVisible);  // also counts for a map that comes later
    bool IsVisibleRoundObject() const { return m_isVisibleRoundObject; }
    Light* Sun() const { return m_Sun.get(); }
    BaseRound* GetCurrRound() const { return m_CurrRound.get(); }

    void ResetPreset();      // the animals of the next hunt live elsewhere
    bool SetPresetLoad();    // takes a built-in preset instead, at once; false when there is none
    void SetEffectVolume();  // to what the player has set, for the map's own sounds
    void ClearScene();
    void CrearStageInfo();

    // --- where the archer stands ---
    Transform* GetStartTransform() const;  // none without a preset
    Vec3 GetStartPos() const;
    float GetMoveAbleX() const;

    // --- stage and mode ---
    int32_t CurrStageID() const { return m_CurrStageID; }
    int32_t CurrCountryID() const;
    const CRefStage* CurrStageRef() const;
    EGameMode CurrStageGameMode() const { return m_CurrGameMode; }
    double GetRoundTurnTime() const;          // seconds
    double GetRoundStartRunningTime() const;  // until the animals flee by themselves
    float TimeOutDuration() const;            // until fleeing animals are gone
    int64_t MatchRoomID = 0;                  // the server's id of the field

    // --- a hunt ---
    // From the lobby to the ready phase. False when the stage of a solo hunt is not the loaded one.
    bool StartInGameReady(EGameMode mode, int stageID);
    int32_t GetTargetStageID();  // the stage asked for, once
    // Without a server: the player as the account knows them, in a duel against a guest who is their equal.
    void SetPlayerInfo();
    void SetActiveRound(bool isActive, bool isActiveScene);
    void StartRound();
    void EndGame();          // for all that takes part in it
    void Clear(bool isAll);  // between games; all: forgets the stage and its map too

    // Lent to whoever tests what a camera sees.
    Camera::Planes& CamPlanes() { return m_arrCamPlanes; }

private:
    void CreateRound(int stageID, EGameMode mode);
    void UnLoadRound();
    Routine LoadSceneCoroutine();
    Routine ResetPresetCoroutine();
    Routine changePreset();
    void usePreset(BasePreset* preset);
    bool isTutorialPreset() const { return m_isTutorial && m_CurrGameMode == EGameMode::Solo; }
    void OnPresetLoaded(const std::string& name, BasePreset* preset);
    bool SceneLoaded();
    void SetSun();
    void fail(const std::string& reason);
    void PlayRoundBGM(bool bgmOn);
    void clearHunt();
    const CRefMode* modeRow() const;

    LoadResult m_result = LoadResult::None;
    RoutineSlot m_LoadCoroutine;  // the map's load, or its preset's change
    std::unique_ptr<loaderMap> m_loaderMap;
    std::unique_ptr<loaderMapAmbient> m_loaderAmbient;
    std::string m_szAddSceneName;  // the map that is loaded or being loaded
    bool m_isPresetAwaited = false;
    Ref<BasePreset> m_arrivedPreset;
    std::vector<std::pair<Ref<SceneObject>, bool>> m_dicRootObjects;  // with their switches as loaded
    std::vector<Ref<Light>> m_listDirectionalLight;
    Ref<Light> m_Sun;
    Ref<BaseRound> m_CurrRound;
    std::shared_ptr<AudioClip> m_clipBGM, m_clipAMB;
    bool m_isVisibleRoundObject = true;

    int32_t m_CurrStageID = 0;
    EGameMode m_CurrGameMode = EGameMode::None;
    int32_t m_TargetStageID = 0;
    Camera::Planes m_arrCamPlanes{};
};

}  // namespace archery
