#pragma once

// Lets an animal wander while nothing disturbs it: to random places in an area, and after a while in the next area of
// its spawn point.

#include "hunt/animals/AnimalSteering.h"
#include "hunt/ground/SpawnInfo.h"

namespace archery {

class AnimalWalk {
public:
    explicit AnimalWalk(AnimalSteering& steering) : m_Steering(steering) {}

    void SetSpawnPointInfo(SpawnInfo* info);
    Vec3 m_OriPos{0};  // the areas are relative to this place

    // Starts a walk to a new place. False if no path was found.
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
    float m_NextIdleWalkTime = 0;  // when to change the area, in game time; -1: the area is new, 0: not set yet
};

}  // namespace archery
