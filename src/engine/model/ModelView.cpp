#include "engine/model/ModelView.h"

#include <algorithm>

#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/intersect.hpp>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"

namespace engine {

static std::vector<ModelView*> s_shown;

const std::vector<ModelView*>& ModelView::shown() {
    return s_shown;
}

void ModelView::awake() {
    if (!model) return;
    for (const ModelNode& node : model->nodes) m_pose.push_back(node.rest);
    m_nodePlaces.resize(m_pose.size());
    makeNodeObjects();
    poseChanged();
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
        const bool isBoneEnd = !model->joints.empty() && !node.isInner && node.mesh < 0;
        if (node.tag.empty() && !isBoneEnd) continue;
        // Copies of an object that was awake bring them along, and equal names come in equal order.
        SceneObject* made = nullptr;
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

void ModelView::poseChanged() {
    for (size_t i = 0; i < m_pose.size(); ++i) {
        const int parent = model->nodes[i].parent;
        m_nodePlaces[i] =
            parent < 0 ? m_pose[i].matrix() : m_nodePlaces[static_cast<size_t>(parent)] * m_pose[i].matrix();
    }
    for (const NodeObject& moved : m_nodeObjects) {
        SceneObject* const at = moved.object.get();
        if (!at) continue;
        const Mat4& place = m_nodePlaces[static_cast<size_t>(moved.node)];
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

SceneObject* ModelView::nodeObject(std::string_view name) const {
    return model ? nodeObject(model->findNode(name)) : nullptr;
}

int ModelView::nodeOf(const SceneObject& object) const {
    for (const NodeObject& known : m_nodeObjects)
        if (known.object == &object) return known.node;
    return -1;
}

ModelView::Sphere ModelView::bounds() const {
    Vec3 low(1e9f), high(-1e9f);
    const Mat4& world = object().worldMatrix();
    if (!model) return {object().position(), 0};
    for (size_t i = 0; i < model->nodes.size(); ++i) {
        const ModelNode& node = model->nodes[i];
        if (node.mesh < 0 || node.isHidden) continue;
        const ModelMesh& mesh = model->meshes[static_cast<size_t>(node.mesh)];
        if (mesh.material.empty()) continue;
        // A skin is where its first joint is; no pose reaches much further than the resting one.
        const Mat4 place =
            mesh.isSkinned && !model->joints.empty()
                ? world * m_nodePlaces[static_cast<size_t>(model->joints[0].node)] * model->joints[0].fromRest
                : world * m_nodePlaces[i];
        const float reach = mesh.radius * glm::length(Vec3(place[0])) * (mesh.isSkinned ? 1.3f : 1.0f);
        const Vec3 center(place * Vec4(mesh.center, 1));
        low = glm::min(low, center - reach);
        high = glm::max(high, center + reach);
    }
    if (low.x > high.x) return {object().position(), 0};
    return {(low + high) * 0.5f, glm::length(high - low) * 0.5f};
}

std::optional<Vec3> ModelView::meetSkin(Vec3 from, Vec3 way) const {
    std::vector<Mat4> joints;
    if (model)
        for (const ModelJoint& joint : model->joints)
            joints.push_back(object().worldMatrix() * m_nodePlaces[static_cast<size_t>(joint.node)] * joint.fromRest);
    const auto place = [&](const ModelCorner& corner) {
        Vec4 sum(0);
        for (int i = 0; i < 4; ++i)
            if (corner.weights[i] > 0)
                sum += joints[corner.joints[i]] * Vec4(corner.position, 1) * float(corner.weights[i]);
        return Vec3(sum) / sum.w;
    };
    float nearest = std::numeric_limits<float>::max();
    for (const ModelMesh& mesh : model ? model->meshes : std::vector<ModelMesh>{}) {
        if (!mesh.isSkinned) continue;
        for (size_t i = 0; i + 2 < mesh.corners.size(); i += 3) {
            Vec2 inFace;
            float distance;
            if (glm::intersectRayTriangle(from, way, place(mesh.corners[i]), place(mesh.corners[i + 1]),
                                          place(mesh.corners[i + 2]), inFace, distance) &&
                distance >= 0)
                nearest = std::min(nearest, distance);
        }
    }
    if (nearest == std::numeric_limits<float>::max()) return {};
    return from + way * nearest;
}

REGISTER_COMPONENT(ModelView).forBundles();

}  // namespace engine
