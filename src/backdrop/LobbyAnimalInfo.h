#pragma once

// The stand on which the interface shows one animal, before a land of its own. Its camera draws a picture for
// widgets; it comes as near as the animal is small, and stands back where the screen is wide and leaves it
// little room. Switched off, the stand has neither land nor picture in memory.

#include "engine/model/ModelView.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTexture.h"
#include "hunt/animals/AnimalManager.h"

namespace archery {

class LobbyAnimalInfo : public MonoBehaviourObject {
public:
    Ref<Transform> m_AnimalPos;
    Ref<Camera> m_camera;
    Ref<ModelView> m_Land;  // off: it comes on with its model
    std::string m_LandModel;
    Ref<Transform> m_Shade;  // below an animal that reaches one metre
    // From the animal's feet to the camera, for an animal that reaches one metre.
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
};

}  // namespace archery
