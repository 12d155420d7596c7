#pragma once

// One of the lobby's slots for chests won in duels. Shows the chest that the ChestManager has for this slot, and counts
// down while it unlocks. A chest that was just won appears when the flying reward arrives.

#include <functional>

#include "pages/chests/UIChestInfo.h"
#include "player/chests/VictoryChestInfo.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class UIVictoryChestInfo : public UIChestInfo {
public:
    uint8_t m_SlotIndex = 0;  // counted from 1
    Ref<SceneObject> m_objNone, m_objLock, m_objUnlock, m_objOpen;
    Ref<UILabel> m_labelTime, m_labelUnlockingTime;  // duration of the unlocking; time left
    Ref<UICostButton> m_OpenCost;                    // what opening it now would cost
    Ref<SceneObject> m_btnTapUnlock, m_btnQueue, m_btnQueued;
    float m_TextureScaleTime = 0.5f;  // seconds in which a new chest grows
    FIELDS_DERIVED(UIVictoryChestInfo, UIChestInfo, m_SlotIndex, m_objNone, m_objLock, m_objUnlock, m_objOpen,
                   m_labelTime, m_labelUnlockingTime, m_OpenCost, m_btnTapUnlock, m_btnQueue, m_btnQueued,
                   m_TextureScaleTime)

    std::function<void(const std::string&)> OnToolTip;  // called when a tap only explains the empty slot

    uint8_t SlotIndex() const { return m_SlotIndex; }
    // prevSlotEmpty: the slot whose new chest is still flying there, so that it looks empty; 0: none.
    void RefreshVictoryChest(uint8_t prevSlotEmpty);
    void OnCompleteEffectMove();  // the flying reward has arrived

    void awake() override;
    void onEnable() override;

private:
    using OpenType = CommonDefine::VictoryChestOpenType;

    OpenType openType() const;
    void setTexts(OpenType shown);
    Routine countDown();
    Routine grow();

    std::shared_ptr<VictoryChestInfo> m_ChestInfo;
    RoutineSlot m_TimeUpdateCoroutine, m_DirectionCoroutine;
};

}  // namespace archery
