#pragma once

// The cards of the day: a few that the server picks for the player, until it picks others.

#include "net/game/QuestInfos.h"
#include "pages/bows/UIBowUpgradeInfo.h"
#include "pages/cards/UpgradeStep.h"
#include "pages/shop/ShopSections.h"

namespace archery {

// A small card of a bow or an animal, with the cards that the player has.
class UIBaseCardInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> labelName, labelLevel, labelLevelCount;
    Ref<UIProgressBar> GaugeLevel;
    Ref<UILabel> labelClass;
    Ref<UISprite> sprClass;
    FIELDS(UIBaseCardInfo, labelName, labelLevel, labelLevelCount, GaugeLevel, labelClass, sprClass)

protected:
    template <class Row, class Step>
    void showCard(const Row& row, const Step& step, std::string_view rarity);

    AssetPicture m_icon;
};

class UIBaseBowInfo : public UIBaseCardInfo {
public:
    Ref<UITexture> texItem;
    FIELDS_DERIVED(UIBaseBowInfo, UIBaseCardInfo, texItem)

    void SetBowInfo(const CRefBow& bow, const BowStep& step);
};

class UIBaseAnimalInfo : public UIBaseCardInfo {
public:
    Ref<UITexture> texAnimal;
    FIELDS_DERIVED(UIBaseAnimalInfo, UIBaseCardInfo, texAnimal)

    void SetAnimalInfo(const CRefAnimal& animal, const LureStep& step);
};

// What both a card's tile and its page show: the card, and how far its purchase leads.
struct CurationCard {
    Ref<UIBaseAnimalInfo> animal;
    Ref<UIBaseBowInfo> bow;
    Ref<UIProgressBar> gained;
    Ref<SceneObject> isNew;

    // False for a card that the design tables do not know.
    bool Show(const CCardCurationProductInfo& card) const;
};

class UIObjectShopCardItem : public MonoBehaviourObject {
public:
    Ref<SceneObject> objRootNone;  // it was bought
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
    Ref<UIBowUpgradeInfo> scriptBowUpgrade;  // what the first bow among them can do
    FIELDS(UIObjectSection_Card, scriptCardItems, labelBowName, scriptBowUpgrade)

    bool Activate(const ShopChunks& chunks) override;
    void ShowTime() override;

private:
    void showBow();
    void ResetCuration();

    DateTime m_nextRequest;
    TimeSpan m_patience;  // grows as long as the server has no new cards
};

}  // namespace archery
