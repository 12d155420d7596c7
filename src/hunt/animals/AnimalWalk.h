#pragma once

// Where an animal wanders while nothing disturbs it: to places around the middle of an area, and after a
// while to the next area of its spawn point.

#include "hunt/animals/AnimalSteering.h"
#include "hunt/ground/SpawnInfo.h"

namespace archery {

class AnimalWalk {
public:
    explicit AnimalWalk(AnimalSteering& steering) : m_Steering(steering) {}

    void SetSpawnPointInfo(SpawnInfo* info);
    Vec3 m_OriPos{0};  // the areas lie around it

    // Sets out for a new place. False when no way was found.
    bool Start(Vec3 from);
    bool Update();  // false when the walk is over
    bool IsZoneNew() const { return m_NextIdleWalkTime < 0; }

private:
    void SetNextIdleWalkZone();
    void SetIdleBound(const Bounds& bound);
    void updateZone();

    AnimalSteering& m_Steering;
    Ref<SpawnInfo> m_SpawnPointInfo;
    Bounds m_WalkBound;
    IdleWalkBoundInfo m_IdleWalkBoundInfo;
    float m_NextIdleWalkTime = 0;  // game time; -1: the area is new, 0: the time there has not begun
};

}  // namespace archery
