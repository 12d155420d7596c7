/*
 * Shows the season's pro pass as a single offer with a button that buys it directly, without a
 * popup. Activate() decides whether the section appears and fills it, then calls ShowTime() so
 * that the remaining time is there at once; later calls only renew that text.
 */
#include "pages/shop/ProPassTab.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/ShopManager.h"
#include "player/quests/QuestManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectShopPropass);
REGISTER_COMPONENT(UIObjectSection_ProPass);

using namespace GameObjectUtility;

bool UIObjectSection_ProPass::Activate(const ShopChunks& chunks) {
    const QuestManager& quests = *QuestManager::Instance();
    if (!scriptOffer || chunks.empty() || quests.IsHaveQuestProPass() || quests.IsProPassSaleEnd()) return false;
    // Takes the first product of the last chunk. The lists must not be empty, which holds for
    // chunks that the shop builds from products.
    const CRefShopProduct& product = *chunks.back().products.front();
    if (scriptOffer->scriptButton)
        scriptOffer->scriptButton->SetCostButton(
            &product, [row = &product](ECostType, int) { ShopManager::PurchaseProduct(*row); });
    if (scriptOffer->texIcon)
        scriptOffer->texIcon->mainTexture = ResourceManager::GetQuestIcon(QuestPass::ProPassAssetID());
    SafeText(scriptOffer->labelName, QuestPass::QuestPassSeasonName());
    SafeText(scriptOffer->labelSeason, quests.QuestPassSeasonNumText());
    ShowTime();
    return true;
}

void UIObjectSection_ProPass::ShowTime() {
    // Counts down to the season's end of sale, not to the product's. Without a season the label
    // keeps its text.
    const auto* season = QuestManager::Instance()->QuestPassSeasonInfo();
    if (scriptOffer && season)
        SafeText(scriptOffer->labelTime, UIUtility::GetTimeString(UIUtility::TimeUntil(season->ProPassSaleEndTime)));
}

}  // namespace archery
