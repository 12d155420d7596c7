#pragma once

// The camera through which the hunting ground is seen, and its moves.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"
#include "engine/render/Camera.h"

namespace archery {

class CameraManager : public MonoObjectSingleton<CameraManager> {
public:
    using ShotSteps = CommonDefine::ShotSteps;

    // Listens to the hunt's events while a round is active.
    void InitEvent() { listen(true); }
    void ClearEvent() { listen(false); }

    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }

    Camera* MainCamera() const;  // the scene's, or the first one with perspective; none without one
    bool IsCameraViewMove() const { return m_CameraViewCoroutine.isRunning(); }

    Ref<Camera> m_Camera;
    RoutineSlot m_CameraViewCoroutine;  // the glide from one view to the next
    FIELDS(CameraManager, m_Camera)

private:
    void listen(bool isListening);

    ShotSteps m_ShotStep = ShotSteps::None;
};

}  // namespace archery
