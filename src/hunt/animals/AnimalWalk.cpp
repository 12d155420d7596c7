/*
 * Lets an idle animal wander inside the walking area of its spawn point, and moves it on to the
 * next area after its stay. Start picks a random target and sets off; Update, called repeatedly,
 * carries on the turn and the walk through m_Steering, and returns false when the walk is over.
 * Without an enabled agent both return true.
 */
#include "hunt/animals/AnimalWalk.h"

#include "core/TimeHelper.h"
#include "core/Utility.h"
#include "hunt/TempInfoManager.h"

namespace archery {

void AnimalWalk::SetSpawnPointInfo(SpawnInfo* info) {
    m_SpawnPointInfo = info;
    m_NextIdleWalkTime = -1;
    if (!info) return;
    m_IdleWalkBoundInfo = info->GetStartIdleWalkZone();
    SetIdleBound(m_IdleWalkBoundInfo.IdlwWalkBounds);
}

void AnimalWalk::SetIdleBound(const Bounds& bound) {
    if (bound.extents != Vec3(0)) m_WalkBound = bound;
}

void AnimalWalk::SetNextIdleWalkZone() {
    m_NextIdleWalkTime = -1;
    m_IdleWalkBoundInfo = m_SpawnPointInfo->GetNextIdleWalkZone(m_IdleWalkBoundInfo);
    SetIdleBound(m_IdleWalkBoundInfo.IdlwWalkBounds);
}

// Moves on to the next area when the animal has stayed long enough. The time of its stay counts from its second walk
// inside the area.
void AnimalWalk::updateZone() {
    if (!m_SpawnPointInfo) return;
    // With a stay of 20, the first walk after SetSpawnPointInfo turns -1 into 0, the second, at
    // time 100, sets 120, and the first from 120 on changes the area.
    const float stay = m_IdleWalkBoundInfo.IdleWalkTime;
    if (stay <= 0 || (m_NextIdleWalkTime > 0 && TimeHelper::time() >= m_NextIdleWalkTime))
        SetNextIdleWalkZone();
    else if (m_NextIdleWalkTime == 0)
        m_NextIdleWalkTime = TimeHelper::time() + stay;
    else if (m_NextIdleWalkTime < 0)
        m_NextIdleWalkTime = 0;
}

bool AnimalWalk::Start(Vec3 from) {
    updateZone();
    m_Steering.InitRotation();
    if (!m_Steering.agent()) return true;

    constexpr int Tries = 10;
    const bool hasBound = m_WalkBound.extents != Vec3(0);
    const Vec3 middle = m_OriPos + (hasBound ? m_WalkBound.center : Vec3(0));
    const Vec3 reach = hasBound ? m_WalkBound.extents : Vec3(2);
    const float longest = tuning().IdleMoveDistanceMax;
    from.y = 0;
    for (int i = 0; i < Tries; ++i) {
        const float x = middle.x + Utility::GetRandomDonut(reach.x / 2, reach.x, true);
        const float z = middle.z + Utility::GetRandomDonut(reach.z / 2, reach.z, true);
        Vec3 target(x, 0, z);
        // A target 40 away with a limit of 10 is pulled back to a quarter of the way.
        if (const float distance = glm::distance(from, target); distance > longest)
            target = from + (target - from) * (longest / distance);
        if (!m_Steering.GetNavMeshPath(target, m_Steering.m_DestPos)) continue;
        m_Steering.StartPath(false);
        return true;
    }
    return false;
}

bool AnimalWalk::Update() {
    if (!m_Steering.agent()) return true;
    if (!m_Steering.IsTurning()) return !m_Steering.UpdatePath();
    const auto turn = m_Steering.SetRotationPath(false);
    // The turn is finished, but the agent still heads for the last probe point and must be sent
    // on.
    if (turn == AnimalSteering::Turn::None) m_Steering.SetNavDestination(m_Steering.m_DestPos);
    return turn != AnimalSteering::Turn::Lost;
}

}  // namespace archery
