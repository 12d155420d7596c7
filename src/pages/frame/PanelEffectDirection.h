#pragma once

// Animates rewards that fly across a screen to their place. A new request replaces a running one. If the screen closes
// meanwhile, its callback is not called.

#include <functional>

#include "core/CommonDefine.h"
#include "core/EaseType.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct EffectDirectionTargetInfo {
    CommonDefine::EffectDirectionType EffectType = CommonDefine::EffectDirectionType::None;
    Vec3 StartPos{0}, DestPos{0};  // world positions
};

// Shows the flights above `target`, the screen that they belong to. They arrive after `time` seconds; then onComplete
// is called.
void ShowExpEffectDirection(SceneObject* target, const std::vector<EffectDirectionTargetInfo>& targetInfos,
                            std::function<void()> onComplete, float time);

// The overlay that shows the flights. It lies above the target screen and never takes the focus.
class PanelEffectDirection : public UIPopupPanel {
public:
    struct EffectDirectionInfo {
        EaseType MoveType = EaseType::EaseOutCubic;  // horizontal easing; vertical movement is linear
        CommonDefine::EffectDirectionType EffectType = CommonDefine::EffectDirectionType::None;
        Ref<SceneObject> EffectMove, EffectEnd;  // shown in flight, shown on arrival
        float EffectEndTime = 2;
        FIELDS(EffectDirectionInfo, MoveType, EffectType, EffectMove, EffectEnd, EffectEndTime)
    };
    std::vector<EffectDirectionInfo> m_listEffectDirections;  // all entries of one EffectType fly together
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
