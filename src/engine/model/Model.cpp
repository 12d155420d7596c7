/*
 * Turns the bytes of a binary glTF file into a Model and plays its clips. Model::parse lets
 * tinygltf take the file apart, then Reader copies meshes, nodes, the skin, clips and scene values
 * into the model, in an order in which later steps use the results of earlier ones. Numbers stands
 * between the two and checks each accessor before its bytes are read. On the way, everything is
 * mirrored from the file's axes to the game's, and broken input ends in an exception instead of a
 * partial model. ModelClip::pose later blends the stored keys into node transforms.
 */
#include "engine/model/Model.h"

#include <tiny_gltf.h>

#include <algorithm>
#include <cstring>
#include <glm/gtc/matrix_transform.hpp>
#include <optional>
#include <stdexcept>

#include "engine/base/Need.h"

namespace engine {

namespace {

// MostCorners bounds the count of every accessor, not only that of the corners. With strides below
// 256 it also keeps the byte offsets far from overflowing.
constexpr size_t MostCorners = 3'000'000, MostJoints = 128;
constexpr float Farthest = 1e6f;  // metres

// The file's x points to the left, the game's to the right.
Vec3 mirrored(Vec3 v) {
    return {-v.x, v.y, v.z};
}
// A mirror along x keeps turns about x and reverses those about y and z. A quarter turn about y,
// (w 0.707, y 0.707), becomes (w 0.707, y -0.707).
Quat mirrored(Quat q) {
    return {q.w, q.x, -q.y, -q.z};
}
// The mirror is its own inverse: the right one takes a point back to the file's axes, the left one
// brings the result into the game's. Mirrored matrices can therefore be multiplied with each other
// as usual.
Mat4 mirrored(const Mat4& m) {
    const Mat4 mirror = glm::scale(Mat4(1), Vec3(-1, 1, 1));
    return mirror * m * mirror;
}

// Reads the numbers of one glTF accessor. The constructor checks that all of them lie within the file's buffer.
class Numbers {
public:
    // An attribute or reference that the file lacks arrives here as -1 and is refused by at(), so
    // callers need no test of their own for required data.
    Numbers(const tinygltf::Model& file, int accessor, int parts) : m_parts(static_cast<size_t>(parts)) {
        const auto& info = at(file.accessors, accessor);
        const auto& view = at(file.bufferViews, info.bufferView);
        const auto& buffer = at(file.buffers, view.buffer).data;
        need(!info.sparse.isSparse && tinygltf::GetNumComponentsInType(static_cast<uint32_t>(info.type)) == parts,
             "an accessor is sparse or has the wrong type");
        const int size = tinygltf::GetComponentSizeInBytes(static_cast<uint32_t>(info.componentType));
        // For tightly packed data, where the view names no stride, tinygltf returns the size of
        // one item.
        const int stride = info.ByteStride(view);
        need(size > 0 && stride >= size * parts && stride < 256 && info.count < MostCorners,
             "an accessor has an invalid format or size");
        m_type = info.componentType;
        m_isNormalized = info.normalized;
        m_size = static_cast<size_t>(size);
        m_stride = static_cast<size_t>(stride);
        m_count = info.count;
        const size_t start = view.byteOffset + info.byteOffset;
        // The last item needs only its own bytes, not a whole stride. Ten items of three floats
        // with stride 16 take 9 * 16 + 12 = 156 bytes.
        const size_t length = m_count ? (m_count - 1) * m_stride + m_size * m_parts : 0;
        // The offsets come from the file and their sum could wrap around, which start >=
        // view.byteOffset notices. The length is compared with what is left after start, as adding
        // it to start could wrap too.
        need(view.byteOffset <= buffer.size() && start >= view.byteOffset && start <= buffer.size() &&
                 length <= buffer.size() - start,
             "an accessor reaches beyond the end of its buffer");
        m_data = buffer.data() + start;
    }

    size_t count() const { return m_count; }

    // Neither this nor index() checks item and part; the caller keeps them below count() and the
    // number of parts given to the constructor.
    float number(size_t item, size_t part) const {
        const unsigned char* from = place(item, part);
        switch (m_type) {
            case TINYGLTF_COMPONENT_TYPE_FLOAT:
                return as<float>(from);
            case TINYGLTF_COMPONENT_TYPE_BYTE:
                return scaled(as<int8_t>(from), 127);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
                return scaled(*from, 255);
            case TINYGLTF_COMPONENT_TYPE_SHORT:
                return scaled(as<int16_t>(from), 32767);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
                return scaled(as<uint16_t>(from), 65535);
            default:
                throw std::runtime_error("unsupported number type");
        }
    }
    // Refuses signed and float data instead of converting it, so a result is never negative or
    // rounded.
    size_t index(size_t item, size_t part = 0) const {
        const unsigned char* from = place(item, part);
        switch (m_type) {
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
                return *from;
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
                return as<uint16_t>(from);
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
                return as<uint32_t>(from);
            default:
                throw std::runtime_error("an index is not an unsigned integer");
        }
    }
    Vec3 vector(size_t item) const { return {number(item, 0), number(item, 1), number(item, 2)}; }
    Quat rotation(size_t item) const {
        // glTF stores x, y, z, w, while the constructor takes w first.
        const Quat q(number(item, 3), number(item, 0), number(item, 1), number(item, 2));
        // Refuses zero and NaN, which could not be normalized. Smaller deviations, such as those
        // from rounding, are evened out by the next line.
        need(glm::dot(q, q) > 0.5f, "a rotation is not a unit quaternion");
        return glm::normalize(q);
    }

    template <class T>
    static const T& at(const std::vector<T>& list, int index) {
        need(index >= 0 && static_cast<size_t>(index) < list.size(), "a reference is missing or out of range");
        return list[static_cast<size_t>(index)];
    }

private:
    template <class T>
    static T as(const unsigned char* from) {
        // Copied byte by byte, since nothing guarantees that the data is aligned for T.
        T value;
        std::memcpy(&value, from, sizeof value);
        return value;
    }
    float scaled(int value, int full) const {
        // Signed types reach one step further down than up: -128 / 127 is about -1.008 and is
        // raised to -1. Numbers not marked as normalized keep their value, so 200 stays 200.
        return m_isNormalized ? std::max(static_cast<float>(value) / static_cast<float>(full), -1.0f)
                              : static_cast<float>(value);
    }
    const unsigned char* place(size_t item, size_t part) const { return m_data + item * m_stride + part * m_size; }

    // Points into the file's buffer, so a Numbers must not outlive the tinygltf::Model it was made
    // from.
    const unsigned char* m_data;
    size_t m_parts, m_size, m_stride, m_count;
    int m_type;
    bool m_isNormalized;
};

// Like flagOf and numberOf, treats a value of the wrong type as a missing one and gives the
// neutral result.
std::string textOf(const tinygltf::Value& extras, const char* name) {
    return extras.Has(name) && extras.Get(name).IsString() ? extras.Get(name).Get<std::string>() : std::string();
}
bool flagOf(const tinygltf::Value& extras, const char* name) {
    return extras.Has(name) && extras.Get(name).IsBool() && extras.Get(name).Get<bool>();
}
float numberOf(const tinygltf::Value& extras, const char* name) {
    return extras.Has(name) && extras.Get(name).IsNumber() ? static_cast<float>(extras.Get(name).GetNumberAsDouble())
                                                           : 0.0f;
}

// Fills one model from one file; meant for a single read() on an empty model, as indices are
// counted from the model's current sizes.
class Reader {
public:
    Reader(const tinygltf::Model& file, Model& model) : m_file(file), m_model(model) {}

    // Meshes come before nodes, because nodeOf checks mesh numbers against the model's list. Nodes
    // come before the skin and the clips, because both translate node numbers through m_nodeOf.
    // Only the first skin and the first scene are used.
    void read() {
        for (const auto& mesh : m_file.meshes) readMesh(mesh);
        readNodes();
        if (!m_file.skins.empty()) readSkin(m_file.skins[0]);
        for (const auto& animation : m_file.animations) readClip(animation);
        if (!m_file.scenes.empty()) readAir(m_file.scenes[0].extras);
    }

private:
    // Adds parents before their children, whatever the file's order is.
    void readNodes() {
        m_nodeOf.assign(m_file.nodes.size(), -1);
        std::vector<bool> isChild(m_file.nodes.size());
        for (const auto& node : m_file.nodes)
            for (const int child : node.children) {
                // A node with two parents is refused, so no node enters the list below twice and
                // the loop ends.
                need(child >= 0 && static_cast<size_t>(child) < isChild.size() && !isChild[static_cast<size_t>(child)],
                     "the nodes do not form a tree");
                isChild[static_cast<size_t>(child)] = true;
            }
        std::vector<std::pair<int, int>> open;  // nodes to add: index in the file, parent's index in the model
        // Filled from the back, because the last entry is taken first. Roots and siblings so keep
        // the file's order: a root 0 with the children 2 and 1 gives 0, 2, 1.
        for (size_t i = m_file.nodes.size(); i-- > 0;)
            if (!isChild[i]) open.emplace_back(i, -1);
        while (!open.empty()) {
            const auto [index, parent] = open.back();
            open.pop_back();
            const auto& node = m_file.nodes[static_cast<size_t>(index)];
            const int number = static_cast<int>(m_model.nodes.size());
            // From here on, skins and clips can find this node under its new number.
            m_nodeOf[static_cast<size_t>(index)] = number;
            m_model.nodes.push_back(nodeOf(node, parent));
            for (size_t i = node.children.size(); i-- > 0;) open.emplace_back(node.children[i], number);
        }
    }

    ModelNode nodeOf(const tinygltf::Node& node, int parent) const {
        ModelNode made;
        made.name = node.name;
        made.parent = parent;
        // True as soon as one child has no mesh. readNodes has already checked the children's
        // numbers, so they are used directly.
        made.isInner = std::ranges::any_of(
            node.children, [this](int child) { return m_file.nodes[static_cast<size_t>(child)].mesh < 0; });
        need(node.matrix.empty(), "nodes with a matrix are not supported");
        // tinygltf leaves these lists empty when the file does not give them; the defaults of
        // ModelNode then stay.
        if (node.translation.size() == 3)
            made.rest.position = mirrored(Vec3(node.translation[0], node.translation[1], node.translation[2]));
        if (node.rotation.size() == 4)
            made.rest.rotation = glm::normalize(
                mirrored(Quat(static_cast<float>(node.rotation[3]), static_cast<float>(node.rotation[0]),
                              static_cast<float>(node.rotation[1]), static_cast<float>(node.rotation[2]))));
        // Not mirrored: a size along an axis is the same on both sides of the mirror.
        if (node.scale.size() == 3) made.rest.scale = Vec3(node.scale[0], node.scale[1], node.scale[2]);
        if (node.mesh >= 0) {
            // Called for its range check alone. The number itself can stay, as readMesh adds
            // exactly one model mesh for each mesh of the file.
            Numbers::at(m_model.meshes, node.mesh);
            made.mesh = node.mesh;
        }
        made.layer = textOf(node.extras, "layer");
        made.tag = textOf(node.extras, "tag");
        made.area = textOf(node.extras, "area");
        made.isHidden = flagOf(node.extras, "hidden");
        made.isTrigger = flagOf(node.extras, "trigger");
        return made;
    }

    void readMesh(const tinygltf::Mesh& source) {
        need(source.primitives.size() == 1, "a mesh must have exactly one primitive");
        const auto& part = source.primitives[0];
        // Gives -1 for a missing attribute. Colors and joints test for that, while positions and
        // weights leave the refusal to Numbers.
        const auto attribute = [&](const char* name) {
            const auto found = part.attributes.find(name);
            return found == part.attributes.end() ? -1 : found->second;
        };
        const Numbers places(m_file, attribute("POSITION"), 3), order(m_file, part.indices, 1);
        std::optional<Numbers> colors, joints, weights;
        if (attribute("COLOR_0") >= 0) colors.emplace(m_file, attribute("COLOR_0"), 4);
        ModelMesh& mesh = m_model.meshes.emplace_back();
        mesh.isSkinned = attribute("JOINTS_0") >= 0;
        if (mesh.isSkinned) {
            joints.emplace(m_file, attribute("JOINTS_0"), 4);
            weights.emplace(m_file, attribute("WEIGHTS_0"), 4);
        }
        if (part.material >= 0) mesh.material = Numbers::at(m_file.materials, part.material).name;
        // Skinned meshes may have packed positions. The skin's inverse bind matrices contain the scale that restores
        // them.
        const float size = mesh.isSkinned ? skinScale() : 1;

        // Converts a number from 0 to 1 to a whole number from 0 to `whole`. Clamps invalid input, NaN becomes 0.
        const auto share = [](float part, float whole) { return std::max(0.0f, std::min(part, 1.0f)) * whole + 0.5f; };
        // One vertex per index, with nothing shared, because each face gets its own normal. An
        // incomplete last triangle is dropped: 8 indices give 6 vertices.
        mesh.vertices.resize(order.count() / 3 * 3);
        for (size_t i = 0; i < mesh.vertices.size(); ++i) {
            // Mirroring turns faces inside out. Swapping two corners makes them look outwards again.
            const size_t from = order.index(i % 3 == 0 ? i : i % 3 == 1 ? i + 1 : i - 1);
            // Indices come from the file, and Numbers does not check items. Each list is tested by
            // itself, since their lengths may differ.
            need(from < places.count() && (!colors || from < colors->count()) &&
                     (!joints || (from < joints->count() && from < weights->count())),
                 "a face refers to missing vertex data");
            ModelVertex& corner = mesh.vertices[i];
            corner.position = mirrored(places.vector(from)) * size;
            need(glm::all(glm::lessThan(glm::abs(corner.position), Vec3(Farthest))),
                 "a vertex position is out of range");  // also refuses NaN
            // The casts cut off decimals, so the half added in share makes them round: a weight of
            // 0.5 becomes 0.5 * 255 + 0.5 = 128.
            for (size_t k = 0; k < 4; ++k) {
                corner.color[k] = colors ? static_cast<uint16_t>(share(colors->number(from, k), 65535)) : 0;
                corner.joints[k] = joints ? static_cast<uint8_t>(joints->index(from, k)) : 0;
                corner.weights[k] = weights ? static_cast<uint8_t>(share(weights->number(from, k), 255)) : 0;
                // A mesh with joints has passed skinScale, so there is exactly one skin to look at
                // here.
                need(!joints || corner.joints[k] < m_file.skins.at(0).joints.size(),
                     "a vertex refers to a missing joint");
            }
        }
        // Has to wait until all corners are mirrored and swapped, as the normals follow from their
        // order.
        computeNormalsAndBounds(mesh);
    }

    // Gives all three corners the normal of their face, as whole numbers from -127 to 127: (0,
    // 0.6, 0.8) becomes (0, 76, 102).
    static void computeNormalsAndBounds(ModelMesh& mesh) {
        // Starts beyond Farthest on both sides, so the first corner replaces both limits.
        Vec3 low(1e9f), high(-1e9f);
        for (size_t i = 0; i < mesh.vertices.size(); i += 3) {
            ModelVertex* const face = &mesh.vertices[i];
            const Vec3 across = glm::cross(face[1].position - face[0].position, face[2].position - face[0].position);
            // The tiny addend keeps a triangle without area from dividing by zero; its normal
            // becomes 0 instead of NaN.
            const Vec3 normal = glm::round(across / (glm::length(across) + 1e-12f) * 127.0f);
            for (int k = 0; k < 3; ++k) {
                for (int axis = 0; axis < 3; ++axis) face[k].normal[axis] = static_cast<int8_t>(normal[axis]);
                face[k].normal[3] = 0;
                low = glm::min(low, face[k].position);
                high = glm::max(high, face[k].position);
            }
        }
        // Without corners, low and high still hold their start values and would give a huge
        // radius.
        if (mesh.vertices.empty()) return;
        // The sphere around the bounding box, which holds all corners but may be larger than
        // needed. A box of 2 x 2 x 1 has a diagonal of 3 and so a radius of 1.5.
        mesh.center = (low + high) * 0.5f;
        mesh.radius = glm::length(high - low) * 0.5f;
    }

    // The length of the first column of the first joint's matrix. A rotation does not change that
    // length, so what remains is the scale. This takes the scale to be the same along all axes and
    // for all joints.
    float skinScale() const {
        need(m_file.skins.size() == 1, "a skinned model needs exactly one skin");
        const Numbers rests(m_file, m_file.skins[0].inverseBindMatrices, 16);
        need(rests.count() > 0, "a skin without joints");
        return glm::length(rests.vector(0));
    }

    void readSkin(const tinygltf::Skin& skin) {
        const Numbers rests(m_file, skin.inverseBindMatrices, 16);
        need(rests.count() == skin.joints.size() && rests.count() <= MostJoints,
             "a skin has too many joints or not one matrix per joint");
        // readMesh has multiplied the positions by this same number. Dividing it out of the
        // matrices keeps their product with a position unchanged.
        const float size = skinScale();
        for (size_t i = 0; i < skin.joints.size(); ++i) {
            Mat4 rest;
            // glTF stores matrices column by column, as glm does: number 13 goes to column 3, row
            // 1, the y of the translation.
            for (size_t k = 0; k < 16; ++k) rest[static_cast<int>(k / 4)][static_cast<int>(k % 4)] = rests.number(i, k);
            // Column 3 is left out, because the translation is not multiplied by the position and
            // must keep its size.
            for (int axis = 0; axis < 3; ++axis) rest[axis] /= size;
            // Joints stay in the skin's order, since vertices refer to them by their place in it.
            m_model.joints.push_back({Numbers::at(m_nodeOf, skin.joints[i]), mirrored(rest)});
        }
    }

    void readClip(const tinygltf::Animation& animation) {
        ModelClip& clip = m_model.clips.emplace_back();
        clip.name = animation.name;
        clip.loop = flagOf(animation.extras, "loop");
        clip.speed = numberOf(animation.extras, "speed");
        clip.aim = numberOf(animation.extras, "aim");
        for (const auto& channel : animation.channels) {
            const auto& sampler = Numbers::at(animation.samplers, channel.sampler);
            const bool isTurn = channel.target_path == "rotation";
            need(isTurn || channel.target_path == "translation", "only rotation and translation can be animated");
            const Numbers times(m_file, sampler.input, 1), values(m_file, sampler.output, isTurn ? 4 : 3);
            // Also refuses cubic splines, which store three values per time.
            need(times.count() > 0 && times.count() == values.count(),
                 "a track is empty or does not have one value per time");
            ModelTrack& track = clip.tracks.emplace_back();
            track.node = Numbers::at(m_nodeOf, channel.target_node);
            for (size_t i = 0; i < times.count(); ++i) {
                track.times.push_back(times.number(i, 0));
                // keyAt divides by the distance between two times, so equal ones must not get
                // through.
                need(i == 0 || track.times[i] > track.times[i - 1], "the times of a track do not increase");
                // Exactly one of the two lists gets filled; pose tells the kind of track by which
                // one is empty.
                if (isTurn)
                    track.rotations.push_back(mirrored(values.rotation(i)));
                else
                    track.positions.push_back(mirrored(values.vector(i)));
            }
            // The clip lasts as long as its longest track.
            clip.length = std::max(clip.length, track.times.back());
        }
        if (!animation.extras.Has("events")) return;
        const tinygltf::Value& events = animation.extras.Get("events");
        for (size_t i = 0; i < events.ArrayLen(); ++i) {
            const tinygltf::Value& event = events.Get(static_cast<int>(i));
            clip.events.push_back({numberOf(event, "time"), textOf(event, "name")});
        }
        // Events at the same time keep the file's order. An event without a time counts as 0 and
        // comes first among non-negative times.
        std::ranges::stable_sort(clip.events, {}, &ModelEvent::time);
    }

    void readAir(const tinygltf::Value& extras) {
        if (!extras.IsObject()) return;
        for (const std::string& name : extras.Keys()) {
            const tinygltf::Value& value = extras.Get(name);
            // A single number is stored as x, so 0.5 becomes (0.5, 0, 0). The next line then moves
            // on, as a number is no array.
            if (value.IsNumber()) m_model.air[name] = Vec3(numberOf(extras, name.c_str()), 0, 0);
            if (!value.IsArray() || value.ArrayLen() != 3) continue;
            Vec3 numbers;
            for (int i = 0; i < 3; ++i)
                numbers[i] = value.Get(i).IsNumber() ? static_cast<float>(value.Get(i).GetNumberAsDouble()) : 0;
            m_model.air[name] = name == "light" || name == "disc" ? mirrored(numbers) : numbers;  // directions
        }
    }

    const tinygltf::Model& m_file;
    Model& m_model;
    std::vector<int> m_nodeOf;  // index in the model for each node of the file
};

// The last key before `time`, and how far `time` is on the way to the next key (0 to 1).
std::pair<size_t, float> keyAt(const std::vector<float>& times, float time) {
    // Finds the first key after time. With keys at 0, 1 and 3, time 1.5 gives key 1 and (1.5 - 1)
    // / (3 - 1) = 0.25; exactly 1 gives key 1 and 0.
    const auto next = std::ranges::upper_bound(times, time);
    // Before the first key and after the last one, the nearest key holds; nothing is extrapolated.
    if (next == times.begin()) return {0, 0.0f};
    const size_t key = static_cast<size_t>(next - times.begin()) - 1;
    if (next == times.end()) return {key, 0.0f};
    return {key, (time - times[key]) / (*next - times[key])};
}

}  // namespace

// Scaling the columns of the rotation equals scaling first and rotating afterwards; the position
// is added last.
Mat4 NodeTransform::matrix() const {
    Mat4 m = glm::mat4_cast(rotation);
    for (int axis = 0; axis < 3; ++axis) m[axis] *= scale[axis];
    m[3] = Vec4(position, 1);
    return m;
}

// Writes only what the tracks animate and leaves the rest of places as it was. The list must have
// an entry for each node of the model. Time is not wrapped here, whatever loop says, so past the
// end the last keys hold.
void ModelClip::pose(float time, std::vector<NodeTransform>& places) const {
    for (const ModelTrack& track : tracks) {
        const auto [key, part] = keyAt(track.times, time);
        // At the last key there is no next one; the key is then blended with itself.
        const size_t next = std::min(key + 1, track.times.size() - 1);
        NodeTransform& place = places[static_cast<size_t>(track.node)];
        if (track.rotations.empty()) {
            place.position = glm::mix(track.positions[key], track.positions[next], part);
        } else {
            const Quat &from = track.rotations[key], to = track.rotations[next];
            // q and -q are the same rotation, so the sign is chosen that gives the shorter way. A
            // blend is shorter than 1, about 0.92 halfway through a quarter turn, hence the
            // normalizing.
            place.rotation = glm::normalize(from * (1 - part) + (glm::dot(from, to) < 0 ? -to : to) * part);
        }
    }
}

std::shared_ptr<Model> Model::parse(const std::string& bytes, const std::string&) {
    tinygltf::TinyGLTF loader;
    loader.SetFsCallbacks({});  // a model reads no other file, and has no pictures
    // Reports every picture as loaded without decoding it, so a file that does contain some is
    // still accepted.
    loader.SetImageLoader([](auto...) { return true; }, nullptr);
    tinygltf::Model file;
    std::string error, warning;
    // The loader takes a 32-bit length; a larger size would be cut off by the cast.
    if (bytes.size() > UINT32_MAX ||
        !loader.LoadBinaryFromMemory(&file, &error, &warning, reinterpret_cast<const unsigned char*>(bytes.data()),
                                     static_cast<uint32_t>(bytes.size())))
        throw std::runtime_error(error.empty() ? "not a model" : error);
    // The parsed file ends with this function, so the Reader copies everything that the model
    // keeps.
    auto model = std::make_shared<Model>();
    Reader(file, *model).read();
    return model;
}

// If several nodes share a name, the first in the model's order is found.
int Model::findNode(std::string_view name) const {
    const auto found = std::ranges::find(nodes, name, &ModelNode::name);
    return found == nodes.end() ? -1 : static_cast<int>(found - nodes.begin());
}

// The pointer leads into clips and becomes invalid when that list grows or the model goes away.
const ModelClip* Model::findClip(std::string_view name) const {
    const auto found = std::ranges::find(clips, name, &ModelClip::name);
    return found == clips.end() ? nullptr : &*found;
}

static const AssetKind<Model> s_models({".glb"}, &Model::parse);

}  // namespace engine
