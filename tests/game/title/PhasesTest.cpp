/*
 * Checks that the small shadow map is chosen below 4096 and not from 4096 on; the cases alternate,
 * so a value left over fails.
 */
#include <gtest/gtest.h>

#include "engine/scene/SceneRenderer.h"
#include "title/Phases.h"

using namespace archery;

TEST(PhaseInitialize, SparesMachinesWithLittleMemory) {
    for (const auto& [memory, isSimple] : {std::pair{4095, true}, {4096, false}, {2000, true}, {65536, false}}) {
        PhaseInitialize::SetQuality(memory);
        EXPECT_EQ(SceneRenderer::s_useSmallShadowMap, isSimple) << memory;
    }
}
