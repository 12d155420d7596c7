#include "assets/AssetBundleEtcData.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(AssetBundleEtcData);
REGISTER_COMPONENT(AssetBundleAttachedData);
REGISTER_COMPONENT(AssetBundleStringData);
REGISTER_COMPONENT(AssetBundleNamedStringData);

}  // namespace archery
