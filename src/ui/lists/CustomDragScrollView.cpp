/*
 * Registers the component; its event handling is inline in the header.
 */
#include "ui/lists/CustomDragScrollView.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(CustomDragScrollView);

}  // namespace archery
