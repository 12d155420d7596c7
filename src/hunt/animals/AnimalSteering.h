#pragma once

// Brings one animal to a place on the navigation mesh. An animal that looks elsewhere first follows probe
// points beside its nose, so that it walks a bow and does not turn on the spot.

#include "engine/navigation/NavMeshAgent.h"

namespace archery {

using namespace engine;

class AnimalSteering {
public:
    enum class Turn { Lost = -1, None = 0, Turning = 1 };

    // Stands on the mesh from now on. Without an agent nothing moves.
    void Init(NavMeshAgent* agent, bool isWalking);
    NavMeshAgent* agent() const;  // none while it is switched off
    void SetSpeed(float speed, float rate = 1);
    void SetAvoidancePriority(int change);  // to the model's own
    void SetStopped(bool isStopped);

    Vec3 m_DestPos{0};
    void InitRotation();
    // A way to the place, and the place itself as it lies on the mesh. False when no way leads there.
    bool GetNavMeshPath(Vec3 pos, Vec3& found);
    // Sets out on the way found last, or straight to the place; the animal may have to turn first.
    void StartPath(bool isRun);
    void StartStraight(bool isRun);
    bool SetNavDestination(Vec3 pos);  // not while the map is hidden
    bool UpdatePath() const;           // it has arrived
    // One step of the turn towards the destination. Lost: it is there, or does not come nearer.
    Turn SetRotationPath(bool isRun);
    bool IsTurning() const { return m_isRotation; }

    bool GetNavMeshPoint(Vec3 pos, Vec3& found) const;

private:
    Ref<NavMeshAgent> m_Agent;
    NavMeshPath m_NavMeshPath;
    float m_NavMeshStopDis = 1;
    int m_AvoidancePriority = 50;
    Vec3 m_RotatePos{0};    // the last probe
    float m_PrevAngle = 0;  // degrees that were left to turn
    bool m_isRotation = false;
};

}  // namespace archery
