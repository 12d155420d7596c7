#pragma once

// Rankings without seasons: the best hunter of each animal, stage by stage, and all players by their duel trophies.

#include "pages/animalbook/UISlotStageInfo.h"
#include "pages/frame/SubPage.h"
#include "pages/leaderboards/PlayerList.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"
#include "ui/controls/UIObjectToggle.h"

namespace archery {

// A row: an animal and its best hunter. Its button opens the ranking of all hunters of this animal.
class UISlotRankingAnimal : public MonoBehaviourObject {
public:
    Ref<UISlotRankPlayerInfo> m_PlayerInfo;
    Ref<UILabel> m_labelRank;
    Ref<UISprite> m_sprRankBg;
    Ref<UITexture> m_texAnimal;
    Ref<UILabel> m_lableAnimalName;
    Ref<SceneObject> m_btnRanking;
    FIELDS(UISlotRankingAnimal, m_PlayerInfo, m_labelRank, m_sprRankBg, m_texAnimal, m_lableAnimalName, m_btnRanking)

    void UpdateData(const CAnimalTopRankerInfo& info);

private:
    AssetPicture m_icon;
};

class PanelPopupRankingAnimal : public SubPage {
public:
    NESTED_ENUM(RankingAnimalTypes, int32_t, Animal = 0, Duel)
    NESTED_ENUM(DuelState, int32_t, Global = 0, Local)

    Ref<UIObjectToggleController> m_ToggleController;
    Ref<SceneObject> m_objLoading, m_objListObject;
    Ref<UILabel> m_labelNobody;
    Ref<CustomUIWrapContent> m_wrapStage, m_wrapAnimal;
    Ref<UIObjectToggleController> m_DuelToggleController;
    Ref<FixedScrollObject> m_objMy;
    Ref<UISlotRankPlayerInfo> m_SlotMy;
    Ref<CustomUIWrapContent> m_wrapDuelPlayer;
    FIELDS_DERIVED(PanelPopupRankingAnimal, SubPage, m_ToggleController, m_objLoading, m_objListObject, m_labelNobody,
                   m_wrapStage, m_wrapAnimal, m_DuelToggleController, m_objMy, m_SlotMy, m_wrapDuelPlayer)

    static void PlayPopupRankingAnimal();

    PopupTopInfoState State() const override { return PopupTopInfoState::RankingAnimal; }
    Back OnBack(bool) override { return Back::Home; }
    void awake() override;
    void OnIn(bool isFirstCall) override;

private:
    void Show(const RankingSearch& search);
    void Refresh();
    // False when there is nobody to show.
    bool ShowAnimals();
    bool ShowDuel();

    void ShowDuelTab(DuelState state);

    int32_t m_SelectStage = 0;
    DuelState m_DuelState = DuelState::Global;  // the tab last selected for duels
    RankingSearch m_search;                     // what the page shows
};

}  // namespace archery
