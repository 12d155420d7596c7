#pragma once

// The players of a hunt and where the own one's stroke stands.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"
#include "hunt/ArcherPlayer.h"
#include "net/game/C2GSProtocolData.h"

namespace archery {

class PlayerManager : public MonoObjectSingleton<PlayerManager> {
public:
    using ShotSteps = CommonDefine::ShotSteps;

    // Listens to the hunt's events while a round is active.
    void InitEvent() { listen(true); }
    void ClearEvent() { listen(false); }

    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }

    bool IsLastShot() const { return m_isLastShot; }  // a killing shot is being shown
    bool IsXRayItemUse() const { return m_isXRayItemUse; }

    Ref<ArcherPlayer> m_MyCharacter;
    bool m_isRoundEnd = false;                                // the server knows how this round ended
    std::optional<CNotifyKilledAnimalInfo> m_AnimalKillInfo;  // what it was told
    bool m_isLastShot = false;
    bool m_isXRayItemUse = false;  // that booster acts in this hunt

private:
    void listen(bool isListening);

    ShotSteps m_ShotStep = ShotSteps::None;
};

}  // namespace archery
