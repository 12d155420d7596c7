/*
 * Builds the list through one lambda, which both the ranking refresh and the text observer run.
 * Each run asks for the player's division anew and centres the list on it again.
 */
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
    const auto show = [this] {
        ShowDivisions(m_wrapDivision, RankingManager::Instance()->GetMyDivisionID(ERankingType::WinPoint));
    };
    // The division is not captured when the popup opens, since a new season can move the player to
    // another one.
    RankingManager::Instance()->RefreshRankInfo.add(whileOpen(), [show](ERankingType type) {
        if (type == ERankingType::WinPoint) show();  // a new season may have begun
    });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", show);
}

}  // namespace archery
