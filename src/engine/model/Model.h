#pragma once

// A model file (*.glb) as the game wants it: a tree of nodes, the meshes that hang on them, bones and
// clips. Everything is in the game's own left-handed space. It needs no graphics.
//
// Faces are flat and coloured at their corners; the alpha of a corner's colour says how much sunlight
// shines through there, for water it is the phase of its ripple. The file's "extras" add: of a node its
// layer, tag and area, "hidden" and "trigger"; of a clip "loop", "speed", "aim" and "events"; of the
// scene its light and air. Meshes without normals are flat.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/model/ModelBuffer.h"
#include "engine/object/Resources.h"

namespace engine {

// Where something is, seen from its parent.
struct Place {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1};

    Mat4 matrix() const;
};

struct ModelNode {
    std::string name;
    int parent = -1;       // always before its children
    bool isInner = false;  // more than meshes hangs on it
    Place rest;
    int mesh = -1;
    std::string layer, tag, area;
    bool isHidden = false;  // there to be hit, not to be seen
    bool isTrigger = false;
};

// As the graphics card takes it.
struct ModelCorner {
    Vec3 position;
    int8_t normal[4];
    uint16_t color[4];
    uint8_t joints[4];
    uint8_t weights[4];
};

struct ModelMesh {
    std::string material;              // "lit", "unlit", "water" or "glow"; empty for shapes that are only hit
    std::vector<ModelCorner> corners;  // three for each face
    bool isSkinned = false;            // its corners are in the model's space, not in the node's
    Vec3 center{0};
    float radius = 0;
};

struct ModelJoint {
    int node;
    Mat4 fromRest;  // from the resting skin into the joint's own space
};

struct ModelTrack {
    int node = 0;
    std::vector<float> times;     // of both, at least one
    std::vector<Vec3> positions;  // one of the two is empty
    std::vector<Quat> rotations;
};

struct ModelEvent {
    float time = 0;
    std::string name;
};

struct ModelClip {
    std::string name;
    float length = 0;
    bool loop = false;
    float speed = 0;                 // metres a second at which no foot slides
    float aim = 0;                   // -1 up, 1 down
    std::vector<ModelEvent> events;  // by time
    std::vector<ModelTrack> tracks;

    // Moves the nodes that the clip knows to their places at that time.
    void pose(float time, std::vector<Place>& places) const;
};

class Model : public Asset {
public:
    static constexpr bool IsPlainData = true;

    // Raises std::runtime_error for anything that it cannot trust.
    static std::shared_ptr<Model> parse(const std::string& bytes, const std::string& name);

    std::vector<ModelNode> nodes;
    std::vector<ModelMesh> meshes;
    std::vector<ModelJoint> joints;  // what the corners of skinned meshes refer to
    std::vector<ModelClip> clips;
    std::map<std::string, Vec3> air;  // the scene's light and haze by name; single numbers in x

    int findNode(std::string_view name) const;  // -1 when there is none
    const ModelClip* findClip(std::string_view name) const;

    ModelBuffer buffer;  // whoever draws it fills it
};

}  // namespace engine
