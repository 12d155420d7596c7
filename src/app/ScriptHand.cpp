#include "app/ScriptHand.h"

#include "app/ScriptAim.h"
#include "engine/object/World.h"
#include "engine/ui/UIRoot.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/shots/ArrowPath.h"

namespace archery {

// Nothing hides the point.
static bool isSeen(const Camera& camera, const Animal& animal, Vec3 point) {
    const Vec3 eye = camera.object().position(), way = point - eye;
    const auto first = ArrowPath::GetHitInfo(eye, glm::normalize(way), glm::length(way));
    return first && first->animal == &animal;
}

Vec2 ScriptHand::wayToAnimals(const Camera& camera) const {
    const float height = std::tan(glm::radians(camera.fieldOfView / 2)), width = height * Camera::s_screenAspect;
    std::optional<Vec2> nearest;
    float distance = 0;
    for (const Ref<Animal>& animal : AnimalManager::Instance()->ListAnimals()) {
        if (!animal || animal->IsDie() || !animal->activeInHierarchy()) continue;
        const Vec3 point = ScriptAim::middleOf(*animal, "Heart"), seen = camera.view() * Vec4(point, 1);
        const Vec2 way = Vec2(seen) / seen.z;
        const bool isOnScreen = seen.z > 0 && std::abs(way.x) < width && std::abs(way.y) < height;
        if (!isOnScreen || (nearest && seen.z > distance) || !isSeen(camera, *animal, point)) continue;
        nearest = way;
        distance = seen.z;
    }
    if (nearest) return *nearest / height;
    const auto isShown = [](const Ref<UIAnimalFind>& marks) { return marks && marks->activeInHierarchy(); };
    const float level = -camera.object().forward().y / height;
    return {isShown(m_display->m_AnimalFindL) ? -1 : isShown(m_display->m_AnimalFindR) ? 1 : 0, level};
}

ScriptHand::Sight ScriptHand::look() const {
    const Camera* camera = CameraManager::Instance()->MainCamera();
    const UISprite* reticle = m_display ? m_display->m_sprCrosshair.get() : nullptr;
    if (!camera || !reticle) return {world().clock().realTime, Vec2(0), false};
    const bool isColoured = reticle->color != Color{};  // red: from so far the arrow does less
    return {world().clock().realTime, wayToAnimals(*camera), isColoured};
}

bool ScriptHand::step(Vec2& finger) {
    constexpr double Reaction = 1 / 3.0;  // seconds
    constexpr float Doubt = 0.5f;         // until the reticle's word is taken
    constexpr float Speed = 5;            // centimetres a second
    constexpr float FullPull = 0.4f;      // this far from the reticle it turns as fast as it can
    m_seen.push_back(look());
    const double mind = m_seen.back().time - Reaction;
    while (m_seen.size() > 1 && m_seen[1].time <= mind) m_seen.pop_front();
    const Sight& sight = m_seen.front();
    if (sight.time > mind) return false;
    const float frame = world().clock().unscaledDeltaTime;
    m_sure = sight.isHit ? m_sure + frame : 0;
    if (m_sure > Doubt) return true;

    const float centimetre = UIRoot::screenDpi() / 2.54f,
                reach = 0.95f * centimetre;  // beyond it the middle would move
    const auto limited = [](Vec2 way, float most) {
        const float length = glm::length(way);
        return length > most ? way * most / length : way;
    };
    const Vec2 wanted = m_middle + limited(sight.way / FullPull * centimetre, reach);
    finger += limited(wanted - finger, Speed * centimetre * frame);
    return false;
}

}  // namespace archery
