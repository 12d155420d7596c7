/*
 * Steps a world by hand in frames of 0.02 seconds and checks how many particles an emitter holds,
 * how opaque its puffs are and how much of a trail is left. Nothing is drawn: addFaces fills a
 * list, and the tests count or read its corners.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "engine/particles/ParticleEmitter.h"
#include "engine/particles/TrailRenderer.h"

using namespace engine;

namespace {

constexpr float Frame = 1.0f / 50;

TEST(ParticleEmitter, EmitsABurstAndAStreamAndThenStops) {
    World world;
    ParticleEmitter* emitter = SceneObject::create("dust")->addComponent<ParticleEmitter>();
    // Emptied first, so that the count right after play is the burst alone.
    emitter->stop();
    emitter->clear();
    emitter->burst = 5;
    emitter->rate = 100;
    emitter->duration = 0.5f;
    emitter->life = {0.3f, 0.3f};
    emitter->play();
    EXPECT_EQ(emitter->count(), 5u);
    for (int i = 0; i < 20; ++i) world.frame(Frame);
    EXPECT_NEAR(static_cast<float>(emitter->count()), 30, 3);  // particles live for 0.3 seconds
    // After 65 frames 1.3 seconds have passed, while the last particle, emitted at 0.5, is gone at
    // 0.8.
    for (int i = 0; i < 45; ++i) world.frame(Frame);
    EXPECT_EQ(emitter->count(), 0u);

    emitter->play();
    // Particles kept over the switch would make it 5 + 5 = 10.
    emitter->object().setActive(false);
    emitter->object().setActive(true);
    EXPECT_EQ(emitter->count(), 5u) << "only particles of the new start may be left";
}

TEST(ParticleEmitter, PuffsFadeOutCloseToTheCamera) {
    World world;
    Camera* camera = SceneObject::create("eye")->addComponent<Camera>();
    ParticleEmitter* emitter = SceneObject::create("glow")->addComponent<ParticleEmitter>();
    emitter->shape = ParticleShape::Puff;
    emitter->widest = 0.1f;
    const auto strengthFrom = [&](float metres) {
        SpriteFaces faces;
        emitter->addFaces(faces, {*camera, Mat4(1), {0, 0, -metres}});
        return int{faces.corners.at(0).color[3]};
    };
    EXPECT_EQ(strengthFrom(0.1f), 0);
    EXPECT_EQ(strengthFrom(20), 255);
}

TEST(TrailRenderer, FollowsItsObjectAndFades) {
    World world;
    Camera* camera = SceneObject::create("eye")->addComponent<Camera>();
    TrailRenderer* trail = SceneObject::create("arrow")->addComponent<TrailRenderer>();
    const auto corners = [&] {
        SpriteFaces faces;
        trail->addFaces(faces, {*camera, Mat4(1), {0, 5, 0}});
        return faces.corners.size();
    };
    for (int i = 0; i < 10; ++i) {
        trail->object().setPosition({0, 0, static_cast<float>(i)});
        world.frame(Frame);
    }
    // Ten positions span nine pieces of six corners each; one piece may be missing.
    EXPECT_GE(corners(), 8 * 6u);
    for (int i = 0; i < 20; ++i) world.frame(Frame);
    EXPECT_EQ(corners(), 0u) << "the trail of a resting object must be gone";
}

}  // namespace
