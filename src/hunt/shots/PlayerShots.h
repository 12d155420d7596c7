#pragma once

// The player's shots. When the string is released, the arrow's whole path is computed and checked against the scene. If
// it hits an animal, the arrow just replays this path. Otherwise it flies in real time and may still hit an animal that
// walks into its way.
//
// Every shot has its own path, hit and flags, so that a flight that ends late cannot disturb the next shot: only the
// current shot controls time, animals and camera. Base class of PlayerManager.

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
    // How the camera shows an arrow that will hit an animal.
    NESTED_ENUM(ShotCamMovingType, int32_t, None = 0, ChaseAndSlowHitCam, HitCam)

    struct Shot {
        Ref<ArrowObject> arrow;
        ArrowPath path;
        ArrowHit hit;        // an animal is set together with the path, or found in flight
        int32_t damage = 0;  // set when the arrow's hit on an animal is known
        bool isPerfect = false;
        bool isLastShot = false;  // it kills the animal
        ShotCamMovingType cam = ShotCamMovingType::ChaseAndSlowHitCam;
        Vec3 archer{0}, start{0}, end{0};  // where the archer stood, where the arrow left the bow and landed
    };

    // What the sight shows: the animal that an arrow shot now would hit (or null), the point on it, and the arrow's
    // direction.
    struct Aim {
        Animal* animal;
        Vec3 point, way;
    };
    Aim TakeAim() const;

    bool IsAimBonus = true;  // the next shot is perfect; set by the aiming panel

    bool IsLastShot() const { return m_isLastShot; }  // a killing shot is being shown
    bool IsShotEndCheck() const { return m_isShot && m_isArrowFly && !m_ArrowMoveCoroutine.isRunning(); }
    const Shot* CurrentShot() const { return m_shot.get(); }

    // For displays: an animal has been hit and has taken the damage.
    Signal<Animal*, int32_t /*hitResult*/, bool /*isCritical*/> OnDamage;
    Signal<> OnLastShot;  // a killing shot is on its way

    void ClearArrowInfo();  // before each shot
    void ClearArrow();      // also removes the arrows that stick somewhere

    // The state of the player's round, provided by PlayerManager.
    virtual double PlayerRemainTime() const = 0;  // in seconds
    virtual bool IsSlowItemUse() const = 0;
    virtual bool IsXRayItemUse() const = 0;
    // Reports to the server how the round ended. Only the first report of a round counts. SpawnID 0 means that all
    // animals are gone.
    virtual void EndRound(const CNotifyKilledAnimalInfo& report) = 0;

    Ref<ArcherPlayer> m_MyCharacter;  // the player's own archer, in the hunt and in the lobby
    bool m_isLastShot = false;

protected:
    void SetShotInfo();   // the string is released
    void SetArrowMove();  // the arrow leaves the bow

private:
    using ShotPointer = std::shared_ptr<Shot>;
    bool isCurrent(const ShotPointer& shot) const { return m_shot == shot; }

    ArrowObject* makeArrow();
    void placeAtBow(ArrowObject& arrow) const;
    int32_t rollDamage(const Shot& shot) const;
    ShotCamMovingType SetShotCamMovingType() const;
    void decideHit(Shot& shot) const;
    void showRelease(const Shot& shot);

    Routine releaseAfterTimeout(ShotPointer shot);
    Routine ShotHitAnimalArrowMoveCoroutine(ShotPointer shot);
    Routine ShotRealTimeArrowMoveCoroutine(ShotPointer shot);
    void SetArrowMoveFinish(const ShotPointer& shot);

    bool m_isShot = false, m_isArrowFly = false;
    ShotPointer m_shot;                          // the current one
    std::vector<Ref<ArrowObject>> m_listArrows;  // all arrows of this hunt
    RoutineSlot m_ArrowMoveCoroutine;            // the current shot lasts as long as this runs
};

}  // namespace archery
