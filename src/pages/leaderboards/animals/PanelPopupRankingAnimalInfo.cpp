/*
 * Shows all hunters of one animal and lets a tap on a row open the details of that hunt. The
 * static opener stores the animal's ID, from which search() builds the same request wherever the
 * page sends it, asks whether it is loading or reads its results. Refresh() runs after new ranking
 * data and after a change of texts, and fills the rows, which add a bow and two buttons to the
 * common player row.
 */
#include "pages/leaderboards/animals/PanelPopupRankingAnimalInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/leaderboards/animals/KillPopups.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotAnimalRankPlayerInfo);
REGISTER_COMPONENT(PanelPopupRankingAnimalInfo);

using namespace GameObjectUtility;

void UISlotAnimalRankPlayerInfo::SetRankPlayerInfo(const CRankingRecordInfo& info) {
    UISlotRankPlayerInfo::SetRankPlayerInfo(info);
    const auto bow = info.BowDetailInfo;
    const CRefBow* row = bow ? DataManager::Instance().GetBowRef(bow->BowID) : nullptr;
    // The bow's button is visible only if the record has a bow that is also in the tables.
    SafeSetActive(m_btnBow, row != nullptr);
    // The empty handler makes a tap on the score do nothing, so a handler set for an earlier
    // record can't open that player's hunt.
    if (!row) return SafeSetClickEvent(m_btnPoint, [] {});
    m_bow.Show(m_texBow, row->IconID, ResourceManager::GetBowIcon);
    SafeSetClickEvent(m_btnBow, [bow] { PanelPopupRankingAnimalKillInfo::SetAnimalKillInfo(*bow); });
    // The handler copies what it needs, since info is only a reference. Without details of the
    // animal, the tap does nothing.
    SafeSetClickEvent(m_btnPoint, [bow, animal = info.AnimalDetailInfo, score = info.Score] {
        if (animal) PanelPopupRankingAnimalKillSrcoreInfo::SetAnimalInfo(*animal, bow->BowID, score);
    });
}

void PanelPopupRankingAnimalInfo::PlayPopupRankingAnimalInfo(int32_t animalID) {
    auto* page = PrefabManager::panel<PanelPopupRankingAnimalInfo>();
    if (!page || !DataManager::Instance().GetAnimalRef(animalID)) return;
    // Set before Open(), because OnIn already builds its search from it.
    page->m_AnimalID = animalID;
    page->Open();
}

void PanelPopupRankingAnimalInfo::OnIn(bool) {
    RankingManager& rankings = *RankingManager::Instance();
    // The listener is added before the request is sent, so that even an immediate answer reaches
    // it.
    rankings.RefreshRankInfo.add(whileOpen(), [this](ERankingType type) {
        if (type == ERankingType::Animal || type == ERankingType::None) Refresh();
    });
    rankings.SendSearchRankingInfo(search());
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { Refresh(); });
}

void PanelPopupRankingAnimalInfo::Refresh() {
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(m_AnimalID);
    if (!animal) return;
    m_icon.Show(m_texAnimal, animal->IconID, ResourceManager::GetAnimalIcon);
    SafeText(m_labelAnimalName, LocalizeUtility::Localize(animal->Name));

    const RankingManager& rankings = *RankingManager::Instance();
    const bool isLoading = rankings.IsSearching(search());
    SafeSetActive(m_objLoading, isLoading);
    SafeSetActive(m_objUserList, !isLoading);
    const auto* ranking = rankings.GetRankingInfo(search());
    const RankingManager::Records records = ranking ? ranking->RankingRecordInfos : RankingManager::Records{};
    ShowNobody(m_labelNobody, search(), !isLoading && records.empty());
    // The rows are left alone while loading, as their list is hidden. Only the animal's head, the
    // loading sign and the label are up to date by then.
    if (isLoading) return;
    ShowPlayers<UISlotAnimalRankPlayerInfo>({m_wrapPlayer, m_objMy, m_SlotMy}, records,
                                            [](auto& row, const auto& record) { row.SetRankPlayerInfo(record); });
    // If the player has no rank, the list starts at the top.
    const CRankingRecordInfo* own = rankings.GetMyRankingInfo(search());
    // Comes after the rows are filled, so that this start position is the last one set. Without an
    // own record the position isn't touched.
    if (own && own->Rank <= 0 && m_wrapPlayer) m_wrapPlayer->ResetContents(static_cast<int>(records.size()));
}

}  // namespace archery
