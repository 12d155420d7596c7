#pragma once

// The player's shots. What a shot does is decided when the string is let go: its whole path is computed and
// tried against the scene, and an arrow that will hit an animal only replays it. One that will not flies in
// real time and may still meet an animal that walks into its way.
//
// Every flight owns its path, its hit and its flags, so that one which ends late cannot disturb the next
// stroke. Base of the PlayerManager.

#include <memory>
#include <optional>
#include <vector>

#include "core/CommonDefine.h"
#include "core/MonoBehaviourObject.h"
#include "engine/base/Signal.h"
#include "engine/physics/Physics.h"
#include "hunt/ArcherPlayer.h"
#include "hunt/ArrowObject.h"

namespace archery {

class Animal;

// What lies in an arrow's way.
struct ArrowHit {
    int32_t result = 0;  // HitTypes: -1 an obstacle, 0 nothing, else the parts of an animal's body
    Vec3 point{0};
    Ref<Transform> parent;  // what the arrow sticks in
    Ref<Animal> animal;
    bool isAnimal() const { return result > 0; }
};

class PlayerShots : public MonoBehaviourObject {
public:
    // How a killing shot is shown.
    NESTED_ENUM(ShotCamMovingType, int32_t, None = 0, ChaseAndSlowHitCam, HitCam)

    struct Shot {
        Ref<ArrowObject> arrow;
        std::vector<Vec3> path;  // of the arrow's origin
        ArrowHit hit;            // at the path's end
        int32_t damage = 0;      // decided with the path
        bool isPerfect = false;
        bool isLastShot = false;  // it kills
        ShotCamMovingType cam = ShotCamMovingType::ChaseAndSlowHitCam;
    };

    bool IsAimBonus = true;  // the next shot is perfect; the aiming panel knows

    bool IsLastShot() const { return m_isLastShot; }  // a killing shot is being shown
    bool IsShotEndCheck() const { return m_isShot && m_isArrowFly && !m_ArrowMoveCoroutine.isRunning(); }
    const Shot* CurrentShot() const { return m_shot.get(); }

    // For displays: an arrow has hit, and the animal has taken the damage.
    Signal<Animal*, int32_t /*hitResult*/, bool /*isCritical*/> OnDamage;
    Signal<> OnLastShot;  // a killing shot is on its way

    // Whether something lies that far ahead.
    static std::optional<ArrowHit> GetHitInfo(Vec3 pos, Vec3 dir, float distance);

    void ClearArrowInfo();  // before each stroke
    void ClearArrow();      // with all arrows that stick somewhere

    Ref<ArcherPlayer> m_MyCharacter;  // the own archer, in the hunt and in the lobby
    bool m_isLastShot = false;

protected:
    void SetShotInfo();   // the string is let go
    void SetArrowMove();  // the arrow leaves the bow

    bool m_isShot = false, m_isArrowFly = false;

private:
    std::shared_ptr<Shot> m_shot;                // of this stroke
    std::vector<Ref<ArrowObject>> m_listArrows;  // all of this hunt
    RoutineSlot m_ArrowMoveCoroutine;            // the stroke lasts as long as it runs
};

}  // namespace archery
