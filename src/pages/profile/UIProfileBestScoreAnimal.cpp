/*
 * Shows the lure with the player's best score: its animal on the lobby's stand, and its points,
 * stars, name and rarity in the labels. SetUIData() takes all of this from AccountManager and
 * creates the animal itself, but does not remove it; PanelPopupProfile clears the stand before and
 * after.
 */
#include "pages/profile/UIProfileBestScoreAnimal.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/animals/AnimalManager.h"
#include "player/account/AccountManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIProfileBestScoreAnimal);

using namespace GameObjectUtility;

void UIProfileBestScoreAnimal::awake() {
    SafeSetDragEvent(&object(), [](Vec2 movement) { AnimalManager::Instance()->DragAnimal(movement); });
}

void UIProfileBestScoreAnimal::SetUIData() {
    const auto lure = AccountManager::Instance().GetAnimalBestScore();
    // Sets both states, so a later call can show the part again once there is a score.
    SetActive(lure != nullptr);
    if (!lure) return;
    AnimalManager::Instance()->CreateLobbyAnimal(lure->RefData, LobbyAnimalType::Profile, false);
    SafeText(m_labelPoint, UIUtility::GetNumberChange(lure->BestScore()));
    // Without table data there is no star rating group to look up, so no stars are lit.
    if (m_Point)
        m_Point->SetActiveStarts(lure->RefData ? DataManager::Instance().GetScroeStarCount(
                                                     lure->RefData->ScoreStarRatingGroupID, lure->BestScore())
                                               : 0);
    SafeText(m_labelName, LocalizeUtility::Localize(lure->AnimalName()));
    CommonDefine::SetAnimalRarity(m_labelRarity.get(), lure->Rarity(), true);
}

}  // namespace archery
