#pragma once

// Loads a hunting ground: its scene, which is added to the running world, its textures and sounds, and one of the
// presets that say where animals live. The RoundManager owns the only loader and requests a preset once the ground is
// loaded.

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

using delegatePresetCallback = Delegate<const std::string& /*name*/, BasePreset* /*null if loading failed*/>;

class loaderMap : public Tracked {
public:
    NESTED_ENUM(LoadState, int32_t, Null = 0, WaitLoading, Complete)

    // The loaded scene gets the name of its asset. The ground's directional lights are added to `list`, which may be
    // null and must live until Clear. A direct load uses a built-in scene instead of a bundle.
    void LoadAsync(const std::string& map_asset, bool is_direct_load, std::vector<Ref<Light>>* list);
    // True once the scene is loaded and all its textures and sounds have arrived or failed, or if the scene itself
    // failed. Call it every frame: the first call carries out a direct load.
    bool IsLoadComplete();
    bool IsLoadFailed() const;  // complete, but without a scene
    float GetProgress() const;  // loaded share of the scene, 0 to 1

    // Places one of the stage's presets on the loaded ground: a random one, or in the tutorial always the same one.
    void LoadPreset(const delegatePresetCallback& callback, const CRefStage* stage_info, bool is_tutorial);

    std::shared_ptr<AudioClip> GetLoadedBGMClip(bool is_bgm) const;  // true: the music, false: the ambience
    void Clear();                                                    // forgets the ground and cancels all requests

    // Set by the workbench: the number of the preset to use instead of a random one. 0: none.
    inline static int s_chosenPreset = 0;

private:
    // A requested texture or sound, and where it belongs.
    struct loadData {
        std::string name;                                          // the full asset name
        std::vector<std::pair<std::string, std::string>> targets;  // for a texture: materials and their properties
        bool is_bgm = false;                                       // for a sound: music; false: ambience
    };

    void OnSceneProgress(const std::string&, float progress) { m_progress = progress; }
    void OnSceneLoadComplete(bool is_default, const std::string& scene_name, AssetEnum type, const AssetObject& obj);
    void OnLoadedMapObject(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);
    void OnCallbackGameObject(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);

    void request(loadData data, AssetEnum type);
    void requestTextures(const std::map<std::string, AssetLoaderData::Textures>& basetex);
    void requestSound(const std::string& name, bool is_bgm);
    void apply(const loadData& data, const AssetObject& obj);
    void CheckCompleted();
    void cancelPreset();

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
    std::map<std::string, AssetObject> m_dicObjects;  // answers by full name; without an object if an asset failed
    std::vector<MaterialPointer> m_listMapMaterials;
};

}  // namespace archery
