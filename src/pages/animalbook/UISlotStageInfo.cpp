/*
 * Fills the slots that show a stage in a list. The animal book's slot runs the common filling
 * first and then adds its count of lures; both use isOpen, so the lock and the count follow the
 * same rule.
 */
#include "pages/animalbook/UISlotStageInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotStageInfo);
REGISTER_COMPONENT(PanelAnimalBookStageSlot);

using namespace GameObjectUtility;

// Relies on stage IDs that rise in the order of unlocking: with a highest unlocked ID of 3, stage
// 3 is open and stage 4 is locked.
static bool isOpen(const CRefStage& stage) {
    return AccountManager::Instance().MaxUnlockStageID() >= stage.StageID;
}

void UISlotStageInfo::UpdateData(const CRefStage& stage, bool isSelect) {
    SafeText(m_labelStageName, LocalizeUtility::Localize(stage.StageName));
    m_icon.Show(m_texStage, stage.StageIconID, ResourceManager::GetStageIcon);
    const CRefCountry* country = DataManager::Instance().GetCountryRef(stage.CountryID);
    if (country && m_texCountry) m_texCountry->mainTexture = ResourceManager::GetFlag(country->CountryAssetID);
    SafeSetActive(m_objLock, !isOpen(stage));
    SafeText(m_labelLock, LocalizeUtility::LocalizeFormat("Stage_RequireLevel", stage.UserLevelToUnlockStage));
    SafeSetActive(m_objSelect, isSelect);
}

// Hides the base method instead of overriding it, as that one is not virtual: a call through a
// UISlotStageInfo pointer would leave out the count.
void PanelAnimalBookStageSlot::UpdateData(const CRefStage& stage, bool isSelect) {
    UISlotStageInfo::UpdateData(stage, isSelect);
    const int count =
        isOpen(stage) ? AccountManager::Instance().GetAnimalLureUpgradeAbleAndNewItemCount(stage.StageID) : 0;
    SafeSetActive(m_objNewMark, count > 0);
    SafeText(m_labelNew, std::to_string(count));
}

}  // namespace archery
