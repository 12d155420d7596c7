/*
 * Places a camera with round numbers, so that the edges of its view are known, and checks the
 * conversion to the viewport and back and the planes of the view.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/render/Camera.h"

using namespace engine;

TEST(Camera, ConvertsWorldPositionsToTheScreenAndBack) {
    World world;
    Camera::s_screenAspect = 0.5f;
    Camera* camera = SceneObject::create("camera")->addComponent<Camera>();
    // Ten units ahead, 90 degrees show 10 units up and, at an aspect of 0.5, 5 to the right.
    camera->fieldOfView = 90;
    camera->object().setPosition({0, 2, -10});

    const Vec3 ahead = camera->worldToViewportPoint({0, 2, 0});
    EXPECT_NEAR(ahead.x, 0.5f, 1e-4f);
    EXPECT_NEAR(ahead.y, 0.5f, 1e-4f);
    EXPECT_NEAR(ahead.z, 10, 1e-4f);
    EXPECT_NEAR(camera->worldToViewportPoint({5, 12, 0}).x, 1, 1e-4f);  // the right edge is half as far as the top
    EXPECT_NEAR(camera->worldToViewportPoint({5, 12, 0}).y, 1, 1e-4f);
    EXPECT_LT(camera->worldToViewportPoint({0, 2, -20}).z, 0);

    const Vec3 place(1, 3, 7);
    EXPECT_LT(glm::length(camera->viewportToWorldPoint(camera->worldToViewportPoint(place)) - place), 1e-3f);

    const Camera::Planes planes = camera->frustumPlanes();
    EXPECT_TRUE(Camera::isInside(planes, {0, 2, 0}, 0));
    // The point is about 1.8 outside the right plane, between the two radii.
    EXPECT_FALSE(Camera::isInside(planes, {7, 2, 0}, 1));
    EXPECT_TRUE(Camera::isInside(planes, {7, 2, 0}, 3));
    EXPECT_FALSE(Camera::isInside(planes, {0, 2, -12}, 1));
    EXPECT_EQ(Camera::main(), camera);
}
