#include "pages/leaderboards/seasons/PanelPopupRankingWinpointDivision.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/leaderboards/seasons/WinpointDivisions.h"
#include "player/ranking/RankingManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupRankingWinpointDivision);

void PanelPopupRankingWinpointDivision::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnClose, [this] { OnBackButton(); });
}

void PanelPopupRankingWinpointDivision::OnIn(bool) {
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] {
        ShowDivisions(m_wrapDivision, RankingManager::Instance()->GetMyDivisionID(ERankingType::WinPoint));
    });
}

}  // namespace archery
