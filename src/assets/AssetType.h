#pragma once

#include "assets/AssetEnum.h"

namespace archery {

// Which kind of content an asset is asked for as.
class AssetType {
public:
    enum class Kind { Object, Texture, Scene, Sound };
    static Kind GetType(AssetEnum type);
};

}  // namespace archery
