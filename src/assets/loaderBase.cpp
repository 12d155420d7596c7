/*
 * Tracks in one bit mask what an object still lacks. Reserving a texture sets the bit of its type,
 * and its arrival clears that bit.
 */
#include "assets/loaderBase.h"

namespace archery {

void loaderBase::loadData::ReserveData(AssetMatData data) {
    state |= static_cast<int>(data.type);
    listMaterials.push_back(std::move(data));
}

void loaderBase::loadData::UpdateTexData(const std::string& texture, const TexturePointer& tex) {
    for (AssetMatData& material : listMaterials) {
        const int bit = static_cast<int>(material.type);
        // Goes on after a match, since several materials may name the same texture.
        if (material.name != texture || !(state & bit)) continue;
        material.tex = tex;
        state &= ~bit;
    }
}

void loaderBase::loadData::UpdateGameObjectData(SceneObject* loaded_obj) {
    obj = loaded_obj;
    state &= ~FLAG_GAMEOBJECT;
}

}  // namespace archery
