/*
 * Runs the player's archer: builds figure, bow and arrow from the equipment, plays the animations
 * and sounds of a shot, turns and moves the archer, and computes the damage of a hit. Init only
 * stores the equipment; it becomes visible through Load, which LobbyLoad calls itself. SetShotStep
 * drives a shot, and each step first stops the routines and sounds of the one before. m_AniState
 * holds the last animation asked for and decides how PlayAnimation reaches the next. Turning acts
 * on m_trShapeParent, while steps aside move the object itself.
 */
#include "hunt/archer/ArcherPlayer.h"

#include <algorithm>
#include <cmath>

#include "assets/ResourceManager.h"
#include "core/AniUtility.h"
#include "core/AudioManager.h"
#include "core/EffectManager.h"
#include "core/TimeHelper.h"
#include "core/Utility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "hunt/TempInfoManager.h"
#include "hunt/ground/HuntingGround.h"
#include "player/account/CharacterEquipment.h"
#include "player/account/CostumeEquipment.h"

namespace archery {

REGISTER_COMPONENT(ArcherPlayer);

using SoundTypes = CommonDefine::SoundTypes;

static const Quat NoRotation(1, 0, 0, 0);

static void resetPlace(const Ref<Transform>& part) {
    if (!part) return;
    part->setLocalPosition(Vec3(0));
    part->setLocalRotation(NoRotation);
}

// --- who it is, what it carries ---

void ArcherPlayer::Init(Profile profile, const EquipMap& equipment) {
    // Creates no models; Load does that from the stored equipment.
    m_profile = std::move(profile);
    SetEquipment(equipment);
}

static const EquipList* itemsOf(const EquipMap& equipment, CommonDefine::EquipTypes type) {
    const auto found = equipment.find(type);
    return found == equipment.end() ? nullptr : &found->second;
}

const EquipList* ArcherPlayer::GetEquipItem(EquipTypes type) const {
    return itemsOf(m_Equipments, type);
}

// Returns the first item of type Item that meets the condition.
template <class Item, class Condition>
static std::shared_ptr<Item> findItem(const EquipList* list, Condition isWanted) {
    if (!list) return nullptr;
    // The order of the list decides between several matches. Items of another class are passed
    // over, even if they are filed under the same type.
    for (const auto& item : *list)
        if (auto found = std::dynamic_pointer_cast<Item>(item); found && isWanted(*found)) return found;
    return nullptr;
}
static constexpr auto isAttached = [](const BaseEquipment& item) { return item.IsAttach; };

int32_t ArcherPlayer::GetEquippedCharacterID() const {
    const auto character = findItem<CharacterEquipment>(GetEquipItem(EquipTypes::Character), isAttached);
    return character ? character->ItemID : 0;
}
std::shared_ptr<BowEquipment> ArcherPlayer::GetEquippedBowItem() const {
    return findItem<BowEquipment>(GetEquipItem(EquipTypes::Bow), isAttached);
}
std::shared_ptr<BowMasteryEquipment> ArcherPlayer::GetEquippedBowMasteryItem() const {
    const int32_t country = HuntingGround::current().CurrCountryID();
    // Mastery depends on the country of the current hunting ground, not on IsAttach, so the result
    // can change with the ground while the equipment stays the same.
    return findItem<BowMasteryEquipment>(GetEquipItem(EquipTypes::BowMastery),
                                         [&](const auto& item) { return item.CountryID() == country; });
}
std::shared_ptr<ConsumEquipment> ArcherPlayer::GetEquippedConsumItem(EConsumableItemEffectType type) const {
    // Chosen by its effect alone; IsAttach is not asked for here.
    return findItem<ConsumEquipment>(GetEquipItem(EquipTypes::ConsumItem),
                                     [&](const auto& item) { return item.EffectType == type; });
}

// --- the figure ---

// Activates the copy before it gets its parent: in awake() a model creates the objects that things hang on, and under
// an inactive archer awake() would not yet be called.
static SceneObject* attachCopy(const SceneObject* original, Transform* parent) {
    if (!original || !parent) return nullptr;
    // Returns null above if the asset or the parent is missing, so a part that cannot be built
    // leaves an empty Ref, which the code below tests.
    SceneObject* const made = SceneObject::instantiate(*original);
    made->setActive(true);
    made->setParent(parent, false);
    return made;
}

static Transform* nodeObject(const Ref<Transform>& part, std::string_view name) {
    // A missing part or model leads to null, which lets callers chain lookups without testing each
    // part.
    const auto* const view = part ? part->getComponent<ModelView>() : nullptr;
    return view ? view->nodeObject(name) : nullptr;
}

// The model of a costume is the whole figure wearing it, and replaces the character's own model.
std::string ArcherPlayer::figureOf(const EquipMap& equipment) {
    const auto character = findItem<CharacterEquipment>(itemsOf(equipment, EquipTypes::Character), isAttached);
    // The empty name tells Load to keep the figure as it is.
    if (!character) return {};
    // A costume made for another character is ignored: with character 7 attached, one compatible
    // with 8 leaves the character's own model in use.
    const auto costume = findItem<CostumeEquipment>(itemsOf(equipment, EquipTypes::Costume), [&](const auto& item) {
        return item.IsAttach && item.CompatibleCharacterID() == character->ItemID && !item.AssetID().empty();
    });
    return costume ? costume->AssetID() : character->AssetID();
}

void ArcherPlayer::Load(bool isLobby) {
    // Routines of an earlier hunt or shot must not go on working on the figure that is replaced
    // below.
    stopShotStep();
    clearTurn(true);
    ReSetPosition();
    const std::string figure = figureOf(m_Equipments);
    // The figure has to go at once, not at the end of the frame, so that m_trShape is empty in the
    // next test and the new figure gets built. A figure with the same asset name is kept.
    if (m_trShape && !figure.empty() && figure != m_FigureAssetID) m_trShape->destroyNow();  // and the bow in its hand
    if (!figure.empty() && !m_trShape) {
        m_FigureAssetID = figure;
        m_trShape = attachCopy(ResourceManager::GetCharacter(figure), m_trShapeParent.get());
        m_Animator = m_trShape ? m_trShape->getComponent<Animator>() : nullptr;
    }
    // Comes after the figure, because the bow hangs on a node of its hand. Each Load also fills
    // the magazine.
    if (const auto bow = GetEquippedBowItem()) {
        LoadEquipShape(*bow);
        m_CurrReload = m_ReloadMax = bow->MagazineCnt();
    }
    // Forgetting the last animation makes a following Idle start its state directly instead of
    // waiting for a transition. The parameters below clear what an earlier hunt left in the
    // animators.
    m_AniState = AniState::None;
    m_isReloading = false;
    AniUtility::SafeSetInteger(m_Animator.get(), "WalkDirection", 0);
    AniUtility::SafeSetFloat(m_Animator.get(), "AimValue", 0);
    setAttackStep(0);
    // Comes last, since building a bow hides its arrow. In the lobby it stays hidden.
    showArrow(!isLobby);
}

void ArcherPlayer::LobbyLoad(const EquipMap& equipment) {
    SetEquipment(equipment);
    Load(true);
}

void ArcherPlayer::LoadEquipShape(const BaseEquipment& item) {
    const auto* const bow = dynamic_cast<const BowEquipment*>(&item);
    Transform* const grip = nodeObject(m_trShape, "Dummy_grip");
    // Equipment other than a bow has no shape of its own here. The same bow is kept while its
    // model exists; if making it failed, the next call tries again.
    if (!bow || !grip || (m_trBow && bow->ItemID == m_bowID)) return;
    if (m_trBow) m_trBow->destroy();
    m_bowID = bow->ItemID;
    // The arrow belongs to the bow by name: the bow "oak" uses "oak_arrow".
    m_ArrowAssetID = bow->AssetID() + "_arrow";
    m_trBow = attachCopy(ResourceManager::GetBow(bow->AssetID()), grip);
    m_BowAnimator = m_trBow ? m_trBow->getComponent<Animator>() : nullptr;
    m_trBowEffectPos = nodeObject(m_trBow, "effect_pos");
    // The arrow hangs on this node of the bow, so it follows the bow's animation when the bow is
    // drawn.
    Transform* const string = nodeObject(m_trBow, "Bone_arrow");
    m_objArrow = string ? ResourceManager::GetArrowInstantiate(string, m_ArrowAssetID) : nullptr;
    if (!m_objArrow) return;
    m_objArrow->setLayer(layerNumber(CommonDefine::Layer_Player));
    showArrow(false);
}

Transform* ArcherPlayer::GetTransformArrow() const {
    return m_objArrow.get();
}

void ArcherPlayer::showArrow(bool isVisible) {
    if (m_objArrow) m_objArrow->setActive(isVisible);  // ArrowObject::SetActive would make it fly
}

void ArcherPlayer::ReSetPosition() {
    resetPlace(m_trShapeParent);
    resetPlace(m_trShape);
}

void ArcherPlayer::ClearCharacter(bool isClearAll) {
    stopShotStep();
    clearTurn(true);
    // Without isClearAll only sounds, routines and the turn are reset; figure and equipment stay
    // for further use.
    if (!isClearAll) return;
    m_Equipments.clear();
    if (m_trShape) m_trShape->destroyNow();  // and everything that it wears
}

// --- where it stands ---

void ArcherPlayer::InitData(Transform* start, bool isActive, bool isStartGame) {
    object().setPosition(start ? start->position() : Vec3(0));
    object().setRotation(start ? start->rotation() : NoRotation);
    SetActive(isActive);
    // At the start of a game this stays set through the hunt, so that the first lobby animation
    // afterwards is the turn. Otherwise PlayLobbyAnimation below uses it up at once.
    m_isFacingAway = true;
    if (isStartGame) return;
    clearTurn(true);
    PlayLobbyAnimation();
}

void ArcherPlayer::SetLobbyPosition(Transform* anchor) {
    // Only the figure's parent is turned, not the object. Without an anchor the archer stands at
    // the origin and looks along z.
    if (m_trShapeParent) m_trShapeParent->setRotation(lookRotation(anchor ? anchor->forward() : Vec3(0, 0, 1)));
    object().setPosition(anchor ? anchor->position() : Vec3(0));
}

void ArcherPlayer::SetLobbyRotation(float degrees) {
    // Adds to the present rotation, about the vertical world axis: two calls with 30 turn the
    // figure by 60 degrees.
    if (m_trShapeParent) m_trShapeParent->setRotation(fromEuler({0, degrees, 0}) * m_trShapeParent->rotation());
}

// --- a shot ---

void ArcherPlayer::stopShotStep() {
    // Both sounds are stopped by hand, because clearing the routine that started them does not end
    // a sound that is already looping.
    AudioManager::Instance()->StopPlaySound(SoundTypes::BowReady);
    AudioManager::Instance()->StopPlaySound(SoundTypes::BowReadyHold);
    m_StepCoroutine.clear();
    clearMove();
}

void ArcherPlayer::SetShotStep(ShotSteps step, bool isEvent) {
    stopShotStep();
    // Ends a running turn but keeps the angle reached, so the archer does not swing back between
    // steps.
    clearTurn(false);
    // Drawing and reloading keep their speed when game time is slowed; the steps in between follow
    // game time.
    setRealTime(step == ShotSteps::Ready || step == ShotSteps::None);
    // Also brings the arrow back if the step before was left while nockArrow had it hidden.
    showArrow(step != ShotSteps::ArrowFly);
    if (step == ShotSteps::Ready) {
        PlayAnimation(AniState::ShotReady);
        m_StepCoroutine.play(this, playDrawSounds());
    }
    if (step != ShotSteps::None) return;
    if (isEvent && !IsReload()) {
        AudioManager::Instance()->PlaySound(SoundTypes::BowReload, false, 1);
        PlayAnimation(AniState::Reload);
        m_StepCoroutine.play(this, nockArrow());
    } else {
        PlayAnimation(AniState::Idle);
    }
    // Only an event refills the magazine, whether or not the reload animation was played.
    if (isEvent) m_CurrReload = m_ReloadMax;
}

// Shows the next arrow on the bow once the reload animation has brought the hand there.
Routine ArcherPlayer::nockArrow() {
    // A part of the animation's length: in a reload of 2 seconds the arrow appears after 1.6.
    constexpr float Brought = 0.8f;
    showArrow(false);
    // Also ends if another animation replaces the reload or the archer is deactivated, so the
    // arrow is shown in that case, too. IsReloading has made sure that m_Animator exists.
    while (IsReloading()) {
        const AnimatorStateInfo state = m_Animator->GetCurrentStateInfo();
        // The name is tested because, until the animator enters the state, normalizedTime belongs
        // to the animation before.
        if (state.IsName("Reload") && state.normalizedTime >= Brought) break;
        co_await nextFrame();
    }
    showArrow(true);
}

// Plays the sound of drawing the bow, then loops another one as long as the bow is held.
Routine ArcherPlayer::playDrawSounds() {
    AudioManager::Instance()->PlaySound(SoundTypes::BowReady, false, 1);
    if (!m_Animator) co_return;
    while (!m_Animator->GetCurrentStateInfo().IsName("Attack.AttackReady")) co_await nextFrame();
    // The length is that of the drawing state only once the loop above has seen it begin. Real
    // time is right here, as SetShotStep puts the animators on real time for this step.
    co_await realSeconds(m_Animator->GetCurrentStateInfo().length);
    AudioManager::Instance()->PlaySound(SoundTypes::BowReadyHold, true, 1);
}

void ArcherPlayer::setRealTime(bool isReal) {
    // Body and bow need the same clock, or the hand and the string would drift apart.
    for (const Ref<Animator>& animator : {m_Animator, m_BowAnimator})
        if (animator) animator->useRealTime = isReal;
}

void ArcherPlayer::setAttackStep(int32_t step) {
    AniUtility::SafeSetInteger(m_Animator.get(), "AttackStep", step);
    AniUtility::SafeSetInteger(m_BowAnimator.get(), "AttackStep", step);
}

void ArcherPlayer::PlayAnimation(AniState state) {
    Animator* const body = m_Animator.get();
    const auto walk = [&](int32_t direction) { AniUtility::SafeSetInteger(body, "WalkDirection", direction); };
    // Must be worked out before m_AniState is overwritten, as it asks about the animation that is
    // being left.
    const bool isUnderway = isShooting() || m_AniState == AniState::Idle || m_AniState == AniState::MoveRight ||
                            m_AniState == AniState::MoveLeft;
    // Any other animation, even Idle, ends the reload for IsReloading, although the animator may
    // still be in that state.
    m_isReloading = state == AniState::Reload;
    m_AniState = state;
    switch (state) {
        case AniState::Idle:
            // From a shot or a walk the parameters below lead back to idle with a smooth
            // transition. From other states, such as those of the lobby, the archer jumps there.
            if (!isUnderway) AniUtility::SafePlay(body, "PlayerLayer.Idle");
            walk(0);
            return setAttackStep(0);
        case AniState::MoveRight:
            return walk(1);
        case AniState::MoveLeft:
            return walk(-1);
        case AniState::ShotReady:
            return setAttackStep(1);
        case AniState::Shot:
            walk(0);
            return setAttackStep(2);
        case AniState::Reload:
            walk(0);
            setAttackStep(0);
            AniUtility::SafeSetTrigger(body, "ReloadTrigger");
            // Recorded as Idle so that a following Idle counts as underway and does not cut off
            // the animation just triggered. m_isReloading remembers the reload.
            m_AniState = AniState::Idle;
            return;
        case AniState::InGameReady:
            AniUtility::SafeSetTrigger(body, "InGameReady");
            m_AniState = AniState::Idle;
            return;
        case AniState::LobbyIdle:
            return AniUtility::SafePlay(body, "PlayerLayer.LobbyIdle");
        case AniState::BackTurn:
            return AniUtility::SafePlay(body, "PlayerLayer.BackTurn");
        // These are only recorded; the animator goes on as it is.
        case AniState::None:
        case AniState::Intro:
            return;
    }
}

// The first call after a hunt turns the archer round to the player. Further calls do not interrupt the turn.
void ArcherPlayer::PlayLobbyAnimation() {
    // The flag is cleared as it is read, so the turn plays once. The state stays BackTurn
    // afterwards, which keeps the next line from replacing it.
    if (std::exchange(m_isFacingAway, false)) PlayAnimation(AniState::BackTurn);
    if (m_AniState != AniState::BackTurn) PlayAnimation(AniState::LobbyIdle);
}

void ArcherPlayer::PlayAnimationShot() {
    --m_CurrReload;
    PlayAnimation(AniState::Shot);
    if (m_trBowEffectPos)
        EffectManager::Instance()->ShowEffect(CommonDefine::EffectTypes::Shoot, m_trBowEffectPos.get());
}

// Checks the trigger, too, as the animator enters the state only in the next frame.
bool ArcherPlayer::IsReloading() const {
    // An inactive archer counts as not reloading, since its animation may never finish and would
    // keep others waiting.
    return m_isReloading && m_Animator && activeInHierarchy() &&
           (m_Animator->GetFloat("ReloadTrigger") > 0 || m_Animator->GetCurrentStateInfo().IsName("Reload"));
}

// --- turning ---

void ArcherPlayer::XRotatePlayer(float value) {
    AniUtility::SafeSetFloat(m_Animator.get(), "AimValue", value);
}

void ArcherPlayer::XRotatePlayer(float pitch, float max) {
    // Brings the pitch into -180 to 180 before scaling: 350 with a max of 40 becomes -10, and
    // AimValue -0.25. A max of 0 is ignored, which avoids a division by zero.
    if (max > 0) XRotatePlayer(std::clamp(std::remainder(pitch, 360.0f), -max, max) / max);
}

void ArcherPlayer::clearTurn(bool isReset) {
    // Safe to forget, because the next turn starts from the figure's present angle when no routine
    // is running.
    m_DestEulerY = 0;
    m_RotateCoroutine.clear();
    if (isReset && m_trShapeParent) m_trShapeParent->setLocalRotation(NoRotation);
}

void ArcherPlayer::addDestEulerY(float degrees) {
    const TempInfoManager& limits = *TempInfoManager::Instance();
    // A running routine reads m_DestEulerY in every frame, so changing the goal is enough and the
    // turn need not be restarted.
    m_DestEulerY = Utility::ClampRot(m_DestEulerY + degrees, limits.RotateCharacter_Min, limits.RotateCharacter_Max);
    if (!m_RotateCoroutine.isRunning()) m_RotateCoroutine.play(this, turn());
}

void ArcherPlayer::YRotatePlayer(float degrees, bool isAnimation) {
    if (degrees == 0) clearTurn(false);
    if (isAnimation) MoveAnimationPlayer(degrees);
    if (degrees == 0 || !m_trShapeParent) return;
    // While a turn is running, new degrees add to its goal, not to the angle that lags behind: two
    // quick calls with 10 from 0 lead to 20, if the limits allow it.
    if (!m_RotateCoroutine.isRunning()) m_DestEulerY = GetCharacterEulerY();
    addDestEulerY(degrees);
}

void ArcherPlayer::SetAutoFindAnimal(float degrees) {
    if (!m_trShapeParent) return;
    // Unlike YRotatePlayer, this drops what is left of a running turn and counts from where the
    // figure looks now.
    m_DestEulerY = GetCharacterEulerY();
    addDestEulerY(degrees);
}

Routine ArcherPlayer::turn() {
    constexpr float PartPerSecond = 10;
    while (m_trShapeParent) {
        const Quat now = m_trShapeParent->localRotation();
        Quat goal = fromEuler({0, m_DestEulerY, 0});
        // A quaternion and its negative are the same rotation; choosing the nearer one makes the
        // blend go the short way round.
        if (glm::dot(now, goal) < 0) goal = -goal;
        // Each frame covers a part of what is left: a sixth at 60 frames per second. The cap keeps
        // frames longer than 0.1 seconds from overshooting.
        const float part = std::min(PartPerSecond * TimeHelper::CheckDeltaTime(), 1.0f);
        if (now != goal) m_trShapeParent->setLocalRotation(glm::normalize(now * (1 - part) + goal * part));
        // The loop goes on after the goal is reached, ready for a new one, until clearTurn stops
        // it or the figure's parent is gone.
        co_await nextFrame();
    }
}

bool ArcherPlayer::IsRotateEnd() const {
    if (!m_trShapeParent) return true;
    const TempInfoManager& limits = *TempInfoManager::Instance();
    const float now = GetCharacterEulerY();
    // Tells whether the figure stands at a limit, not whether the turn has finished. The lower
    // limit is tested twice, as an angle of -60 may be read as 300.
    const auto isAt = [&](float limit) { return std::abs(now - limit) < 0.1f; };
    return isAt(limits.RotateCharacter_Min) || isAt(limits.RotateCharacter_Min + 360) ||
           isAt(limits.RotateCharacter_Max);
}

Vec3 ArcherPlayer::GetCharacterRigth() const {
    return m_trShapeParent ? m_trShapeParent->right() : Vec3(1, 0, 0);
}
Vec3 ArcherPlayer::GetCharacterForward() const {
    return m_trShapeParent ? m_trShapeParent->forward() : Vec3(0, 0, 1);
}
Vec3 ArcherPlayer::GetCharacterEuler() const {
    return m_trShapeParent ? toEuler(m_trShapeParent->rotation()) : Vec3(0);
}
float ArcherPlayer::GetCharacterEulerY() const {
    // Local, unlike GetCharacterEuler, because the turning limits are relative to the archer's own
    // direction.
    return m_trShapeParent ? m_trShapeParent->localEulerAngles().y : 0;
}
Quat ArcherPlayer::GetCharacterRotY() const {
    return fromEuler({0, GetCharacterEuler().y, 0});
}

// --- stepping aside ---

void ArcherPlayer::MoveAnimationPlayer(float delta) {
    // A shot under way keeps its animation, even if the archer turns meanwhile.
    if (isShooting()) return;
    PlayAnimation(delta > 0 ? AniState::MoveRight : delta < 0 ? AniState::MoveLeft : AniState::Idle);
}

void ArcherPlayer::clearMove() {
    // The routine goes first, because move() reads m_DestPos without testing it.
    m_MoveCoroutine.clear();
    m_DestPos.reset();
    m_isMoveUsed = false;
}

void ArcherPlayer::MovePlayer(float x, float /*y*/) {
    constexpr float Ahead = 3;
    if (x == 0) {
        clearMove();
        return PlayAnimation(AniState::Idle);
    }
    // Set before the routine starts, which needs it. The goal is renewed from the present place at
    // each call, so x sets the pace and not a final place.
    m_DestPos = object().position() + GetCharacterRigth() * std::clamp(x, -Ahead, Ahead);
    // Started once per movement: after move() has ended at the limit, further calls do not restart
    // it until clearMove runs, through an x of 0 or a new shot step.
    if (!m_isMoveUsed) m_MoveCoroutine.play(this, move());
    m_isMoveUsed = true;
    // At the limit of its way the archer stands, and does not walk on the spot.
    if (!m_MoveCoroutine.isRunning()) return PlayAnimation(AniState::Idle);
    PlayAnimation(x > 0 ? AniState::MoveRight : AniState::MoveLeft);
}

Routine ArcherPlayer::move() {
    const Vec3 start = HuntingGround::current().GetStartPos();
    // The width is shared by both sides: 8 lets the archer go 4 from the start. With 0 the routine
    // ends without a step.
    const float reach = HuntingGround::current().GetMoveAbleX() / 2;
    while (reach > 0) {
        // Covers the part of the way that equals the frame time: with the goal 3 away and 0.02
        // seconds, the step is 0.06.
        const Vec3 next =
            snapToGround(glm::mix(object().position(), *m_DestPos, std::min(TimeHelper::CheckDeltaTime(), 1.0f)));
        // Height does not count, so a slope does not shorten the way. The step that would cross
        // the limit is not taken.
        if (glm::length(Vec2(next.x - start.x, next.z - start.z)) > reach) break;
        object().setPosition(next);
        co_await nextFrame();
    }
}

Vec3 ArcherPlayer::snapToGround(Vec3 point) const {
    constexpr float High = 100;
    const uint32_t ground =
        layerMask(CommonDefine::Layer_GroundObject, CommonDefine::Layer_GroundObjectHide, CommonDefine::Layer_Default);
    // The ray starts high above the point, so that rising ground is found as well. If nothing is
    // hit, the archer keeps its present height.
    const auto hit =
        Physics::Instance().raycast({point.x, point.y + High, point.z}, {0, -1, 0}, Physics::Unlimited, ground);
    return {point.x, hit ? hit.point.y : object().position().y, point.z};
}

// --- damage ---

static int32_t rounded(float damage) {
    return static_cast<int32_t>(std::round(static_cast<double>(damage)));  // halves away from zero
}

int32_t ArcherPlayer::GetDamage(int32_t hitResult, float distance, bool isPerfect) const {
    const auto bow = GetEquippedBowItem();
    // A hit result of 0 or less means no damage, as does a missing bow.
    if (hitResult <= 0 || !bow) return 0;
    const float base = bow->GetDamage();
    // Bonuses are added up before they are applied: a base of 100 with rates of 0.5 and 0.1 gives
    // 160, not 165.
    const float bonus =
        bow->GetBonusDamageRate(hitResult) + constantBonus() + (isPerfect ? CommonDefine::DamageMultiplierPerfect : 0);
    const float damage = base + base * bonus;
    // The reduction starts beyond the range, not at it. With a factor of 0.5 those 160 become 80.
    return rounded(distance > bow->Range() ? damage * bow->DamageReducedOutOfRange() : damage);
}

int32_t ArcherPlayer::GetPredictionDamage() const {
    const auto bow = GetEquippedBowItem();
    if (!bow) return 0;
    // Starts from the bow's least damage, as for a shot out of range, and leaves out the bonuses
    // for the place hit and for a perfect shot. A least damage of 80, a constant bonus of 0.25 and
    // a factor of 0.5 give 50 before the score modifier.
    const float least = bow->GetMinDamage();
    return rounded(bow->DamageReducedOutOfRange() * (least + least * constantBonus()) *
                   CommonDefine::DamageScoreModifier);
}

// The bonus of bow mastery and booster, which applies to every hit.
float ArcherPlayer::constantBonus() const {
    const auto mastery = GetEquippedBowMasteryItem();
    const auto booster = GetEquippedConsumItem(EConsumableItemEffectType::BaseDamageIncrese);
    // A missing mastery or booster adds nothing, so the sum is a rate that can be added to others.
    return (mastery ? mastery->DamageMultiplierBowMastery() : 0) + (booster ? booster->EffectValue() : 0);
}

float ArcherPlayer::GetRange() const {
    const auto bow = GetEquippedBowItem();
    return bow ? bow->Range() : 0;
}

}  // namespace archery
