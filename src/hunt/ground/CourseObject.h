#pragma once

// A course along which fleeing animals run out of sight. Its points are sorted by name and joined by segments. If a
// point has a child, the segment that starts there is a curve with the child as its control point.

#include <optional>
#include <vector>

#include "engine/base/Bounds.h"
#include "engine/object/SceneObject.h"
#include "hunt/ground/Bezier3.h"

namespace archery {

using namespace engine;

// Ignores the height.
inline float groundDistance(Vec3 a, Vec3 b) {
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

// A place on the course where an animal may rest.
struct IdleZoneInfo {
    Ref<Transform> IdlePoint;
    float IdlePlayTime = 0;
    Bounds m_IdleBound{Vec3(0), Vec3(10)};
    FIELDS(IdleZoneInfo, IdlePoint, IdlePlayTime, m_IdleBound)
};

class CourseObject : public Component {
public:
    void awake() override;

    const std::vector<Bezier3>& ListCourse();  // empty with fewer than two points
    std::optional<Bezier3> GetBezier(int index) const;
    // The segment whose start is nearest to `pos`, ignoring the height. Without segments: nullopt, and `index` is -1.
    std::optional<Bezier3> GetNearBezier3(Vec3 pos, int& index) const;
    // True if animals at this position always take this course, from its start.
    bool CheckFixCourse(Vec3 pos) const;
    // The resting place at this point. Null if there is none, or if a random number from 0 to 1 is at most `rate`.
    const IdleZoneInfo* CheckIdleZone(Vec3 destPos, float rate) const;

    FIELDS(CourseObject, m_listCoursePos, m_listIdleZone, m_listFixCourseZone)

private:
    void build();

    std::vector<Ref<Transform>> m_listCoursePos;
    std::vector<IdleZoneInfo> m_listIdleZone;
    std::vector<Bounds> m_listFixCourseZone;  // relative to this object's position
    std::vector<Bezier3> m_listCourse;
    bool m_isInit = false;
};

}  // namespace archery
