/*
 * Makes the stage's preset, which holds only data, available to bundles.
 */
#include "hunt/ground/BasePreset.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(BasePreset).forBundles();

}  // namespace archery
