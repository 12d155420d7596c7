#pragma once

// A spawn point: a place where an animal of the hunt appears, and the areas around it where it wanders.

#include <vector>

#include "core/MonoBehaviourObject.h"
#include "engine/base/Bounds.h"
#include "hunt/ground/CourseObject.h"

namespace archery {

// An area in which an animal wanders, relative to the position where it appeared, and the seconds that it stays there.
struct IdleWalkBoundInfo {
    Bounds IdlwWalkBounds;
    float IdleWalkTime = 0;

    Vec3 center() const { return IdlwWalkBounds.center; }
    Vec3 size() const { return IdlwWalkBounds.size(); }
    bool isValid() const { return size() != Vec3(0); }
    bool operator==(const IdleWalkBoundInfo&) const = default;
    FIELDS(IdleWalkBoundInfo, IdlwWalkBounds, IdleWalkTime)
};

class SpawnInfo : public MonoBehaviourObject {
public:
    void awake() override { SpawnIndex(); }

    bool IsTutorial() const { return m_isTutorial; }
    const Bounds& WalkBounds() const { return m_WalkBounds; }
    int32_t SpawnIndex();  // the number in the object's name: 2 for "Spawn2"; 1 without one
    const std::vector<Ref<CourseObject>>& ListMovePath();

    // The position for a new animal: the spawn point itself, or a random position in its first area. Uses the random
    // numbers that both players of a duel share.
    Vec3 GetPos(bool isRandom) const;
    IdleWalkBoundInfo GetStartIdleWalkZone() const;
    // A random one of the further areas, but not `prevZone`. Returns `prevZone` if there is no other. Uses the shared
    // random numbers, too.
    IdleWalkBoundInfo GetNextIdleWalkZone(const IdleWalkBoundInfo& prevZone) const;
    bool ValidCheckIdleWalkZone() const;

    FIELDS(SpawnInfo, m_isTutorial, m_IdleWalkTime, m_WalkBounds, m_listWalkIdles)

private:
    bool m_isTutorial = false;
    float m_IdleWalkTime = 0;  // seconds in the first area
    Bounds m_WalkBounds;       // the first area
    std::vector<IdleWalkBoundInfo> m_listWalkIdles;
    std::optional<std::vector<Ref<CourseObject>>> m_ListMovePath;
    int32_t m_SpawnIndex = 0;
};

}  // namespace archery
