/*
 * Shows the animal with the player's best score, as a live picture from the lobby with labels and
 * stars around it. SetUIData creates the animal and connects the picture, drags turn it while the
 * press lasts, and Clear lets go of the picture until the next SetUIData.
 */
#include "profile/UIProfileBestScoreAnimal.h"

#include "core/GameObjectUtility.h"
#include "data/account/AccountManager.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/AnimalManager.h"
#include "lobby/LobbyManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIProfileBestScoreAnimal);

using namespace GameObjectUtility;

void UIProfileBestScoreAnimal::awake() {
    SafeSetPressEvent(&object(), [this](bool isPressed) { m_isPressAnimal = isPressed; });
    SafeSetDragEvent(&object(), [this](Vec2 movement) {
        constexpr float DegreesADrag = -2;
        // Only the direction counts, not the length: a movement of (3, 4) has a normalized x of
        // 0.6 and turns by -1.2, a purely vertical one by 0. Zero is excluded because it cannot be
        // normalized.
        if (m_isPressAnimal && movement != Vec2(0))
            AnimalManager::Instance()->RotationAnimal(DegreesADrag * glm::normalize(movement).x);
    });
}

void UIProfileBestScoreAnimal::SetUIData() {
    // A press left from an earlier display must not turn the new animal.
    m_isPressAnimal = false;
    const auto lure = AccountManager::Instance().GetAnimalBestScore();
    SetActive(lure != nullptr);
    if (!lure) return;
    if (m_RenderTexture) {
        const LobbyManager& lobby = *LobbyManager::Instance();
        m_RenderTexture->mainTexture = lobby.Picture();
        const Vec4 part = lobby.GetRenderTexture(m_RenderTexture->width, m_RenderTexture->height);
        m_RenderTexture->uvRect = {part.x, part.y, part.z, part.w};
    }
    AnimalManager::Instance()->CreateLobbyAnimal(lure->RefData, LobbyAnimalType::Profile, false);
    SafeText(m_labelPoint, UIUtility::GetNumberChange(lure->BestScore()));
    // Without a table row there is no rating group to measure the score against, so the count is
    // 0.
    if (m_Point)
        m_Point->SetActiveStarts(lure->RefData ? DataManager::Instance().GetScroeStarCount(
                                                     lure->RefData->ScoreStarRatingGroupID, lure->BestScore())
                                               : 0);
    SafeText(m_labelName, LocalizeUtility::Localize(lure->AnimalName()));
    CommonDefine::SetAnimalRarity(m_labelRarity.get(), lure->Rarity(), true);
}

// The stand's picture is as large as the screen.
void UIProfileBestScoreAnimal::Clear() {
    // Drops only this widget's reference; the labels and the created animal stay.
    if (m_RenderTexture) m_RenderTexture->mainTexture = nullptr;
}

}  // namespace archery
