/*
 * Keeps the pose of a model and derives from it the node matrices, the places of the nodes'
 * objects, a bounding sphere and ray hits. awake() copies the resting pose and makes the objects;
 * applyPose() then fills m_nodeMatrices from m_pose and moves the objects. bounds() and raycast()
 * read the matrices and not the pose, so a changed pose has no effect on them until applyPose()
 * has run.
 */
#include "engine/model/ModelView.h"

#include <algorithm>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/intersect.hpp>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"

namespace engine {

// Plain pointers that own nothing: a view has to leave the list in onDisable() before it is
// destroyed.
static std::vector<ModelView*> s_shown;

const std::vector<ModelView*>& ModelView::shown() {
    return s_shown;
}

void ModelView::awake() {
    if (!model) return;
    for (const ModelNode& node : model->nodes) m_pose.push_back(node.rest);
    // applyPose() writes the matrices by index and moves the objects it finds in m_nodeObjects, so
    // both must be ready before it runs.
    m_nodeMatrices.resize(m_pose.size());
    makeNodeObjects();
    applyPose();
}

void ModelView::onEnable() {
    s_shown.push_back(this);
}

void ModelView::onDisable() {
    std::erase(s_shown, this);
}

void ModelView::makeNodeObjects() {
    for (size_t i = 0; i < model->nodes.size(); ++i) {
        const ModelNode& node = model->nodes[i];
        // In a model with joints, a node that has no mesh and no child without a mesh is the end
        // of a chain of bones.
        const bool isBoneEnd = !model->joints.empty() && !node.isInner && node.mesh < 0;
        if (node.tag.empty() && !isBoneEnd) continue;
        // If this object is a copy, it may already have the objects of its nodes: they are used again. Nodes with equal
        // names get them in the same order.
        SceneObject* made = nullptr;
        // nodeOf() gives -1 until a child is entered in m_nodeObjects, so two nodes of the same
        // name cannot claim the same child.
        for (int k = 0; k < object().childCount() && !made; ++k)
            if (object().child(k)->name == node.name && nodeOf(*object().child(k)) < 0) made = object().child(k);
        if (!made) {
            made = SceneObject::create(node.name, &object());
            made->setLayer(node.layer.empty() ? object().layer() : layerNumber(node.layer));
            if (!node.tag.empty()) made->tag = node.tag;
        }
        m_nodeObjects.push_back({static_cast<int>(i), made});
    }
}

void ModelView::applyPose() {
    // One pass is enough because parents come before their children: the parent's matrix is
    // already the new one when it is read.
    for (size_t i = 0; i < m_pose.size(); ++i) {
        const int parent = model->nodes[i].parent;
        m_nodeMatrices[i] =
            parent < 0 ? m_pose[i].matrix() : m_nodeMatrices[static_cast<size_t>(parent)] * m_pose[i].matrix();
    }
    for (const NodeObject& moved : m_nodeObjects) {
        SceneObject* const at = moved.object.get();
        if (!at) continue;
        // The objects hang directly below this one, whatever the parent of their node, so the
        // node's matrix is also their local place. The lengths of its first three columns are the
        // scale, the columns divided by these lengths the rotation, and the fourth column is the
        // position.
        const Mat4& place = m_nodeMatrices[static_cast<size_t>(moved.node)];
        const Vec3 scale(glm::length(Vec3(place[0])), glm::length(Vec3(place[1])), glm::length(Vec3(place[2])));
        at->setLocalPosition(Vec3(place[3]));
        at->setLocalRotation(
            glm::quat_cast(glm::mat3(Vec3(place[0]) / scale.x, Vec3(place[1]) / scale.y, Vec3(place[2]) / scale.z)));
        if (at->localScale() != scale) at->setLocalScale(scale);
    }
}

SceneObject* ModelView::nodeObject(int node) const {
    for (const NodeObject& known : m_nodeObjects)
        if (known.node == node) return known.object.get();
    return nullptr;
}

// For an unknown name findNode() gives -1, which no entry has as its node, so the result is null.
SceneObject* ModelView::nodeObject(std::string_view name) const {
    return model ? nodeObject(model->findNode(name)) : nullptr;
}

int ModelView::nodeOf(const SceneObject& object) const {
    for (const NodeObject& known : m_nodeObjects)
        if (known.object == &object) return known.node;
    return -1;
}

ModelView::Sphere ModelView::bounds() const {
    // The box starts inside out, so that the first mesh sets both corners. If it is still inside
    // out after the loop, no mesh was counted.
    Vec3 low(1e9f), high(-1e9f);
    const Mat4& world = object().worldMatrix();
    if (!model) return {object().position(), 0};
    for (size_t i = 0; i < model->nodes.size(); ++i) {
        const ModelNode& node = model->nodes[i];
        if (node.mesh < 0 || node.isHidden) continue;
        const ModelMesh& mesh = model->meshes[static_cast<size_t>(node.mesh)];
        if (mesh.material.empty()) continue;
        // The sphere of a skinned mesh follows its first joint; no pose reaches much further than the resting one.
        const Mat4 place = mesh.isSkinned && !model->joints.empty()
                               ? world * m_nodeMatrices[static_cast<size_t>(model->joints[0].node)] *
                                     model->joints[0].inverseBindMatrix
                               : world * m_nodeMatrices[i];
        const float reach = mesh.radius * glm::length(Vec3(place[0])) * (mesh.isSkinned ? 1.3f : 1.0f);
        const Vec3 center(place * Vec4(mesh.center, 1));
        low = glm::min(low, center - reach);
        high = glm::max(high, center + reach);
    }
    if (low.x > high.x) return {object().position(), 0};
    // The sphere encloses the box and not just the meshes: a single mesh of radius 1 gives a box
    // with sides of 2 and thus a radius of 1.73.
    return {(low + high) * 0.5f, glm::length(high - low) * 0.5f};
}

std::optional<Vec3> ModelView::raycast(Vec3 from, Vec3 direction, std::string_view material) const {
    const Mat4& world = object().worldMatrix();
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 0; model && i < model->nodes.size(); ++i) {
        const ModelNode& node = model->nodes[i];
        if (node.mesh < 0 || node.isHidden) continue;
        const ModelMesh& mesh = model->meshes[static_cast<size_t>(node.mesh)];
        if (mesh.material != material) continue;
        // The place of a corner in the world. For a skinned mesh the node's own matrix plays no
        // part: the joints move the corner, each by its weight.
        const auto place = [&](const ModelVertex& corner) {
            const Vec4 rest(corner.position, 1);
            if (!mesh.isSkinned) return Vec3(world * m_nodeMatrices[i] * rest);
            Vec4 sum(0);
            for (int k = 0; k < 4; ++k) {
                const ModelJoint& joint = model->joints[corner.joints[k]];
                if (corner.weights[k] > 0)
                    sum += m_nodeMatrices[static_cast<size_t>(joint.node)] * (joint.inverseBindMatrix * rest) *
                           static_cast<float>(corner.weights[k]);
            }
            // Each joint adds its weight to w, so w ends up as their sum, for example 200 + 55 =
            // 255, and the division turns the sum into a mean.
            return Vec3(world * (sum / sum.w));
        };
        for (size_t k = 0; k + 2 < mesh.vertices.size(); k += 3) {
            Vec2 inFace;
            float distance;
            // A face behind the start gives a negative distance. Distances are counted in lengths
            // of `direction`, which need not be 1: if it is 2 long, a hit 6 m away has the
            // distance 3, and `from + direction * 3` is still the right place.
            if (glm::intersectRayTriangle(from, direction, place(mesh.vertices[k]), place(mesh.vertices[k + 1]),
                                          place(mesh.vertices[k + 2]), inFace, distance) &&
                distance >= 0)
                nearest = std::min(nearest, distance);
        }
    }
    if (nearest == std::numeric_limits<float>::max()) return {};
    return from + direction * nearest;
}

REGISTER_COMPONENT(ModelView).forBundles();

}  // namespace engine
