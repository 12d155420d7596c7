#pragma once

// The body of an animal: its hit zones, the ragdoll that falls when it dies, and its looks, such as visible organs.

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "hunt/animals/BaseAnimal.h"

namespace archery {

class AnimalIK;

class AnimalBody {
public:
    // isShown: the animal is shown in the lobby. Only there the leg solver keeps its feet on the ground.
    void Init(SceneObject& model, BaseAnimal* settings, bool isShown);

    void SetEnableColliders(bool isEnable);
    bool IsContains(const Collider* collider) const;
    // Returns where an arrow that hits the zone at `point` enters the visible skin. A zone is larger than the body part
    // in it: an arrow that would miss the body part is moved towards the zone's centre.
    Vec3 SkinAt(const Collider& zone, Vec3 point, Vec3 way) const;

    void Fall(Vec3 dir, Vec3 hit_pos) { ActivateRagdoll(true, dir, hit_pos, false, false); }
    // isInit: does not switch the agent on or off. isRagdollTest: the animal's own speed adds nothing to the push.
    void ActivateRagdoll(bool isEnable, Vec3 dir, Vec3 hit_pos, bool isInit, bool isRagdollTest);
    bool IsDeadEnd() const;  // the dead body has come to rest

    void SetXRay(bool isXray);            // organs show through the skin
    void SetAnimalShadow(bool isEnable);  // a dark silhouette
    void SetFurShaderOnOff(bool isEnable);
    void SetIKEnable(bool isEnable);

private:
    void InitRagdoll(bool isShown);
    float sinkDepth() const;
    void SetDragWeight(float value);
    ModelView* renderer() const;
    bool overrideMaterial(const char* material);
    void restoreMaterials();
    void makeViscera();

    Ref<SceneObject> m_Model;
    Ref<BaseAnimal> m_Settings;
    Ref<Animator> m_Animator;
    Ref<AnimalIK> m_scriptIK;
    std::vector<Ref<MeshCollider>> m_Colliders;   // the hit zones
    std::vector<Ref<RigidBody>> m_listRigidBody;  // the torso first
    std::vector<Ref<CapsuleCollider>> m_listRagdollCollider;
    std::vector<MaterialPointer> m_Materials;  // the original ones
    std::vector<MaterialPointer> m_listFurMaterials;
    std::vector<Ref<ModelView>> m_listViscera;
    bool m_isXray = false;
};

}  // namespace archery
