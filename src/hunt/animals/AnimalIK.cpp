/*
 * Corrects the legs after the Animator has posed them. awake finds the legs that the model has and
 * measures their soles; lateUpdate then lifts each foot that is below the ground. Clips listed in
 * listAniIKMask can free single legs for part of their cycle. The corrected pose is applied once,
 * after all legs.
 */
#include "hunt/animals/AnimalIK.h"

#include <algorithm>

#include "core/CommonDefine.h"
#include "core/StringUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Physics.h"

namespace archery {

REGISTER_COMPONENT(AnimalIK).forBundles();

static constexpr float SnapWeight = 0.9f;
static constexpr float ProbeHeight = 100;

void AnimalIK::awake() {
    if (!targetAnim) targetAnim = object().getComponent<Animator>();
    m_View = object().getComponent<ModelView>();
    if (!m_View || !m_View->model) return;
    const Model& model = *m_View->model;
    for (const EnumMember& leg : enumMembersOf<AnimalRunStep>()) {
        const auto end = std::ranges::find_if(
            model.nodes, [&](const ModelNode& n) { return StringUtility::IsSameWord(n.name, leg.name); });
        IKData data{static_cast<AnimalRunStep>(leg.value), {}, 0};
        // A leg whose node is missing, or for which the solver finds no chain, is left out, so
        // listIKData may be shorter than the enum.
        if (end == model.nodes.end() || !data.ikSolver.find(model, static_cast<int>(end - model.nodes.begin())))
            continue;
        // Adds up the heights from the foot to the root. Offsets of 0.9, -0.5 and -0.35 give a
        // sole of 0.05.
        for (int node = data.ikSolver.foot; node >= 0; node = model.nodes[static_cast<size_t>(node)].parent)
            data.sole += model.nodes[static_cast<size_t>(node)].rest.position.y;
        listIKData.push_back(data);
    }
    SetEnable(true);
}

void AnimalIK::SetEnable(bool is_enable) {
    // Without legs it stays off, even if asked to switch on.
    m_isEnabled = is_enable && !listIKData.empty();
}

void AnimalIK::lateUpdate() {
    if (m_isEnabled && targetAnim && m_View) UpdateIK();
}

void AnimalIK::UpdateIK() {
    // Masked legs go first, so that the loop doesn't set their weight back to 1.
    const uint32_t masked = solveMaskedLegs();
    for (IKData& leg : listIKData) {
        if (masked & static_cast<uint32_t>(leg.target)) continue;
        leg.ikSolver.weight = 1;
        keepOutOfGround(leg, true);
    }
    m_View->applyPose();
}

uint32_t AnimalIK::solveMaskedLegs() {
    const ModelClip* const clip = targetAnim->GetCurrentClip();
    const auto mask =
        clip ? std::ranges::find(listAniIKMask, clip->name, &IKAniMaskData::targetClip) : listAniIKMask.end();
    if (mask == listAniIKMask.end()) return 0;
    const float time = targetAnim->GetCurrentStateInfo().normalizedTime;
    uint32_t solved = 0;
    for (const IKLegWeight& part : mask->listLegWeights) {
        const auto leg = std::ranges::find(listIKData, part.target, &IKData::target);
        if (leg == listIKData.end() || part.weight.keys.empty()) continue;
        // Marked even if the weight is too low to snap; otherwise UpdateIK would treat the leg as
        // a normal one.
        solved |= static_cast<uint32_t>(part.target);
        // The curve covers one cycle, so only the fraction counts: a time of 2.3 reads the curve
        // at 0.3. At a weight of 0.85, below SnapWeight, the clip alone moves the leg.
        leg->ikSolver.weight = part.weight.at(time - std::trunc(time));
        keepOutOfGround(*leg, leg->ikSolver.weight >= SnapWeight);
    }
    return solved;
}

// A foot above the ground stays where the clip has it.
void AnimalIK::keepOutOfGround(IKData& leg, bool isSnapped) {
    if (!isSnapped) return;
    const Vec3 end = object().transformPoint(Vec3(m_View->nodeMatrices()[static_cast<size_t>(leg.ikSolver.foot)][3]));
    const Vec3 up(0, 1, 0);
    const Vec3 sole = end - up * leg.sole * object().lossyScale().y;
    Physics& physics = Physics::Instance();
    const uint32_t ground = CommonDefine::LAYERMASK_GROUND;
    // Ground above the sole means that the foot is under it. Both faces count, because the ray
    // meets the surface from below.
    if (!physics.raycast(sole, up, Physics::Unlimited, ground, Physics::Faces::Both)) return;
    const PhysicsHit surface = physics.raycast(sole + up * ProbeHeight, -up, Physics::Unlimited, ground);
    if (!surface) return;
    // The target is for the end node, not the sole. With a sole of 0.05, a scale of 1.2 and ground
    // at height 1, the node goes to 1.06.
    leg.ikSolver.target = surface.point + (end - sole);
    leg.ikSolver.solve(*m_View);
}

}  // namespace archery
