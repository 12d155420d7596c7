#pragma once

// Lists all divisions of the league with their bonuses. Opens with the player's own division in the middle.

#include "pages/frame/SubPage.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

class PanelPopupRankingWinpointDivision : public SubPage {
public:
    Ref<SceneObject> m_btnClose;
    Ref<CustomUIWrapContent> m_wrapDivision;
    FIELDS_DERIVED(PanelPopupRankingWinpointDivision, SubPage, m_btnClose, m_wrapDivision)

    PopupTopInfoState State() const override { return PopupTopInfoState::RankingWinpointAllDivision; }
    void awake() override;
    void OnIn(bool isFirstCall) override;
};

}  // namespace archery
