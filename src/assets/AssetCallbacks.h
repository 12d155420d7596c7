#pragma once

// The callbacks of AssetManager. `name` is the full name as requested. A missing asset is null.

#include <optional>

#include "engine/animation/AnimationClip.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Delegate.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"
#include "engine/ui/UIAtlas.h"

namespace archery {

using namespace engine;

using delegateImageLoading = Delegate<bool /*isDefault*/, const std::string& /*name*/, TexturePointer>;
using delegateGameObjectLoading = Delegate<bool /*isDefault*/, const std::string& /*name*/, SceneObject*>;
using delegateMaterialLoading = Delegate<bool /*isDefault*/, const std::string& /*name*/, MaterialPointer>;
using delegateSoundLoading = Delegate<const std::string& /*name*/, std::shared_ptr<AudioClip>>;
using delegateAniLoading = Delegate<const std::string& /*name*/, std::shared_ptr<AnimationClip>>;
using delegateAtlasLoading = Delegate<std::shared_ptr<UIAtlas>>;
using delegateTextLoading = Delegate<std::optional<std::string> /*text*/>;
using delegateSceneLoading = Delegate<const std::string& /*name*/>;

using delegateProgress = Delegate<const std::string& /*bundle*/, float /*0..1*/>;

}  // namespace archery
