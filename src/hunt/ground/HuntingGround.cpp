/*
 * Tells the hunt about its current stage: the times of a round, the archer's place, the courses
 * for fleeing and the places where animals appear. Times come from the table row of stage and
 * mode, looked up on each call, with a fallback if there is no row. findCourses fills the lists
 * from the preset. The course and segment numbers from GetNearCoruseBezier serve as input for
 * GetNextCoruseBezier and hold only until the lists are filled or cleared again.
 */
#include "hunt/ground/HuntingGround.h"

#include <algorithm>

#include "core/CommonDefine.h"
#include "core/TransformUtility.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"

namespace archery {

const HuntingGround& HuntingGround::current() {
    // Stands in while there is no ground, so that callers always get a valid reference.
    static const HuntingGround nowhere;
    return s_current ? *s_current : nowhere;
}

HuntingGround::~HuntingGround() {
    // Another ground may already have become the current one and must then stay so.
    if (s_current == this) s_current = nullptr;
}

// --- stage and mode ---

// Table rows are not cached, as they change when the tables are loaded again.
const CRefStage* HuntingGround::CurrStageRef() const {
    return DataManager::Instance().GetStageRef(m_CurrStageID);
}

const CRefMode* HuntingGround::modeRow() const {
    return DataManager::Instance().GetStageInfo(m_CurrStageID, m_CurrGameMode);
}

int32_t HuntingGround::CurrCountryID() const {
    const CRefStage* stage = CurrStageRef();
    return stage ? stage->CountryID : 0;
}

double HuntingGround::GetRoundTurnTime() const {
    const CRefMode* mode = modeRow();
    // The tables hold milliseconds, so 15000 becomes 15 seconds.
    return mode ? mode->RoundDurationMS / 1000.0 : CommonDefine::DefaultPlayerTurnTime;
}

double HuntingGround::GetRoundStartRunningTime() const {
    const CRefMode* mode = modeRow();
    return mode ? mode->AnimalStartRunningTimeMS / 1000.0 : CommonDefine::DefaultStartRunningTime;
}

float HuntingGround::TimeOutDuration() const {
    const CRefMode* mode = modeRow();
    return mode ? static_cast<float>(mode->TimeOutDurationMS) / 1000 : 0;
}

// --- where the archer stands ---

Transform* HuntingGround::GetStartTransform() const {
    return m_CurrPreset ? m_CurrPreset->StartPoint.get() : nullptr;
}

Vec3 HuntingGround::GetStartPos() const {
    const Transform* start = GetStartTransform();
    return start ? start->position() : Vec3(0);
}

float HuntingGround::GetMoveAbleX() const {
    return m_CurrPreset ? m_CurrPreset->MoveAbleX : 0;
}

// --- where animals live and flee ---

void HuntingGround::clearCourses() {
    m_listCourse.clear();
    m_listSpawnInfos.clear();
}

void HuntingGround::findCourses() {
    // Comes before the check of the preset, so that no courses of an earlier one remain.
    clearCourses();
    if (!m_CurrPreset) return;
    if (const Transform* parent = m_CurrPreset->CourseParent.get()) {
        // ListCourse also builds the course if that has not happened yet, which the const lookups
        // below rely on. Courses without segments are left out.
        for (CourseObject* course : parent->getComponentsInChildren<CourseObject>())
            if (!course->ListCourse().empty()) m_listCourse.push_back(course);
    }
    Transform* parent = m_CurrPreset->SpawnParent.get();
    if (!parent) return;
    if (m_isTutorial) {
        // Switched on before the search, so that the tutorial's places are active when they are
        // collected.
        if (Transform* places = TransformUtility::FindChildByName(parent, "Tutorial")) places->setActive(true);
    }
    const auto places = parent->getComponentsInChildren<SpawnInfo>();
    if (m_isTutorial) std::ranges::copy_if(places, std::back_inserter(m_listSpawnInfos), &SpawnInfo::IsTutorial);
    // Outside the tutorial the list is still empty here and takes all places. A tutorial without
    // places of its own falls back to them too.
    if (m_listSpawnInfos.empty()) m_listSpawnInfos.assign(places.begin(), places.end());
}

std::optional<Bezier3> HuntingGround::GetNearCoruseBezier(Vec3 pos, int& course, int& index, bool& isBeginStart) const {
    course = index = -1;
    isBeginStart = false;
    std::optional<Bezier3> best;
    float nearest = 9999999;
    for (size_t i = 0; i < m_listCourse.size(); ++i) {
        const CourseObject* way = m_listCourse[i].get();
        if (!way) continue;
        // A fixed zone beats nearness: the first course with such a zone is taken from its first
        // segment, even if a nearer one was found before.
        if (way->CheckFixCourse(pos)) {
            course = static_cast<int>(i);
            index = 0;
            isBeginStart = true;
            return way->GetBezier(0);
        }
        int segment;
        const auto found = way->GetNearBezier3(pos, segment);
        // A course without segments gets the distance to beat, so the next line skips it.
        const float distance = found ? groundDistance(found->m_vStart, pos) : nearest;
        if (distance >= nearest) continue;
        nearest = distance;
        best = found;
        course = static_cast<int>(i);
        index = segment;
    }
    return best;
}

std::optional<Bezier3> HuntingGround::GetNextCoruseBezier(int course, int index) const {
    if (course < 0 || course >= static_cast<int>(m_listCourse.size())) return std::nullopt;
    // The index is used as given, so the caller must have advanced it already. Past the last
    // segment the result is nullopt.
    const CourseObject* way = m_listCourse[static_cast<size_t>(course)].get();
    return way ? way->GetBezier(index) : std::nullopt;
}

}  // namespace archery
