#pragma once

// Announces a new stage, and which of its animals the player has lures for.

#include "pages/cards/UIAnimalInfo.h"
#include "ui/lists/SlotPool.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupStageUnlock : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnClaim;
    Ref<UILabel> m_labelStageName;
    Ref<UITexture> m_texStage, m_texCountry;
    Ref<UIScrollView> m_ScrollView;
    Ref<UIGrid> m_Grid;
    Ref<SceneObject> m_baseSlot;
    FIELDS_DERIVED(PanelPopupStageUnlock, UIPopupPanel, m_btnClaim, m_labelStageName, m_texStage, m_texCountry,
                   m_ScrollView, m_Grid, m_baseSlot)

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override { OutNow(); }

private:
    AssetPicture m_stageIcon;
    SlotPool<UIAnimalInfo> m_slots;
};

}  // namespace archery
