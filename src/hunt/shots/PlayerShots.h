#pragma once

// The player's shots. What a shot does is decided when the string is let go: its whole path is computed and
// tried against the scene, and an arrow that will hit an animal only replays it. One that will not flies in
// real time and may still meet an animal that walks into its way.
//
// Every flight owns its path, its hit and its flags, so that one which ends late cannot disturb the next
// stroke: time, animals and camera follow the current shot alone. Base of the PlayerManager.

#include <memory>

#include "core/CommonDefine.h"
#include "core/MonoBehaviourObject.h"
#include "engine/base/Signal.h"
#include "hunt/archer/ArcherPlayer.h"
#include "hunt/shots/ArrowPath.h"

namespace archery {

inline namespace C2GSProtocolData {
struct CNotifyKilledAnimalInfo;
}

class PlayerShots : public MonoBehaviourObject {
public:
    // How a killing shot is shown.
    NESTED_ENUM(ShotCamMovingType, int32_t, None = 0, ChaseAndSlowHitCam, HitCam)

    struct Shot {
        Ref<ArrowObject> arrow;
        ArrowPath path;
        ArrowHit hit;        // an animal: decided with the path, or met in flight
        int32_t damage = 0;  // decided with the hit
        bool isPerfect = false;
        bool isLastShot = false;  // it kills
        ShotCamMovingType cam = ShotCamMovingType::ChaseAndSlowHitCam;
        Vec3 archer{0}, start{0}, end{0};  // where the archer stood, where the arrow left the bow and landed
    };

    // What the sight shows: the animal that an arrow shot now would hit, where, and the way it would take.
    struct Aim {
        Animal* animal;
        Vec3 point, way;
    };
    Aim TakeAim() const;

    bool IsAimBonus = true;  // the next shot is perfect; the aiming panel knows

    bool IsLastShot() const { return m_isLastShot; }  // a killing shot is being shown
    bool IsShotEndCheck() const { return m_isShot && m_isArrowFly && !m_ArrowMoveCoroutine.isRunning(); }
    const Shot* CurrentShot() const { return m_shot.get(); }

    // For displays: an arrow has hit, and the animal has taken the damage.
    Signal<Animal*, int32_t /*hitResult*/, bool /*isCritical*/> OnDamage;
    Signal<> OnLastShot;  // a killing shot is on its way

    void ClearArrowInfo();  // before each stroke
    void ClearArrow();      // with all arrows that stick somewhere

    // What the hunt knows of the player's round.
    virtual double PlayerRemainTime() const = 0;  // in seconds
    virtual bool IsSlowItemUse() const = 0;
    virtual bool IsXRayItemUse() const = 0;
    // The server learns how it ended. Only the first report of a round counts; one without a spawn id says that all
    // animals are gone.
    virtual void EndRound(const CNotifyKilledAnimalInfo& report) = 0;

    Ref<ArcherPlayer> m_MyCharacter;  // the own archer, in the hunt and in the lobby
    bool m_isLastShot = false;

protected:
    void SetShotInfo();   // the string is let go
    void SetArrowMove();  // the arrow leaves the bow

private:
    using ShotPointer = std::shared_ptr<Shot>;
    bool isCurrent(const ShotPointer& shot) const { return m_shot == shot; }

    ArrowObject* makeArrow();
    void placeAtBow(ArrowObject& arrow) const;
    int32_t drawDamage(const Shot& shot) const;
    ShotCamMovingType SetShotCamMovingType() const;
    void decideHit(Shot& shot) const;
    void present(const Shot& shot);

    Routine releaseAnyway(ShotPointer shot);
    Routine ShotHitAnimalArrowMoveCoroutine(ShotPointer shot);
    Routine ShotRealTimeArrowMoveCoroutine(ShotPointer shot);
    void SetArrowMoveFinish(const ShotPointer& shot);

    bool m_isShot = false, m_isArrowFly = false;
    ShotPointer m_shot;                          // of this stroke
    std::vector<Ref<ArrowObject>> m_listArrows;  // all of this hunt
    RoutineSlot m_ArrowMoveCoroutine;            // the stroke lasts as long as it runs
};

}  // namespace archery
