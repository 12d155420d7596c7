/*
 * Registers the component; its motion comes entirely from Spring.
 */
#include "engine/ui/SpringPosition.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(SpringPosition);

}  // namespace engine
