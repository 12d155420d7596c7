#pragma once

// Brings a hunting ground into the running game: its scene beside what is there, its textures and sounds, and
// one of the presets that say where animals live. The RoundManager owns the one loader and asks for a preset
// when the ground is complete.

#include <map>
#include <string>
#include <vector>

#include "assets/AssetLoaderData.h"
#include "assets/ResourceManager.h"
#include "engine/audio/AudioClip.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneAir.h"

namespace archery {

class BasePreset;
struct CRefStage;

using delegatePresetCallback = Delegate<const std::string& /*name*/, BasePreset* /*none when it failed*/>;

class loaderMap : public Tracked {
public:
    NESTED_ENUM(LoadState, int32_t, Null = 0, WaitLoading, Complete)

    // The scene is named like its asset. The ground's directional lights are added to the caller's list, which
    // must live until Clear; it may be null. A direct load takes the scene from the built-in ones.
    void LoadAsync(const std::string& map_asset, bool is_direct_load, std::vector<Ref<Light>>* list);
    // The scene stands there and all its textures and sounds were answered, or it failed. Ask every frame.
    bool IsLoadComplete();
    bool IsLoadFailed() const;  // complete, but there is no ground
    float GetProgress() const;  // how much of the scene has arrived; 1 once it stands

    // Places one of the stage's presets, drawn by lot, on the loaded ground.
    void LoadPreset(const delegatePresetCallback& callback, const CRefStage* stage_info, bool is_tutorial);

    std::shared_ptr<AudioClip> GetLoadedBGMClip(bool is_bgm) const;  // the music, else the ambience
    void Clear();                                                    // forgets the ground and takes all requests back

    // For the workbench: this preset in place of one drawn by lot; 0 for none.
    inline static int s_chosenPreset = 0;

private:
    // A texture or a sound that was asked for, and where it belongs.
    struct loadData {
        std::string name;                                          // the full one
        std::vector<std::pair<std::string, std::string>> targets;  // of a texture: material and property
        bool is_bgm = false;                                       // of a sound: music, else ambience
    };

    void OnSceneProgress(const std::string& bundle, float progress) { m_progress = progress; }
    void OnSceneLoadComplete(bool is_default, const std::string& scene_name, AssetEnum type, const AssetObject& obj);
    void OnLoadedMapObject(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);
    void OnCallbackGameObject(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);

    void request(loadData data, AssetEnum type);
    void requestTextures(const std::map<std::string, AssetLoaderData::Textures>& basetex);
    void requestSound(const std::string& name, bool is_bgm);
    void apply(const loadData& data, const AssetObject& obj);
    void CheckCompleted();
    void withdrawPreset();

    LoadState m_LoadState = LoadState::Null;
    float m_progress = 0;
    std::string m_assetname;
    bool m_isDirectLoad = false;
    std::string m_loadedScene;
    std::vector<Ref<Light>>* m_listLight = nullptr;
    std::shared_ptr<AudioClip> m_clipBGM, m_clipAmb;
    delegatePresetCallback m_callbackPreset;
    std::string m_targetPresetName;
    bool m_isPresetAwaited = false;
    std::vector<std::pair<AssetEnum, loadData>> m_listLoadingData;
    std::map<std::string, AssetObject> m_dicObjects;  // answered, by full name
    std::vector<MaterialPointer> m_listMapMaterials;
};

}  // namespace archery
