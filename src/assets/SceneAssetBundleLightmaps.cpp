/*
 * Marks the listed renderers as static when the component awakes, and skips entries whose
 * reference is empty.
 */
#include "assets/SceneAssetBundleLightmaps.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(SceneAssetBundleLightmaps).forBundles();

void SceneAssetBundleLightmaps::Activate() {
    for (const RendererInfo& info : m_RendererInfo)
        if (info.renderer) info.renderer->isStatic = true;
}

}  // namespace archery
