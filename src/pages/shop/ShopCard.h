#pragma once

// Shows a card of the day, on its tile in the shop and in its popup: the bow or animal, and how many of its cards the
// player has.

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UISprite.h"
#include "net/game/ShopInfos.h"
#include "pages/cards/UpgradeStep.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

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

// What a card's tile and its popup have in common: the card, and the progress to its next level after buying it.
struct CurationCard {
    Ref<UIBaseAnimalInfo> animal;
    Ref<UIBaseBowInfo> bow;
    Ref<UIProgressBar> gained;
    Ref<SceneObject> isNew;

    // False for a card that the design tables do not know.
    bool Show(const CCardCurationProductInfo& card) const;
};

}  // namespace archery
