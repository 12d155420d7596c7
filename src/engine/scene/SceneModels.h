#pragma once

// Decides which meshes of the visible models to draw, how often and where. Models that stand still are sorted by mesh
// once; moving ones are collected anew for every frame.

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/model/ModelView.h"
#include "engine/render/Shader.h"

namespace engine {

// The same shader twice: for rigid meshes, and for meshes that follow joints.
struct MeshProgram {
    Shader rigid, skinned;
};

class SceneModels {
public:
    // Covered: drawn with a material instead of the model's own look. SeeThrough: the same, but things behind it show.
    // Outline: the edge around a shape.
    enum class Kind : uint8_t { Lit, Water, Sky, Glow, Covered, SeeThrough, Outline };
    static constexpr unsigned CoverAttribute = 8, LookAttribute = 9;  // vertex attributes of the last three kinds

    // Collects the visible models. Returns true if those that stand still have changed.
    bool gather();

    // What is visible from one point of view: a range of draw calls in the plan.
    struct Draws {
        size_t first = 0, end = 0;
    };
    void startPlan();
    // Plans everything visible on these layers, nearest first. Sky and glow move with the camera.
    Draws plan(const Mat4& toScreen, Vec3 eye, uint32_t layers);
    Draws planShadow(const Mat4& toMap, uint32_t layers, bool ofStillThings);
    struct Area {
        Vec2 low{1e9f}, high{-1e9f};
    };
    // Extends `area`, in the shadow map's coordinates, by everything that moves and whose shadow may be visible.
    void addMoving(const Mat4& toScreen, uint32_t layers, const Mat4& toMap, Area& area) const;
    void uploadPlan();

    bool has(Draws draws, Kind kind) const;
    struct Counts {
        int triangles = 0, draws = 0;
    };
    Counts draw(Draws draws, Kind kind, const MeshProgram& program);
    Counts drawShadow(Draws draws, const MeshProgram& program);

private:
    struct Surface {
        Kind kind = Kind::Lit;
        Vec4 color{1};
        Vec3 look{0};  // aLook in SceneShaders.h
    };
    // One mesh, with all places where it stands or with its joints.
    struct Batch {
        Model* model;
        int mesh;
        Surface surface;
        uint32_t layer;  // a mask with one bit
        bool castsShadow;
        int joints;         // index of the first one in m_joints, -1: none
        size_t first, end;  // range in Batches::places
    };
    struct Place {
        Vec4 rows[3];
    };
    struct PlacedMesh {
        Place place;
        Vec3 center;
        float radius;
    };
    struct Batches {
        std::vector<Batch> batches;
        std::vector<PlacedMesh> places;
    };
    struct StillView {  // a model as it was when it was last sorted
        const ModelView* view;
        std::weak_ptr<Model> model;
        Mat4 world;
        int layer;
        bool castsShadow;
        bool isSame(const ModelView& now) const;
    };
    struct Draw {
        const Batch* batch;
        size_t first, count;
        float distance;
    };

    static Surface coverOf(const ModelView& view);
    static bool isStill(const ModelView& view);
    void sortStill();
    void add(const ModelView& view, Batches& to);
    int addJoints(const ModelView& view);
    template <class Wanted>
    Draws pick(const Mat4& toScreen, Vec3 eye, const Wanted& isWanted);
    void drawOne(const Draw& draw, const MeshProgram& program, const Shader*& used, Counts& counts);

    std::vector<StillView> m_stillViews;
    Batches m_still, m_moving;
    std::vector<Vec4> m_joints;  // three matrix rows for each joint

    std::vector<Draw> m_draws;
    std::vector<Place> m_places;
    GpuObject m_placeBuffer, m_jointBuffer;
};

}  // namespace engine
