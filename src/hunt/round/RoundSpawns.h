#pragma once

// Puts the server's animals on the places of the current preset, one a frame and out of sight where that is
// possible. Base of the RoundGround.

#include "hunt/ground/HuntingGround.h"
#include "net/game/FieldInfos.h"

namespace archery {

class RoundSpawns : public MonoBehaviourObject, public HuntingGround {
public:
    using AnimalList = std::vector<std::shared_ptr<CSpawnedAnimalInfo>>;

    // The next animals and the hunting round that they belong to; their models load from now on.
    void PreloadSpawnData(AnimalList list, int round);
    bool IsPreloadComplete() const;
    Routine AwaitModels(float patience, int32_t animalID = 0) const;  // of that kind, or of all; seconds at most
    bool HasModels(int32_t animalID = 0) const;                       // they have come
    Routine SpawnAnimals(int32_t animalID = 0);  // does not wait for other kinds; ends when all stand in place
    void SpawnStop() { m_SpawnLoadCoroutine.clear(); }
    void SpawnClear();

    void SetCoruse();  // takes places and ways from the preset

private:
    struct Arrival {
        Ref<SpawnInfo> place;
        std::shared_ptr<CSpawnedAnimalInfo> animal;
    };

    void LoadSpawnData(int turn, AnimalList list);
    Routine SpawnLoadCoroutine(AnimalList list);
    Routine SpawnLateCoroutine(std::vector<Arrival> late);
    bool spawn(const Arrival& arrival) const;

    AnimalList m_listPreloadAnimals;
    int m_targetRound = 0;
    RoutineSlot m_SpawnLoadCoroutine;
};

}  // namespace archery
