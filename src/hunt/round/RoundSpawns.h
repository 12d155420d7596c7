#pragma once

// Puts the server's animals on the places of the current preset, one a frame and out of sight where that is
// possible, and knows the ways on which they flee. Base of the RoundManager.

#include <optional>
#include <vector>

#include "core/MonoBehaviourObject.h"
#include "hunt/ground/BasePreset.h"
#include "hunt/ground/CourseObject.h"
#include "hunt/ground/SpawnInfo.h"
#include "net/game/FieldInfos.h"

namespace archery {

class RoundSpawns : public MonoBehaviourObject {
public:
    using AnimalList = std::vector<std::shared_ptr<CSpawnedAnimalInfo>>;

    // The next animals and the hunting round that they belong to; their models load from now on.
    void PreloadSpawnData(AnimalList list, int round);
    bool IsPreloadComplete() const;
    Routine SpawnAnimals();                                   // ends when all stand in place
    bool IsLoadSpawnData() const { return m_LoadSpawnData; }  // so they do
    void SpawnStop() { m_SpawnLoadCoroutine.clear(); }
    void SpawnClear();

    // Takes the places and ways from the preset; those of the tutorial in the tutorial.
    void SetCoruse();
    const std::vector<Ref<SpawnInfo>>& ListSpawnInfos() const { return m_listSpawnInfos; }

    // The segment on which an animal starts to flee: of the way that claims its place, else the nearest one.
    // None, and -1, without a way.
    std::optional<Bezier3> GetNearCoruseBezier(Vec3 pos, int& course, int& index, bool& isBeginStart) const;
    std::optional<Bezier3> GetNextCoruseBezier(int course, int index) const;  // none after the last one

    bool IsTutorial() const { return m_isTutorial; }

protected:
    void clearCourses();

    Ref<BasePreset> m_CurrPreset;
    bool m_isTutorial = false;

private:
    void LoadSpawnData(int turn, AnimalList list);
    Routine SpawnLoadCoroutine(AnimalList list);

    std::vector<Ref<CourseObject>> m_listCourse;
    std::vector<Ref<SpawnInfo>> m_listSpawnInfos;
    AnimalList m_listPreloadAnimals;
    int m_targetRound = 0;
    bool m_LoadSpawnData = false;
    RoutineSlot m_SpawnLoadCoroutine;
};

}  // namespace archery
