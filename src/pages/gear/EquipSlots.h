/*
 * Declares one component for each kind of row. A list hands a row its table entry through
 * UpdateData, which fetches the player's own state by itself, so the caller passes only the entry
 * and, where rows can be chosen, whether this one is. The rows keep no item ID, so a change in the
 * account shows only after UpdateData is called again.
 */
#pragma once

// The rows of the equipment page's lists.

#include "core/MonoBehaviourObject.h"
#include "data/tables/BowTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/WorldTables.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UISprite.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UISlotCountryInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texCountry;
    Ref<UILabel> m_labelCountry;
    // The lock depends on the mastery level of the country, not on a bow being selected or
    // equipped.
    Ref<SceneObject> m_objSelect, m_objLock;
    FIELDS(UISlotCountryInfo, m_texCountry, m_labelCountry, m_objSelect, m_objLock)

    void UpdateData(const CRefCountry& country, bool isSelect);
};

class UISlotBowInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelName, m_labelRarity, m_labelRank, m_labelLevel, m_labelCardAmount;
    Ref<UITexture> m_texItem, m_texBackRarity;
    Ref<UIProgressBar> m_pbLevel;
    // These marks are independent and several can be active together, except that m_objEquipped
    // rules out m_objLock and m_objSelect rules out m_objNew.
    Ref<SceneObject> m_objUpgrade, m_objEquipped, m_objSelect, m_objLock, m_objNew;
    FIELDS(UISlotBowInfo, m_labelName, m_labelRarity, m_labelRank, m_labelLevel, m_labelCardAmount, m_texItem,
           m_texBackRarity, m_pbLevel, m_objUpgrade, m_objEquipped, m_objSelect, m_objLock, m_objNew)

    void UpdateData(const CRefBow& bow, bool isSelect);

private:
    // Puts the bow's icon into m_texItem; the other textures of the row are set directly.
    AssetPicture m_icon;
};

// How well the player handles the bows of a country.
class UISlotBowMastreryInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texCountry;
    Ref<UILabel> m_labelCountryBenefit, m_labelLevel, m_labelExp;
    // Filled with the experience against the span between this level's requirement and the next
    // one's.
    Ref<UIProgressBar> m_pbLevel;
    FIELDS(UISlotBowMastreryInfo, m_texCountry, m_labelCountryBenefit, m_labelLevel, m_labelExp, m_pbLevel)

    void UpdateData(const CRefCountry& country);
};

class UISlotCharacterInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texCharacter, m_texBackRarity;
    Ref<UILabel> m_labelName, m_labelRarity;
    Ref<UISprite> m_sprRarity;
    // m_objLock follows completion alone here, so unlike in a bow's row, being equipped does not
    // hide it.
    Ref<SceneObject> m_objLock, m_objSelect, m_objEquipped, m_objNew;
    FIELDS(UISlotCharacterInfo, m_texCharacter, m_texBackRarity, m_labelName, m_labelRarity, m_sprRarity, m_objLock,
           m_objSelect, m_objEquipped, m_objNew)

    void UpdateData(const CRefCharacter& character, bool isSelect);
};

}  // namespace archery
