#pragma once

// The one place where screens, managers and loaders get their assets: those that are built in by path,
// those of bundles by full name (see AssetManager) through a callback.
//
// A callback may run inside the call that asks. A missing asset of a bundle is answered by the default that
// the request names, without one by none. An answer with `is_default` is not the last one.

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
    // How the names of bundles begin that hold such an asset.
    static constexpr const char *PrefixAnimalTexture = "AniTex_", *PrefixStageIcon = "IconMap_",
                                *PrefixMapTexture = "MapTex_", *PrefixAnimalIcon = "IconAnim_",
                                *PrefixEventQuestBanner = "EventQuest_";

    // --- built-in assets; none when missing ---
    // Whatever lies there: a picture, the original of an object, a sound, a text. With `save` it stays until Clear.
    static AssetObject Load(const std::string& path, bool save);
    static TexturePointer LoadTexture(const std::string& path);

    static TexturePointer GetFlag(const std::string& flag);  // of a country; where it has none, the default one
    static TexturePointer GetCharacterIcon(const std::string& name);
    static TexturePointer GetEquipCardBackImage(const std::string& name);
    static TexturePointer GetRankingWinpointDivisionIcon(const std::string& name);
    static TexturePointer GetRankIcon(const std::string& name);
    static TexturePointer GetQuestIcon(const std::string& name);
    static TexturePointer GetClanIcon(int markID);  // there are none

    // The hidden originals, from which copies are made.
    static SceneObject* GetCharacter(const std::string& name);
    static SceneObject* GetBow(const std::string& name);
    static SceneObject* GetArrow(const std::string& name);
    static SceneObject* GetPreset(const std::string& name, int index);
    static std::shared_ptr<AnimatorController> GetCharacterAnimator(const std::string& name);
    static std::shared_ptr<AnimatorController> GetBowAnimator();
    // A copy in the middle of its parent; without a parent it is switched off.
    static SceneObject* GetArrowInstantiate(SceneObject* parent, const std::string& name);
    static SceneObject* GetArrowInstantiate(const std::string& name);

    // Answered at once.
    static void GetBowIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetRewardIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetChestIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetOfferImage(const std::string& name, const delegateOfferImage& callback);

    // --- pictures in bundles, answered with the name as it is given here ---
    static void GetAnimalIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetStageIcon(const std::string& name, const delegateAssetLoading& callback);
    static void GetEventQuestIcon(const std::string& name, const delegateAssetLoading& callback, bool use_small);

    // --- any asset of a bundle ---
    // Remembers the asset, so that everybody who asks again is answered at once.
    static void AssetBundleLoad(const std::string& name, AssetEnum type, const delegateAssetLoading& callback,
                                bool is_first = false, bool parse_attached_script = false,
                                const std::string& defaultID = {}, const std::string& return_name = {});
    // Forgets the asset once it is answered. Who joins a request under way is told so by a first answer.
    static void LoadVolatileAssetBundle(const std::string& name, AssetEnum type, int save_type,
                                        const delegateAssetLoading& callback, bool parse_attached_script = false,
                                        const std::string& defaultID = {}, const std::string& return_name = {});
    // Takes one request back.
    static void AssetBundleCancelReserve(const std::string& name, AssetEnum type, const delegateAssetLoading& callback);

    // The archive of the design tables: the downloaded one, else the one that was shipped.
    static std::optional<std::string> GetCacheData();

    // Nobody who waits is called.
    static void Clear();
    static void ClearAssets(const std::vector<std::string>& list_using_bundles);  // of all other bundles
    static void ClearOutgameAssets(const std::vector<std::string>& list_assets);  // their bundles too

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
