#pragma once

// The lobby's duel chest: it fills with the points of won duels, can be opened when it is full, and so many
// times a day.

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

    std::function<void(const std::string&)> OnToolTip;  // a tap that only explains the chest

    // Shows the points before the last duel until its effect arrives; ChestManager::NoDuelPoint: those of now.
    void RefreshDuelChest(uint8_t prevValue);
    void OnCompleteEffectMove();  // it has arrived

    void awake() override;
    void onEnable() override;

private:
    void showPoints(float points);
    Routine countPoints();
    Routine awaitRefill();

    DuerChestOpenType m_ChestOpenType = DuerChestOpenType::Refill;
    std::optional<DateTime> m_NextRefillTime;  // while it waits for that
    uint8_t m_CurrPoint = 0, m_DestPoint = 0, m_TargetPoint = 0;
    RoutineSlot m_RefillTimeUpdateCoroutine, m_DirectionCoroutine;
};

}  // namespace archery
