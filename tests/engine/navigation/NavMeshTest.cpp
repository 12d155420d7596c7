/*
 * Bakes a small slope to bytes and parses them again, as both tests need a finished mesh. One
 * checks which place is found for points on, above and beside the slope and when none is; the
 * other damages the bytes and uses whatever still parses.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/navigation/NavMesh.h"

using namespace engine;

namespace {

// A slope of two triangles, 20 m by 20 m, that rises half a metre per metre ahead.
Model slope(bool isUpsideDown = false) {
    Model model;
    ModelMesh& mesh = model.meshes.emplace_back();
    for (const Vec3 place :
         {Vec3(0, 0, 0), Vec3(0, 10, 20), Vec3(20, 10, 20), Vec3(0, 0, 0), Vec3(20, 10, 20), Vec3(20, 0, 0)})
        mesh.vertices.push_back({.position = place});
    // The reversed order turns both triangles round, so they face down.
    if (isUpsideDown) std::ranges::reverse(mesh.vertices);
    model.nodes.push_back({.name = "walk", .mesh = 0, .area = "Walkable"});
    return model;
}

TEST(NavMesh, FloorsAreWalkableAndCeilingsAreNot) {
    const auto mesh = NavMesh::parse(NavMesh::bake(slope()), "slope");
    EXPECT_THROW(NavMesh::bake(slope(true)), std::runtime_error);
    EXPECT_THROW(NavMesh::bake(Model()), std::runtime_error);

    // From far above or below, the place straight below or above is found, not the nearest one in space.
    Vec3 found;
    // The slope's height is half of z, so 15 m ahead it is 7.5.
    for (const float height : {0.0f, 100.0f, -50.0f}) {
        ASSERT_TRUE(mesh->samplePosition({10, height, 15}, NavMesh::Unlimited, NavMesh::Walkable, found));
        EXPECT_LT(glm::distance(found, Vec3(10, 7.5f, 15)), 0.001f);
    }
    for (const float farOff : {25.0f, 500.0f, 1e8f}) {
        ASSERT_TRUE(mesh->samplePosition({farOff, 0, 15}, NavMesh::Unlimited, NavMesh::AllAreas, found));
        EXPECT_NEAR(found.x, 19.4f, 0.3f);  // half a metre from the edge
        EXPECT_NEAR(found.z, 15, 0.1f);
    }
    // The mesh ends about 2.6 m away, outside a radius of 1 and inside one of 4. The 7.5 m of
    // height between them don't count.
    EXPECT_FALSE(mesh->samplePosition({22, 0, 15}, 1, NavMesh::AllAreas, found));
    EXPECT_TRUE(mesh->samplePosition({22, 0, 15}, 4, NavMesh::AllAreas, found));
    // An area mask of 0 allows no area at all.
    EXPECT_FALSE(mesh->samplePosition({10, 0, 15}, 4, 0, found));
    EXPECT_FALSE(mesh->samplePosition({NAN, 0, 15}, 4, NavMesh::AllAreas, found));
}

TEST(NavMesh, NoBrokenFileDoesHarm) {
    const std::string whole = NavMesh::bake(slope());
    std::mt19937 chance(5);
    int refused = 0;
    for (int i = 0; i < 4000; ++i) {
        std::string bytes = whole;
        if (i % 10 == 0) bytes.resize(chance() % bytes.size());
        for (int k = 0; k < 2 && !bytes.empty(); ++k) bytes[chance() % bytes.size()] = static_cast<char>(chance());
        try {
            // A damaged file may still parse, so the mesh is also searched and walked on. Any
            // exception other than a runtime_error fails the test.
            const auto mesh = NavMesh::parse(bytes, "broken");
            NavMeshPath path;
            mesh->findPath({1, 0, 1}, {18, 0, 18}, NavMesh::AllAreas, path);
            NavMesh::Spot spot;
            if (mesh->findSpot({3, 0, 3}, spot)) mesh->move(spot, {8, 0, 5});
        } catch (const std::runtime_error&) {
            ++refused;
        }
    }
    EXPECT_GT(refused, 1000);
}

}  // namespace
