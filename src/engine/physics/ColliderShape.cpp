/*
 * Provides the shapes behind colliders: convex hulls, exact mesh surfaces and capsules. Each can
 * test a sweep in world space and make a Bullet shape for bodies. ofMesh() shares mesh shapes
 * through a cache and ties them to their model, whose vertices a Surface goes on reading.
 */
#include "engine/physics/ColliderShape.h"

#include <map>

#include "engine/physics/Bullet.h"

namespace engine {

namespace {

Sweep::Point placed(const Mat4& place, Vec3 corner) {
    return Vec3(place * Vec4(corner, 1));
}

// The convex hull of a mesh.
struct Hull : ColliderShape {
    explicit Hull(const ModelMesh& mesh) {
        btConvexHullComputer hull;
        // Reads the positions straight out of the vertices, with the size of a vertex as the
        // stride. The two zeros mean that the hull isn't shrunk.
        hull.compute(&mesh.vertices[0].position.x, sizeof(ModelVertex), static_cast<int>(mesh.vertices.size()), 0, 0);
        for (int i = 0; i < hull.vertices.size(); ++i) {
            // The vertices in btConvexHullComputer are rounded: the mesh has the exact ones.
            corners.push_back(mesh.vertices[static_cast<size_t>(hull.original_vertex_index[i])].position);
            // The mean of the hull's corners lies within the hull, which addFace() relies on to
            // tell outside from inside.
            center += corners.back() / static_cast<float>(hull.vertices.size());
        }
        for (int i = 0; i < hull.faces.size(); ++i) {
            // Cuts each face into a fan around its first corner: for corners 0, 1, 2, 3, the walk
            // adds (0, 1, 2) and (0, 2, 3) and ends at the edge that returns to 0.
            const btConvexHullComputer::Edge* const first = &hull.edges[hull.faces[i]];
            const int fan = first->getSourceVertex();
            for (const auto* edge = first->getNextEdgeOfFace(); edge->getTargetVertex() != fan;
                 edge = edge->getNextEdgeOfFace())
                addFace(fan, edge->getSourceVertex(), edge->getTargetVertex());
        }
    }

    void addFace(int a, int b, int c) {
        const auto at = [this](int corner) { return corners[static_cast<size_t>(corner)]; };
        const Vec3 outwards = glm::cross(at(b) - at(a), at(c) - at(a));
        // Orders the corners so that the cross product of the edges points away from the centre,
        // whichever way the fan ran.
        if (glm::dot(outwards, at(a) - center) < 0) std::swap(b, c);
        faces.push_back({at(a), at(b), at(c)});
    }

    void testSweep(Sweep& sweep, const Mat4& place) const override {
        // The start of the sweep counts as inside only if testTriangle() returns true for every
        // face. &= doesn't stop early, so each face still gets its chance to be hit. A hull
        // without faces contains nothing.
        bool isInside = !faces.empty();
        for (const auto& [a, b, c] : faces)
            isInside &= sweep.testTriangle(placed(place, a), placed(place, b), placed(place, c));
        if (isInside) sweep.hitAtStart();
    }

    std::unique_ptr<btCollisionShape> makeBulletShape() const override {
        auto solid = std::make_unique<btConvexHullShape>();
        // Moves the corners so that the centre of mass becomes the origin. `false` puts off the
        // bounds, which recalcLocalAabb() works out once, after the margin that they include is
        // set.
        for (const Vec3 corner : corners) solid->addPoint(toBullet(corner - center), false);
        solid->setMargin(0.01f);
        solid->recalcLocalAabb();
        return solid;
    }

    struct Face {
        Vec3 a, b, c;
    };
    std::vector<Vec3> corners;
    std::vector<Face> faces;
};

// The exact faces of a mesh.
struct Surface : ColliderShape {
    explicit Surface(const ModelMesh& mesh) {
        const int count = static_cast<int>(mesh.vertices.size());
        // Bullet wants indices, but every three vertices in a row already form a face, so the
        // order is simply 0, 1, 2 and so on. Bullet keeps pointers to these numbers and to the
        // vertices, so neither may move or be freed while the tree lives.
        for (int i = 0; i < count; ++i) order.push_back(i);
        auto* corners = const_cast<float*>(&mesh.vertices[0].position.x);  // Bullet only reads them
        faces = std::make_unique<btTriangleIndexVertexArray>(count / 3, order.data(), 3 * sizeof(int), count, corners,
                                                             sizeof(ModelVertex));
        tree = std::make_unique<btBvhTriangleMeshShape>(faces.get(), true);
        tree->setMargin(0.01f);
    }

    void testSweep(Sweep& sweep, const Mat4& place) const override {
        struct Visitor : btTriangleCallback {
            Sweep& sweep;
            const Mat4& place;
            Visitor(Sweep& sweep, const Mat4& place) : sweep(sweep), place(place) {}
            void processTriangle(btVector3* corner, int, int) override {
                // The tree works in the mesh's own space and only picks candidates; the exact test
                // happens in world space, where the sphere is still round under uneven scaling.
                sweep.testTriangle(placed(place, fromBullet(corner[0])), placed(place, fromBullet(corner[1])),
                                   placed(place, fromBullet(corner[2])));
            }
        } visitor(sweep, place);
        const Mat4 toLocal = glm::inverse(place);
        // Each row's length tells how far a world sphere of radius 1 reaches along one local axis.
        // For an object scaled by 2 the rows measure 0.5, so a radius of 1 becomes 0.5. `place`
        // must be invertible.
        const glm::mat3 rows = glm::transpose(glm::mat3(toLocal));
        const Vec3 reach =
            Vec3(glm::length(rows[0]), glm::length(rows[1]), glm::length(rows[2])) * static_cast<float>(sweep.radius);
        tree->performConvexcast(&visitor, toBullet(Vec3(placed(toLocal, Vec3(sweep.origin)))),
                                toBullet(Vec3(placed(toLocal, Vec3(sweep.origin + sweep.direction * sweep.distance)))),
                                toBullet(-reach), toBullet(reach));
    }

    std::unique_ptr<btCollisionShape> makeBulletShape() const override {
        // The wrapper only refers to the tree, so this Surface must outlive the shape it returns.
        return std::make_unique<btScaledBvhTriangleMeshShape>(tree.get(), btVector3(1, 1, 1));
    }

    // Members are destroyed in reverse order, so the tree goes before the faces it uses, and these
    // before their indices.
    std::vector<int> order;
    std::unique_ptr<btTriangleIndexVertexArray> faces;
    std::unique_ptr<btBvhTriangleMeshShape> tree;
};

struct Capsule : ColliderShape {
    // A height of 2 and a radius of 0.5 give 0.5 here. If the height is below twice the radius,
    // the result is 0 and the capsule becomes a sphere.
    Capsule(Vec3 middle, float radius, float height) : radius(radius), half(std::max(height / 2 - radius, 0.0f)) {
        center = middle;
    }

    void testSweep(Sweep& sweep, const Mat4& place) const override {
        // The round ends can't become ellipsoids, so the larger of the x and z scales widens the
        // whole capsule. The y scale only moves the ends apart.
        const float width = std::max(glm::length(Vec3(place[0])), glm::length(Vec3(place[2])));
        sweep.testCapsule(placed(place, center - Vec3(0, half, 0)), placed(place, center + Vec3(0, half, 0)),
                          radius * width);
    }

    std::unique_ptr<btCollisionShape> makeBulletShape() const override {
        return std::make_unique<btCapsuleShape>(radius, 2 * half);
    }

    float radius, half;  // half the length between its round ends
};

}  // namespace

std::shared_ptr<ColliderShape> ColliderShape::ofMesh(const std::shared_ptr<Model>& model, int mesh, bool isConvex) {
    using Key = std::tuple<const Model*, int, bool>;
    // Weak pointers let a shape disappear with its last user. A living shape holds its model, so
    // the address in its key can't pass to another model meanwhile.
    static std::map<Key, std::weak_ptr<ColliderShape>> s_known;
    if (!model || mesh < 0 || static_cast<size_t>(mesh) >= model->meshes.size()) return nullptr;
    const ModelMesh& source = model->meshes[static_cast<size_t>(mesh)];
    if (source.vertices.empty()) return nullptr;
    const Key key(model.get(), mesh, isConvex);
    if (auto known = s_known[key].lock()) return known;
    // Also removes the empty entry that the lookup above may just have made; the new shape is
    // entered below.
    std::erase_if(s_known, [](const auto& entry) { return entry.second.expired(); });
    std::shared_ptr<ColliderShape> made;
    if (isConvex)
        made = std::make_shared<Hull>(source);
    else
        made = std::make_shared<Surface>(source);
    made->model = model;
    s_known[key] = made;
    return made;
}

std::shared_ptr<ColliderShape> ColliderShape::capsule(Vec3 center, float radius, float height) {
    return std::make_shared<Capsule>(center, radius, height);
}

}  // namespace engine
