#pragma once

// Popups with the details of a player's best hunt of an animal.

#include "net/game/RankingInfos.h"
#include "pages/bows/UIBowDetailInfo.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UIStarPoint.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

// The bow that was used, with its level and rank at that time.
class PanelPopupRankingAnimalKillInfo : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnCancel;
    Ref<UIBowDetailInfo> m_bowDetailInfo;
    FIELDS_DERIVED(PanelPopupRankingAnimalKillInfo, UIPopupPanel, m_btnCancel, m_bowDetailInfo)

    static void SetAnimalKillInfo(const CRankingBowDetailInfo& info);  // does nothing for an unknown bow

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override { OutNow(); }

private:
    CRankingBowDetailInfo m_BowInfo;
};

// The shot and the animal.
class PanelPopupRankingAnimalKillSrcoreInfo : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnCancel;
    Ref<UILabel> m_lableWeight, m_lableDamage, m_labelShotType, m_labelScore, m_labelQuality, m_labelDistance;
    Ref<UIStarPoint> m_spScore, m_spFurQuality;
    Ref<UITexture> m_texWeapon;
    FIELDS_DERIVED(PanelPopupRankingAnimalKillSrcoreInfo, UIPopupPanel, m_btnCancel, m_lableWeight, m_lableDamage,
                   m_labelShotType, m_labelScore, m_labelQuality, m_labelDistance, m_spScore, m_spFurQuality,
                   m_texWeapon)

    static void SetAnimalInfo(const CRankingAnimalDetailInfo& info, int32_t bowID, int32_t score);

    void awake() override;
    void OnBackButton() override { OutNow(); }

private:
    AssetPicture m_icon;
};

}  // namespace archery
