#pragma once

// Makes animals from the names of their art. The first copy that arrives becomes the hidden template, gets
// its textures and serves all that follow at once, until ClearPool. The AnimalManager owns the one loader.

#include <map>
#include <string>
#include <vector>

#include "assets/ResourceManager.h"
#include "assets/loaderBase.h"

namespace archery {

struct CRefAnimal;

// The animal is a copy of the caller's own, switched on, or none when the art is no animal. `arg` is what the
// caller gave: below 0 for animals of the hunt, else for shown ones.
using delegateAnimalCallback =
    Delegate<bool /*is_default*/, const std::string& /*name*/, int /*ID*/, SceneObject* /*animal*/, int /*arg*/>;

class loaderAnimal : public loaderBase {
public:
    loaderAnimal();
    ~loaderAnimal() override;

    // Without a callback the art is only fetched. Who asks for what is under way gets the argument of the
    // first who did: fetch before you spawn.
    void GetAnimal(const delegateAnimalCallback& callback, int id, const std::string& asset_name, int arg);
    void GetAnimals(const delegateAnimalCallback& callback, const std::vector<const CRefAnimal*>& listAnimals);
    bool IsLoaded(const std::string& asset_name) const { return FindTemplate(asset_name); }
    bool IsLoadComplete() override;  // no art is under way; textures may be
    // Takes back the requests of the hunt, or all others. Nobody is called.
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
