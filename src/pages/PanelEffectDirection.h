#pragma once

// Rewards that fly to their place over a screen. A new request replaces a running one; a screen that closes
// meanwhile is never called back.

#include <functional>

#include "core/CommonDefine.h"
#include "ui/UIPopupPanel.h"

namespace archery {

struct EffectDirectionTargetInfo {
    CommonDefine::EffectDirectionType EffectType = CommonDefine::EffectDirectionType::None;
    Vec3 StartPos{0}, DestPos{0};  // in the world
};

// Above the target, within `time` seconds each; then calls back.
void ShowExpEffectDirection(SceneObject* target, const std::vector<EffectDirectionTargetInfo>& targetInfos,
                            std::function<void()> onComplete, float time);

}  // namespace archery
