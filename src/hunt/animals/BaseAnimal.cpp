/*
 * Registers the BaseAnimal component and makes it available to asset bundles.
 */
#include "hunt/animals/BaseAnimal.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(BaseAnimal).forBundles();

}  // namespace archery
