#pragma once

// Rewards that fly to their place over a screen. A new request replaces a running one; a screen that closes
// meanwhile is never called back.

#include <functional>

#include "core/CommonDefine.h"
#include "core/EaseType.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct EffectDirectionTargetInfo {
    CommonDefine::EffectDirectionType EffectType = CommonDefine::EffectDirectionType::None;
    Vec3 StartPos{0}, DestPos{0};  // in the world
};

// Above the target, within `time` seconds each; then calls back.
void ShowExpEffectDirection(SceneObject* target, const std::vector<EffectDirectionTargetInfo>& targetInfos,
                            std::function<void()> onComplete, float time);

// It lies over the screen that asks for it and never takes the focus.
class PanelEffectDirection : public UIPopupPanel {
public:
    struct EffectDirectionInfo {
        EaseType MoveType = EaseType::EaseOutCubic;  // of the way across; up and down it is even
        CommonDefine::EffectDirectionType EffectType = CommonDefine::EffectDirectionType::None;
        Ref<SceneObject> EffectMove, EffectEnd;  // on the way, and where it arrives
        float EffectEndTime = 2;
        FIELDS(EffectDirectionInfo, MoveType, EffectType, EffectMove, EffectEnd, EffectEndTime)
    };
    std::vector<EffectDirectionInfo> m_listEffectDirections;  // all of a kind fly together
    FIELDS_DERIVED(PanelEffectDirection, UIPopupPanel, m_listEffectDirections)

    void Show(SceneObject& target, const std::vector<EffectDirectionTargetInfo>& targetInfos,
              std::function<void()> onComplete, float time);

    void lateUpdate() override;
    void onDisable() override;

private:
    struct Flight {
        EffectDirectionInfo effect;
        Vec3 StartPos, DestPos;
    };

    Routine EffectMoveCoroutine(std::vector<Flight> flights, std::function<void()> onComplete, float time);
    bool isTargetOn() const { return m_Target && m_Target->activeInHierarchy(); }

    Ref<SceneObject> m_Target;
    RoutineSlot m_EffectMoveCoroutine;
};

}  // namespace archery
