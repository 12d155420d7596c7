#pragma once

// The ground that is hunted on, as archer and animals know it: its stage and mode, where the archer stands, and
// where animals live and flee. The RoundManager is the only one, and changes it.

#include <optional>
#include <vector>

#include "hunt/ground/BasePreset.h"
#include "hunt/ground/CourseObject.h"
#include "hunt/ground/SpawnInfo.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

struct CRefMode;
struct CRefStage;

class HuntingGround {
public:
    static const HuntingGround& current();  // an empty one while there is none
    HuntingGround(const HuntingGround&) = delete;
    HuntingGround& operator=(const HuntingGround&) = delete;

    bool IsVisibleRoundObject() const { return m_isVisibleRoundObject; }
    bool IsTutorial() const { return m_isTutorial; }  // the player's first hunts

    // --- stage and mode ---
    int32_t CurrStageID() const { return m_CurrStageID; }
    int32_t CurrCountryID() const;
    const CRefStage* CurrStageRef() const;
    EGameMode CurrStageGameMode() const { return m_CurrGameMode; }
    double GetRoundTurnTime() const;          // seconds
    double GetRoundStartRunningTime() const;  // until the animals flee by themselves
    float TimeOutDuration() const;            // until fleeing animals are gone

    // --- where the archer stands ---
    Transform* GetStartTransform() const;  // none without a preset
    Vec3 GetStartPos() const;
    float GetMoveAbleX() const;

    // --- where animals live and flee ---
    const std::vector<Ref<SpawnInfo>>& ListSpawnInfos() const { return m_listSpawnInfos; }
    bool IsLoadSpawnData() const { return m_LoadSpawnData; }  // all animals stand in their places
    // The segment on which an animal starts to flee: of the way that claims its place, else the nearest one.
    // None, and -1, without a way.
    std::optional<Bezier3> GetNearCoruseBezier(Vec3 pos, int& course, int& index, bool& isBeginStart) const;
    std::optional<Bezier3> GetNextCoruseBezier(int course, int index) const;  // none after the last one

protected:
    HuntingGround() = default;
    ~HuntingGround();
    void makeCurrent() { s_current = this; }

    // Takes the places and ways from the preset; those of the tutorial in the tutorial.
    void findCourses();
    void clearCourses();

    Ref<BasePreset> m_CurrPreset;
    bool m_isVisibleRoundObject = true;
    bool m_isTutorial = false;
    bool m_LoadSpawnData = false;
    int32_t m_CurrStageID = 0;
    EGameMode m_CurrGameMode = EGameMode::None;
    std::vector<Ref<SpawnInfo>> m_listSpawnInfos;

private:
    const CRefMode* modeRow() const;

    inline static const HuntingGround* s_current = nullptr;
    std::vector<Ref<CourseObject>> m_listCourse;
};

}  // namespace archery
