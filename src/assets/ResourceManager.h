#pragma once

// Screens, managers and loaders get their assets here: built-in assets by path, assets of bundles by full name (see
// AssetManager) through a callback.
//
// A callback may run before the requesting function returns. When an asset of a bundle is missing, the callback gets
// the default asset that the request names, or none. `is_default` is true for the default image of a missing built-in
// icon or of an empty name, and for a first call after which the asset itself follows.

#include <optional>
#include <string>
#include <vector>

#include "assets/AssetEnum.h"
#include "assets/AssetObject.h"
#include "engine/base/Delegate.h"
#include "engine/render/Texture.h"

namespace engine {
struct AnimatorController;
class AudioClip;
}  // namespace engine

namespace archery {

using delegateAssetLoading =
    Delegate<bool /*is_default*/, const std::string& /*name*/, AssetEnum /*type*/, const AssetObject&>;
using delegateOfferImage = Delegate<bool /*is_default*/, const std::string& /*name*/, const AssetObject&>;

class ResourceManager {
public:
    // The prefixes of the bundles that contain such assets.
    static constexpr const char *PrefixAnimalTexture = "AniTex_", *PrefixStageIcon = "IconMap_",
                                *PrefixMapTexture = "MapTex_", *PrefixAnimalIcon = "IconAnim_",
                                *PrefixEventQuestBanner = "EventQuest_";

    // --- built-in assets; null when missing ---
    // Loads an asset of any type, such as a texture, the original of an object or a sound. `save` keeps it until Clear.
    static AssetObject Load(const std::string& path, bool save);
    static TexturePointer LoadTexture(const std::string& path);

    static TexturePointer GetFlag(const std::string& flag);  // flag of a country, or the default flag
    static TexturePointer GetCharacterIcon(const std::string& name);
    static TexturePointer GetEquipCardBackImage(const std::string& name);
    static TexturePointer GetRankingWinpointDivisionIcon(const std::string& name);
    static TexturePointer GetRankIcon(const std::string& name);
    static TexturePointer GetQuestIcon(const std::string& name);
    static TexturePointer GetClanIcon(int markID);  // always null: there are no such icons

    // The hidden originals, from which copies are made.
    static SceneObject* GetCharacter(const std::string& name);
    static SceneObject* GetBow(const std::string& name);
    static SceneObject* GetArrow(const std::string& name);
    static SceneObject* GetPreset(const std::string& name, int index);
    static std::shared_ptr<AnimatorController> GetCharacterAnimator(const std::string& name);
    static std::shared_ptr<AnimatorController> GetBowAnimator();
    // Create an inactive copy, at its parent's position if it has one.
    static SceneObject* GetArrowInstantiate(SceneObject* parent, const std::string& name);
    static SceneObject* GetArrowInstantiate(const std::string& name);

    // These call the callback before they return.
    static void GetBowIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetRewardIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetChestIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetOfferImage(const std::string& name, const delegateOfferImage& callback);

    // --- textures in bundles; the callback gets the name that is passed here ---
    static void GetAnimalIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetStageIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetEventQuestIcon(const std::string& name, const delegateAssetLoading& callback, bool use_small);

    // --- any asset of a bundle ---
    // Keeps the asset, so that later requests are answered at once.
    static void AssetBundleLoad(const std::string& name, AssetEnum type, const delegateAssetLoading& callback,
                                bool is_first = false, bool parse_attached_script = false,
                                const std::string& defaultID = {}, const std::string& return_name = {});
    // Does not keep the asset. If it is already being loaded, the callback first gets `is_default` and no asset.
    static void LoadVolatileAssetBundle(const std::string& name, AssetEnum type, int save_type,
                                        const delegateAssetLoading& callback, bool parse_attached_script = false,
                                        const std::string& defaultID = {}, const std::string& return_name = {});
    // Cancels one request.
    static void AssetBundleCancelReserve(const std::string& name, AssetEnum type, const delegateAssetLoading& callback);

    // The archive of the design tables: the downloaded one, else the one that was shipped.
    static std::optional<std::string> GetCacheData();

    // Waiting callbacks are not called.
    static void Clear();
    static void ClearAssets(const std::vector<std::string>& list_using_bundles);  // all except those of these bundles
    static void ClearOutgameAssets(const std::vector<std::string>& list_assets);  // also unloads the other bundles

private:
    struct Request;
    struct State;
    static State& state();
    static void LoadAssetData(const std::string& name, AssetEnum type, int save_flag, bool load_first,
                              bool parse_attached_script);
    static void OnCompleteAssetBundleLoad(const std::string& name, const AssetObject& obj);
    static void OnCompleteObjectLoad(bool is_default, const std::string& name, SceneObject* obj);
    static void OnCompleteTextureLoad(bool is_default, const std::string& name, TexturePointer texture);
    static void OnCompleteSceneLoad(const std::string& name);
    static void OnCompleteAssetLoadSound(const std::string& name, std::shared_ptr<AudioClip> clip);
};

}  // namespace archery
