#pragma once

// Moves one animal to a place on the navigation mesh. If the animal faces another direction, it first follows probe
// points a little beside its nose, so that it walks in a curve and does not turn on the spot.

#include "engine/navigation/NavMeshAgent.h"

namespace archery {

using namespace engine;

class AnimalSteering {
public:
    enum class Turn { Lost = -1, None = 0, Turning = 1 };

    // isWalking: puts the animal on the mesh. Without an agent nothing moves.
    void Init(NavMeshAgent* agent, bool isWalking);
    NavMeshAgent* agent() const;  // null while it is disabled
    void SetSpeed(float speed, float rate = 1);
    void SetAvoidancePriority(int change);  // relative to the model's own priority
    void SetStopped(bool isStopped);

    Vec3 m_DestPos{0};
    void InitRotation();
    // Finds a path to `pos`, and the point on the mesh that is nearest to it. False if there is no path.
    bool GetNavMeshPath(Vec3 pos, Vec3& found);
    // Both start the movement: along the path that GetNavMeshPath found last, or as near to m_DestPos as any path
    // leads. The animal may have to turn first.
    void StartPath(bool isRun);
    void StartStraight(bool isRun);
    bool SetNavDestination(Vec3 pos);  // false without a path, or while the map is hidden
    bool UpdatePath() const;           // true once it has arrived
    // Makes one step of the turn towards m_DestPos. Lost: the animal has arrived, or the turn leads away from it.
    Turn SetRotationPath(bool isRun);
    bool IsTurning() const { return m_isRotation; }

    bool GetNavMeshPoint(Vec3 pos, Vec3& found) const;

private:
    Ref<NavMeshAgent> m_Agent;
    NavMeshPath m_NavMeshPath;
    float m_NavMeshStopDis = 1;
    int m_AvoidancePriority = 50;
    Vec3 m_RotatePos{0};    // the last probe point
    float m_PrevAngle = 0;  // degrees that were left to turn at the last step
    bool m_isRotation = false;
};

}  // namespace archery
