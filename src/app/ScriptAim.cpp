/*
 * Moves a simulated finger so that the bow points at a chosen animal. Each call of step() picks
 * the target with nearest(), takes the point from middleOf(), estimates how fast this moves and
 * shifts the finger towards the pull that turns the aim there. It returns true once the aim has
 * been steady; until then m_obstacle holds the reason for the wait. Target, last point, velocity
 * and steady count carry over between calls.
 */
#include "app/ScriptAim.h"

#include "core/TransformUtility.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/World.h"
#include "engine/physics/Collider.h"
#include "engine/ui/UIRoot.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"

namespace archery {

static bool isCalled(const CRefAnimal* animal, const std::string& name) {
    if (name == "any") return true;
    if (!animal) return false;
    return name == "lured" ? animal->AnimalID == RoundManager::Instance()->GetSelectAnimalLureID()
                           : animal->ArtAssetID == name;
}

// Returns the nearest matching animal that the archer can turn to. A hurt animal counts as nearer than it is, so that
// it is followed.
Animal* ScriptAim::nearest(const Camera& camera) const {
    Animal* found = nullptr;
    float least = 0;
    for (const Ref<Animal>& animal : AnimalManager::Instance()->ListAnimals()) {
        if (!animal || animal->IsDie() || !animal->activeInHierarchy()) continue;
        if (!isCalled(animal->RefAnimal(), m_animal)) continue;
        const Vec3 seen = camera.view() * Vec4(animal->object().position(), 1);
        // An animal 40 m away with half its health counts as 20 m and wins over a healthy one at
        // 30 m.
        const float effort = glm::length(seen) * animal->RateHP();
        if (std::abs(seen.x) > seen.z || (found && effort > least)) continue;
        found = animal.get();
        least = effort;
    }
    return found;
}

Vec3 ScriptAim::middleOf(Animal& animal, const std::string& part) {
    const Transform* zone = TransformUtility::FindChildByTag(&animal.object(), part);
    if (!zone) throw std::runtime_error("the animal has no " + part);
    const MeshCollider* shape = zone->getComponent<MeshCollider>();
    return shape && shape->model ? zone->transformPoint(shape->model->meshes[shape->mesh].center) : zone->position();
}

bool ScriptAim::step(Vec2& finger) {
    constexpr float PixelsPerDegree = 50, Speed = 720;  // Speed: of the finger, in pixels per second
    constexpr float Reaction = 0.2f;                    // seconds that the reticle lags behind a walking animal
    constexpr float Tolerance = 0.1f;                   // metres

    if (PlayerManager::Instance()->ShotStep() != CommonDefine::ShotSteps::Ready) {
        // Where the finger rests before the bow is drawn is the zero point from which the pull is
        // measured.
        m_fingerStart = finger;
        m_obstacle = "the bow is not drawn";
        return false;
    }
    const Camera* camera = CameraManager::Instance()->MainCamera();
    Animal* target = camera ? nearest(*camera) : nullptr;
    if (!target) {
        m_obstacle = "no such animal is ahead";
        return false;
    }
    const Vec3 point = middleOf(*target, m_part);
    const float time = static_cast<float>(world().clock().deltaTime);
    // Each frame takes in a tenth of the new speed: 1 m/s and a measured 2 m/s give 1.1. A new
    // target starts at zero, as m_lastPoint belongs to the other animal.
    if (m_target == target && time > 0)
        m_velocity = glm::mix(m_velocity, (point - m_lastPoint) / time, 0.1f);
    else
        m_velocity = Vec3(0);
    m_target = target;
    m_lastPoint = point;

    const Vec3 seen = camera->view() * Vec4(point, 1);
    const Animal* const hit = PlayerManager::Instance()->TakeAim().animal;
    const bool isFree = !hit || hit == target;
    m_obstacle = isFree ? "it stays out of reach" : "another animal is in the way";
    // Counts frames in a row with the point under 10 cm from the line of sight; one miss starts
    // again at 0, and the third success ends the aiming.
    m_steadyFrames = isFree && seen.z > 0 && glm::length(Vec2(seen)) < Tolerance ? m_steadyFrames + 1 : 0;
    if (m_steadyFrames > 2) {
        finger = m_fingerStart;
        return true;
    }

    // At 2 m/s this aims 0.4 m ahead.
    const Vec3 ahead = camera->view() * Vec4(point + m_velocity * Reaction, 1);
    const Vec2 degrees = glm::degrees(Vec2(std::atan2(ahead.x, ahead.z), std::atan2(ahead.y, std::abs(ahead.z))));
    const float zoomed = CameraManager::Instance()->DuplicationMoveRate();  // while zoomed in, the aim turns slower
    Vec2 pull = degrees * PixelsPerDegree / (zoomed > 0 ? zoomed : 1);
    const float reach = UIRoot::screenDpi() / 2.54f * 0.95f;  // a centimetre: farther out the stick's base would move
    // Shortens the pull but keeps its direction; at 400 dpi, reach is about 150 pixels.
    if (glm::length(pull) > reach) pull *= reach / glm::length(pull);
    Vec2 way = m_fingerStart + pull - finger;
    // Uses unscaled time, so slow motion does not slow the finger: 720 pixels per second at 60
    // frames allow 12 per frame.
    const float most = Speed * world().clock().unscaledDeltaTime;
    if (glm::length(way) > most) way *= most / glm::length(way);
    finger += way;
    return false;
}

}  // namespace archery
