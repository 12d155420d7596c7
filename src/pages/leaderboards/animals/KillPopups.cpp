/*
 * Opens two popups about a hunt, one for the bow and one for the shot, each through a static
 * function that looks up the panel and the table row and gives up if either is missing. The bow
 * popup only stores its record before it opens and does the rest in OnIn, because it also puts the
 * bow in the lobby, which OnOut must undo. The shot popup has no such state, so its labels are
 * filled before it opens.
 */
#include "pages/leaderboards/animals/KillPopups.h"

#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupRankingAnimalKillInfo);
REGISTER_COMPONENT(PanelPopupRankingAnimalKillSrcoreInfo);

using namespace GameObjectUtility;

// --- the bow ---

void PanelPopupRankingAnimalKillInfo::SetAnimalKillInfo(const CRankingBowDetailInfo& info) {
    auto* panel = PrefabManager::panel<PanelPopupRankingAnimalKillInfo>();
    if (!panel || !DataManager::Instance().GetBowRef(info.BowID)) return;
    // Stored before the popup opens, because OnIn reads the bow's ID, level and rank from here.
    panel->m_BowInfo = info;
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupRankingAnimalKillInfo::awake() {
    SafeSetClickEvent(m_btnCancel, [this] { OutNow(); });
}

void PanelPopupRankingAnimalKillInfo::OnIn(bool) {
    LobbyManager& lobby = *LobbyManager::Instance();
    // OnOut resets this same state, so both must name EquipItem.
    lobby.SetGameState(CommonDefine::GameStateTypes::EquipItem, false);
    lobby.SetVisibleBow(true);
    lobby.CreateLobbyBow(m_BowInfo.BowID);
    const CRefBow* bow = DataManager::Instance().GetBowRef(m_BowInfo.BowID);
    if (bow && m_bowDetailInfo) m_bowDetailInfo->SetDetailBowInfo(*bow, m_BowInfo.BowLevel, m_BowInfo.BowRank);
}

// Undoes OnIn in reverse: the bow goes first, then the game state.
void PanelPopupRankingAnimalKillInfo::OnOut() {
    LobbyManager::Instance()->ClearBow();
    LobbyManager::Instance()->ResetGameState(CommonDefine::GameStateTypes::EquipItem);
}

// --- the hunt ---

void PanelPopupRankingAnimalKillSrcoreInfo::SetAnimalInfo(const CRankingAnimalDetailInfo& info, int32_t bowID,
                                                          int32_t score) {
    auto* panel = PrefabManager::panel<PanelPopupRankingAnimalKillSrcoreInfo>();
    const DataManager& data = DataManager::Instance();
    const CRefAnimal* animal = data.GetAnimalRef(info.AnimalID);
    // Both pointers are tested before the first label is written, so an unknown animal leaves the
    // panel untouched and closed.
    if (!panel || !animal) return;
    SafeText(panel->m_lableWeight, UIUtility::GetWeight(static_cast<float>(info.Weight), true));
    SafeText(panel->m_lableDamage, UIUtility::GetNumberChange(info.KilledDamage));
    SafeText(panel->m_labelShotType, LocalizeUtility::Localize(std::string(enumName(info.KilledShotType))));
    SafeText(panel->m_labelScore, UIUtility::GetNumberChange(score));
    SafeText(panel->m_labelQuality, std::string(CommonDefine::GetFurRankString(info.FurRank)));
    SafeText(panel->m_labelDistance,
             UIUtility::GetNumberChange(info.Distance, "0.##") + LocalizeUtility::Localize("AnimalBookMeter"));
    // The stars for the score depend on the animal's rating group, so equal scores can give
    // different stars for two animals. The fur's stars depend on its rank alone.
    if (panel->m_spScore)
        panel->m_spScore->SetActiveStarts(data.GetScroeStarCount(animal->ScoreStarRatingGroupID, score));
    if (panel->m_spFurQuality) panel->m_spFurQuality->SetActiveStarts(CommonDefine::GetFurRankStarCount(info.FurRank));
    // The bow is optional here: if the ID has no table row, only the picture is skipped and the
    // popup still opens.
    if (const CRefBow* bow = data.GetBowRef(bowID))
        panel->m_icon.Show(panel->m_texWeapon, bow->IconID, ResourceManager::GetBowIcon);
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupRankingAnimalKillSrcoreInfo::awake() {
    SafeSetClickEvent(m_btnCancel, [this] { OutNow(); });
}

}  // namespace archery
