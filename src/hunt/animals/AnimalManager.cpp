/*
 * Turns spawn requests into placed animals and answers the questions of the hunt and the lobby
 * about them. SpawnAnimal files a request under a negative number and asks the loader;
 * OnCallbackAnimal finds the request by that number, sets the animal up and adds it to
 * m_listAnimals, which the aim, shot, alarm and display code searches. Lobby animals take a
 * separate path through m_dicLobbyAnimal and do not enter that list. StartRound resets the alarm
 * and the escape time, which otherwise last. Clear, ClearLoaded and ClearAll build on one another,
 * each dropping more than the one before.
 */
#include "hunt/animals/AnimalManager.h"

#include "core/Session.h"
#include "core/TimeHelper.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/TempInfoManager.h"
#include "hunt/ground/HuntingGround.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(AnimalManager);

// The loader exists from construction on, because the other methods use it without a null check.
AnimalManager::AnimalManager() : m_scriptMainLoader(std::make_unique<loaderAnimal>()) {}
AnimalManager::~AnimalManager() = default;

void AnimalManager::OnAwake() {
    Session::OnLogout.add(this, [this] { ClearAll(); });
}

// A copy of the list, with the living animals only: calls on them may clear the list itself.
std::vector<Ref<Animal>> AnimalManager::living() const {
    std::vector<Ref<Animal>> found;
    std::ranges::copy_if(m_listAnimals, std::back_inserter(found),
                         [](const auto& animal) { return animal && !animal->IsDie(); });
    return found;
}

// --- making animals ---

void AnimalManager::PreloadSpawnList(const std::vector<const CRefAnimal*>& listAnimals) {
    m_scriptMainLoader->GetAnimals(nullptr, listAnimals);
}

bool AnimalManager::IsLoaded(const CRefAnimal& refAnimal) const {
    return m_scriptMainLoader->IsLoaded(std::string(refAnimal.ArtAssetID));
}

void AnimalManager::SpawnAnimal(SpawnInfo* spawnData, std::shared_ptr<CSpawnedAnimalInfo> data, Transform* parent,
                                bool isRandom) {
    const CRefAnimal* row = spawnData && data ? DataManager::Instance().GetAnimalRef(data->AnimalID) : nullptr;
    if (!row) return;
    const int request = --m_SpawnIndex;
    // The number travels through the loader as the callback's last argument and leads back to this
    // entry. The entry is stored before the request, so that it is found even if the loader
    // answers within GetAnimal.
    m_dicSpawnData[request] = {parent, spawnData, std::move(data), row, isRandom};
    m_scriptMainLoader->GetAnimal({this, &AnimalManager::OnCallbackAnimal}, row->AnimalID, row->ArtAssetID, request);
}

Animal* AnimalManager::makeAnimal(SceneObject& obj) {
    // An object without BaseAnimal cannot become an animal, and the callers destroy it. An Animal
    // component that is already there is reused, so that the object does not get a second one.
    auto* settings = obj.getComponent<BaseAnimal>();
    if (!settings) return nullptr;
    auto* animal = obj.getComponent<Animal>();
    if (!animal) animal = obj.addComponent<Animal>();
    animal->SetBaseAnimalInfo(settings);
    return animal;
}

void AnimalManager::OnCallbackAnimal(bool, const std::string&, int, SceneObject* obj, int arg) {
    if (!obj) return;
    const auto found = m_dicSpawnData.find(arg);
    // While the model was loading, the request may have been cleared, or its parent or spawn point
    // destroyed. The object then has no place and is destroyed below.
    const bool isWanted = found != m_dicSpawnData.end() && found->second.parent && found->second.spawnData;
    Animal* animal = isWanted ? makeAnimal(*obj) : nullptr;
    if (!animal) {
        obj->destroy();
        return;
    }
    const AnimalSpawnData& spawn = found->second;
    obj->setParent(spawn.parent.get());
    animal->SetSpawnPointInfo(spawn.spawnData.get());
    animal->SetSpawnData(spawn.animalInfo, spawn.spawnData->GetPos(spawn.isRandom), spawn.data.get());
    // Listed before OnSpawn, so that listeners already find the animal. Its entry in
    // m_dicSpawnData stays, because IsLoadSpawnAnimals needs it.
    m_listAnimals.push_back(animal);
    OnSpawn(animal);
}

bool AnimalManager::IsLoadSpawnAnimals() const {
    // One placed animal is enough; others may still be loading. Without this test, an empty list
    // would look to CheckAnimalDieOrAllExcape as if all had escaped.
    return HuntingGround::current().IsLoadSpawnData() && !m_dicSpawnData.empty() && !m_listAnimals.empty();
}

// --- the aim ---

Animal* AnimalManager::CheckAnimalAim(Vec3& aimPoint, bool isXray) {
    constexpr float NarrowRadius = 0.3f;
    const Camera* camera = Camera::main();
    if (!camera) return nullptr;
    const auto look = [&](float radius) {
        return Physics::Instance().sphereCast(camera->object().position(), radius, camera->object().forward(),
                                              Physics::Unlimited, CommonDefine::LAYERMASK_ANIMAL);
    };
    const PhysicsHit hit = look(NarrowRadius);
    Animal* const seen = FindAnimal(hit.collider);
    if (isXray) SetXrayAnimal(seen);
    if (seen) {
        aimPoint = hit.point;
        SetAimAnimal(seen);
    } else {
        // The second look, with another radius, only chooses which animal has to stand still. The
        // caller still gets null, and aimPoint stays as it was.
        SetAimAnimal(FindAnimal(look(tuning().DuplicationRadius).collider));
    }
    return seen;
}

void AnimalManager::SetAimAnimal(Animal* animal) {
    // Null does not return early, since it must also switch off the x-ray view. A change from one
    // animal to another leaves that view alone.
    if (animal && m_AimAnimal == animal) return;
    ClearAimAnimals(!animal);
    m_AimAnimal = animal;
    if (animal) animal->SetIdleMoveStop(true);
}

void AnimalManager::ClearAimAnimals(bool isXrayClear) {
    if (m_AimAnimal) m_AimAnimal->SetIdleMoveStop(false);
    m_AimAnimal = nullptr;
    if (isXrayClear) ClearXrayAnimal();
}

void AnimalManager::SetXrayAnimal(Animal* animal) {
    if (animal && m_XrayAnimal == animal) return;
    ClearXrayAnimal();
    m_XrayAnimal = animal;
    if (animal) animal->SetXRay(true);
}

void AnimalManager::ClearXrayAnimal() {
    if (m_XrayAnimal) m_XrayAnimal->SetXRay(false);
    m_XrayAnimal = nullptr;
}

// --- the shot ---

Animal* AnimalManager::FindAnimal(const Collider* collider) const {
    // Dead animals are found too; OnHit turns them away itself.
    for (const auto& animal : m_listAnimals)
        if (animal && animal->IsContains(collider)) return animal.get();
    return nullptr;
}

bool AnimalManager::CheckHitLastDie(const Collider* collider, int32_t damage) const {
    const Animal* animal = FindAnimal(collider);
    // Damage that brings the health to exactly 0 is enough: 30 HP and 30 damage give true. Nothing
    // is changed here.
    return animal && animal->HP() - static_cast<float>(damage) <= 0;
}

bool AnimalManager::OnHit(Animal* animal, int32_t hitResult, bool isCritical, int32_t damage, Vec3 hit_pos, Vec3 dir) {
    // A dead animal takes no further hit, so the same kill is not reported twice.
    if (!animal || animal->IsDie()) return false;
    const bool isLeg = CommonDefine::CheckHit(hitResult, CommonDefine::HitTypes::Leg);
    animal->OnHit(isCritical, isLeg, damage, hit_pos, dir);
    // Read before the alarm, because OnDetect calls listeners, and these may clear the animals.
    const bool isKill = hitResult > 0 && animal->IsDie();
    OnDetect();
    return isKill;
}

void AnimalManager::CheckDetect(Vec3 arrowStart, Vec3 arrowEnd, Vec3 player_pos) {
    // Without a flight there is no direction, and normalizing a zero vector would give NaN.
    if (arrowStart == arrowEnd) return;
    const Vec3 flight = glm::normalize(arrowEnd - arrowStart);
    const float reach = glm::distance(player_pos, arrowEnd);
    bool isNoticed = false;
    for (const auto& animal : m_listAnimals) {
        if (!animal) continue;
        const Vec3 position = animal->object().position();
        // With an arrow that ended 50 from the player and a detect range of 20, an animal 65 from
        // the player is asked, and one at 75 is not. The cross product with the unit vector of the
        // flight gives the animal's distance from the arrow's line, which is taken as endless in
        // both directions.
        if (animal->DetectRange() > glm::distance(position, player_pos) - reach)
            isNoticed |= animal->CheckDetect(glm::length(glm::cross(position - arrowStart, flight)));
    }
    // Waits for the end of the loop, because the alarm reaches listeners that may change
    // m_listAnimals.
    if (isNoticed) OnDetect();
}

void AnimalManager::OnDetect() {
    // Set first, so that listeners of OnNotice already see the alarm. The null test in the loop is
    // for animals that an earlier call has destroyed.
    m_isAllDetect = true;
    for (const auto& animal : living())
        if (animal && animal->OnDetect()) OnNotice(animal.get());
}

void AnimalManager::SetSlowAnimals(float slow) {
    for (const auto& animal : living()) animal->SetSlow(slow);
}

void AnimalManager::OnAnimalStateExit(Animator& animator, const AnimatorStateInfo& info) {
    // Compares scene objects, so the Animator must sit on the same object as the Animal. Events of
    // lobby animals find no match and end here.
    const auto found = std::ranges::find_if(
        m_listAnimals, [&](const auto& animal) { return animal && &animal->object() == &animator.object(); });
    if (found != m_listAnimals.end()) (*found)->OnAnimalStateExit(true, info);
}

// --- the field ---

void AnimalManager::StartRound() {
    m_isAllDetect = false;
    m_fExcapeEndTime = 0;
}

void AnimalManager::GameEndExcape(bool isTimeOut) {
    if (isTimeOut) {
        OnDetect();
    } else {
        for (const auto& animal : living()) animal->GameEndExcape();
    }
    const float timeOut = HuntingGround::current().TimeOutDuration();
    // Only the first call of a round sets the end: with a duration of 5, a call at 100 sets 105,
    // and another at 103 leaves it so. A duration of 0 sets no limit.
    if (m_fExcapeEndTime == 0 && timeOut > 0) m_fExcapeEndTime = timeOut + TimeHelper::realtimeSinceStartup();
}

bool AnimalManager::CheckAnimalDie() const {
    return IsLoadSpawnAnimals() &&
           std::ranges::any_of(m_listAnimals, [](const auto& animal) { return animal && animal->IsDie(); });
}

bool AnimalManager::CheckAnimalDieOrAllExcape(bool isKillShown) const {
    if (!IsLoadSpawnAnimals()) return false;
    // A dead animal counts as still there, even an inactive one, so a kill keeps this part false.
    // Gone are null entries and living animals that are inactive.
    const bool isAllGone = std::ranges::none_of(
        m_listAnimals, [](const auto& animal) { return animal && (animal->IsDie() || animal->activeSelf()); });
    return isAllGone ||
           (m_fExcapeEndTime > 0 && !isKillShown && TimeHelper::realtimeSinceStartup() >= m_fExcapeEndTime);
}

// The time starts with the first call after the animals have appeared.
bool AnimalManager::CheckFirstIDleIgnoreTime() {
    if (m_listAnimals.empty()) return false;
    if (m_FirstIdleIgnoreTime == 0) m_FirstIdleIgnoreTime = TimeHelper::time() + CommonDefine::FirstIdleIgnoreTime;
    return TimeHelper::time() >= m_FirstIdleIgnoreTime;
}

// --- displays ---

Animal* AnimalManager::GetAnimalInfo(int& index) const {
    const int count = static_cast<int>(m_listAnimals.size());
    // With 3 animals, index 2 leads to 0, and so does -1 or less. The result is null if the list
    // is empty or the animal at that place was destroyed.
    index = index + 1 < count ? std::max(index + 1, 0) : 0;
    return count > 0 ? m_listAnimals[static_cast<size_t>(index)].get() : nullptr;
}

Animal* AnimalManager::GetAnimalSpawn(int16_t spawnID) const {
    for (const auto& animal : m_listAnimals)
        if (animal && animal->SpawnID() == spawnID) return animal.get();
    return nullptr;
}

void AnimalManager::GetAnimalOutViewport(std::vector<Vec3>& list) const {
    Vec3 nearest;
    GetAnimalOutViewportAndNearPos(list, nearest, nullptr, false);
}

void AnimalManager::GetAnimalOutViewportAndNearPos(std::vector<Vec3>& list, Vec3& nearPos, const Transform* anchor,
                                                   bool isHead) const {
    list.clear();
    nearPos = Vec3(0);
    float nearest = std::numeric_limits<float>::max();
    for (const auto& animal : m_listAnimals) {
        if (!animal || animal->IsDie() || !animal->activeSelf()) continue;
        Vec3 place, seen;
        const Vec3 target = isHead ? animal->HeadPos() : animal->object().position();
        // An animal on the screen is not listed but still competes for nearPos. Without an anchor,
        // or without a living and active animal, nearPos stays 0.
        if (!UIUtility::Get3DPostoWorldPoint2(target, place, seen)) list.push_back(seen);
        if (!anchor) continue;
        const Vec3 local = anchor->inverseTransformPoint(place);
        if (glm::length(local) >= nearest) continue;
        nearest = glm::length(local);
        nearPos = local;
    }
}

void AnimalManager::CheckFrustum(Camera& camera) {
    constexpr float IKDistance = 60;  // the feet of animals farther away are too small to see
    // The planes must be taken while the shorter range is set; the camera then gets its own range
    // back, so that its picture does not change.
    const float farClip = std::exchange(camera.farClip, IKDistance);
    const Camera::Planes planes = camera.frustumPlanes();
    camera.farClip = farClip;
    for (const auto& animal : m_listAnimals)
        if (animal && !animal->IsDie()) animal->CheckIKEnable(planes);
}

// --- animals shown in the lobby ---

void AnimalManager::CreateLobbyAnimal(const CRefAnimal* refAnimal, LobbyAnimalType type, bool isShadow) {
    if (!refAnimal) return;
    m_isShadow = isShadow;
    // Recorded even while models are loading: after requests for 5 and then 7, a late 5 stays
    // hidden and 7 is shown.
    m_targetAnimalID = refAnimal->AnimalID;
    // An absent ID leads to a load, and a living animal is shown at once. A null reference means
    // that the animal was destroyed, so it is loaded again.
    if (const auto known = m_dicLobbyAnimal.find(m_targetAnimalID); known != m_dicLobbyAnimal.end()) {
        if (!known->second) return;  // it is being loaded
        if (Animal* animal = known->second->get()) {
            animal->SetActive(true);
            ShowAnimal(animal, isShadow);
            return;
        }
    }
    // Marked before the request, so that an answer that comes within GetAnimal is not overwritten.
    m_dicLobbyAnimal[m_targetAnimalID] = std::nullopt;
    hideLobbyAnimal();
    if (GetAnimalPos) GetAnimalPos(type);  // sets the camera for this type before the animal is there
    m_scriptMainLoader->GetAnimal({this, &AnimalManager::OnCompleteAnimalLoad}, refAnimal->AnimalID,
                                  refAnimal->ArtAssetID, static_cast<int>(type));
}

void AnimalManager::OnCompleteAnimalLoad(bool, const std::string&, int id, SceneObject* obj, int arg) {
    Animal* animal = obj ? makeAnimal(*obj) : nullptr;
    auto& known = m_dicLobbyAnimal[id];
    if (!animal) {
        if (obj) obj->destroy();
        if (!known) m_dicLobbyAnimal.erase(id);  // the next request tries again
        return;
    }
    obj->setParent(GetAnimalPos ? GetAnimalPos(static_cast<LobbyAnimalType>(arg)) : TransSelf(), false);
    obj->setLocalPosition(Vec3(0));
    obj->setLocalRotation(Quat(1, 0, 0, 0));
    animal->SetLobbyAnimal(id);
    // Nothing would refer to an earlier copy once its entry is overwritten, so it is destroyed
    // first.
    if (known && *known) (*known)->object().destroy();
    known = animal;
    animal->SetActive(id == m_targetAnimalID);
    if (id == m_targetAnimalID) ShowAnimal(animal, m_isShadow);
}

void AnimalManager::hideLobbyAnimal() {
    if (!m_CurrLobbyAnimal) return;
    m_CurrLobbyAnimal->SetAnimalShadow(false);
    m_CurrLobbyAnimal->SetActive(false);
    m_CurrLobbyAnimal = nullptr;
}

void AnimalManager::ShowAnimal(Animal* animal, bool isShadow) {
    if (!animal) return;
    // Keeps at most one lobby animal on show. Making the new one active is left to the caller.
    if (m_CurrLobbyAnimal != animal) hideLobbyAnimal();
    m_CurrLobbyAnimal = animal;
    animal->SetAnimalShadow(isShadow);  // also for an animal already shown: it may be unlocked now
}

void AnimalManager::RotationAnimal(float degrees) {
    if (!m_CurrLobbyAnimal) return;
    SceneObject& shown = m_CurrLobbyAnimal->object();
    // The turn stands on the left of the product, so it goes around the world's vertical axis even
    // if the animal is tilted.
    shown.setRotation(fromEuler({0, degrees, 0}) * shown.rotation());
}

void AnimalManager::DragAnimal(Vec2 movement) {
    constexpr float DegreesADrag = -2;
    // Only the direction counts: (3, 4) and (30, 40) both give an x of 0.6 and a turn of -1.2
    // degrees. A zero movement has no direction and cannot be normalized.
    if (movement != Vec2(0)) RotationAnimal(DegreesADrag * glm::normalize(movement).x);
}

// --- clearing ---

void AnimalManager::ClearSpawnData() {
    m_dicSpawnData.clear();
    m_SpawnIndex = 0;
}

void AnimalManager::ClearInGame() {
    m_FirstIdleIgnoreTime = 0;
    m_AimAnimal = m_XrayAnimal = nullptr;
    // The list is emptied before the first animal is destroyed, so that code run by destroy() does
    // not meet a half-cleared list.
    for (const auto& animal : std::exchange(m_listAnimals, {}))
        if (animal) animal->object().destroy();
    // m_SpawnIndex keeps counting here: after -3 comes -4, so a late answer to a dropped request
    // finds no entry, and its object is destroyed.
    m_dicSpawnData.clear();
}

void AnimalManager::ClearLobby() {
    // Entries that are still loading hold no animal to destroy.
    for (const auto& [id, animal] : std::exchange(m_dicLobbyAnimal, {}))
        if (animal && *animal) (*animal)->object().destroy();
    m_CurrLobbyAnimal = nullptr;
    m_isShadow = false;
    m_targetAnimalID = 0;
    m_scriptMainLoader->Clear(false);
}

void AnimalManager::Clear() {
    StartRound();
    ClearInGame();
    ClearLobby();
}

void AnimalManager::ClearLoaded() {
    Clear();
    ClearSpawnData();
    m_scriptMainLoader->Clear(true);
}

void AnimalManager::ClearAll() {
    // Runs on logout too, through OnAwake. The animals go first and the loader's pool last.
    ClearLoaded();
    m_scriptMainLoader->ClearPool();
}

}  // namespace archery
