#pragma once

#include "engine/base/Ref.h"

namespace archery {

using namespace engine;

class BaseAssetLoader : public Tracked {};

}  // namespace archery
