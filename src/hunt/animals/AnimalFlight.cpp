/*
 * Leads a fleeing animal over the Bezier segments of a course. Start picks the course and the
 * first point, and Update, called repeatedly, turns the animal, follows the path and moves on to
 * the next point. The steering object holds the current destination, while m_CurrTime holds the
 * place on the segment. Both have to change together.
 */
#include "hunt/animals/AnimalFlight.h"

#include "hunt/ground/HuntingGround.h"

namespace archery {

static constexpr float Step = 0.2f;  // from one point to the next, as a share of the segment

void AnimalFlight::ClearBezier() {
    m_NearCoruse = m_CoruseIndex = -1;
    m_CurrBezier.reset();
}

void AnimalFlight::Start(Vec3 from, bool isReset) {
    // An index of -1 means that no course is chosen yet, so only ClearBezier makes a later call
    // choose again.
    if (m_NearCoruse < 0) {
        m_CurrBezier =
            HuntingGround::current().GetNearCoruseBezier(from, m_NearCoruse, m_CoruseIndex, m_isNearPathBeginStart);
        m_CurrTime = 0;
    }
    m_Steering.InitRotation();
    if (!m_Steering.agent() || !m_CurrBezier || m_CurrTime > 0) return;  // it keeps its destination
    if (m_isNearPathBeginStart || isReset)
        m_Steering.m_DestPos = m_CurrBezier->GetVec3(0);
    else
        GetNextNearPos(from);
    SetNextMovePath();
}

void AnimalFlight::GetNextNearPos(Vec3 pos) {
    float nearest = 99999;
    // Compares the six points at 0, 0.2 and so on up to 1. The flight continues from the nearest,
    // so the part of the segment before it is skipped.
    for (int i = 0; i <= 5; ++i) {
        const float time = static_cast<float>(i) * Step;
        const Vec3 point = m_CurrBezier->GetVec3(time);
        const float distance = groundDistance(point, pos);
        if (distance >= nearest) continue;
        nearest = distance;
        m_Steering.m_DestPos = Vec3(point.x, 0, point.z);
        m_CurrTime = time;
    }
}

void AnimalFlight::SetNextMovePath() {
    m_Steering.InitRotation();
    if (!m_Steering.agent()) return;
    if (Vec3 found; m_Steering.GetNavMeshPath(m_Steering.m_DestPos, found)) {
        m_Steering.m_DestPos = found;
        m_Steering.StartPath(true);
    } else {
        m_Steering.StartStraight(true);
    }
}

bool AnimalFlight::Update() {
    if (!m_Steering.agent()) return true;
    // While the path isn't finished, the flight goes on. Once it is, the result depends on whether
    // another point follows.
    if (!m_Steering.IsTurning()) return !m_Steering.UpdatePath() || NextMoveUpdate(false);
    const auto turn = m_Steering.SetRotationPath(true);
    if (turn == AnimalSteering::Turn::None) m_Steering.SetNavDestination(m_Steering.m_DestPos);
    return turn != AnimalSteering::Turn::Lost || NextMoveUpdate(true);
}

bool AnimalFlight::NextMoveUpdate(bool isRotation) {
    if (!m_CurrBezier) return false;
    bool isAtPoint = true;
    // After a lost turn the animal may not be at its point yet. It is then sent there again, and
    // m_CurrTime advances only if it has arrived.
    if (isRotation) {
        m_Steering.m_DestPos = m_CurrBezier->GetVec3(m_CurrTime);
        m_Steering.SetNavDestination(m_Steering.m_DestPos);
        isAtPoint = m_Steering.UpdatePath();
    }
    if (isAtPoint) {
        m_CurrTime += Step;
        if (m_CurrTime >= 1) {
            if (!SetNextDestPosition()) return false;
        } else {
            m_Steering.m_DestPos = m_CurrBezier->GetVec3(m_CurrTime);
        }
    }
    SetNextMovePath();
    return true;
}

bool AnimalFlight::SetNextDestPosition() {
    // The end point gets a step of its own. From 0.8 the time reaches 1, which is below 1.2, so
    // the animal runs to the end. The next step gives 1.2 and loads the following segment.
    if (m_CurrTime < 1.2f) {
        m_Steering.m_DestPos = m_CurrBezier->m_vEnd;
        m_CurrTime = 1;
        return true;
    }
    m_CurrBezier = HuntingGround::current().GetNextCoruseBezier(m_NearCoruse, ++m_CoruseIndex);
    if (!m_CurrBezier) return false;
    m_Steering.m_DestPos = m_CurrBezier->m_vStart;
    m_CurrTime = 0;
    return true;
}

}  // namespace archery
