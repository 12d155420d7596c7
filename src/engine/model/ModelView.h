#pragma once

// Shows a model at its object, in a pose. To move the model's bones, as an Animator, a ragdoll or the leg solver does,
// write their places into pose() and call applyPose().
//
// Some nodes get an object of their own below this one, which moves with the bones, so that other objects can be
// attached to it or hit it: every node with a tag, and the ends of a skinned model's bones ("Bone_arrow",
// "foreleg_left").

#include <memory>
#include <optional>
#include <vector>

#include "engine/model/Model.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"
#include "engine/render/Material.h"

namespace engine {

class ModelView : public Component {
public:
    std::shared_ptr<Model> model;
    // Replaces the model's own colours: the first one that is set applies to all its "lit" meshes. Empty: the model's
    // colours.
    std::vector<MaterialPointer> materials;
    Color outline{0, 0, 0, 0};  // colour of a line around the model, drawn over everything; alpha 0: none
    bool castsShadow = true;
    bool isStatic = false;  // never moves once it is shown: equal meshes are drawn together

    void awake() override;
    void onEnable() override;
    void onDisable() override;

    // --- pose: one place for each node of the model, relative to its parent node ---
    std::vector<NodeTransform>& pose() { return m_pose; }
    void applyPose();
    const std::vector<Mat4>& nodeMatrices() const { return m_nodeMatrices; }  // relative to this object

    // The object that was made for a node, or null.
    SceneObject* nodeObject(int node) const;
    SceneObject* nodeObject(std::string_view name) const;
    int nodeOf(const SceneObject& object) const;  // the reverse; -1 for any other object

    // A sphere in world space around all visible meshes.
    struct Sphere {
        Vec3 center;
        float radius;
    };
    Sphere bounds() const;

    // The first point in world space where a ray hits a visible mesh of that material, in the current pose; nullopt if
    // it misses. Slow, because it tests every face.
    std::optional<Vec3> raycast(Vec3 from, Vec3 direction, std::string_view material) const;

    // All enabled ModelViews, in no particular order.
    static const std::vector<ModelView*>& shown();

    FIELDS(ModelView, model, materials, outline, castsShadow, isStatic)

private:
    void makeNodeObjects();

    std::vector<NodeTransform> m_pose;
    std::vector<Mat4> m_nodeMatrices;
    struct NodeObject {
        int node;
        Ref<SceneObject> object;
    };
    std::vector<NodeObject> m_nodeObjects;
};

}  // namespace engine
