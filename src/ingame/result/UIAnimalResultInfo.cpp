/*
 * Fills in the animal's details once and then runs two independent counts, one for the score and
 * one for the fur. Each can run to its end or be cut short, and both ways go through the same End
 * function, so the final values are the same.
 */
#include "ingame/result/UIAnimalResultInfo.h"

#include "core/AudioManager.h"
#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/animals/AnimalManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalResultInfo);

using GameObjectUtility::SafeText;
using UISoundType = CommonDefine::UISoundType;

void UIAnimalResultInfo::SetResultInfo(int16_t spawnID, int32_t score) {
    const Animal* animal = AnimalManager::Instance()->GetAnimalSpawn(spawnID);
    if (!animal) return;
    SafeText(m_labelAnimalName, LocalizeUtility::Localize(animal->AnimalName()));
    CommonDefine::SetAnimalRarity(m_labelRarity.get(), animal->AnimalRarity(), false);
    SafeText(m_labelWeight, UIUtility::GetWeight(animal->Weight(), false));
    m_Score = score;
    SafeText(m_labelPoint, "0");
    // Score and fur are copied into members, so the counts started later do not need the spawned
    // animal any more.
    m_Fur = CommonDefine::GetFurRankStarCount(animal->FurRank());
    if (m_spFur) m_spFur->SetActiveStarts(0.0f);

    const CRefAnimal* row = animal->RefAnimal();
    if (m_spPoint)
        m_spPoint->SetActiveStarts(row ? DataManager::Instance().GetScroeStarCount(row->ScoreStarRatingGroupID, score)
                                       : 0);
    AnimalManager::Instance()->CreateLobbyAnimal(row, LobbyAnimalType::InGameResult, false);
}

// --- score ---

void UIAnimalResultInfo::PlayPointDirect(float endTime) {
    AudioManager::Instance()->PlaySound(UISoundType::ResultCountPoint, true);
    // When the count finishes by itself it calls EndPointDirect, which also stops the sound
    // started above.
    m_pointCount.play(this,
                      UIUtility::LabelAnim(m_labelPoint, 0, endTime, 0, m_Score, true, [this] { EndPointDirect(); }));
}

void UIAnimalResultInfo::EndPointDirect() {
    m_pointCount.clear();
    AudioManager::Instance()->StopPlaySound(UISoundType::ResultCountPoint);
    SafeText(m_labelPoint, UIUtility::GetNumberChange(m_Score));
}

// --- fur ---

void UIAnimalResultInfo::PlayFurDirect(float endTime) {
    m_furCount.play(this, countFur(endTime));
}

Routine UIAnimalResultInfo::countFur(float endTime) {
    // Passes fractions of stars: with 4 stars, t = 0.5 shows 2. Without the star widget the loop
    // is left at once. `endTime` must be above 0, as it is the divisor.
    for (float t = 0; m_spFur && t < 1; t += TimeHelper::CheckDeltaTime() / endTime) {
        m_spFur->SetActiveStarts(t * m_Fur);
        co_await nextFrame();
    }
    EndFurDirect();
}

void UIAnimalResultInfo::EndFurDirect() {
    m_furCount.clear();
    if (m_spFur) m_spFur->SetActiveStarts(m_Fur);
}

// Works even if a count has not begun: a skip during the score sets the fur as well.
void UIAnimalResultInfo::EndDirect() {
    EndPointDirect();
    EndFurDirect();
}

}  // namespace archery
