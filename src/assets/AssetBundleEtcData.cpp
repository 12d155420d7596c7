/*
 * Registers the components that carry extra data and marks them for bundles, as ObjectsCheck
 * refuses registered types without this mark.
 */
#include "assets/AssetBundleEtcData.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(AssetBundleEtcData).forBundles();
REGISTER_COMPONENT(AssetBundleAttachedData).forBundles();
REGISTER_COMPONENT(AssetBundleStringData).forBundles();
REGISTER_COMPONENT(AssetBundleNamedStringData).forBundles();

}  // namespace archery
