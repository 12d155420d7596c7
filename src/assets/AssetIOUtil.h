#pragma once

// Component data: the text in ScriptData of an AssetBundleEtcData, which adds components to the objects of a bundle.
// Only component types that are registered for bundles are allowed.
//
//   {"SoundPlayer#1": {"pos": "0/2/1", "data": {"volume": 0.5, "target": "0/1", "clips": {"0": "Howl", "1": "Bark"}}}}
//
// A path such as "0/2/1" starts with the index of an object in objLists, followed by indices of children. The part
// after "#" only makes the keys unique. Lists are objects with the members "0", "1" and so on. Colours are written as
// "RGBA(r, g, b, a)" or "RGB(r, g, b)", vectors as "(x, y)", rectangles as "(x:1, y:2, width:3, height:4)", enums and
// assets by name. Assets that are not in objAttached are put into a list, to be loaded later.

#include <vector>

#include "assets/AssetBundleEtcData.h"
#include "assets/PostLoadingAssetInfo.h"

namespace archery {

class AssetIOUtil {
public:
    static constexpr const char *SEPERATOR_ONEPIECE = "^", *SEPERATOR_BASEASSET = "@", *SEPERATOR_SCRIPTDATA = "#",
                                *SEPERATOR_LOOKUPTABLE = ":";

    using LaterList = std::vector<PostLoadingAssetInfo>;

    // Apply the component data of the object, or of the first object that has some, and destroy the AssetBundleEtcData.
    // Return false without readable data. Without a list, assets that must be loaded first are skipped.
    static bool CheckScriptData(LaterList* result_listDataToLoad, SceneObject* root);
    static bool CheckScriptData(LaterList* result_listDataToLoad, const std::vector<Ref<SceneObject>>& roots);
    static bool ApplyScriptData(LaterList* result_listDataToLoad, AssetBundleEtcData* data_script);

    // Textures, sounds, animation clips and fonts can be fetched later.
    static bool IsPostLoadingType(std::type_index type);
    static void ApplyLoadedAsset(const PostLoadingAssetInfo& target, const std::shared_ptr<Asset>& loaded_asset);
    // Also applies the asset to all other entries of the list that wait for it, and removes these entries.
    static void ApplyLoadedAsset(const PostLoadingAssetInfo& target, const std::shared_ptr<Asset>& loaded_asset,
                                 LaterList& others);

    // Returns null for an invalid path.
    static SceneObject* GetTargetObjectByPath(const std::vector<Ref<SceneObject>>& roots, std::string_view path);
};

}  // namespace archery
