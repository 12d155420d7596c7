#pragma once

// The lobby's duel chest: it fills with the points of won duels and can be opened when it is full, up to a daily limit.

#include <functional>
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/ui/UIProgressBar.h"
#include "pages/chests/UIChestInfo.h"

namespace archery {

class UIDuelChestInfo : public UIChestInfo {
public:
    NESTED_ENUM(DuerChestOpenType, int32_t, Refill = 0, Lock, Claim)

    Ref<SceneObject> m_objChestInfo;
    Ref<UILabel> m_labelPoint;
    Ref<UIProgressBar> m_pbPoint;
    Ref<SceneObject> m_objClaimReward, m_objRefill;
    Ref<UILabel> m_labelRefillTime;
    float m_DuelPointLabelTime = 0.5f;  // seconds in which new points are counted up
    FIELDS_DERIVED(UIDuelChestInfo, UIChestInfo, m_objChestInfo, m_labelPoint, m_pbPoint, m_objClaimReward, m_objRefill,
                   m_labelRefillTime, m_DuelPointLabelTime)

    std::function<void(const std::string&)> OnToolTip;  // called when a tap only explains the chest

    // prevValue: the points before the last duel, shown until the flying reward arrives; with ChestManager::NoDuelPoint
    // the current points are shown.
    void RefreshDuelChest(uint8_t prevValue);
    void OnCompleteEffectMove();  // the flying reward has arrived

    void awake() override;
    void onEnable() override;

private:
    void showPoints(float points);
    Routine countPoints();
    Routine awaitRefill();

    DuerChestOpenType m_ChestOpenType = DuerChestOpenType::Refill;
    std::optional<DateTime> m_NextRefillTime;  // set while waiting for the refill
    uint8_t m_CurrPoint = 0, m_DestPoint = 0, m_TargetPoint = 0;
    RoutineSlot m_RefillTimeUpdateCoroutine, m_DirectionCoroutine;
};

}  // namespace archery
