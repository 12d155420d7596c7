#pragma once

// Changes the hunting ground: loads the map of a stage with one of its presets, and shows or hides it. Base of the
// RoundManager.
//
// A load ends as loaded or failed. A failed one has told the player, whose OK leads back to where the game can
// go on; whoever waits for the ground need not care. A newer load takes the place of one under way.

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

    // The solo map of a stage, behind the lobby. After a hunt on the same stage only its preset changes.
    void LoadMainMap(int stageID);
    // False, with nothing changed, when the stage has no duels.
    bool LoadDuelMap(int stageID);
    enum class LoadResult { None, Loading, Loaded, Failed };
    LoadResult Result() const { return m_result; }
    bool IsLoadComplete() const { return m_result == LoadResult::Loaded; }
    float GetProgress() const;

    void ResetPreset();    // the animals of the next hunt live elsewhere
    bool SetPresetLoad();  // takes a built-in preset instead, at once; false when there is none
    void ClearScene();

    void SetVisbleRoundObject(bool isVisible);  // also counts for a map that comes later
    void SetEffectVolume();                     // to what the player has set, for the map's own sounds
    Light* Sun() const { return m_Sun.get(); }
    BaseRound* GetCurrRound() const { return m_CurrRound.get(); }

protected:
    static bool hasMode(int stageID, EGameMode mode);
    void stopLoading();  // what was there before serves on
    void PlayRoundBGM(bool bgmOn);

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
    int32_t lureOfReadyGround() const;

    LoadResult m_result = LoadResult::None;
    int32_t m_formerLure = 0;     // leads to the latest ground that stood here
    RoutineSlot m_LoadCoroutine;  // the map's load, or its preset's change
    std::unique_ptr<loaderMap> m_loaderMap;
    std::string m_szAddSceneName;  // the map that is loaded or being loaded
    bool m_isPresetAwaited = false;
    Ref<BasePreset> m_arrivedPreset;
    std::vector<std::pair<Ref<SceneObject>, bool>> m_dicRootObjects;  // with their switches as loaded
    std::vector<Ref<Light>> m_listDirectionalLight;
    Ref<Light> m_Sun;
    Ref<BaseRound> m_CurrRound;
    std::shared_ptr<AudioClip> m_clipBGM, m_clipAMB;
};

}  // namespace archery
