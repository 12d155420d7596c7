#pragma once

// Creates animals from the names of their assets. The first copy becomes a hidden template, which gets its textures.
// Later requests copy it at once, until ClearPool. The AnimalManager owns the only loader.

#include <map>
#include <string>
#include <vector>

#include "assets/ResourceManager.h"
#include "assets/loaderBase.h"

namespace archery {

struct CRefAnimal;

// The animal is an active copy that belongs to the caller; null if the asset is missing or not an animal. `arg` is what
// the caller passed: below 0 for animals of the hunt, otherwise for those shown in the lobby.
using delegateAnimalCallback =
    Delegate<bool /*is_default*/, const std::string& /*name*/, int /*ID*/, SceneObject* /*animal*/, int /*arg*/>;

class loaderAnimal : public loaderBase {
public:
    loaderAnimal();
    ~loaderAnimal() override;

    // Without a callback the asset is only loaded. All requests made while an asset is loading get the `arg` of the
    // first one, so load the assets before you spawn animals.
    void GetAnimal(const delegateAnimalCallback& callback, int id, const std::string& asset_name, int arg);
    void GetAnimals(const delegateAnimalCallback& callback, const std::vector<const CRefAnimal*>& listAnimals);
    bool IsLoaded(const std::string& asset_name) const { return FindTemplate(asset_name); }
    bool IsLoadComplete() override;  // no model is being loaded; textures may be
    // Cancels the requests with an `arg` below 0 or, if not clear_from_ingame, all others, including those of
    // GetAnimals. Their callbacks are not called.
    using loaderBase::Clear;
    void Clear(bool clear_from_ingame);
    void ClearPool();  // destroys the templates

private:
    struct loadDataAnimal;
    struct loadTexData;

    SceneObject* FindTemplate(const std::string& asset_name) const;
    SceneObject* MakeTemplate(const std::string& name, const SceneObject& art);
    void OnCompleteLoadAnimal(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);
    void OnCompleteLoadTex(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj);

    std::vector<loadDataAnimal> m_listLoadingData;
    std::vector<loadTexData> m_listTextureLoading;
    std::map<std::string, Ref<SceneObject>> m_dicCompletedAnimals;
};

}  // namespace archery
