#pragma once

// Loads and changes the hunting ground, which is the map of a stage with one of its presets, and shows or hides it.
// Base class of RoundManager.
//
// A load ends as Loaded or Failed. After a failure the player has already been told, and their answer leads back to
// where the game can go on, so callers need not handle it. A newer load replaces one that is still running.

#include <memory>
#include <string>

#include "engine/audio/AudioClip.h"
#include "engine/scene/SceneAir.h"
#include "hunt/ground/BaseRound.h"
#include "hunt/round/RoundSpawns.h"

namespace archery {

class loaderMap;

class RoundGround : public RoundSpawns {
public:
    RoundGround();
    ~RoundGround() override;

    // Loads the solo map of a stage, which is also shown behind the lobby. After a hunt on the same stage only its
    // preset changes.
    void LoadMainMap(int stageID);
    // Returns false and changes nothing if the stage has no duels.
    bool LoadDuelMap(int stageID);
    enum class LoadResult { None, Loading, Loaded, Failed };
    LoadResult Result() const { return m_result; }
    bool IsLoadComplete() const { return m_result == LoadResult::Loaded; }
    float GetProgress() const;

    void ResetPreset();    // loads another preset: the animals of the next hunt live elsewhere
    bool SetPresetLoad();  // uses a built-in preset instead, at once; false if there is none
    void ClearScene();

    void SetVisbleRoundObject(bool isVisible);  // also applies to maps loaded later
    void SetEffectVolume();                     // gives the map's sounds the volume that the player has set
    Light* Sun() const { return m_Sun.get(); }
    BaseRound* GetCurrRound() const { return m_CurrRound.get(); }

protected:
    static bool hasMode(int stageID, EGameMode mode);
    void stopLoading();  // if only a preset was being loaded, the former one stays
    void PlayRoundBGM(bool bgmOn);

    bool m_hasHunted = false;  // on the current preset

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
    void rememberLure();
    int32_t lureOfDownloadedGround() const;

    LoadResult m_result = LoadResult::None;
    int32_t m_formerLure = 0;     // item ID of the lure that leads to the last loaded ground
    RoutineSlot m_LoadCoroutine;  // loads the map, or only another preset
    std::unique_ptr<loaderMap> m_loaderMap;
    std::string m_szAddSceneName;  // the map that is loaded or being loaded
    bool m_isPresetAwaited = false;
    Ref<BasePreset> m_arrivedPreset;
    std::vector<std::pair<Ref<SceneObject>, bool>> m_dicRootObjects;  // the map's, with their original active state
    std::vector<Ref<Light>> m_listDirectionalLight;
    Ref<Light> m_Sun;
    Ref<BaseRound> m_CurrRound;
    std::shared_ptr<AudioClip> m_clipBGM, m_clipAMB;
};

}  // namespace archery
