/*
 * Registers the table; its overrides are inline in the header.
 */
#include "ui/lists/CustomUITable.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(CustomUITable);

}  // namespace archery
