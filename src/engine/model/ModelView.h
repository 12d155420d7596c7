#pragma once

// Shows a model at its object, in a pose. Whoever moves the model's bones (an Animator, a ragdoll, a leg
// solver) writes their places into pose() and calls poseChanged().
//
// What other things hang on or hit becomes an object of its own below this one and moves with the bones:
// every node with a tag, and the ends of a skinned model's bones ("Bone_arrow", "foreleg_left").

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
    // In place of the model's own colours; one for all its meshes. None: as the model is.
    std::vector<MaterialPointer> materials;
    Color outline{0, 0, 0, 0};  // drawn around it, over everything; clear: none
    bool castsShadow = true;
    bool isStatic = false;  // never moves once it is shown: drawn together with others of its kind

    void awake() override;
    void onEnable() override;
    void onDisable() override;

    // --- pose: places seen from the parent node, one for each node of the model ---
    std::vector<Place>& pose() { return m_pose; }
    void poseChanged();
    const std::vector<Mat4>& nodePlaces() const { return m_nodePlaces; }  // seen from this object

    // The object of a node, none when the node has none.
    SceneObject* nodeObject(int node) const;
    SceneObject* nodeObject(std::string_view name) const;
    int nodeOf(const SceneObject& object) const;  // -1 for an object that is no node's

    // Where the model can be seen: the middle and reach of everything that is shown, in the world.
    struct Sphere {
        Vec3 center;
        float radius;
    };
    Sphere bounds() const;

    // Where a line first meets what is drawn of that material, as the model stands now; none when it passes. For single
    // lines: every face is tried.
    std::optional<Vec3> meet(Vec3 from, Vec3 way, std::string_view material) const;

    // Everything that is switched on now, in no order.
    static const std::vector<ModelView*>& shown();

    FIELDS(ModelView, model, materials, outline, castsShadow, isStatic)

private:
    void makeNodeObjects();

    std::vector<Place> m_pose;
    std::vector<Mat4> m_nodePlaces;
    struct NodeObject {
        int node;
        Ref<SceneObject> object;
    };
    std::vector<NodeObject> m_nodeObjects;
};

}  // namespace engine
