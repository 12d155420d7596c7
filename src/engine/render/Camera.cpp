#include "engine/render/Camera.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(Camera);

}  // namespace engine
