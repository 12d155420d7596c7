#pragma once

// Base of the asset loaders. A loader may be destroyed while its requests are running: callbacks refer to it weakly.

#include "engine/base/Ref.h"

namespace archery {

using namespace engine;

class BaseAssetLoader : public Tracked {};

}  // namespace archery
