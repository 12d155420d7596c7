/*
 * Turns the models on show into instanced draw calls. gather fills two sets of batches: moving
 * models anew each time, still ones only when something about them has changed. After startPlan,
 * each plan or planShadow appends the visible places to m_places and its draws to m_draws, and
 * returns its range of draws. uploadPlan then sends all places and joints at once, and draw and
 * drawShadow work through the ranges. Draws point into the batches, so gather must not run between
 * planning and drawing.
 */
#include "engine/scene/SceneModels.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <glm/gtc/type_ptr.hpp>
#include <tuple>

#include "engine/render/Camera.h"

namespace engine {

// Enough for 128 joints of three rows each.
static constexpr size_t MostJointRows = 384;  // size of uJoints in SceneShaders.h
static constexpr size_t JointStep = 16;       // each model's joints begin at a multiple of this, as OpenGL requires

static SceneModels::Kind kindOf(const ModelMesh& mesh) {
    using Kind = SceneModels::Kind;
    return mesh.material == "water"   ? Kind::Water
           : mesh.material == "unlit" ? Kind::Sky
           : mesh.material == "glow"  ? Kind::Glow
                                      : Kind::Lit;
}

static bool movesWithCamera(SceneModels::Kind kind) {
    return kind == SceneModels::Kind::Sky || kind == SceneModels::Kind::Glow;
}

// The look that the model's material gives it, see Material.h.
SceneModels::Surface SceneModels::coverOf(const ModelView& view) {
    // The first material that is set decides for the whole model.
    const auto found = std::ranges::find_if(view.materials, [](const auto& material) { return material != nullptr; });
    if (found == view.materials.end()) return {};
    const Material& material = **found;
    Surface cover{Kind::Covered, material.value("_BaseColor"), {0, 1, 0}};
    // A shader not named here leaves only the colour to matter. If that is plain white, the model
    // has no cover at all.
    if (material.shader == "XRay")
        cover.look = {1, 0, 1};
    else if (material.shader == "Painted")
        cover.look = {1, 1, 0};
    else if (material.shader == "Silhouette")
        cover.look = {1, 0, 0};
    else if (cover.color == Vec4(1))
        return {};
    // XRay is see-through whatever its alpha, because its look has a z of 1.
    if (cover.color.a < 1 || cover.look.z > 0) cover.kind = Kind::SeeThrough;
    return cover;
}

bool SceneModels::isStill(const ModelView& view) {
    // Models with a cover or an outline count as moving, so their colours can change without
    // sorting the still ones again.
    return view.isStatic && view.outline.a <= 0 && coverOf(view).kind == Kind::Lit;
}

bool SceneModels::StillView::isSame(const ModelView& now) const {
    // If neither pointer's owner comes before the other, both share the same owner.
    return view == &now && !model.owner_before(now.model) && !now.model.owner_before(model) &&
           world == now.object().worldMatrix() && layer == now.object().layer() && castsShadow == now.castsShadow;
}

// Returns true if the still batches were built anew.
bool SceneModels::gather() {
    size_t still = 0;
    bool isSame = true;
    m_moving.batches.clear();
    m_moving.places.clear();
    m_joints.clear();
    for (const ModelView* view : ModelView::shown()) {
        if (!view->model) continue;
        if (!isStill(*view))
            add(*view, m_moving);
        else if (isSame)
            isSame = still < m_stillViews.size() && m_stillViews[still++].isSame(*view);
    }
    // The count reveals views that vanished from the end: with three stored and two shown, both
    // match but `still` is only 2.
    if (isSame && still == m_stillViews.size()) return false;
    sortStill();
    return true;
}

void SceneModels::sortStill() {
    m_stillViews.clear();
    m_still = {};
    Batches all;
    for (const ModelView* view : ModelView::shown()) {
        if (!view->model || !isStill(*view)) continue;
        const SceneObject& object = view->object();
        m_stillViews.push_back({view, view->model, object.worldMatrix(), object.layer(), view->castsShadow});
        add(*view, all);
    }
    // Equal meshes become one batch.
    const auto kind = [](const Batch& b) { return std::tuple(b.model, b.mesh, b.layer, b.castsShadow, b.joints); };
    // Brings equal batches next to each other. Their surfaces need no comparing: still models have
    // no cover, so the mesh alone decides.
    std::ranges::stable_sort(all.batches, {}, kind);
    for (const Batch& batch : all.batches) {
        if (m_still.batches.empty() || kind(m_still.batches.back()) != kind(batch)) {
            m_still.batches.push_back(batch);
            m_still.batches.back().first = m_still.places.size();
        }
        // add gave each of these batches a single place. For meshes A, B, A the places 0, 1, 2 are
        // stored as 0, 2, 1, so A gets [0, 2) and B gets [2, 3).
        m_still.places.push_back(all.places[batch.first]);
        m_still.batches.back().end = m_still.places.size();
    }
}

void SceneModels::add(const ModelView& view, Batches& to) {
    Model& model = *view.model;
    const Mat4& world = view.object().worldMatrix();
    const Surface cover = coverOf(view);
    // Stays -1 until the first skinned mesh; the model's other skinned meshes then share the same
    // joints.
    int joints = -1;
    for (size_t i = 0; i < model.nodes.size(); ++i) {
        const ModelNode& node = model.nodes[i];
        if (node.mesh < 0 || node.isHidden) continue;
        const ModelMesh& mesh = model.meshes[static_cast<size_t>(node.mesh)];
        if (mesh.material.empty()) continue;  // only a collision shape
        Mat4 place = world * view.nodeMatrices()[i];
        const Kind kind = kindOf(mesh);
        // Takes out the model's own position; pick adds the eye's position when it tests
        // visibility.
        if (movesWithCamera(kind)) place[3] -= Vec4(Vec3(world[3]), 0);  // moves with the camera, wherever its model is
        // glm stores columns. The fourth row of such a matrix is 0, 0, 0, 1, so three rows are
        // enough.
        const Mat4 rows = glm::transpose(place);
        PlacedMesh placed{{{rows[0], rows[1], rows[2]}}, Vec3(place * Vec4(mesh.center, 1)), mesh.radius};
        if (mesh.isSkinned) {
            if (joints < 0) joints = addJoints(view);
            // The mesh's own sphere does not follow its joints, so the sphere of the whole view is
            // used.
            const ModelView::Sphere bounds = view.bounds();
            placed.center = bounds.center;
            placed.radius = bounds.radius;
        } else {
            // The longest axis decides, so the sphere still encloses a mesh that is scaled
            // unevenly: scales of 1, 3 and 2 triple the radius.
            placed.radius *=
                std::max({glm::length(Vec3(place[0])), glm::length(Vec3(place[1])), glm::length(Vec3(place[2]))});
        }
        Batch batch{&model,
                    node.mesh,
                    {kind},
                    1u << view.object().layer(),
                    false,
                    mesh.isSkinned ? joints : -1,
                    to.places.size(),
                    to.places.size() + 1};
        // Water, sky and glow keep their own look under any material and cast no shadow.
        if (batch.surface.kind == Kind::Lit) {
            batch.surface = cover;
            batch.castsShadow = view.castsShadow && cover.kind != Kind::SeeThrough && node.layer != "GroundObject";
        }
        to.batches.push_back(batch);
        to.places.push_back(placed);
        if (view.outline.a <= 0) continue;
        // The outline is drawn opaque; its alpha only tells whether there is one.
        batch.surface = {Kind::Outline, {view.outline.r, view.outline.g, view.outline.b, 1}, {}};
        batch.castsShadow = false;
        // Shares the place of the batch before it, so no second place is added.
        to.batches.push_back(batch);
    }
}

// Appends three rows for each joint and returns the index of the first row.
int SceneModels::addJoints(const ModelView& view) {
    const size_t first = m_joints.size();
    const Mat4& world = view.object().worldMatrix();
    for (const ModelJoint& joint : view.model->joints) {
        const Mat4 rows =
            glm::transpose(world * view.nodeMatrices()[static_cast<size_t>(joint.node)] * joint.inverseBindMatrix);
        for (int row = 0; row < 3; ++row) m_joints.push_back(rows[row]);
    }
    // Pads to the next multiple of 16, where the next model begins: 5 joints take 15 rows and fill
    // 16, 6 joints take 18 and fill 32.
    m_joints.resize((m_joints.size() + JointStep - 1) / JointStep * JointStep);
    return static_cast<int>(first);
}

// Ranges returned by earlier plans are invalid from here on.
void SceneModels::startPlan() {
    m_draws.clear();
    m_places.clear();
}

// Appends one draw for each wanted batch of which at least one place is in view. The visible
// places are copied next to each other, as one instanced call needs them.
template <class Wanted>
SceneModels::Draws SceneModels::pick(const Mat4& toScreen, Vec3 eye, const Wanted& isWanted) {
    const Camera::Planes planes = Camera::planesOf(toScreen);
    const size_t firstDraw = m_draws.size();
    for (const Batches* from : {&m_moving, &m_still})
        for (const Batch& batch : from->batches) {
            if (!isWanted(batch, from == &m_still)) continue;
            const Vec3 moved = movesWithCamera(batch.surface.kind) ? eye : Vec3(0);
            const size_t first = m_places.size();
            float nearest = 1e9f;
            for (size_t i = batch.first; i < batch.end; ++i) {
                const PlacedMesh& placed = from->places[i];
                if (!Camera::isInside(planes, placed.center + moved, placed.radius)) continue;
                // Measured to the surface of the sphere, so it is negative when the eye is inside.
                nearest = std::min(nearest, glm::distance(placed.center, eye) - placed.radius);
                m_places.push_back(placed.place);
            }
            if (m_places.size() > first) m_draws.push_back({&batch, first, m_places.size() - first, nearest});
        }
    // Sorts only this plan's draws, the nearest first, and leaves the ranges of earlier plans
    // alone. The places need no sorting, since each draw knows where its own begin.
    std::sort(m_draws.begin() + static_cast<ptrdiff_t>(firstDraw), m_draws.end(),
              [](const Draw& a, const Draw& b) { return a.distance < b.distance; });
    return {firstDraw, m_draws.size()};
}

SceneModels::Draws SceneModels::plan(const Mat4& toScreen, Vec3 eye, uint32_t layers) {
    return pick(toScreen, eye, [layers](const Batch& batch, bool) { return (batch.layer & layers) != 0; });
}

SceneModels::Draws SceneModels::planShadow(const Mat4& toMap, uint32_t layers, bool ofStillThings) {
    // The eye at the origin does no harm to visibility here: the kinds that move with the camera
    // never cast a shadow.
    return pick(toMap, Vec3(0), [=](const Batch& batch, bool isStill) {
        return isStill == ofStillThings && batch.castsShadow && (batch.layer & layers) != 0;
    });
}

// Widens `area`, in the map's coordinates, to hold the moving things whose shadows may be seen. It
// never shrinks the area, so the caller chooses the start.
void SceneModels::addMoving(const Mat4& toScreen, uint32_t layers, const Mat4& toMap, Area& area) const {
    constexpr float LongShadow = 3;  // length of a shadow / size of what casts it
    const Camera::Planes planes = Camera::planesOf(toScreen);
    // After transposing, axes[0] and axes[1] are the rows that yield the map's x and y. Their
    // lengths tell how far one metre reaches: with 0.02, a sphere of 2 metres reaches 0.04 to each
    // side.
    const Mat4 axes = glm::transpose(toMap);
    const Vec2 metre(glm::length(Vec3(axes[0])), glm::length(Vec3(axes[1])));
    for (const Batch& batch : m_moving.batches) {
        if (!batch.castsShadow || (batch.layer & layers) == 0) continue;
        for (size_t i = batch.first; i < batch.end; ++i) {
            const PlacedMesh& placed = m_moving.places[i];
            // Something outside the picture can still throw its shadow into it, so the test uses a
            // sphere three times as large.
            if (!Camera::isInside(planes, placed.center, placed.radius * LongShadow)) continue;
            // There is no division by w, so toMap must be a projection without perspective.
            const Vec2 middle(toMap * Vec4(placed.center, 1)), reach = metre * placed.radius;
            area.low = glm::min(area.low, middle - reach);
            area.high = glm::max(area.high, middle + reach);
        }
    }
}

static void upload(GpuObject& buffer, GLenum target, size_t bytes, const void* data) {
    if (!buffer) {
        GLuint name = 0;
        glGenBuffers(1, &name);
        buffer = {name, [](uint32_t made) { glDeleteBuffers(1, &made); }};
    }
    glBindBuffer(target, buffer.name());
    glBufferData(target, static_cast<GLsizeiptr>(bytes), data, GL_STREAM_DRAW);
}

// Belongs after the last plan and before the first draw, since the draws read from these buffers.
void SceneModels::uploadPlan() {
    upload(m_placeBuffer, GL_ARRAY_BUFFER, m_places.size() * sizeof(Place), m_places.data());
    if (m_joints.empty()) return;
    // drawOne binds the full number of rows from each model's first one; without this room the
    // last model's range would run past the end of the buffer. gather clears the list again.
    m_joints.resize(m_joints.size() + MostJointRows);  // room after the last joints: the shader gets that many rows
    upload(m_jointBuffer, GL_UNIFORM_BUFFER, m_joints.size() * sizeof(Vec4), m_joints.data());
}

bool SceneModels::has(Draws draws, Kind kind) const {
    return std::any_of(m_draws.begin() + static_cast<ptrdiff_t>(draws.first),
                       m_draws.begin() + static_cast<ptrdiff_t>(draws.end),
                       [kind](const Draw& draw) { return draw.batch->surface.kind == kind; });
}

SceneModels::Counts SceneModels::draw(Draws draws, Kind kind, const MeshProgram& program) {
    Counts counts;
    // Passed from draw to draw, so the shader is switched only between rigid and skinned batches.
    // Null makes the first draw set it.
    const Shader* used = nullptr;
    for (size_t i = draws.first; i < draws.end; ++i)
        if (m_draws[i].batch->surface.kind == kind) drawOne(m_draws[i], program, used, counts);
    return counts;
}

SceneModels::Counts SceneModels::drawShadow(Draws draws, const MeshProgram& program) {
    Counts counts;
    const Shader* used = nullptr;
    // Needs no check of the kind, because planShadow has already left out what casts no shadow.
    for (size_t i = draws.first; i < draws.end; ++i) drawOne(m_draws[i], program, used, counts);
    return counts;
}

void SceneModels::drawOne(const Draw& draw, const MeshProgram& program, const Shader*& used, Counts& counts) {
    const Batch& batch = *draw.batch;
    const Shader& wanted = batch.joints < 0 ? program.rigid : program.skinned;
    if (used != &wanted) (used = &wanted)->use();
    batch.model->buffer.bind(*batch.model);
    glBindBuffer(GL_ARRAY_BUFFER, m_placeBuffer.name());
    // The attributes start at this draw's first place: with 48 bytes per place, row 1 of place 10
    // lies at byte 496. They must be set after the model's buffer is bound and while m_placeBuffer
    // is the array buffer.
    for (unsigned row = 0; row < 3; ++row)
        glVertexAttribPointer(ModelBuffer::FirstRow + row, 4, GL_FLOAT, GL_FALSE, sizeof(Place),
                              reinterpret_cast<const void*>(draw.first * sizeof(Place) + row * sizeof(Vec4)));
    // `joints` counts rows, so it is multiplied by the size of a row to get bytes.
    if (batch.joints >= 0)
        glBindBufferRange(GL_UNIFORM_BUFFER, 1, m_jointBuffer.name(), batch.joints * GLintptr{sizeof(Vec4)},
                          MostJointRows * sizeof(Vec4));
    // Relies on the order of Kind: those that need a colour come from Covered onwards. Each value
    // holds for the whole draw.
    if (batch.surface.kind >= Kind::Covered) {
        glVertexAttrib4fv(CoverAttribute, glm::value_ptr(batch.surface.color));
        if (batch.surface.kind != Kind::Outline) glVertexAttrib3fv(LookAttribute, glm::value_ptr(batch.surface.look));
    }
    const auto mesh = static_cast<size_t>(batch.mesh);
    // The mesh is drawn without indices, three vertices to a triangle: 300 corners at 4 places
    // count as 400 triangles.
    const auto corners = static_cast<int>(batch.model->meshes[mesh].vertices.size());
    glDrawArraysInstanced(GL_TRIANGLES, batch.model->buffer.firstVertex(mesh), corners,
                          static_cast<GLsizei>(draw.count));
    counts.triangles += corners / 3 * static_cast<int>(draw.count);
    ++counts.draws;
}

}  // namespace engine
