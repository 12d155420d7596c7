#include "hunt/round/RoundSpawns.h"

#include "core/SharedRandom.h"
#include "core/TimeHelper.h"
#include "data/views/DataManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

void RoundSpawns::SetCoruse() {
    SpawnStop();  // it walks the list of places
    findCourses();
}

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

Routine RoundSpawns::AwaitModels(float patience) const {
    const float since = TimeHelper::realtimeSinceStartup();
    while (!IsPreloadComplete() && TimeHelper::realtimeSinceStartup() - since < patience) co_await nextFrame();
}

bool RoundSpawns::HasModels(int32_t animalID) const {
    return IsPreloadComplete() && std::ranges::all_of(m_listPreloadAnimals, [animalID](const auto& animal) {
               if (animalID && animal && animal->AnimalID != animalID) return true;
               const CRefAnimal* kind = animal ? DataManager::Instance().GetAnimalRef(animal->AnimalID) : nullptr;
               return kind && AnimalManager::Instance()->IsLoaded(*kind);
           });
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

// Later rounds of a duel keep the places of the first, if that had its animals.
void RoundSpawns::LoadSpawnData(int turn, AnimalList list) {
    const bool hasPlaces = std::ranges::any_of(m_listSpawnInfos, [](const auto& place) { return bool(place); });
    if (turn <= 1 || !hasPlaces) SetCoruse();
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
