#pragma once

// The ranking of all hunters of one animal.

#include "pages/frame/SubPage.h"
#include "pages/leaderboards/PlayerList.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"

namespace archery {

// A player's best hunt of the animal. A tap on the bow or on the score opens the details.
class UISlotAnimalRankPlayerInfo : public UISlotRankPlayerInfo {
public:
    Ref<UITexture> m_texBow;
    Ref<SceneObject> m_btnBow, m_btnPoint;
    FIELDS_DERIVED(UISlotAnimalRankPlayerInfo, UISlotRankPlayerInfo, m_texBow, m_btnBow, m_btnPoint)

    void SetRankPlayerInfo(const CRankingRecordInfo& info) override;

private:
    AssetPicture m_bow;
};

class PanelPopupRankingAnimalInfo : public SubPage {
public:
    Ref<SceneObject> m_objLoading, m_objUserList;
    Ref<UITexture> m_texAnimal;
    Ref<UILabel> m_labelAnimalName, m_labelNobody;
    Ref<CustomUIWrapContent> m_wrapPlayer;
    Ref<FixedScrollObject> m_objMy;
    Ref<UISlotAnimalRankPlayerInfo> m_SlotMy;
    FIELDS_DERIVED(PanelPopupRankingAnimalInfo, SubPage, m_objLoading, m_objUserList, m_texAnimal, m_labelAnimalName,
                   m_labelNobody, m_wrapPlayer, m_objMy, m_SlotMy)

    static void PlayPopupRankingAnimalInfo(int32_t animalID);  // does nothing for an unknown animal

    PopupTopInfoState State() const override { return PopupTopInfoState::RankingAnimalInfo; }
    void OnIn(bool isFirstCall) override;

private:
    RankingSearch search() const { return {ERankingType::Animal, m_AnimalID}; }
    void Refresh();

    int32_t m_AnimalID = 0;
    AssetPicture m_icon;
};

}  // namespace archery
