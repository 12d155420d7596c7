/*
 * Fills the widgets that both lobby bars share and keeps them up to date. awake() connects the
 * buttons and subscribes to changes in money, level, account link, reward box and language, so
 * later updates arrive as events. RefreshPlayerInfo() redraws all of it at once, and the subclass
 * decides in RefreshLevel() how level and experience are shown, with SetLevel() and SetExp() as
 * its tools.
 */
#include "pages/frame/TopInfoPanel.h"

#include <cmath>

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "pages/profile/PanelPopupProfile.h"
#include "pages/settings/AccountLinking.h"
#include "pages/settings/PanelPopupSetting.h"
#include "player/account/AccountManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using namespace GameObjectUtility;
using UIUtility::GetNumberChange;

void TopInfoPanel::awake() {
    // Asks IsTopButtonClickAble() at each click, not once here, so a subclass can block and
    // release the buttons while the bar is open.
    const auto onClick = [this](const Ref<SceneObject>& button, std::function<void()> open) {
        SafeSetClickEvent(button, [this, open = std::move(open)] {
            if (IsTopButtonClickAble()) open();
        });
    };
    onClick(m_btnProfile, PanelPopupProfile::PlayPopupPlayerProfile);
    onClick(m_btnSetting, PanelPopupSetting::PlayPopupSetting);
    // Wrapped in a lambda so that the function is looked up at the click; the lobby may set it
    // after this line has run.
    onClick(m_btnRewardBox, [] { PlayPopupRewardBox(); });

    AccountManager& account = AccountManager::Instance();
    account.RefreshCost.add(this, [this] { RefreshCost(); });
    account.RefreshLevelInfo.add(this, [this](bool isSeen) { RefreshLevel(isSeen); });
    AccountLinking::OnLinked.add(this, [this] { m_picture.ShowMine(m_texPlayer); });
    RewardManager::Instance().RefreshRewardBox.add(this, [this] { RefreshRewardCount(); });
    LocalizeUtility::ObserveLocalizeEvent(this, "refresh", [this] { RefreshPlayerInfo(); });
}

// TotalEXP is cumulative: with 100 at this level and 250 at the next, the span is 150.
int32_t TopInfoPanel::ExpSpan(int32_t level) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    const CRefUserLevel *current = tables.FindRefUserLevel(level), *next = tables.FindRefUserLevel(level + 1);
    return current && next ? next->TotalEXP - current->TotalEXP : 0;
}

void TopInfoPanel::RefreshPlayerInfo() {
    m_picture.ShowMine(m_texPlayer);
    RefreshCost();
    RefreshLevel(false);
    RefreshRewardCount();
}

void TopInfoPanel::RefreshRewardCount() {
    const size_t count = RewardManager::Instance().ListGiftBoxInfo().size();
    SafeSetActive(m_labelRewardCount, count > 0);
    SafeText(m_labelRewardCount, std::to_string(count));
}

void TopInfoPanel::RefreshCost() {
    const AccountManager& account = AccountManager::Instance();
    SafeText(m_labelCoin, GetNumberChange(account.Coin()));
    SafeText(m_labelCash, GetNumberChange(account.Cash()));
}

void TopInfoPanel::SetLevel(int32_t level) {
    SafeText(m_labelLevel, LocalizeUtility::LocalizeFormat("Common_LevelNum", level));
}

// The label rounds but the bar does not: 49.6 of 200 reads "50 / 200" and fills 0.248. With expMax
// 0 the label shows the same number on both sides, and the division is skipped.
void TopInfoPanel::SetExp(double exp, int32_t expMax) {
    const auto shown = std::llround(exp);
    SafeTextFormat(m_labelExp, "{0} / {1}", GetNumberChange(shown), GetNumberChange(expMax > 0 ? expMax : shown));
    if (m_pbLevelExp) m_pbLevelExp->setValue(expMax > 0 ? static_cast<float>(exp / expMax) : 1);
}

}  // namespace archery
