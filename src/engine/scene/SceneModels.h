#pragma once

// What the shown models mean for the graphics card: which meshes to draw, how often and where. All that
// stands still is sorted by mesh once; what moves is looked at anew for each picture.

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/model/ModelView.h"
#include "engine/render/Shader.h"

namespace engine {

// Two programs that do the same for meshes with one place and for those that follow joints.
struct MeshProgram {
    Shader rigid, skinned;
};

class SceneModels {
public:
    // Covered: by a material in place of the model's own look, SeeThrough: by one that lets things behind it
    // show; Outline is the edge around a shape.
    enum class Kind : uint8_t { Lit, Water, Sky, Glow, Covered, SeeThrough, Outline };
    static constexpr unsigned CoverAttribute = 8, LookAttribute = 9;  // constants of the last three kinds

    // Looks at the scene. True when what stands still is not the same as before.
    bool gather();

    // What can be seen from somewhere, by its place in the plan.
    struct Draws {
        size_t first = 0, end = 0;
    };
    void startPlan();
    // Things on these layers, the near ones first. Sky and glow travel with the eye.
    Draws plan(const Mat4& toScreen, Vec3 eye, uint32_t layers);
    Draws planShadow(const Mat4& toMap, uint32_t layers, bool ofStillThings);
    struct Area {
        Vec2 low{1e9f}, high{-1e9f};
    };
    // What moves and casts shadows that can be seen from there, as it lies on the map of the shadows.
    void addMoving(const Mat4& toScreen, uint32_t layers, const Mat4& toMap, Area& area) const;
    void sendPlan();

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
        Vec3 look{0};  // as in the shader
    };
    // A mesh, in all its places or with its joints.
    struct Batch {
        Model* model;
        int mesh;
        Surface surface;
        uint32_t layer;  // its bit
        bool castsShadow;
        int joints;         // where its joints begin, -1 without
        size_t first, end;  // its places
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
    struct StillView {  // as it was sorted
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
    std::vector<Vec4> m_joints;  // three rows each

    std::vector<Draw> m_draws;
    std::vector<Place> m_places;
    GpuObject m_placeBuffer, m_jointBuffer;
};

}  // namespace engine
