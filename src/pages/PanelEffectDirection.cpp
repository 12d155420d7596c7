/*
 * Accepts an effect request and returns at once, without running `onComplete`.
 */
#include "pages/PanelEffectDirection.h"

namespace archery {

void ShowExpEffectDirection(SceneObject*, const std::vector<EffectDirectionTargetInfo>&, std::function<void()>, float) {
}

}  // namespace archery
