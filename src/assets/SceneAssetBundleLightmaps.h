#pragma once

// Marks the parts of a hunting ground that never move. The content may also name light maps, but the renderer does not
// need them: it computes the light itself.

#include "engine/model/ModelView.h"

namespace archery {

using namespace engine;

class SceneAssetBundleLightmaps : public Component {
public:
    struct RendererInfo {
        Ref<ModelView> renderer;
        int32_t lightmapIndex = -1;
        FIELDS(RendererInfo, renderer, lightmapIndex)
    };
    std::vector<RendererInfo> m_RendererInfo;
    int32_t m_LightingMode = 0;
    FIELDS(SceneAssetBundleLightmaps, m_RendererInfo, m_LightingMode)

    void awake() override { Activate(); }
    void Activate();
};

}  // namespace archery
