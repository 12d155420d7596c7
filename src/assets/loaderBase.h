#pragma once

// Common base of the loaders of animals and grounds. A loader may be destroyed while its requests are running:
// callbacks refer to it weakly.

#include "assets/AssetMatData.h"
#include "assets/AssetObject.h"

namespace archery {

class loaderBase : public Tracked {
public:
    static constexpr int FLAG_GAMEOBJECT = 1;

    virtual void Clear() {}
    virtual bool IsLoadComplete() { return false; }

    // An object, and the textures that it still needs.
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
