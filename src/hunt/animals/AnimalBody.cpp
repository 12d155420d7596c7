/*
 * Switches an animal's model between two states: alive, with hit zones and Animator on, and
 * fallen, with the rigid bodies left to physics. Init has to come first, as it collects the parts
 * and materials that the other methods use, and it ends in the alive state. ActivateRagdoll
 * switches in both directions, and IsDeadEnd then tells when the fallen bodies sleep. The changes
 * of looks replace or edit the material list of one renderer, and restoreMaterials puts back the
 * copy made in Init.
 */
#include "hunt/animals/AnimalBody.h"

#include "core/CommonDefine.h"
#include "core/TransformUtility.h"
#include "engine/object/World.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/Solid.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalIK.h"

namespace archery {

template <class T>
static std::vector<Ref<T>> findBelow(const SceneObject& object) {
    const auto found = object.getComponentsInChildren<T>(true);
    return {found.begin(), found.end()};
}

void AnimalBody::Init(SceneObject& model, BaseAnimal* settings, bool isShown) {
    m_Model = &model;
    m_Settings = settings;
    m_Animator = model.getComponent<Animator>();
    m_isXray = false;
    m_Materials.clear();
    m_listFurMaterials.clear();
    // This copy has to be made before anything replaces the materials, as restoreMaterials returns
    // to it.
    if (const ModelView* view = renderer()) m_Materials = view->materials;
    std::ranges::copy_if(m_Materials, std::back_inserter(m_listFurMaterials), [](const auto& material) {
        return material && material->shader.find("Fur") != std::string::npos;
    });
    m_Colliders = findBelow<MeshCollider>(model);
    // Comes last, because it ends in ActivateRagdoll, which uses the zones and the Animator found
    // above.
    InitRagdoll(isShown);
}

ModelView* AnimalBody::renderer() const {
    return m_Settings ? m_Settings->m_Renderer.get() : nullptr;
}

// --- hit zones ---

void AnimalBody::SetEnableColliders(bool isEnable) {
    for (const auto& zone : m_Colliders)
        if (zone) zone->setEnabled(isEnable);
}

// Compares by identity. Null is rejected first, as it would otherwise match an empty entry of the
// list.
bool AnimalBody::IsContains(const Collider* collider) const {
    return collider && std::ranges::any_of(m_Colliders, [=](const auto& zone) { return zone.get() == collider; });
}

Vec3 AnimalBody::SkinAt(const Collider& zone, Vec3 point, Vec3 way) const {
    constexpr float Before = 0.05f, Step = 0.25f;
    const ModelView* const view = renderer();
    if (!view || !zone.solid()) return point;
    const Vec3 inwards = zone.object().transformPoint(zone.solid()->shape->center) - point;
    // `way` must have length 1: only then does this remove exactly the part of `inwards` that lies
    // along the flight. The sideways distance to the zone's centre remains.
    const Vec3 across = inwards - way * glm::dot(inwards, way);
    // Tries five parallel lines, from the arrow's own to one through the zone's centre, and takes
    // the first that meets the skin. If the centre is 0.2 away, the third try (share 0.5) is moved
    // over by half the sideways distance and starts 0.05 + 0.1 = 0.15 further back.
    for (float share = 0; share <= 1; share += Step) {
        const Vec3 start = point + across * share - way * (Before + share * glm::length(inwards));
        const auto skin = view->raycast(start, way, "lit");
        // Skin beyond this limit is not accepted as the surface of this zone. If the centre is 0.2
        // away, the limit is 0.45.
        if (skin && glm::distance(*skin, start) < 2 * glm::length(inwards) + Before) return *skin;
    }
    return point;
}

// --- ragdoll ---

void AnimalBody::InitRagdoll(bool isShown) {
    m_scriptIK = m_Model->getComponent<AnimalIK>();
    // A hunted animal drops its leg solver here, before ActivateRagdoll below calls
    // SetIKEnable(true). With the pointer null, that call and later ones do nothing.
    if (m_scriptIK && !isShown) {
        SetIKEnable(false);
        m_scriptIK->setEnabled(false);
        m_scriptIK = nullptr;
    }
    m_listRigidBody = findBelow<RigidBody>(*m_Model);
    m_listRagdollCollider.clear();
    for (const auto& body : m_listRigidBody)
        if (auto* capsule = body->object().getComponent<CapsuleCollider>()) m_listRagdollCollider.push_back(capsule);
    // The fall starts without drag; this callback then slows the bodies. It holds `this`, so the
    // AnimalBody must stay at its address for as long as the callback can run.
    if (m_Settings && m_Settings->scriptCollision)
        m_Settings->scriptCollision->SetCallback([this] { SetDragWeight(2); });
    ActivateRagdoll(false, Vec3(0), Vec3(0), true, false);
}

// Both rays go down from `place`, so it has to be above the water's surface. Water counts only if
// it lies higher than the ground below; without ground the answer is false.
static bool isOverWater(Vec3 place) {
    constexpr Vec3 Down(0, -1, 0);
    const PhysicsHit ground =
        Physics::Instance().raycast(place, Down, Physics::Unlimited, CommonDefine::LAYERMASK_GROUND);
    return ground && std::ranges::any_of(ModelView::shown(), [&](const ModelView* view) {
               const auto water = view->raycast(place, Down, "water");
               return water && water->y > ground.point.y;
           });
}

// How far a dead animal sinks into the bed of shallow water; 0 elsewhere. If it did not, it would look as if it lay on
// ice. The water hides what lies deeper.
float AnimalBody::sinkDepth() const {
    constexpr float Share = 0.8f, Most = 0.15f;  // not more, as large animals also lie on the bank
    const CapsuleCollider* torso = m_listRagdollCollider.empty() ? nullptr : m_listRagdollCollider.front().get();
    // A torso of radius 0.1 sinks by 0.08. One of radius 0.3 would sink by 0.24 and is held at
    // 0.15.
    return torso && isOverWater(torso->object().position()) ? std::min(torso->radius * Share, Most) : 0;
}

void AnimalBody::ActivateRagdoll(bool isEnable, Vec3 dir, Vec3 hit_pos, bool isInit, bool isRagdollTest) {
    NavMeshAgent* agent = m_Settings ? m_Settings->m_NavMeshAgent.get() : nullptr;
    Vec3 running(0);
    // The running velocity has to be read before the agent is switched off below. It points
    // straight at the destination, not along the bends of the path. An animal that stands exactly
    // there keeps zero, as a zero vector can't be normalized.
    if (isEnable && !isRagdollTest && agent && agent->hasPath()) {
        const Vec3 way = agent->destination() - agent->object().position();
        if (way != Vec3(0)) running = glm::normalize(way) * agent->speed;
    }

    SetIKEnable(!isEnable);
    SetEnableColliders(!isEnable);
    if (!isInit && agent) agent->setEnabled(!isEnable);
    if (m_Animator) m_Animator->setEnabled(!isEnable);
    Ragdoll* ragdoll = m_Model->getComponent<Ragdoll>();
    // Done while the bodies are still kinematic, so that the fall is prepared before physics takes
    // them over.
    if (ragdoll && isEnable) {
        ragdoll->matchModelPose();
        ragdoll->sinkDepth = sinkDepth();
    }
    for (const auto& capsule : m_listRagdollCollider)
        if (capsule) capsule->setEnabled(isEnable);
    for (const auto& body : m_listRigidBody) {
        if (!body) continue;
        body->isKinematic = !isEnable;
        body->refresh();
    }

    // A ragdoll needs small physics steps. They stay until the next animal is created.
    world().clock().setFixedStep(isEnable ? 0.005f : 0.08f);
    Physics::Instance().solverIterations = isEnable ? 10 : 6;
    if (!isEnable) return;

    // The steps from here on are only for a fall. Drag stays at 0 until the collision callback
    // raises it.
    SetDragWeight(0);
    RigidBody* pushed = nullptr;
    float nearest = std::numeric_limits<float>::max();
    // Only the body whose bounds are nearest to the hit gets the push; the joints have to carry it
    // to the others. On a tie the earlier body in the list wins.
    for (const auto& body : m_listRigidBody) {
        if (!body) continue;
        const float distance = glm::distance(body->closestPointOnBounds(hit_pos), hit_pos);
        if (distance >= nearest) continue;
        nearest = distance;
        pushed = body.get();
    }
    const TempInfoManager& tuning = *TempInfoManager::Instance();
    if (pushed)
        pushed->addVelocityAt(dir * tuning.RagdollPushPower + running * tuning.RagdollPushPowerToMoveVel, hit_pos);
}

// Limbs get less drag than the torso.
void AnimalBody::SetDragWeight(float value) {
    for (size_t i = 0; i < m_listRigidBody.size(); ++i) {
        RigidBody* body = m_listRigidBody[i].get();
        if (!body) continue;
        // A value of 2 gives the torso 2 and the limbs 1.6. The torso is known only by its index
        // 0, so the order of the list matters.
        body->drag = std::max(value, 0.0f) * (i == 0 ? 1 : 0.8f);
        body->refresh();
    }
}

// False during life, as the Animator is on and the bodies are kinematic. A model without rigid
// bodies counts as at rest as soon as its Animator is off.
bool AnimalBody::IsDeadEnd() const {
    return !(m_Animator && m_Animator->isEnabled()) && std::ranges::all_of(m_listRigidBody, [](const auto& body) {
        return body && !body->isKinematic && body->isSleeping();
    });
}

void AnimalBody::SetIKEnable(bool isEnable) {
    if (m_scriptIK) m_scriptIK->SetEnable(isEnable);
}

// --- looks ---

bool AnimalBody::overrideMaterial(const char* material) {
    // Puts one material in place of the whole list. If there is no renderer or the material can't
    // be loaded, the looks stay as they are and the result is false.
    ModelView* view = renderer();
    const auto replacement = view ? resources().load<Material>(material) : nullptr;
    if (replacement) view->materials = {replacement};
    return replacement != nullptr;
}

void AnimalBody::restoreMaterials() {
    if (ModelView* view = renderer()) view->materials = m_Materials;
}

void AnimalBody::SetXRay(bool isXray) {
    if (isXray == m_isXray) return;
    m_isXray = isXray;
    if (ModelView* view = renderer()) view->outline = isXray ? Color::rgb(40, 110, 255) : Color{0, 0, 0, 0};
    // Organs are shown only if the skin really got the X-ray material. The blue outline doesn't
    // depend on that. The organs are made on first use and afterwards only switched on and off.
    const bool isCovered = isXray && overrideMaterial("Materials/matXray");
    if (!isXray) restoreMaterials();
    if (isCovered && m_listViscera.empty()) makeViscera();
    for (const auto& organ : m_listViscera)
        if (organ) organ->setEnabled(isCovered);
}

// In the animal's model the organs are only hit zones. To show them, this creates a separate model for each.
void AnimalBody::makeViscera() {
    // The caller gets here only after overrideMaterial has succeeded, which needs a renderer, so
    // the pointer isn't null.
    const ModelView& view = *renderer();
    std::vector<std::string> tags{std::string(CommonDefine::tag_Heart), std::string(CommonDefine::tag_Lung),
                                  std::string(CommonDefine::tag_Brain)};
    std::vector<Ref<Transform>> places;
    TransformUtility::FindChildByTags(m_Model.get(), tags, places);
    for (const auto& place : places) {
        const int node = view.nodeOf(*place);
        const int mesh = node < 0 ? -1 : view.model->nodes[static_cast<size_t>(node)].mesh;
        // A tagged place that has no node or no mesh in the model is left out.
        if (mesh < 0) continue;
        auto organ = std::make_shared<Model>();
        organ->name = place->name;
        organ->nodes.resize(1);
        organ->nodes[0].mesh = 0;
        organ->meshes.push_back(view.model->meshes[static_cast<size_t>(mesh)]);
        organ->meshes[0].material = "lit";
        SceneObject* object = SceneObject::create(place->name, place.get());
        // Inactive until the model and materials are set, so that the view isn't active while half
        // set up.
        object->setActive(false);
        auto* shown = object->addComponent<ModelView>();
        shown->model = organ;
        shown->castsShadow = false;
        shown->materials = {resources().load<Material>("Materials/matViscera")};
        object->setActive(true);
        m_listViscera.push_back(shown);
    }
}

void AnimalBody::SetAnimalShadow(bool isEnable) {
    // Switching the silhouette off restores the full list from Init, including fur that
    // SetFurShaderOnOff had removed.
    if (isEnable)
        overrideMaterial("Materials/matShadow");
    else
        restoreMaterials();
}

void AnimalBody::SetFurShaderOnOff(bool isEnable) {
    ModelView* view = renderer();
    if (!view) return;
    for (const auto& fur : m_listFurMaterials) {
        // Without this check, switching the fur on twice would add the same material twice.
        const bool isThere = std::ranges::find(view->materials, fur) != view->materials.end();
        if (isEnable && !isThere) view->materials.push_back(fur);
        if (!isEnable) std::erase(view->materials, fur);
    }
}

}  // namespace archery
