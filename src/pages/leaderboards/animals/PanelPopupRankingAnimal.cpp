/*
 * Runs a page with two main tabs, the best hunter of each animal in a stage and the duel ranking,
 * which has a global and a local tab of its own. Taps on stages and tabs end in Show(), which
 * keeps the current search in m_search, sends it and redraws. When RankingManager reports new
 * data, Refresh() reads the results for m_search again, so the page holds no copy of them. OnIn
 * resets the choices before it selects the first tab.
 */
#include "pages/leaderboards/animals/PanelPopupRankingAnimal.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/leaderboards/animals/PanelPopupRankingAnimalInfo.h"
#include "ui/lists/RowFiller.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotRankingAnimal);
REGISTER_COMPONENT(PanelPopupRankingAnimal);

using namespace GameObjectUtility;

void UISlotRankingAnimal::UpdateData(const CAnimalTopRankerInfo& info) {
    // The rank is always 1, since the record is the animal's top hunter. Trophy and reward are
    // left out and keep their defaults.
    if (m_PlayerInfo) m_PlayerInfo->SetRankInfo({info.PID, info.RankingProfileInfo, 1, info.Score});
    SafeText(m_labelRank, "1");
    CommonDefine::SetPlayerRankColor(m_sprRankBg.get(), 1);
    // The ID is copied into the handler, because info is only a reference and the tap comes later.
    SafeSetClickEvent(m_btnRanking,
                      [id = info.AnimalID] { PanelPopupRankingAnimalInfo::PlayPopupRankingAnimalInfo(id); });
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(info.AnimalID);
    if (!animal) return;
    m_icon.Show(m_texAnimal, animal->IconID, ResourceManager::GetAnimalIcon);
    SafeText(m_lableAnimalName, LocalizeUtility::Localize(animal->Name));
}

// --- opening and closing ---

void PanelPopupRankingAnimal::PlayPopupRankingAnimal() {
    if (auto* page = PrefabManager::panel<PanelPopupRankingAnimal>()) page->Open();
}

void PanelPopupRankingAnimal::awake() {
    // The callbacks give the list its stage by index, tell whether a row is the selected one, and
    // handle a tap.
    FillRows<UISlotStageInfo, CRefStage>(
        m_wrapStage, [](int index) { return DataManager::Instance().GetStageRefIndex(index); },
        [this](const CRefStage& row) { return row.StageID == m_SelectStage; },
        [this](const CRefStage& row) {
            // Must change before the list is refreshed, since the selection test compares each row
            // with it.
            m_SelectStage = row.StageID;
            m_wrapStage->UpdateItemForRefresh();
            Show({.Type = ERankingType::Animal, .StageID = m_SelectStage});
        });
    if (m_ToggleController)
        m_ToggleController->SetCallback([this](const UIObjectToggle* tab) {
            // The tab's index is cast to the enum, so the tabs must be numbered as it is: 0 for
            // animals, 1 for duels.
            if (static_cast<RankingAnimalTypes>(tab->ToggleIndex()) == RankingAnimalTypes::Animal)
                return Show({.Type = ERankingType::Animal, .StageID = m_SelectStage});
            // Coming back to the duels restores the global or local tab chosen last, and the
            // search for it is started directly below.
            if (m_DuelToggleController) m_DuelToggleController->ResetToggle(static_cast<int>(m_DuelState), false);
            ShowDuelTab(m_DuelState);
        });
    if (m_DuelToggleController)
        m_DuelToggleController->SetCallback(
            [this](const UIObjectToggle* tab) { ShowDuelTab(static_cast<DuelState>(tab->ToggleIndex())); });
}

void PanelPopupRankingAnimal::OnIn(bool) {
    const DataManager& data = DataManager::Instance();
    m_SelectStage = AccountManager::Instance().CurrStageID();
    // Finds the list position of the player's current stage: if it is the third row, index ends at
    // 2. The null test stops the loop at the end of the table when the stage isn't there.
    int index = 0;
    while (data.GetStageRefIndex(index) && data.GetStageRefIndex(index)->StageID != m_SelectStage) ++index;
    if (m_wrapStage) m_wrapStage->ResetContents(CommonDefine::MaxStageCount, index);
    // Clearing the last search keeps Show() from taking the first search of this visit for one
    // already shown. It must happen before the tab is reset.
    m_search = {};
    m_DuelState = DuelState::Global;
    if (m_ToggleController) m_ToggleController->ResetToggle(0, true);
    // ERankingType::None refreshes the page whatever it shows. Only the type is compared, so an
    // answer for another stage also redraws, which still reads the results of m_search.
    RankingManager::Instance()->RefreshRankInfo.add(whileOpen(), [this](ERankingType type) {
        if (type == m_search.Type || type == ERankingType::None) Refresh();
    });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] {
        if (m_wrapStage) m_wrapStage->UpdateItemForRefresh();
        Refresh();
    });
}

// --- the lists ---

void PanelPopupRankingAnimal::ShowDuelTab(DuelState state) {
    m_DuelState = state;
    Show({.Type = ERankingType::Duel, .IsLocal = state == DuelState::Local});
}

void PanelPopupRankingAnimal::Show(const RankingSearch& search) {
    // A tap on the stage or tab already shown sends no second request.
    if (search == m_search) return;
    // Set before the request and the redraw, because Refresh() and the listener both work from
    // m_search.
    m_search = search;
    RankingManager::Instance()->SendSearchRankingInfo(search);
    Refresh();
}

void PanelPopupRankingAnimal::Refresh() {
    const bool isLoading = RankingManager::Instance()->IsSearching(m_search);
    SafeSetActive(m_objLoading, isLoading);
    SafeSetActive(m_objListObject, !isLoading);
    // While loading, the && skips filling the lists and hasPlayers is false. The label for an
    // empty list therefore tests isLoading again, or it would appear during each load.
    const bool hasPlayers = !isLoading && (m_search.Type == ERankingType::Animal ? ShowAnimals() : ShowDuel());
    ShowNobody(m_labelNobody, m_search, !isLoading && !hasPlayers);
}

bool PanelPopupRankingAnimal::ShowAnimals() {
    const auto& rankers = RankingManager::Instance()->GetAnimalTopRankInfos(m_search.StageID);
    // This list has no row for the player's own place, hence the two null pointers.
    ShowPlayers<UISlotRankingAnimal>(
        {m_wrapAnimal, nullptr, nullptr}, rankers, [](auto& cell, const auto& info) { cell.UpdateData(info); },
        WrapContentMoveTypes::LeftorTop);
    return !rankers.empty();
}

bool PanelPopupRankingAnimal::ShowDuel() {
    const auto* ranking = RankingManager::Instance()->GetRankingInfo(m_search);
    // A ranking that hasn't been received counts as an empty list.
    const RankingManager::Records records = ranking ? ranking->RankingRecordInfos : RankingManager::Records{};
    ShowPlayers<UISlotRankPlayerInfo>(
        {m_wrapDuelPlayer, m_objMy, m_SlotMy}, records, [](auto& row, const auto& record) {
            // Duels are counted in trophies: a record with rank 3 and score 1200 becomes Rank 3,
            // Score 0, Trophy 1200.
            row.SetRankInfo({record.PID, record.RankingProfileInfo, record.Rank, 0, record.Score});
        });
    return !records.empty();
}

}  // namespace archery
