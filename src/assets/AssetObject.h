#pragma once

// The result of an asset request: either the hidden original of an object template, from which copies are made, or an
// asset of another type. `object` becomes null when its bundle is cleared.

#include "engine/object/Resources.h"
#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

struct AssetObject {
    Ref<SceneObject> object;
    std::shared_ptr<Asset> asset;

    AssetObject() = default;
    AssetObject(std::nullptr_t) {}
    AssetObject(SceneObject* original) : object(original) {}
    AssetObject(std::shared_ptr<Asset> given) : asset(std::move(given)) {}
    template <class T>
    requires std::is_base_of_v<Asset, T> AssetObject(std::shared_ptr<T> given) : asset(std::move(given)) {}

    explicit operator bool() const { return object || asset; }
    friend bool operator==(const AssetObject&, const AssetObject&) = default;

    // Returns null when the asset has another type.
    template <class T>
    std::shared_ptr<T> as() const {
        return std::dynamic_pointer_cast<T>(asset);
    }
};

}  // namespace archery
