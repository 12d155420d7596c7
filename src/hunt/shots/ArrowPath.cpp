/*
 * Finds what an arrow would hit and computes the points of its flight. GetHitInfo casts a thin
 * sphere along one straight piece and classifies the hit, and Strike moves the point onto the
 * animal's skin. Calculate chains such pieces, each bent down a little more, until one hits or the
 * computed time runs out. WayTo uses the same cast to correct the aim, while at() and next() read
 * a finished path by time.
 */
#include "hunt/shots/ArrowPath.h"

#include "core/CommonDefine.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"

namespace archery {

using HitTypes = CommonDefine::HitTypes;

static constexpr float ArrowRadius = 0.01f;

// --- what an arrow hits ---

static int32_t bodyPart(std::string_view tag) {
    if (tag == CommonDefine::tag_Head) return static_cast<int32_t>(HitTypes::Head);
    if (tag == CommonDefine::tag_Leg) return static_cast<int32_t>(HitTypes::Leg);
    // Untagged zones count as chest. Tags that are not listed here, such as those of organs, give
    // 0.
    const bool isChest = tag == CommonDefine::tag_Chest || tag == CommonDefine::tag_Untagged;
    return isChest ? static_cast<int32_t>(HitTypes::Chest) : 0;
}

static int32_t organ(std::string_view tag) {
    if (tag == CommonDefine::tag_Heart)
        return static_cast<int32_t>(HitTypes::Heart) | bodyPart(CommonDefine::tag_Chest);
    if (tag == CommonDefine::tag_Lung) return static_cast<int32_t>(HitTypes::Lung) | bodyPart(CommonDefine::tag_Chest);
    if (tag == CommonDefine::tag_Brain) return static_cast<int32_t>(HitTypes::Brain) | bodyPart(CommonDefine::tag_Head);
    return 0;
}

// The part where the arrow enters, and every organ behind it.
static int32_t hitZones(const Animal& animal, Vec3 pos, Vec3 dir, float distance) {
    constexpr float Depth = 1;
    int32_t part = 0, organs = 0;
    // The cast reaches beyond the hit distance to find organs inside the body; zones of other
    // animals on the way are skipped.
    for (const PhysicsHit& hit :
         Physics::Instance().sphereCastAll(pos, ArrowRadius, dir, distance + Depth, CommonDefine::LAYERMASK_ANIMAL)) {
        const SceneObject& zone = hit.collider->object();
        if (!zone.isBelow(&animal.object())) continue;
        if (part == 0) part = bodyPart(zone.tag);
        organs |= organ(zone.tag);
    }
    const int32_t result = part | organs;
    const bool isHeadOrLeg =
        CommonDefine::CheckHit(result, HitTypes::Head) || CommonDefine::CheckHit(result, HitTypes::Leg);
    // An animal hit thus never yields 0: a lone heart zone gives Heart and Chest, while a leg with
    // nothing behind it stays Leg.
    return isHeadOrLeg ? result : result | static_cast<int32_t>(HitTypes::Chest);
}

std::optional<ArrowHit> ArrowPath::GetHitInfo(Vec3 pos, Vec3 dir, float distance) {
    static const uint32_t Stopping =
        ~layerMask(CommonDefine::Layer_Arrow, CommonDefine::Layer_Player, CommonDefine::Layer_Leaf,
                   CommonDefine::Layer_MoveArrow, CommonDefine::Layer_Default);
    const PhysicsHit hit = Physics::Instance().sphereCast(pos, ArrowRadius, dir, distance, Stopping);
    if (!hit) return {};
    ArrowHit found{static_cast<int32_t>(HitTypes::Obstacle), hit.point, hit.collider, nullptr};
    if (hit.collider->object().layer() != layerNumber(CommonDefine::Layer_Animal)) return found;
    found.animal = AnimalManager::Instance()->FindAnimal(hit.collider);
    // A collider on the animal layer without a matching animal counts as no hit at all, not as an
    // obstacle.
    if (!found.animal) return {};
    found.result = hitZones(*found.animal, pos, dir, distance);
    return found;
}

std::optional<ArrowHit> ArrowPath::Strike(Vec3 pos, Vec3 dir, float distance) {
    auto hit = GetHitInfo(pos, dir, distance);
    // The direction may have another length than 1, as fly() passes the whole way to the next
    // point.
    if (hit && hit->animal) hit->point = hit->animal->SkinAt(*hit->collider, hit->point, glm::normalize(dir));
    return hit;
}

// --- the flight path ---

std::optional<Vec3> ArrowPath::WayTo(const Animal& animal, Vec3 touched, Vec3 eye, Vec3 ahead) {
    constexpr float Deeper = 0.04f;  // aims below the skin, which the arrow would only graze
    // The part of the offset that is square to the view; `ahead` must have length 1. With the eye
    // at 0, ahead (0, 0, 1) and touched (0.1, 0, 20) it is (0.1, 0, 0), so `inside` becomes (0.14,
    // 0, 20).
    const Vec3 beside = touched - (eye + ahead * glm::dot(touched - eye, ahead));
    const Vec3 inside = beside == Vec3(0) ? touched : touched + glm::normalize(beside) * Deeper;
    for (const Vec3 way : {ahead, glm::normalize(inside - eye)})
        if (const auto hit = GetHitInfo(eye, way, glm::distance(eye, inside) + 1); hit && hit->animal == &animal)
            return way;
    return {};
}

// Needs an empty `hit` on entry, since hit.isAnimal() decides where the points are placed.
ArrowPath ArrowPath::Calculate(const ArrowObject& arrow, Vec3 start, Vec3 forward, ArrowHit& hit) {
    const TempInfoManager& values = *TempInfoManager::Instance();
    const int count = values.Arrow_fps * values.ArrowMove_CalculateSec;
    ArrowPath path{{arrow.GetCalculateOffsetPos(start, arrow.object().forward())}};
    if (count <= 0) return path;

    const auto seconds = static_cast<float>(values.ArrowMove_CalculateSec);
    // Arrow_gravity is the total drop after the whole computed time: with 2 seconds, the drop at 1
    // second is a quarter of it.
    const float gravity = -2 * values.Arrow_gravity / (seconds * seconds);
    path.pointTime = 1 / static_cast<float>(values.Arrow_fps);
    const Vec3 step = forward * (static_cast<float>(values.Arrow_speed) * path.pointTime);
    Vec3 line = start, previous = start;
    for (int i = 0; i < count; ++i) {
        line += step;
        const float time = path.pointTime * static_cast<float>(i);
        const Vec3 point = line + Vec3(0, 0.5f * gravity * time * time, 0);
        const float length = glm::distance(previous, point);
        const Vec3 dir = length > 0 ? (point - previous) / length : forward;
        const auto found = Strike(previous, dir, length);
        if (found && found->isAnimal()) hit = *found;
        path.points.push_back(arrow.GetCalculateOffsetPos(hit.isAnimal() ? hit.point : point, dir));
        if (found) break;
        previous = point;
    }
    return path;
}

// At 0.05 s, with points 0.02 s apart, this is points[3]; past the end it stays at the last point.
Vec3 ArrowPath::next(float time) const {
    const size_t index = pointTime > 0 ? static_cast<size_t>(time / pointTime) + 1 : 0;
    return points[std::min(index, points.size() - 1)];
}

Vec3 ArrowPath::at(float time) const {
    // Also handles a path of one point, whose pointTime is 0, before the division.
    if (time >= duration()) return points.back();
    const float place = time / pointTime;
    const auto index = static_cast<size_t>(place);
    return glm::mix(points[index], next(time), place - static_cast<float>(index));
}

}  // namespace archery
