/*
 * Loads animal models and their textures on request and hands out copies. GetAnimal answers at
 * once if a template exists; otherwise it queues a request that OnCompleteLoadAnimal answers
 * later. The first successful load makes a template, which waits in m_listTextureLoading until its
 * last texture arrives and then moves to m_dicCompletedAnimals. FindTemplate looks in both places,
 * so copies are handed out while textures are still loading.
 */
#include "hunt/animals/loaderAnimal.h"

#include <algorithm>

#include "assets/AssetLoaderData.h"
#include "assets/AssetManager.h"
#include "data/tables/AnimalTables.h"
#include "engine/base/Log.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/animals/BaseAnimal.h"

namespace archery {

// A requested asset, and who waits for it.
struct loaderAnimal::loadDataAnimal {
    std::vector<int> listID;
    std::string targetName;  // as the first caller gave it
    std::string assetName;
    int arg = 0;
    DelegateList<bool, const std::string&, int, SceneObject*, int> callbacks;

    void AddData(int id) {
        if (!IsExist(id)) listID.push_back(id);
    }
    bool IsExist(int id) const { return std::ranges::find(listID, id) != listID.end(); }
};

// A template and the textures that it still lacks.
struct loaderAnimal::loadTexData {
    std::string assetName;
    Ref<SceneObject> objAnimal;
    std::vector<MaterialPointer> listMaterials;
    decltype(AssetLoaderData::basetex) dicLoadData;
    std::vector<std::string> listToLoad;
    std::map<std::string, TexturePointer> dicLoadedTex;

    loadTexData(std::string name, SceneObject* animal) : assetName(std::move(name)), objAnimal(animal) {
        // Fills listMaterials as well, which the entries of dicLoadData refer to when the textures
        // are set.
        dicLoadData = AssetLoaderData::Take(*animal, listMaterials).basetex;
        // A texture that several materials use is requested once, but set on each of them later.
        for (const auto& [material, textures] : dicLoadData)
            for (const auto& [property, texture] : textures)
                if (std::ranges::find(listToLoad, texture) == listToLoad.end()) listToLoad.push_back(texture);
    }

    static std::string FullName(const std::string& texture) {
        return AssetManager::Instance()->FindFullAssetNameFromLookup(texture, ResourceManager::PrefixAnimalTexture);
    }

    void Execute(const delegateAssetLoading& callback) {
        const std::vector<std::string> names = listToLoad;  // safe even if a callback shortens listToLoad at once
        for (const std::string& name : names)
            if (const std::string fullName = FullName(name); !fullName.empty())
                ResourceManager::AssetBundleLoad(fullName, AssetEnum::AnimalTex, callback, false, false, {}, name);
    }

    // Returns true when the last missing texture has arrived.
    bool UpdateTexture(const std::string& name, const TexturePointer& texture) {
        // A texture that failed to load stays in listToLoad, so the template keeps its place among
        // the waiting ones, where FindTemplate still finds it.
        if (!texture || !std::erase(listToLoad, name)) return false;
        dicLoadedTex[name] = texture;
        // Textures are set together, not one by one: of "fur" and "eye", the first to arrive is
        // only stored, and the second sets both and returns true.
        if (!listToLoad.empty()) return false;
        ApplyLoadedData();
        return true;
    }

    void ApplyLoadedData() {
        for (const auto& [material, textures] : dicLoadData)
            for (const auto& [property, texture] : textures)
                setTexture(listMaterials, material, property, dicLoadedTex[texture]);
        dicLoadData.clear();
        dicLoadedTex.clear();
    }

    void Clear(const delegateAssetLoading& callback) {
        // Only textures that have not arrived are still in the list, so finished loads are not
        // cancelled. The delegate must be the one that Execute was given.
        for (const std::string& name : listToLoad)
            if (const std::string fullName = FullName(name); !fullName.empty())
                ResourceManager::AssetBundleCancelReserve(fullName, AssetEnum::AnimalTex, callback);
        listToLoad.clear();
        dicLoadData.clear();
        dicLoadedTex.clear();
    }
};

// Constructor and destructor are defined here because the vectors in the class need the complete
// nested types, which the header only declares.
loaderAnimal::loaderAnimal() = default;
loaderAnimal::~loaderAnimal() = default;

static SceneObject* activeCopy(const SceneObject& original) {
    SceneObject* copy = SceneObject::instantiate(original);
    // The template is hidden, and its copy should be visible.
    copy->setActive(true);
    return copy;
}

SceneObject* loaderAnimal::FindTemplate(const std::string& asset_name) const {
    // An entry whose object has been destroyed counts as missing, so the search goes on and the
    // animal can be loaded again.
    if (const auto found = m_dicCompletedAnimals.find(asset_name); found != m_dicCompletedAnimals.end())
        if (found->second) return found->second.get();
    const auto found = std::ranges::find(m_listTextureLoading, asset_name, &loadTexData::assetName);
    return found == m_listTextureLoading.end() ? nullptr : found->objAnimal.get();
}

void loaderAnimal::GetAnimal(const delegateAnimalCallback& callback, int id, const std::string& asset_name, int arg) {
    if (const SceneObject* original = FindTemplate(asset_name)) {
        // The callback runs before GetAnimal returns. Without one no copy is made, as nobody would
        // own it.
        if (callback) callback(false, asset_name, id, activeCopy(*original), arg);
        return;
    }
    const auto waiting = std::ranges::find(m_listLoadingData, asset_name, &loadDataAnimal::targetName);
    if (waiting != m_listLoadingData.end()) {
        if (!waiting->IsExist(id))
            waiting->AddData(id);
        else if (!waiting->callbacks.has(callback))
            waiting->callbacks.add(callback);
        return;
    }
    loadDataAnimal& request = m_listLoadingData.emplace_back();
    request.listID = {id};
    request.targetName = asset_name;
    // Drops folder and extension: "animals/deer.prefab" is loaded as "deer". The caller still gets
    // targetName back, while templates are stored under the short name.
    request.assetName = fs::path(asset_name).stem().string();
    request.arg = arg;
    request.callbacks.add(callback);
    // Passes a copy of the name, since a completion that comes at once erases the request that
    // holds it.
    ResourceManager::AssetBundleLoad(std::string(request.assetName), AssetEnum::Animal,
                                     {this, &loaderAnimal::OnCompleteLoadAnimal}, true);
}

void loaderAnimal::GetAnimals(const delegateAnimalCallback& callback,
                              const std::vector<const CRefAnimal*>& listAnimals) {
    for (const CRefAnimal* animal : listAnimals)
        if (animal) GetAnimal(callback, animal->AnimalID, std::string(animal->ArtAssetID), 0);
}

// The first copy is the template. It stays hidden, as a child of the AnimalManager.
SceneObject* loaderAnimal::MakeTemplate(const std::string& name, const SceneObject& art) {
    SceneObject* animal = SceneObject::instantiate(art);
    animal->setParent(AnimalManager::Instance()->TransSelf(), false);
    animal->setActive(false);
    loadTexData textures(name, animal);
    // A template without missing textures is complete right away and skips the waiting list.
    if (textures.listToLoad.empty()) {
        m_dicCompletedAnimals[name] = animal;
    } else {
        // The entry must be in the list before the loads start, as OnCompleteLoadTex looks for it
        // there. Execute runs on the local object, because an immediate completion may erase the
        // entry in the list.
        m_listTextureLoading.push_back(textures);
        textures.Execute({this, &loaderAnimal::OnCompleteLoadTex});
    }
    return animal;
}

void loaderAnimal::OnCompleteLoadAnimal(bool is_default, const std::string& name, AssetEnum, const AssetObject& obj) {
    if (is_default) return;
    // Answered requests leave the list first, as their callbacks may add new ones.
    const auto isOther = [&](const loadDataAnimal& request) { return request.assetName != name; };
    // Requests whose names differ only in folder or extension share one asset name, so a single
    // load answers them together, in the order in which they were made.
    const auto middle = std::stable_partition(m_listLoadingData.begin(), m_listLoadingData.end(), isOther);
    const std::vector<loadDataAnimal> answered(middle, m_listLoadingData.end());
    m_listLoadingData.erase(middle, m_listLoadingData.end());
    // A template can already exist here, because GetAnimal searches by the caller's full name,
    // which may differ from the stored short one. It is reused then.
    const SceneObject* original = FindTemplate(name);
    // Only objects with a BaseAnimal component are accepted. Others are treated like a failed
    // load, and the callers get null.
    if (!original && obj.object && obj.object->getComponent<BaseAnimal>()) original = MakeTemplate(name, *obj.object);
    if (!original) log::error("the animal \"", name, "\" could not be loaded, so hunts with it cannot start");
    // A callback may destroy the template, for example through ClearPool, so the Ref is tested
    // again before each copy.
    const Ref<const SceneObject> source = original;
    for (const loadDataAnimal& request : answered)
        for (const int id : request.listID)
            if (!request.callbacks.empty())
                request.callbacks(false, request.targetName, id, source ? activeCopy(*source) : nullptr, request.arg);
}

void loaderAnimal::OnCompleteLoadTex(bool is_default, const std::string& name, AssetEnum type, const AssetObject& obj) {
    if (is_default || type != AssetEnum::AnimalTex) return;
    // One texture can complete several templates. Going backwards keeps the remaining indices
    // valid when an entry is erased.
    for (size_t i = m_listTextureLoading.size(); i-- > 0;) {
        loadTexData& waiting = m_listTextureLoading[i];
        if (!waiting.UpdateTexture(name, obj.as<Texture>())) continue;
        // Must come before the erase, which ends the life of the entry that waiting refers to.
        m_dicCompletedAnimals[waiting.assetName] = waiting.objAnimal;
        m_listTextureLoading.erase(m_listTextureLoading.begin() + static_cast<ptrdiff_t>(i));
    }
}

bool loaderAnimal::IsLoadComplete() {
    return m_listLoadingData.empty();
}

void loaderAnimal::Clear(bool clear_from_ingame) {
    std::erase_if(m_listLoadingData, [&](const loadDataAnimal& request) {
        // With clear_from_ingame set, a request with arg -1 is cancelled and one with arg 0 is
        // kept.
        if ((request.arg < 0) != clear_from_ingame) return false;
        ResourceManager::AssetBundleCancelReserve(request.assetName, AssetEnum::Animal,
                                                  {this, &loaderAnimal::OnCompleteLoadAnimal});
        return true;
    });
}

void loaderAnimal::ClearPool() {
    for (loadTexData& waiting : m_listTextureLoading) {
        waiting.Clear({this, &loaderAnimal::OnCompleteLoadTex});
        // Unfinished templates join the finished ones, so that the loop below destroys both kinds.
        m_dicCompletedAnimals.emplace(waiting.assetName, waiting.objAnimal);
    }
    m_listTextureLoading.clear();
    for (const auto& [name, animal] : m_dicCompletedAnimals)
        if (animal) animal->destroy();
    m_dicCompletedAnimals.clear();
}

}  // namespace archery
