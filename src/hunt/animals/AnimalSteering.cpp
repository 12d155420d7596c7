/*
 * Steers one animal through a NavMeshAgent, if necessary first in a curve towards m_DestPos. Init
 * comes first, and InitRotation before each new destination; StartPath or StartStraight then sets
 * off. If a turn is needed, SetRotationPath sends the agent to a probe point, and the caller
 * repeats it until it no longer returns Turning, then sends the agent on to m_DestPos. Methods
 * that take their agent from agent() do nothing or return false while it is disabled.
 */
#include "hunt/animals/AnimalSteering.h"

#include "core/Utility.h"
#include "hunt/TempInfoManager.h"
#include "hunt/ground/HuntingGround.h"

namespace archery {

static bool sample(Vec3 pos, float reach, Vec3& found) {
    const NavMesh* mesh = NavMesh::current();
    return mesh && mesh->samplePosition(pos, reach, NavMesh::Walkable, found);
}

void AnimalSteering::Init(NavMeshAgent* agent, bool isWalking) {
    m_Agent = agent;
    if (!agent) return;
    agent->updateUpAxis = false;
    agent->autoBraking = false;
    m_NavMeshStopDis = agent->radius * 1.5f;
    m_AvoidancePriority = agent->avoidancePriority;
    agent->setEnabled(isWalking);
    if (Vec3 place; isWalking && GetNavMeshPoint(agent->object().position(), place)) agent->warp(place);
}

NavMeshAgent* AnimalSteering::agent() const {
    NavMeshAgent* agent = m_Agent.get();
    return agent && agent->isEnabled() ? agent : nullptr;
}

// A fast animal counts as arrived from farther away.
void AnimalSteering::SetSpeed(float speed, float rate) {
    if (!m_Agent) return;
    m_Agent->speed = speed;
    // With a minimum of 1.2, speed 6 at rate 1 gives 6, and speed 1 gives 1.2.
    m_Agent->stoppingDistance = std::max(m_NavMeshStopDis, speed * rate);
}

void AnimalSteering::SetAvoidancePriority(int change) {
    // Counted from the stored priority, so repeated changes do not add up.
    if (m_Agent) m_Agent->avoidancePriority = m_AvoidancePriority + change;
}

void AnimalSteering::SetStopped(bool isStopped) {
    if (m_Agent && m_Agent->object().activeInHierarchy()) m_Agent->setStopped(isStopped);
}

bool AnimalSteering::GetNavMeshPoint(Vec3 pos, Vec3& found) const {
    return sample(pos, NavMesh::Unlimited, found);
}

// --- ways ---

bool AnimalSteering::GetNavMeshPath(Vec3 pos, Vec3& found) {
    // A path that ends short of the goal is refused, but `found` may have changed by then.
    const NavMeshAgent* walker = agent();
    return walker && GetNavMeshPoint(pos, found) && walker->calculatePath(found, m_NavMeshPath, NavMesh::Walkable) &&
           m_NavMeshPath.status == NavMeshPath::Status::Complete;
}

void AnimalSteering::StartPath(bool isRun) {
    // During a turn the agent already heads for a probe point, which setPath would replace.
    if (SetRotationPath(isRun) == Turn::Turning || !HuntingGround::current().IsVisibleRoundObject()) return;
    if (NavMeshAgent* walker = agent()) walker->setPath(m_NavMeshPath);
}

void AnimalSteering::StartStraight(bool isRun) {
    if (SetRotationPath(isRun) != Turn::Turning) SetNavDestination(m_DestPos);
}

bool AnimalSteering::SetNavDestination(Vec3 pos) {
    NavMeshAgent* walker = agent();
    return walker && HuntingGround::current().IsVisibleRoundObject() && walker->setDestination(pos);
}

bool AnimalSteering::UpdatePath() const {
    const NavMeshAgent* walker = agent();
    return walker && !walker->pathPending() && walker->remainingDistance() <= walker->stoppingDistance &&
           (!walker->hasPath() || walker->velocity() == Vec3(0));
}

// --- turns ---

void AnimalSteering::InitRotation() {
    // 0 means that there is no earlier step to compare with.
    m_PrevAngle = 0;
    m_isRotation = false;
    m_RotatePos = Vec3(0);
}

AnimalSteering::Turn AnimalSteering::SetRotationPath(bool isRun) {
    m_isRotation = false;
    const NavMeshAgent* walker = m_Agent.get();
    if (!walker) return Turn::None;
    const Vec3 position = walker->object().position();
    if (glm::distance(position, m_DestPos) <= walker->stoppingDistance) return Turn::Lost;

    const TempInfoManager& tuning = *TempInfoManager::Instance();
    const float stepMax = isRun ? tuning.AnimalRunRotValue : tuning.AnimalWalkRotValue;
    const float gap = isRun ? tuning.AnimalRunRotGap : tuning.AnimalWalkRotGap;
    constexpr Vec3 Flat(1, 0, 1);
    const Vec3 forward = walker->object().forward() * Flat;
    const float angle = Utility::CalculateAngle(forward, (m_DestPos - position) * Flat);
    if (angle <= tuning.AnimalRotAngleCheck || angle >= 360 - tuning.AnimalRotAngleCheck) return Turn::None;

    const bool isRight = angle <= 180;
    // The rest of the turn has grown, say from 90 to 110 on the right, or from 300 to 280 on the
    // left.
    if (m_PrevAngle != 0 && (isRight ? angle > m_PrevAngle : angle < m_PrevAngle)) return Turn::Lost;
    m_PrevAngle = angle;
    // Angles above 180 are left turns: with a stepMax of 30, 90 gives 30, and 300 gives 330, which
    // is 30 to the left.
    const float step = isRight ? std::min(angle, stepMax) : std::max(angle, 360 - stepMax);
    const Vec3 probe = position + fromEuler({0, step, 0}) * forward * walker->stoppingDistance * gap;
    Vec3 found;
    // The same probe point twice would mean no progress, so the turn ends.
    if (!sample(probe, 1, found) || found == m_RotatePos) return Turn::None;
    m_RotatePos = found;
    m_isRotation = SetNavDestination(found);
    // At the edge of the land the probe point may be so near that the agent would not move at all.
    if (m_isRotation && walker->remainingDistance() <= walker->stoppingDistance) m_isRotation = false;
    return m_isRotation ? Turn::Turning : Turn::None;
}

}  // namespace archery
