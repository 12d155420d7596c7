#include "app/ScriptHand.h"

#include <random>

#include "app/ScriptAim.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/World.h"
#include "engine/ui/UIRoot.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/ArrowPath.h"
#include "hunt/shots/PlayerManager.h"

namespace archery {

static const char* wantedPart() {
    static std::mt19937 random{std::random_device{}()};
    constexpr const char* Parts[] = {"Chest", "Chest", "Heart", "Lung"};
    return Parts[random() % std::size(Parts)];
}

ScriptHand::ScriptHand(const PanelIngameHunt& display, Vec2 finger)
    : m_display(&display), m_part(wantedPart()), m_fingerStart(finger) {}

// In a duel only two kinds of animals count.
static bool isPrey(const Animal& animal) {
    const RoundManager& round = *RoundManager::Instance();
    const auto* chosen = round.GetSelectAnimalLureInfo(true);
    const auto* other = round.GetSelectAnimalLureInfo(false);
    const CRefAnimal* row = animal.RefAnimal();
    const auto is = [&](const SelectAnimalLureInfo* lure) {
        return lure && row && lure->AnimalLureID == row->AnimalID;
    };
    return (!chosen && !other) || is(chosen) || is(other);
}

// True if nothing hides this point of the animal.
static bool isSeen(const Camera& camera, const Animal& animal, Vec3 point) {
    const Vec3 eye = camera.object().position(), way = point - eye;
    const auto first = ArrowPath::GetHitInfo(eye, glm::normalize(way), glm::length(way));
    return first && first->animal == &animal;
}

// Returns the nearest prey on the screen, otherwise a point on the side where the display announces animals.
ScriptHand::Sight ScriptHand::look() const {
    const double now = world().clock().realTime;
    const Camera* camera = CameraManager::Instance()->MainCamera();
    const UISprite* reticle = m_display ? m_display->m_sprCrosshair.get() : nullptr;
    if (!camera || !reticle) return {now, Vec3(0), false};
    const float height = std::tan(glm::radians(camera->fieldOfView / 2)), width = height * Camera::s_screenAspect;
    const bool isColoured = reticle->color != Color{};  // also red: the arrow hits, but from too far for full damage
    Sight found{now, Vec3(0), isColoured};
    float distance = 0;  // to the nearest prey
    for (const Ref<Animal>& animal : AnimalManager::Instance()->ListAnimals()) {
        if (!animal || animal->IsDie() || !animal->activeInHierarchy() || !isPrey(*animal)) continue;
        const Vec3 point = ScriptAim::middleOf(*animal, m_part), seen = camera->view() * Vec4(point, 1);
        const bool isOnScreen = seen.z > 0 && std::abs(seen.x) < width * seen.z && std::abs(seen.y) < height * seen.z;
        if (!isOnScreen || (distance > 0 && seen.z > distance) || !isSeen(*camera, *animal, point)) continue;
        found.place = point;
        distance = seen.z;
    }
    if (distance > 0) return found;
    constexpr float Far = 100;
    const auto isShown = [](const Ref<UIAnimalFind>& marks) { return marks && marks->activeInHierarchy(); };
    const float side = isShown(m_display->m_AnimalFindL) ? -Far : isShown(m_display->m_AnimalFindR) ? Far : 0;
    const SceneObject& eye = camera->object();
    found.place = eye.position() + eye.right() * side + eye.forward() * Vec3(1, 0, 1) * Far;
    return found;
}

bool ScriptHand::step(Vec2& finger) {
    constexpr double Reaction = 1 / 3.0;  // seconds
    constexpr float MinHitTime = 0.3f;    // seconds for which the reticle must show a hit
    constexpr float Speed = 5;            // centimetres per second
    constexpr float FullPull = 0.15f;     // distance to the prey, in half screen heights, that needs full speed
    if (!PlayerManager::Instance()->IsShotReady()) {  // the stick's middle is where the finger is when the bow is drawn
        m_fingerStart = finger;
        return false;
    }
    m_seen.push_back(look());
    const double delayedTime = m_seen.back().time - Reaction;
    while (m_seen.size() > 1 && m_seen[1].time <= delayedTime) m_seen.pop_front();
    const Camera* camera = CameraManager::Instance()->MainCamera();
    if (!camera || m_seen.front().time > delayedTime) return false;
    const float frame = world().clock().unscaledDeltaTime;
    m_hitTime = m_seen.front().isHit ? m_hitTime + frame : 0;
    if (m_hitTime > MinHitTime) return true;

    const float centimetre = UIRoot::screenDpi() / 2.54f,
                reach = 0.95f * centimetre;  // farther out the stick's base would move
    const auto limited = [](Vec2 way, float most) {
        const float length = glm::length(way);
        return length > most ? way * most / length : way;
    };
    const Vec3 ahead = camera->view() * Vec4(m_seen.front().place, 1);
    const Vec2 way = Vec2(ahead) / (std::max(ahead.z, 0.1f) * std::tan(glm::radians(camera->fieldOfView / 2)));
    const Vec2 wanted = m_fingerStart + limited(way / FullPull * centimetre, reach);
    finger += limited(wanted - finger, Speed * centimetre * frame);
    return false;
}

}  // namespace archery
