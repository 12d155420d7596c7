/*
 * Shows the player's best hunt of an animal, or dashes and empty stars when there is none.
 * SetAnimalDetailPoint chooses between the two and keeps the choice in m_isNoInfo, which the click
 * on the weapon reads later. The two tooltips open from their buttons and close on a tap, which is
 * listened to between onEnable and onDisable.
 */
#include "pages/animalbook/PanelAnimalBookPointInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEvents.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelAnimalBookPointInfo);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

void PanelAnimalBookPointInfo::awake() {
    SafeSetClickEvent(m_btnPointInfo, [this] { SafeSetActive(m_tipPointInfo, true); });
    // Reads m_isNoInfo at the time of the click, so one handler serves whichever animal is shown;
    // without a record the tooltip stays hidden.
    SafeSetClickEvent(m_btnWeaponInfo, [this] { SafeSetActive(m_tipWeapon, !m_isNoInfo); });
}

// onTap comes before the click of the tapped button, so a tap that opens a tooltip does not close it again.
void PanelAnimalBookPointInfo::onEnable() {
    UIEvents::Instance().onTap.add(this, [this](SceneObject*) { HideTooltip(); });
}

void PanelAnimalBookPointInfo::onDisable() {
    // The listener captures this. If it stayed, the next onEnable would add it a second time.
    UIEvents::Instance().onTap.removeAll(this);
}

void PanelAnimalBookPointInfo::HideTooltip() {
    SafeSetActive(m_tipPointInfo, false);
    SafeSetActive(m_tipWeapon, false);
}

void PanelAnimalBookPointInfo::SetAnimalDetailPoint(const AnimalLureEquipment* lure) {
    // A tooltip left open would still belong to the animal shown before.
    HideTooltip();
    // A lure with a kill damage of 0 or less counts as no hunt. RefData is tested here because
    // showRecord reads the star rating group through it.
    m_isNoInfo = !lure || !lure->RefData || lure->KillDamage() <= 0;
    if (m_isNoInfo)
        showNothing();
    else
        showRecord(*lure);
}

void PanelAnimalBookPointInfo::showRecord(const AnimalLureEquipment& lure) {
    const DataManager& data = DataManager::Instance();
    SafeText(m_labelBestPoint, UIUtility::GetNumberChange(lure.BestScore()));
    if (m_spBestPoint)
        m_spBestPoint->SetActiveStarts(data.GetScroeStarCount(lure.RefData->ScoreStarRatingGroupID, lure.BestScore()));
    SafeText(m_lableWeight, UIUtility::GetWeight(lure.Weight(), true));
    SafeText(m_lableDamage, UIUtility::GetNumberChange(lure.KillDamage()));
    SafeText(m_labelShotType, Localize(std::string(enumName(lure.HitShotType()))));
    SafeText(m_labelDistance, UIUtility::GetNumberChange(lure.Distance(), "0.##") + Localize("AnimalBookMeter"));
    SafeText(m_labelQuality, std::string(CommonDefine::GetFurRankString(lure.FurRank())));
    if (m_spFurQuality) m_spFurQuality->SetActiveStarts(CommonDefine::GetFurRankStarCount(lure.FurRank()));
    const CRefBow* bow = data.GetBowRef(lure.BowID());
    // A bow that is not in the tables costs only the picture and the name, which becomes a dash;
    // the rest of the record is still shown.
    SafeSetActive(m_texWeapon, bow != nullptr);
    SafeText(m_labelWeaponName, bow ? Localize(bow->Name) : "-");
    if (bow) m_weaponIcon.Show(m_texWeapon, bow->IconID, ResourceManager::GetBowIcon);
}

void PanelAnimalBookPointInfo::showNothing() {
    for (const auto& label :
         {m_labelWeaponName, m_lableWeight, m_lableDamage, m_labelShotType, m_labelDistance, m_labelQuality})
        SafeText(label, "-");
    SafeText(m_labelBestPoint, "0");
    for (const auto& stars : {m_spBestPoint, m_spFurQuality})
        if (stars) stars->SetActiveStarts(0.0f);
    SafeSetActive(m_texWeapon, false);
    m_weaponIcon.Forget();
}

}  // namespace archery
