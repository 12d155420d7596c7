/*
 * Fills the popup from the account's highest unlocked stage: its name, picture and country flag,
 * then one slot for each of its default animals that the player has a lure for. Closing it calls
 * RefreshUnlockStage() on the account.
 */
#include "pages/levelup/PanelPopupStageUnlock.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"
#include "ui/controls/Motion.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupStageUnlock);

using namespace GameObjectUtility;

void PanelPopupStageUnlock::awake() {
    // The slot is only a template for the list, so it must not show itself.
    SafeSetActive(m_baseSlot, false);
    SafeSetClickEvent(m_btnClaim, [this] { OnBackButton(); });
}

void PanelPopupStageUnlock::OnIn(bool) {
    // Slots from an earlier opening are hidden first, as the new stage may need fewer.
    m_slots.HideAll();
    const AccountManager& account = AccountManager::Instance();
    const DataManager& data = DataManager::Instance();
    if (const CRefStage* stage = data.GetStageRef(account.MaxUnlockStageID())) {
        SafeText(m_labelStageName, LocalizeUtility::Localize(stage->StageName));
        m_stageIcon.Show(m_texStage, stage->StageIconID, ResourceManager::GetStageIcon);
        const CRefCountry* country = data.GetCountryRef(stage->CountryID);
        if (country && m_texCountry) m_texCountry->mainTexture = ResourceManager::GetFlag(country->CountryAssetID);
        const auto* animals = CReferenceManager::Instance().FindRefDefaultAnimalGroup(stage->DefaultAnimalGroupID);
        // With three animals and lures for two of them, two slots are filled; the third takes no
        // slot, so the grid has no gap.
        if (animals)
            for (const auto* animal : *animals)
                if (const auto lure = account.GetAnimalLureEquipItem(animal->AnimalID))
                    if (auto* slot = m_slots.Next(m_baseSlot, m_Grid)) slot->SetAnimalInfo(lure);
    }
    startRoutine(UIUtility::ScrollViewWaitAnchorResetPositon(m_ScrollView, m_Grid, nullptr));
}

void PanelPopupStageUnlock::OnOut() {
    AccountManager::Instance().RefreshUnlockStage();
}

}  // namespace archery
