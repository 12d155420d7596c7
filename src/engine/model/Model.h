#pragma once

// A model loaded from a *.glb file: a tree of nodes, their meshes, the joints of its skin and its animation clips. All
// coordinates are converted to the game's left-handed space. Loading needs no graphics context.
//
// Faces are shaded flat (normals in the file are ignored) and coloured at their corners. The alpha of a corner's colour
// is not its opacity: it tells how much sunlight shines through there, and for water the phase of its ripple. The
// file's "extras" add properties: to a node "layer", "tag", "area", "hidden" and "trigger"; to a clip "loop", "speed",
// "aim" and "events"; to the scene its light and air.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/model/ModelBuffer.h"
#include "engine/object/Resources.h"

namespace engine {

// Position, rotation and scale relative to the parent.
struct NodeTransform {
    Vec3 position{0};
    Quat rotation{1, 0, 0, 0};
    Vec3 scale{1};

    Mat4 matrix() const;
};

struct ModelNode {
    std::string name;
    int parent = -1;       // index, -1: none; parents come before their children
    bool isInner = false;  // has a child node without a mesh
    NodeTransform rest;
    int mesh = -1;
    std::string layer, tag, area;
    bool isHidden = false;  // not drawn: its mesh is only a collision shape
    bool isTrigger = false;
};

// A vertex, laid out as it is sent to the graphics card.
struct ModelVertex {
    Vec3 position;
    int8_t normal[4];
    uint16_t color[4];
    uint8_t joints[4];
    uint8_t weights[4];
};

struct ModelMesh {
    std::string material;               // "lit", "unlit", "water" or "glow"; empty for collision shapes
    std::vector<ModelVertex> vertices;  // three for each face
    bool isSkinned = false;             // its corners are in the model's space, not in the node's
    Vec3 center{0};
    float radius = 0;
};

struct ModelJoint {
    int node;
    Mat4 inverseBindMatrix;  // from the skin at rest to the joint's own space
};

struct ModelTrack {
    int node = 0;
    std::vector<float> times;     // of the keys, at least one
    std::vector<Vec3> positions;  // one for each key; a track has either positions or rotations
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
    float speed = 0;                 // in m/s: when moving this fast, the feet do not slide
    float aim = 0;                   // direction of a shot: -1 up, 1 down; unused
    std::vector<ModelEvent> events;  // sorted by time
    std::vector<ModelTrack> tracks;

    // Sets `places`, one for each node of the model, to the clip's pose at `time`. Nodes that the clip does not move
    // keep their place.
    void pose(float time, std::vector<NodeTransform>& places) const;
};

class Model : public Asset {
public:
    static constexpr bool IsPlainData = true;

    // Throws std::runtime_error if the file is invalid.
    static std::shared_ptr<Model> parse(const std::string& bytes, const std::string& name);

    std::vector<ModelNode> nodes;
    std::vector<ModelMesh> meshes;
    std::vector<ModelJoint> joints;  // ModelVertex::joints are indices into this list
    std::vector<ModelClip> clips;
    std::map<std::string, Vec3> air;  // the scene's light and haze values by name; a single number is stored in x

    int findNode(std::string_view name) const;  // -1 when there is none
    const ModelClip* findClip(std::string_view name) const;

    ModelBuffer buffer;  // filled when the model is first drawn
};

}  // namespace engine
