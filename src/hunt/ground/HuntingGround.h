#pragma once

// The current hunting ground, as archer and animals know it: its stage and mode, where the archer stands, and where
// animals live and flee. The RoundManager is the only instance; all others only read it.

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
    static const HuntingGround& current();  // an empty ground if there is no RoundManager
    HuntingGround(const HuntingGround&) = delete;
    HuntingGround& operator=(const HuntingGround&) = delete;

    bool IsVisibleRoundObject() const { return m_isVisibleRoundObject; }
    bool IsTutorial() const { return m_isTutorial; }  // true in the player's first hunts

    // --- stage and mode ---
    int32_t CurrStageID() const { return m_CurrStageID; }
    int32_t CurrCountryID() const;
    const CRefStage* CurrStageRef() const;
    EGameMode CurrStageGameMode() const { return m_CurrGameMode; }
    double GetRoundTurnTime() const;          // seconds
    double GetRoundStartRunningTime() const;  // seconds; has no effect
    float TimeOutDuration() const;            // seconds until fleeing animals count as gone

    // --- where the archer stands ---
    Transform* GetStartTransform() const;  // null without a preset
    Vec3 GetStartPos() const;
    float GetMoveAbleX() const;

    // --- where animals live and flee ---
    const std::vector<Ref<SpawnInfo>>& ListSpawnInfos() const { return m_listSpawnInfos; }
    bool IsLoadSpawnData() const { return m_LoadSpawnData; }  // the animals have been placed
    // The course segment on which an animal at `pos` starts to flee. If CheckFixCourse(pos) is true for a course, this
    // is the first segment of that course, and isBeginStart is true; otherwise the nearest segment. Without a course:
    // nullopt, and both indices are -1.
    std::optional<Bezier3> GetNearCoruseBezier(Vec3 pos, int& course, int& index, bool& isBeginStart) const;
    std::optional<Bezier3> GetNextCoruseBezier(int course, int index) const;  // nullopt after the last one

protected:
    HuntingGround() = default;
    ~HuntingGround();
    void makeCurrent() { s_current = this; }

    // Reads spawn points and courses from the preset; in the tutorial only the spawn points made for it, if any.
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
