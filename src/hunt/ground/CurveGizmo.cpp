/*
 * Makes a marker for curves, which holds only data, available to bundles.
 */
#include "hunt/ground/CurveGizmo.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(CurveGizmo).forBundles();

}  // namespace archery
