#include "hunt/round/RoundSpawns.h"

#include "core/SharedRandom.h"
#include "core/TransformUtility.h"
#include "data/views/DataManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

// --- places and ways ---

void RoundSpawns::clearCourses() {
    SpawnStop();  // it walks these lists
    m_listCourse.clear();
    m_listSpawnInfos.clear();
}

void RoundSpawns::SetCoruse() {
    clearCourses();
    if (!m_CurrPreset) return;
    if (const Transform* parent = m_CurrPreset->CourseParent.get()) {
        for (CourseObject* course : parent->getComponentsInChildren<CourseObject>())
            if (!course->ListCourse().empty()) m_listCourse.push_back(course);
    }
    Transform* parent = m_CurrPreset->SpawnParent.get();
    if (!parent) return;
    if (m_isTutorial) {
        if (Transform* places = TransformUtility::FindChildByName(parent, "Tutorial")) places->setActive(true);
    }
    const auto places = parent->getComponentsInChildren<SpawnInfo>();
    if (m_isTutorial) std::ranges::copy_if(places, std::back_inserter(m_listSpawnInfos), &SpawnInfo::IsTutorial);
    if (m_listSpawnInfos.empty()) m_listSpawnInfos.assign(places.begin(), places.end());
}

std::optional<Bezier3> RoundSpawns::GetNearCoruseBezier(Vec3 pos, int& course, int& index, bool& isBeginStart) const {
    course = index = -1;
    isBeginStart = false;
    std::optional<Bezier3> best;
    float nearest = 9999999;
    for (size_t i = 0; i < m_listCourse.size(); ++i) {
        const CourseObject* way = m_listCourse[i].get();
        if (!way) continue;
        if (way->CheckFixCourse(pos)) {
            course = static_cast<int>(i);
            index = 0;
            isBeginStart = true;
            return way->GetBezier(0);
        }
        int segment;
        const auto found = way->GetNearBezier3(pos, segment);
        const float distance = found ? groundDistance(found->m_vStart, pos) : nearest;
        if (distance >= nearest) continue;
        nearest = distance;
        best = found;
        course = static_cast<int>(i);
        index = segment;
    }
    return best;
}

std::optional<Bezier3> RoundSpawns::GetNextCoruseBezier(int course, int index) const {
    if (course < 0 || course >= static_cast<int>(m_listCourse.size())) return std::nullopt;
    const CourseObject* way = m_listCourse[static_cast<size_t>(course)].get();
    return way ? way->GetBezier(index) : std::nullopt;
}

// --- spawning ---

void RoundSpawns::PreloadSpawnData(AnimalList list, int round) {
    std::vector<const CRefAnimal*> kinds;
    for (const auto& animal : list) {
        const CRefAnimal* kind = animal ? DataManager::Instance().GetAnimalRef(animal->AnimalID) : nullptr;
        if (kind && std::ranges::find(kinds, kind) == kinds.end()) kinds.push_back(kind);
    }
    m_targetRound = round;
    m_listPreloadAnimals = std::move(list);
    m_LoadSpawnData = false;
    AnimalManager::Instance()->PreloadSpawnList(kinds);
}

bool RoundSpawns::IsPreloadComplete() const {
    return AnimalManager::Instance()->IsPreloadComplete();
}

void RoundSpawns::SpawnClear() {
    SpawnStop();
    m_LoadSpawnData = false;
}

static bool isOutOfSight(const Ref<SpawnInfo>& place) {
    Vec3 seen;
    return place && !UIUtility::GetPosViewportPoint(place->object().position(), seen);
}

Routine RoundSpawns::SpawnAnimals() {
    while (!IsPreloadComplete()) co_await nextFrame();
    LoadSpawnData(m_targetRound, std::move(m_listPreloadAnimals));
    while (m_SpawnLoadCoroutine.isRunning()) co_await nextFrame();
}

// Later rounds of a duel keep the places of the first.
void RoundSpawns::LoadSpawnData(int turn, AnimalList list) {
    if (turn <= 1) SetCoruse();
    if (!m_SpawnLoadCoroutine.isRunning()) m_SpawnLoadCoroutine.play(this, SpawnLoadCoroutine(std::move(list)));
}

// Both players of a duel draw the same places in the same situation: a place is drawn only where there is a
// choice, and each one once before any is used again.
Routine RoundSpawns::SpawnLoadCoroutine(AnimalList list) {
    if (!m_CurrPreset || list.empty() || m_listSpawnInfos.empty()) co_return;
    while (CameraManager::Instance()->IsCameraViewMove()) co_await nextFrame();
    std::vector<Ref<SpawnInfo>> outOfSight;
    std::ranges::copy_if(m_listSpawnInfos, std::back_inserter(outOfSight), isOutOfSight);
    auto& places = outOfSight.empty() ? m_listSpawnInfos : outOfSight;
    size_t left = places.size();
    for (const auto& animal : list) {
        const size_t drawn = left > 1 ? static_cast<size_t>(Utility::RandomRange(0, static_cast<int>(left))) : 0;
        SpawnInfo* place = places[drawn].get();
        std::swap(places[drawn], places[left - 1]);
        left = left > 1 ? left - 1 : places.size();
        if (!m_CurrPreset) co_return;
        AnimalManager::Instance()->SpawnAnimal(place, animal, &m_CurrPreset->object(), true);
        co_await nextFrame();
    }
    m_LoadSpawnData = true;
}

}  // namespace archery
