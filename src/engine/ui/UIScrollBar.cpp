/*
 * Registers the scroll bar as a component; its behaviour is in the header.
 */
#include "engine/ui/UIScrollBar.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(UIScrollBar);

}  // namespace engine
