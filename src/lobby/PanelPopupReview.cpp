/*
 * Decides when to ask for a store review and keeps the outcome in the local player settings. IsDue
 * reads two stored values there: OnIn writes the level as soon as the popup appears, and the
 * review button writes the completion.
 */
#include "lobby/PanelPopupReview.h"

#include "core/ApplicationUtil.h"
#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "platform/LocalData.h"
#include "player/account/AccountManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupReview);

static const std::string playerpref_isReviewComplete = "IsReviewComplete";
static const std::string playerpref_reviewLevel = "ReviewLevel";  // at which the player was asked last

static std::string reviewPage() {
    return std::string(DataManager::Instance().GetCommonConfig<TableText>("AppReviewURL_Android"));
}

bool PanelPopupReview::IsDue() {
    if (reviewPage().empty() || playerSettings().getInt(playerpref_isReviewComplete) == 1) return false;
    const DataManager& data = DataManager::Instance();
    const int32_t step = data.GetCommonConfig<int32_t>("AppReviewPopUp_DisplayPoint_VariableA") +
                         data.GetCommonConfig<int32_t>("AppReviewPopUp_DisplayPoint_VariableB");
    const int32_t level = AccountManager::Instance().Level();
    // With variables 2 and 3 the step is 5, so levels 5 and 10 qualify and 7 does not. Testing
    // step > 0 first also keeps the modulo from dividing by zero.
    return step > 0 && level >= step && level % step == 0 && playerSettings().getInt(playerpref_reviewLevel) != level;
}

void PanelPopupReview::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnClose, [this] { OutNow(); });
    GameObjectUtility::SafeSetClickEvent(m_btnReview, [this] {
        // If the page cannot be opened, the player stays eligible at a later level.
        if (ApplicationUtil::OpenURL(reviewPage())) playerSettings().setInt(playerpref_isReviewComplete, 1);
        OutNow();
    });
}

void PanelPopupReview::OnIn(bool) {
    playerSettings().setInt(playerpref_reviewLevel, AccountManager::Instance().Level());
}

}  // namespace archery
