#pragma once

// Shows one of the cards of the day, and what its next level gives. If the server offers another card by now, the popup
// closes instead of buying.

#include "pages/bows/UIBowUpgradeInfo.h"
#include "pages/lures/UIAnimalLureUpgradeInfo.h"
#include "pages/shop/ShopCard.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupCurationInfo : public UIPopupPanel {
public:
    Ref<SceneObject> btnExit;
    Ref<UICostButton> scriptBtn;
    Ref<SceneObject> objNew;
    Ref<UIProgressBar> gaugeAddLevel;
    Ref<SceneObject> objUpgradable;  // these cards suffice for the next level
    Ref<UILabel> labelAmount;
    Ref<UIBaseAnimalInfo> scriptAnimal;
    Ref<SceneObject> objRootLureUpgrade;
    std::vector<Ref<UIAnimalLureUpgradeInfo>> scriptUpgrades;
    Ref<UIBaseBowInfo> scriptBow;
    Ref<SceneObject> objRootBowUpgrade;
    Ref<UIBowUpgradeInfo> scriptBowUpgrade;
    FIELDS_DERIVED(PanelPopupCurationInfo, UIPopupPanel, btnExit, scriptBtn, objNew, gaugeAddLevel, objUpgradable,
                   labelAmount, scriptAnimal, objRootLureUpgrade, scriptUpgrades, scriptBow, objRootBowUpgrade,
                   scriptBowUpgrade)

    static void Show(uint8_t slot);  // does nothing if the card is already bought

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { Out(); }

private:
    void SetData(const CCardCurationProductInfo& card);
    void OnClickBuy(ECostType type, int cost);
    bool isStillOffered() const;

    CCardCurationProductInfo m_shown;
};

}  // namespace archery
