#pragma once

// The settings in an animal's template. An object without this component is not an animal.

#include "core/MonoBehaviourObject.h"
#include "engine/audio/AudioClip.h"
#include "engine/model/ModelView.h"
#include "engine/navigation/NavMeshAgent.h"
#include "hunt/animals/BaseAnimalTorsoCollsionEnter.h"

namespace archery {

class BaseAnimal : public MonoBehaviourObject {
public:
    Ref<ModelView> m_Renderer;
    float m_DetectRange = 10;                                   // it notices arrows that pass closer than this
    std::vector<std::shared_ptr<AudioClip>> m_listAnimalSound;  // by AnimalSoundTypes
    Ref<NavMeshAgent> m_NavMeshAgent;
    // Metres per second. Only used for an animal without a row in the tables.
    float m_IdleWalkSpeed = 0.9375f;
    float m_ExcapeHurtSpeed = 0.9375f;
    float m_ExcapeWalkSpeed = 3;
    float m_ExcapeRunSpeed = 4.5f;
    Ref<BaseAnimalTorsoCollsionEnter> scriptCollision;
    FIELDS(BaseAnimal, m_Renderer, m_DetectRange, m_listAnimalSound, m_NavMeshAgent, m_IdleWalkSpeed, m_ExcapeHurtSpeed,
           m_ExcapeWalkSpeed, m_ExcapeRunSpeed, scriptCollision)
};

}  // namespace archery
