#pragma once

// How the camera follows the hunt. The camera itself is Camera::main().

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"

namespace archery {

class CameraManager : public MonoObjectSingleton<CameraManager> {
public:
    using ShotSteps = CommonDefine::ShotSteps;

    // Listens to the hunt's events while a round is active.
    void InitEvent() { listen(true); }
    void ClearEvent() { listen(false); }

    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }

    bool IsCameraViewMove() const { return m_CameraViewCoroutine.isRunning(); }

    RoutineSlot m_CameraViewCoroutine;  // the glide from one view to the next

private:
    void listen(bool isListening);

    ShotSteps m_ShotStep = ShotSteps::None;
};

}  // namespace archery
