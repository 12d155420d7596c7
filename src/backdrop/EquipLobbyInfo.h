#pragma once

// Shows one bow or one character for the equipment page. The bow turns by itself until it is dragged. The camera, which
// belongs to the lobby's stand (LobbyAnimalInfo), moves to the one that is shown.

#include "core/MonoBehaviourObject.h"
#include "engine/render/Camera.h"

namespace archery {

class EquipLobbyInfo : public MonoBehaviourObject {
public:
    Ref<Transform> m_BowPos;     // turned by drags
    Ref<Transform> m_BowRotPos;  // its child, in the bow's middle; turns by itself
    Ref<Transform> m_CharacterPos;
    Ref<Camera> m_camera;
    Vec3 m_BowCamPos{0};  // relative to m_BowPos, for a bow with a radius of one metre
    Vec3 m_CharacterCamPos{0};
    float m_Pitch = 0;  // degrees down
    float m_BowFOV = 40, m_CharacterFOV = 40;
    FIELDS(EquipLobbyInfo, m_BowPos, m_BowRotPos, m_CharacterPos, m_camera, m_BowCamPos, m_CharacterCamPos, m_Pitch,
           m_BowFOV, m_CharacterFOV)

    void SetVisibleBow(bool isVisibleBow);  // false: the character; both face the camera again
    void StopRotation(bool isInit);
    void StartRotation(bool isBow);
    void RotationBow(float degrees);
    void RotationCharacter(float degrees);
    void InitBowRotPos();
    void SetBowRotPos(Vec3 middle, float reach, Transform& bow);  // the bow turns about its middle

    void update() override;
    void cameraUpdate() override;

private:
    float m_BowReach = 1;
    Ref<Transform> m_turning;  // turns by itself, also after another page has hidden it
};

}  // namespace archery
