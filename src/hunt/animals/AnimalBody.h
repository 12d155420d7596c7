#pragma once

// What can be hit and seen of an animal: its hit zones, the ragdoll that falls, organs and other looks.

#include <vector>

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "hunt/animals/BaseAnimal.h"

namespace archery {

class AnimalIK;

class AnimalBody {
public:
    // Only shown animals keep their feet on the ground by the leg solver.
    void Init(SceneObject& model, BaseAnimal* settings, bool isShown);

    void SetEnableColliders(bool isEnable);
    bool IsContains(const Collider* collider) const;
    // Where an arrow that meets a zone there enters what is seen of the animal. A zone is wider than the flesh in it:
    // an arrow that would pass beside that is drawn towards the zone's middle.
    Vec3 SkinAt(const Collider& zone, Vec3 point, Vec3 way) const;

    void Fall(Vec3 dir, Vec3 hit_pos) { ActivateRagdoll(true, dir, hit_pos, false, false); }
    void ActivateRagdoll(bool isEnable, Vec3 dir, Vec3 hit_pos, bool isInit, bool isRagdollTest);
    bool IsDeadEnd() const;  // it has come to rest

    void SetXRay(bool isXray);            // organs show through the skin
    void SetAnimalShadow(bool isEnable);  // a dark silhouette
    void SetFurShaderOnOff(bool isEnable);
    void SetIKEnable(bool isEnable);

private:
    void InitRagdoll(bool isShown);
    float sinksBy() const;
    void SetDragWeight(float value);
    ModelView* renderer() const;
    bool cover(const char* material);
    void uncover();
    void makeViscera();

    Ref<SceneObject> m_Model;
    Ref<BaseAnimal> m_Settings;
    Ref<Animator> m_Animator;
    Ref<AnimalIK> m_scriptIK;
    std::vector<Ref<MeshCollider>> m_Colliders;   // the hit zones
    std::vector<Ref<RigidBody>> m_listRigidBody;  // the torso first
    std::vector<Ref<CapsuleCollider>> m_listRagdollCollider;
    std::vector<MaterialPointer> m_Materials;  // as loaded
    std::vector<MaterialPointer> m_listFurMaterials;
    std::vector<Ref<ModelView>> m_listViscera;
    bool m_isXray = false;
};

}  // namespace archery
