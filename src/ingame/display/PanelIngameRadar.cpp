/*
 * Brings up the controls at the start of a hunt and keeps the radar's card in step with the animal
 * of interest. useBoosters resets the radar, then SetVisibleBooster starts showControls, which
 * enables touches as its last act. From then on a tap or the aim passes an animal to
 * SetFindAnimalInfo, and a tap also starts turnToAnimal. m_CurrFindAnimal ties this together: it
 * is the target of the turn, tells whether the aim has found another animal, and keeps the aim
 * from drifting. Drawing the bow, or another change of step, ends the turn.
 */
#include "ingame/display/PanelIngameRadar.h"

#include <cmath>

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/CReferenceManager.h"
#include "hunt/EventManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using GameObjectUtility::SafeSetActive;
using GameObjectUtility::SafeText;

void PanelIngameRadar::OnAwake() {
    GameObjectUtility::SafeSetClickEvent(m_btnRader, [this] { OnClickRader(); });
}

// --- boosters ---

void PanelIngameRadar::useBoosters(const std::set<EConsumableItemEffectType>& effects) {
    using Effect = EConsumableItemEffectType;
    // Reset before the controls appear, so that no animal of the last hunt is kept as the radar's
    // target.
    m_IndexFindAnimal = 0;
    m_CurrFindAnimal = nullptr;
    SetVisibleBooster(!effects.empty(), effects.contains(Effect::Rader), true);
    PlayerManager::Instance()->SetUseConsumItem(effects.contains(Effect::AnimalSpeedDecrease),
                                                effects.contains(Effect::InfraredRay));
}

// Hides the radar button at first; showControls brings it back in its turn. A hunt without
// boosters passes false, false, true: the strip is hidden, yet the routine runs, because it is
// also what enables touches. With isVisible and isActiveGame both false, everything here is hidden
// and no routine starts.
void PanelIngameRadar::SetVisibleBooster(bool isVisible, bool isRader, bool isActiveGame) {
    SafeSetActive(m_objBooster, isVisible);
    SetVisibleBtnRader(false);
    m_BoosterAppearAniCoroutine.clear();
    if (isVisible) startRoutine(UIUtility::ScrollViewWaitAnchorResetPositon(nullptr, m_gridConsumItem, nullptr));
    if (isVisible || isActiveGame) m_BoosterAppearAniCoroutine.play(this, showControls(isRader));
}

// The order matters: touches come last, so that the bow cannot be drawn while strip or radar are
// still appearing.
Routine PanelIngameRadar::showControls(bool isRader) {
    while (m_aniBooster && m_aniBooster->isPlaying()) co_await nextFrame();
    if (isRader) {
        SetVisibleBtnRader(true);
        // Has to follow the line above, as SetFindAnimalInfo returns early while the button is
        // inactive. The null animal puts the radar into its searching state.
        SetFindAnimalInfo(nullptr, false);
        while (m_RaderAppearAniCoroutine.isRunning()) co_await nextFrame();
    }
    // The bow is not offered before it can be drawn: the server may still have to start the hunt.
    while (UIPopupPanelManager::IsActiveInputDefence()) co_await nextFrame();
    SetActiveInGame(true);
    SetVisibleTrigger(true);
}

// --- radar ---

void PanelIngameRadar::SetVisibleBtnRader(bool isVisible) {
    SafeSetActive(m_btnRader, isVisible);
    // Stops an animation still running from an earlier call. Without a clip the slot stays empty,
    // and the wait in showControls ends at once.
    m_RaderAppearAniCoroutine.clear();
    if (isVisible && m_aniRader && m_aniRader->clip)
        m_RaderAppearAniCoroutine.play(this,
                                       Utility::AnimationPlay(m_aniRader, std::string(m_aniRader->clip->clipName())));
}

void PanelIngameRadar::OnClickRader() {
    SetFindAnimalInfo(AnimalManager::Instance()->GetAnimalInfo(m_IndexFindAnimal), true);
}

// Shows an animal on the radar, or the searching state for null or an animal without a row in the
// tables. While the button is hidden it changes nothing, not even m_CurrFindAnimal, so a hunt
// without the radar keeps the null from useBoosters.
void PanelIngameRadar::SetFindAnimalInfo(Animal* animal, bool isMoveAim) {
    if (!m_btnRader || !m_btnRader->activeSelf()) return;
    m_CurrFindAnimal = animal;
    const CRefAnimal* row = animal ? animal->RefAnimal() : nullptr;
    SafeSetActive(m_objSearch, !row);
    SafeSetActive(m_objFindAnimal, row != nullptr);
    if (!row) return;

    m_animalIcon.Show(m_texFindAnimal, row->IconID, ResourceManager::GetAnimalIcon);
    const std::optional<int> score = PredictedScore(*animal);
    SafeSetActive(m_labelFindAnimalScore, score.has_value());
    if (score) SafeText(m_labelFindAnimalScore, UIUtility::GetNumberChange(*score) + "+");
    SafeText(m_labelFindAnimalName, LocalizeUtility::Localize(row->Name));
    SafeText(m_labelFindAnimalWeight, UIUtility::GetWeight(animal->Weight(), true));
    if (m_spFindAnimalFur) m_spFindAnimalFur->SetActiveStarts(CommonDefine::GetFurRankStarCount(animal->FurRank()));
    // Only a tap turns the archer. An animal found by the aim is in view already, and a turn would
    // pull against the finger.
    if (isMoveAim) m_RaderAnimalCoroutine.play(this, turnToAnimal());
}

// Adds the shares of fur and weight, the base score and the predicted damage. Say the fur ratio is
// 500000 with rank 2: 50 * 2 = 100. With a weight ratio of 1000000, a WeightMin of 5000 and a
// weight of 75, the weight share is 100 * (75 / 50) = 150. A base score of 100 and a damage of 30
// make it 380.
std::optional<int> PanelIngameRadar::PredictedScore(const Animal& animal) {
    const CRefAnimal* row = animal.RefAnimal();
    const ArcherPlayer* archer = PlayerManager::Instance()->m_MyCharacter.get();
    const auto* weights = row ? CReferenceManager::Instance().FindRefAnimalWeightGroup(row->WeightGroupID) : nullptr;
    // The first row of the group is taken as the lightest, so the order of its rows matters. Its
    // WeightMin becomes a divisor below and must be above 0.
    if (!archer || !weights || weights->empty() || weights->front()->WeightMin <= 0) return std::nullopt;
    const auto ratio = [](int32_t tenThousandths) { return static_cast<float>(tenThousandths) / 10000; };
    const float lightest = static_cast<float>(weights->front()->WeightMin) / 100;
    const float fur = ratio(row->ScoreAdditionRatioFurRank) * animal.FurRank();
    const float weight = ratio(row->ScoreAdditionRatioWeight) * (animal.Weight() / lightest);
    const float base = weight + static_cast<float>(row->BaseScore);
    return static_cast<int>(std::round(fur + base + static_cast<float>(archer->GetPredictionDamage())));
}

// --- the turn to the radar's animal ---

float PanelIngameRadar::CheckFindAnimal() const {
    const Camera* camera = CameraManager::Instance()->MainCamera();
    if (!m_CurrFindAnimal || !camera) return 0;
    const auto flat = [](Vec3 direction) { return Vec3(direction.x, 0, direction.z); };
    const Vec3 way = m_CurrFindAnimal->object().position() - camera->object().position();
    const float angle = Utility::CalculateAngle(flat(camera->object().forward()), flat(way));
    return angle > 180 ? angle - 360 : angle;
}

// Turns fast while the animal is far to the side, then slower. The feet stand still for the last bit.
Routine PanelIngameRadar::turnToAnimal() {
    CameraManager::Instance()->IsImmediatelyZoomOutView = true;
    const Ref<ArcherPlayer> archer = PlayerManager::Instance()->m_MyCharacter;
    for (bool isTurning = static_cast<bool>(archer); isTurning;) {
        const float angle = CheckFindAnimal();
        // The limits are degrees per frame. At 12 degrees the step is 3, at 4 it is 1, and at 1.5
        // it is 0.5 with the walking animation off. Close to the target the step is the angle
        // itself, so the turn does not overshoot.
        const float most = std::abs(angle) > 5 ? 3 : std::abs(angle) > 2 ? 1 : 0.5f;
        const float step = std::clamp(angle, -most, most);
        EventManager::ExcuteEvent_MoveAnimationPlayer(most < 1 ? 0 : step);
        PlayerManager::Instance()->SetAutoFindAnimal(step);
        co_await nextFrame();
        // Checked after the frame, so at least one step is sent. The turn ends when the archer can
        // turn no farther, the bow is drawn, or the last step was below 0.05 degrees.
        isTurning = archer && !archer->IsRotateEnd() && m_ShotStep == ShotSteps::None && std::abs(step) >= 0.05f;
    }
    CameraManager::Instance()->IsImmediatelyZoomOutView = false;
    EventManager::ExcuteEvent_MoveAnimationPlayer(0);
}

// Clearing the slot drops the routine before its last lines, so the camera flag is put back here
// as well.
void PanelIngameRadar::StopRaderAnimalCoroutine() {
    CameraManager::Instance()->IsImmediatelyZoomOutView = false;
    m_RaderAnimalCoroutine.clear();
}

// --- aiming ---

void PanelIngameRadar::SetCameraRot(bool isPressed) {
    // The player's own turn takes over from the radar's; both at once would work against each
    // other.
    if (isPressed) StopRaderAnimalCoroutine();
    PanelIngameAim::SetCameraRot(isPressed);
}

// While the radar shows an animal, the aim does not drift.
void PanelIngameRadar::SetPointMoveTime() {
    if (m_CurrFindAnimal)
        m_PointMoveTime = 0;
    else
        PanelIngameAim::SetPointMoveTime();
}

bool PanelIngameRadar::CheckAnimalInAim() {
    if (!PanelIngameAim::CheckAnimalInAim()) return false;
    // Filled again only for a different animal, which spares loading the icon and texts anew. When
    // the aim leaves the animal, the radar keeps showing it.
    if (m_AimAnimal != m_CurrFindAnimal) SetFindAnimalInfo(m_AimAnimal.get(), false);
    return true;
}

void PanelIngameRadar::SetShotStep(ShotSteps step, bool isEvent) {
    // m_ShotStep is still the old step here. Announcing the same step again does not interrupt a
    // turn.
    if (step != m_ShotStep) StopRaderAnimalCoroutine();
    PanelIngameAim::SetShotStep(step, isEvent);
}

}  // namespace archery
