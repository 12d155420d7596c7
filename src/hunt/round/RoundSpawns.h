#pragma once

// Places the server's animals at the spawn points of the current preset: one per frame and, if possible, out of sight.
// Base class of RoundGround.

#include "hunt/ground/HuntingGround.h"
#include "net/game/FieldInfos.h"

namespace archery {

class RoundSpawns : public MonoBehaviourObject, public HuntingGround {
public:
    using AnimalList = std::vector<std::shared_ptr<CSpawnedAnimalInfo>>;

    // Sets the animals of the given hunting round, and starts loading their models.
    void PreloadSpawnData(AnimalList list, int round);
    bool IsPreloadComplete() const;
    Routine AwaitModels(float patience, int32_t animalID = 0) const;  // patience in seconds; animalID 0: all kinds
    bool HasModels(int32_t animalID = 0) const;                       // they are loaded; animalID 0: all kinds
    Routine SpawnAnimals(int32_t animalID = 0);  // waits only for models of this kind; ends when all animals are placed
    void SpawnStop() { m_SpawnLoadCoroutine.clear(); }
    void SpawnClear();

    void SetCoruse();  // reads spawn points and courses from the preset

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
