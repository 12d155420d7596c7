#pragma once

#include "assets/AssetEnum.h"

namespace archery {

// Maps the purpose of an asset to the type of content that is loaded.
class AssetType {
public:
    enum class Kind { Object, Texture, Scene, Sound };
    static Kind GetType(AssetEnum type);
};

}  // namespace archery
