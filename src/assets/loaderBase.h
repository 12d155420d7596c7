#pragma once

// What the loaders of animals and grounds have in common. A loader must outlive none of its requests: they
// know it as a weak target.

#include "assets/AssetMatData.h"
#include "assets/AssetObject.h"

namespace archery {

class loaderBase : public Tracked {
public:
    static constexpr int FLAG_GAMEOBJECT = 1;

    virtual void Clear() {}
    virtual bool IsLoadComplete() { return false; }

    // An object and the textures that it still lacks.
    struct loadData {
        std::string name;
        int state = 0;  // FLAG_GAMEOBJECT and the MatTexTypes that are missing
        Ref<SceneObject> obj;
        std::vector<AssetMatData> listMaterials;

        void ReserveData(AssetMatData data);
        void UpdateTexData(const std::string& texture, const TexturePointer& tex);
        void UpdateGameObjectData(SceneObject* loaded_obj);
    };
};

}  // namespace archery
