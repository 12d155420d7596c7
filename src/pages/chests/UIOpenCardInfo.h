#pragma once

// Shows any item as a card. The card of a bow or an animal also shows the player's progress towards its next level, and
// may open the page for the upgrade.

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UISprite.h"
#include "net/game/ProtocolEnums.h"
#include "pages/cards/UpgradeStep.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UIOpenCardInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelRarity;
    Ref<UISprite> m_sprRarity;
    Ref<UITexture> m_texCountry;
    Ref<UILabel> m_labelItemName, m_labelItemAmount;
    Ref<UITexture> m_texAnimal, m_texBow, m_texItem, m_texAnimalBowBg;
    Ref<SceneObject> m_objLevel;
    Ref<UILabel> m_labelLevel;
    Ref<UIProgressBar> m_pbLevelGauge;
    Ref<SceneObject> m_objLevelUp;
    Ref<UILabel> m_labelLevelCount;
    Ref<SceneObject> m_objNew, m_btnLevelUp;
    FIELDS(UIOpenCardInfo, m_labelRarity, m_sprRarity, m_texCountry, m_labelItemName, m_labelItemAmount, m_texAnimal,
           m_texBow, m_texItem, m_texAnimalBowBg, m_objLevel, m_labelLevel, m_pbLevelGauge, m_objLevelUp,
           m_labelLevelCount, m_objNew, m_btnLevelUp)

    struct Look {
        float GrowsAfter = -1;         // seconds until the bar grows by these cards; below 0 it does not
        bool HidesCardAmount = false;  // of bows and animals
        bool OpensLevelUp = false;     // a tap on the card opens its upgrade
        std::function<void()> OnTap;   // called by a tap on the card
    };
    void SetOpenCardInfo(EItemType itemType, int32_t itemID, int32_t amount, const Look& look);
    void RefreshItem();  // after the item's level has changed

    EItemType ItemType() const { return m_ItemType; }
    int32_t ItemID() const { return m_ItemID; }

    void awake() override;

private:
    void showBow();
    void showAnimal();
    void showFlag(int32_t countryID);
    template <class Row>
    void showStep(const UpgradeStep<Row>& step, bool isOwned);
    void openLevelUp() const;
    const Ref<UITexture>& picture() const;

    EItemType m_ItemType = EItemType::None;
    int32_t m_ItemID = 0, m_Amount = 0;
    Look m_look;
    AssetPicture m_icon;
    RoutineSlot m_AmountDirectionCoroutine;
};

}  // namespace archery
