/*
 * Turns a price check into one of two outcomes: the purchase callback runs at once, or a popup
 * takes over the answer callback.
 */
#include "player/account/Payment.h"

#include "player/account/AccountManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

void PayOrNotice(ECostType type, int32_t price, const std::function<void()>& buy, NoticeAnswer afterNotice) {
    if (AccountManager::Instance().CostCheck(type, price)) return buy();
    // When the player can pay, afterNotice is dropped uncalled.
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::CostCaughtShort, NoticeButtonType::Ok,
                                                    std::move(afterNotice));
}

}  // namespace archery
