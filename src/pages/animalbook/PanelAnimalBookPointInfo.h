/*
 * Declares a panel that is refilled through SetAnimalDetailPoint, which passes a lure with a
 * record to showRecord and otherwise calls showNothing. Besides its UI parts, the panel keeps only
 * the weapon's picture and whether a record is missing, not the lure itself, so it must be filled
 * again when the lure changes.
 */
#pragma once

// The player's best hunt of an animal. Any tap closes its tooltips.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "player/account/AnimalLureEquipment.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UIStarPoint.h"

namespace archery {

class PanelAnimalBookPointInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelBestPoint;
    Ref<UIStarPoint> m_spBestPoint;
    Ref<UITexture> m_texWeapon;
    Ref<UILabel> m_labelShotType, m_labelDistance, m_lableDamage, m_lableWeight;
    Ref<UIStarPoint> m_spFurQuality;
    Ref<UILabel> m_labelQuality;
    Ref<SceneObject> m_btnPointInfo, m_tipPointInfo;
    Ref<UILabel> m_labelWeaponName;
    Ref<SceneObject> m_btnWeaponInfo, m_tipWeapon;
    FIELDS(PanelAnimalBookPointInfo, m_labelBestPoint, m_spBestPoint, m_texWeapon, m_labelShotType, m_labelDistance,
           m_lableDamage, m_lableWeight, m_spFurQuality, m_labelQuality, m_btnPointInfo, m_tipPointInfo,
           m_labelWeaponName, m_btnWeaponInfo, m_tipWeapon)

    void SetAnimalDetailPoint(const AnimalLureEquipment* lure);  // null or never hunted: no record

    void awake() override;
    void onEnable() override;
    void onDisable() override;

private:
    void HideTooltip();
    void showRecord(const AnimalLureEquipment& lure);
    void showNothing();

    AssetPicture m_weaponIcon;
    // Starts as true, so the weapon's tooltip cannot open before the first record is shown.
    bool m_isNoInfo = true;
};

}  // namespace archery
