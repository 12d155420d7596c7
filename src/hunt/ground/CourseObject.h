#pragma once

// A way out of sight for animals that flee: its points in the order of their names, joined by segments.
// A point with a child starts a curve, which the child pulls towards itself.

#include <optional>
#include <vector>

#include "engine/base/Bounds.h"
#include "engine/object/SceneObject.h"
#include "hunt/ground/Bezier3.h"

namespace archery {

using namespace engine;

// As seen from above.
inline float groundDistance(Vec3 a, Vec3 b) {
    return glm::distance(Vec2(a.x, a.z), Vec2(b.x, b.z));
}

// A place on the way where an animal may rest.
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
    // The segment whose start is nearest, height aside; index -1 when there is none.
    std::optional<Bezier3> GetNearBezier3(Vec3 pos, int& index) const;
    // An animal that stands here always takes this way, and from its start.
    bool CheckFixCourse(Vec3 pos) const;
    // The resting place at this point; none for a draw of `rate` or less.
    const IdleZoneInfo* CheckIdleZone(Vec3 destPos, float rate) const;

    FIELDS(CourseObject, m_listCoursePos, m_listIdleZone, m_listFixCourseZone)

private:
    void build();

    std::vector<Ref<Transform>> m_listCoursePos;
    std::vector<IdleZoneInfo> m_listIdleZone;
    std::vector<Bounds> m_listFixCourseZone;  // seen from this object's place
    std::vector<Bezier3> m_listCourse;
    bool m_isInit = false;
};

}  // namespace archery
