/*
 * Makes the component with the ground's ambient sound available to bundles.
 */
#include "hunt/ground/BaseRound.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(BaseRound).forBundles();

}  // namespace archery
