/*
 * Joins sorted points into the segments of a course and finds the segment, fixed zone or resting
 * place for a position. The segments are built in awake or by the first ListCourse, whichever
 * comes first. The const lookups only read them, so before that they find no segment.
 */
#include "hunt/ground/CourseObject.h"

#include <algorithm>

#include "core/SharedRandom.h"
#include "core/Utility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(CourseObject).forBundles();

void CourseObject::awake() {
    build();
}

const std::vector<Bezier3>& CourseObject::ListCourse() {
    if (!m_isInit) build();
    return m_listCourse;
}

// "Pos (2)" counts as "Pos".
static std::string_view sortName(const Ref<Transform>& point) {
    std::string_view name = point->name;
    // Names are compared as text, so "Pos 10" comes before "Pos 2". Points whose names count as
    // equal keep their order in the list.
    name = name.substr(0, name.find('('));
    while (name.starts_with(' ')) name.remove_prefix(1);
    while (name.ends_with(' ')) name.remove_suffix(1);
    return name;
}

void CourseObject::build() {
    m_isInit = true;
    m_listCourse.clear();
    // Empty entries must go first, as sortName reads the name of each point.
    std::erase(m_listCoursePos, nullptr);
    std::ranges::stable_sort(m_listCoursePos, {}, sortName);
    // Three points make two segments.
    for (size_t i = 1; i < m_listCoursePos.size(); ++i) {
        const Transform& from = *m_listCoursePos[i - 1];
        const Vec3 end = m_listCoursePos[i]->position();
        if (from.childCount() > 0)
            m_listCourse.emplace_back().Set(true, from.position(), from.child(0)->position(), end);
        else
            m_listCourse.emplace_back().Set(from.position(), end);
    }
}

std::optional<Bezier3> CourseObject::GetBezier(int index) const {
    if (index < 0 || index >= static_cast<int>(m_listCourse.size())) return std::nullopt;
    return m_listCourse[static_cast<size_t>(index)];
}

std::optional<Bezier3> CourseObject::GetNearBezier3(Vec3 pos, int& index) const {
    index = -1;
    float nearest = 9999999;
    for (size_t i = 0; i < m_listCourse.size(); ++i) {
        const float distance = groundDistance(m_listCourse[i].m_vStart, pos);
        // Of equally near segments the first one wins.
        if (distance >= nearest) continue;
        nearest = distance;
        index = static_cast<int>(i);
    }
    return GetBezier(index);
}

bool CourseObject::CheckFixCourse(Vec3 pos) const {
    // Only the object's position counts here; its rotation does not turn the zones.
    const Vec3 relativePos = pos - object().position();
    return std::ranges::any_of(m_listFixCourseZone, [&](const Bounds& zone) { return zone.contains(relativePos); });
}

const IdleZoneInfo* CourseObject::CheckIdleZone(Vec3 destPos, float rate) const {
    // A higher rate means less rest: at 0.3 an animal may rest in about 70 percent of the cases.
    if (m_listIdleZone.empty() || Utility::RandomRange(0.0f, 1.0f) <= rate) return nullptr;
    for (const IdleZoneInfo& zone : m_listIdleZone) {
        if (!zone.IdlePoint) continue;
        const Vec3 point = zone.IdlePoint->position();
        if (Utility::V3Equal(Vec3(point.x, 0, point.z), Vec3(destPos.x, 0, destPos.z))) return &zone;
    }
    return nullptr;
}

}  // namespace archery
