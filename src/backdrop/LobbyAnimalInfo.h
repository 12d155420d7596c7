#pragma once

// The stand on which the interface shows one animal, in front of its own landscape. Its camera draws a picture for
// widgets. The larger the animal, the farther away is the camera. On wide screens, which leave the animal little room,
// it steps back further. While the stand is inactive, neither landscape nor picture is in memory.

#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTexture.h"
#include "hunt/animals/AnimalManager.h"

namespace archery {

class LobbyAnimalInfo : public MonoBehaviourObject {
public:
    Ref<Transform> m_AnimalPos;
    Ref<Camera> m_camera;
    Ref<ModelView> m_Land;  // inactive until its model is loaded
    std::string m_LandModel;
    Ref<Transform> m_Shade;  // below the animal; sized for one with a radius of one metre
    // Camera positions relative to the animal's feet, for an animal with a radius of one metre.
    Vec3 m_AnimalBookCamPos{0}, m_ResultCamPos{0}, m_ProfileCamPos{0};
    float m_AnimalBookPitch = 0, m_ResultPitch = 0, m_ProfilePitch = 0;  // degrees down
    float m_AnimalBookFOV = 40, m_ResultFOV = 40, m_ProfileFOV = 60;
    FIELDS(LobbyAnimalInfo, m_AnimalPos, m_camera, m_Land, m_LandModel, m_Shade, m_AnimalBookCamPos, m_ResultCamPos,
           m_ProfileCamPos, m_AnimalBookPitch, m_ResultPitch, m_ProfilePitch, m_AnimalBookFOV, m_ResultFOV,
           m_ProfileFOV)

    void SetCamPos(LobbyAnimalType type);
    std::shared_ptr<RenderTexture> Picture();

    void awake() override;
    void onEnable() override;
    void onDisable() override;
    void cameraUpdate() override;

private:
    Vec3 m_CamPos{0};
    float m_radius = 1.5f;  // of the latest animal, so that the view stays while the next one is being loaded
};

}  // namespace archery
