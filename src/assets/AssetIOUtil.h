#pragma once

// Component data: what the ScriptData of an AssetBundleEtcData adds to the objects of a bundle. Only classes
// that are registered for content can be named.
//
//   {"SoundPlayer#1": {"pos": "0/2/1", "data": {"volume": 0.5, "target": "0/1", "clips": {"0": "Howl", "1": "Bark"}}}}
//
// A path starts with the number of an object in objLists and goes on with numbers of children. What follows
// the "#" only tells keys apart. Lists are objects with the members "0", "1" and so on, colours
// "RGBA(r, g, b, a)" or "RGB(r, g, b)", vectors "(x, y)", rectangles "(x:1, y:2, width:3, height:4)", enums and
// assets names. Assets that do not lie in objAttached are listed for later.

#include <vector>

#include "assets/AssetBundleEtcData.h"
#include "assets/PostLoadingAssetInfo.h"

namespace archery {

class AssetIOUtil {
public:
    static constexpr const char *SEPERATOR_ONEPIECE = "^", *SEPERATOR_BASEASSET = "@", *SEPERATOR_SCRIPTDATA = "#",
                                *SEPERATOR_LOOKUPTABLE = ":";

    using LaterList = std::vector<PostLoadingAssetInfo>;

    // Applies the data that the object carries, or the first of the objects that carries some, and destroys its
    // carrier. False when there is none or it cannot be read. Without a list, assets to fetch are left out.
    static bool CheckScriptData(LaterList* result_listDataToLoad, SceneObject* root);
    static bool CheckScriptData(LaterList* result_listDataToLoad, const std::vector<Ref<SceneObject>>& roots);
    static bool ApplyScriptData(LaterList* result_listDataToLoad, AssetBundleEtcData* data_script);

    // Textures, sounds, animation clips and fonts can be fetched later.
    static bool IsPostLoadingType(std::type_index type);
    static void ApplyLoadedAsset(const PostLoadingAssetInfo& target, const std::shared_ptr<Asset>& loaded_asset);
    // Also to all others in the list that wait for the same asset; these are taken out.
    static void ApplyLoadedAsset(const PostLoadingAssetInfo& target, const std::shared_ptr<Asset>& loaded_asset,
                                 LaterList& others);

    // None where the path leads nowhere.
    static SceneObject* GetTargetObjectByPath(const std::vector<Ref<SceneObject>>& roots, std::string_view path);
};

}  // namespace archery
