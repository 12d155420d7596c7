#include "hunt/ArrowObject.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(ArrowObject);

}  // namespace archery
