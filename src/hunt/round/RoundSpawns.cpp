#include "hunt/round/RoundSpawns.h"

#include "core/SharedRandom.h"
#include "core/TimeHelper.h"
#include "data/views/DataManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

void RoundSpawns::SetCoruse() {
    SpawnStop();  // a running spawn uses the list of spawn points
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

Routine RoundSpawns::AwaitModels(float patience, int32_t animalID) const {
    const float since = TimeHelper::realtimeSinceStartup();
    while (!HasModels(animalID) && !IsPreloadComplete() && TimeHelper::realtimeSinceStartup() - since < patience)
        co_await nextFrame();
}

static bool hasModel(const std::shared_ptr<CSpawnedAnimalInfo>& animal) {
    const CRefAnimal* kind = animal ? DataManager::Instance().GetAnimalRef(animal->AnimalID) : nullptr;
    return kind && AnimalManager::Instance()->IsLoaded(*kind);
}

bool RoundSpawns::HasModels(int32_t animalID) const {
    return std::ranges::all_of(m_listPreloadAnimals, [animalID](const auto& animal) {
        return (animalID && animal && animal->AnimalID != animalID) || hasModel(animal);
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

Routine RoundSpawns::SpawnAnimals(int32_t animalID) {
    while (!HasModels(animalID) && !IsPreloadComplete()) co_await nextFrame();
    LoadSpawnData(m_targetRound, std::move(m_listPreloadAnimals));
    while (m_SpawnLoadCoroutine.isRunning()) co_await nextFrame();
}

// Later rounds of a duel keep the spawn points of the first round, unless that round never placed its animals.
void RoundSpawns::LoadSpawnData(int turn, AnimalList list) {
    const bool hasPlaces = std::ranges::any_of(m_listSpawnInfos, [](const auto& place) { return bool(place); });
    if (turn <= 1 || !hasPlaces) SetCoruse();
    if (!m_SpawnLoadCoroutine.isRunning()) m_SpawnLoadCoroutine.play(this, SpawnLoadCoroutine(std::move(list)));
}

// Both players of a duel must get the same places. So a shared random number is drawn only if there is more than one
// place left. Each place is used once before any is used again.
Routine RoundSpawns::SpawnLoadCoroutine(AnimalList list) {
    if (!m_CurrPreset || list.empty() || m_listSpawnInfos.empty()) co_return;
    while (CameraManager::Instance()->IsCameraViewMove()) co_await nextFrame();
    std::vector<Ref<SpawnInfo>> outOfSight;
    std::ranges::copy_if(m_listSpawnInfos, std::back_inserter(outOfSight), isOutOfSight);
    auto& places = outOfSight.empty() ? m_listSpawnInfos : outOfSight;
    size_t left = places.size();
    std::vector<Arrival> late;
    for (const auto& animal : list) {
        const size_t drawn = left > 1 ? static_cast<size_t>(Utility::RandomRange(0, static_cast<int>(left))) : 0;
        SpawnInfo* place = places[drawn].get();
        std::swap(places[drawn], places[left - 1]);
        left = left > 1 ? left - 1 : places.size();
        if (!m_CurrPreset) co_return;
        if (const Arrival arrival{place, animal}; !spawn(arrival)) late.push_back(arrival);
        co_await nextFrame();
    }
    m_LoadSpawnData = true;
    co_await SpawnLateCoroutine(std::move(late));
}

// Places the animals whose models came late, each at the place that was drawn for it.
Routine RoundSpawns::SpawnLateCoroutine(std::vector<Arrival> late) {
    while (m_CurrPreset && !late.empty()) {
        const bool isLastChance = IsPreloadComplete();
        const auto next = std::ranges::find_if(late, [this](const Arrival& arrival) { return spawn(arrival); });
        if (next != late.end())
            late.erase(next);
        else if (isLastChance)
            co_return;
        co_await nextFrame();
    }
}

// Returns false if the animal's model is not loaded.
bool RoundSpawns::spawn(const Arrival& arrival) const {
    if (!hasModel(arrival.animal)) return false;
    AnimalManager::Instance()->SpawnAnimal(arrival.place.get(), arrival.animal, &m_CurrPreset->object(), true);
    return true;
}

}  // namespace archery
