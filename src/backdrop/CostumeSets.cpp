/*
 * Registers the three concrete costume sets as components; their common base is left out.
 */
#include "backdrop/CostumeSets.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(CostumeSet);
REGISTER_COMPONENT(FaceCostumeSet);
REGISTER_COMPONENT(HairCostumeSet);

}  // namespace archery
