#pragma once

// The shop's section with the cards of the day: a few cards that the server selects for the player, and later replaces.

#include "pages/bows/UIBowUpgradeInfo.h"
#include "pages/shop/ShopCard.h"
#include "pages/shop/ShopSection.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class UIObjectShopCardItem : public MonoBehaviourObject {
public:
    Ref<SceneObject> objRootNone;  // shown once the card is bought
    Ref<UITexture> texBackground;
    Ref<UILabel> labelNoneDesc;
    Ref<SceneObject> objNewDisplay, objRootCard;
    Ref<UIBaseAnimalInfo> scriptAnimal;
    Ref<UIBaseBowInfo> scriptBow;
    Ref<UILabel> labelAmount, labelRemainCount;
    Ref<UIProgressBar> gaugeAnimalGained;
    Ref<UICostButton> scriptBtn;
    Ref<SceneObject> btnDetail;
    FIELDS(UIObjectShopCardItem, objRootNone, texBackground, labelNoneDesc, objNewDisplay, objRootCard, scriptAnimal,
           scriptBow, labelAmount, labelRemainCount, gaugeAnimalGained, scriptBtn, btnDetail)

    bool SetData(const CCardCurationProductInfo& card);
};

class UIObjectSection_Card : public UIObjectShopSection {
public:
    std::vector<Ref<UIObjectShopCardItem>> scriptCardItems;
    Ref<UILabel> labelBowName;
    Ref<UIBowUpgradeInfo> scriptBowUpgrade;  // stats of the first bow among the cards
    FIELDS(UIObjectSection_Card, scriptCardItems, labelBowName, scriptBowUpgrade)

    bool Activate(const ShopChunks& chunks) override;
    void ShowTime() override;

private:
    void showBow();
    void ResetCuration();

    DateTime m_nextRequest;
    TimeSpan m_retryDelay;  // pause between requests; grows while the server has no new cards
};

}  // namespace archery
