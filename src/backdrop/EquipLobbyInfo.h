#pragma once

// Where the equipment page shows one bow, which turns by itself until it is dragged, or one character. The stand's
// camera comes to whichever it is.

#include "core/MonoBehaviourObject.h"
#include "engine/render/Camera.h"

namespace archery {

class EquipLobbyInfo : public MonoBehaviourObject {
public:
    Ref<Transform> m_BowPos;     // turned by a drag
    Ref<Transform> m_BowRotPos;  // below it, in the bow's middle; turns by itself
    Ref<Transform> m_CharacterPos;
    Ref<Camera> m_camera;
    Vec3 m_BowCamPos{0};  // from the middle of a bow that reaches one metre
    Vec3 m_CharacterCamPos{0};
    float m_Pitch = 0;  // degrees down
    float m_BowFOV = 40, m_CharacterFOV = 40;
    FIELDS(EquipLobbyInfo, m_BowPos, m_BowRotPos, m_CharacterPos, m_camera, m_BowCamPos, m_CharacterCamPos, m_Pitch,
           m_BowFOV, m_CharacterFOV)

    void SetVisibleBow(bool isVisibleBow);  // else the character's place; both face the camera again
    void StopRotation(bool isInit);
    void StartRotation(bool isBow);
    void RotationBow(float degrees);
    void RotationCharacter(float degrees);
    void InitBowRotPos();
    void SetBowRotPos(Vec3 middle, float reach, Transform& bow);  // it turns about its middle

    void update() override;
    void cameraUpdate() override;

private:
    float m_BowReach = 1;
    Ref<Transform> m_turning;  // by itself, also after another page has hidden it
};

}  // namespace archery
