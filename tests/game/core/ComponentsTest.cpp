/*
 * Builds small object trees from JSON documents, runs them for a number of frames and checks what
 * their components did to the objects, animations, textures and materials. The fixture registers a
 * Receiver component and writes two animation clips, which the documents then refer to by name.
 * Each test goes the same way: build creates and starts the tree, frames advances the world in
 * fixed steps, and the results are read back from the objects. Receiver writes its calls to a
 * string shared by the whole file, so SetUp has to empty it before each test.
 */
#include <gtest/gtest.h>

#include "backdrop/CostumeSets.h"
#include "engine/animation/Animation.h"
#include "engine/base/Log.h"
#include "engine/model/ModelView.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIEventListener.h"
#include "engine/ui/UITexture.h"

using namespace engine;

namespace {

std::string s_calls;

class Receiver : public Component {
public:
    // Each operation adds its own letter, so one string shows which operations ran, how often and
    // in what order.
    void a() { s_calls += 'A'; }
    void b() { s_calls += 'B'; }
};

// These components are only used by content files, so the tests create them from documents, too.
class ComponentsTest : public testing::Test {
protected:
    void SetUp() override {
        // The string outlives the fixture, so letters from an earlier test would otherwise still
        // be in it.
        s_calls.clear();
        componentRegistry().add<Receiver>("Receiver").operation("A", &Receiver::a).operation("B", &Receiver::b);
        // The clips lie in the folder that the resources are read from, so "res:Short" in a
        // document finds Short.clip.json.
        const fs::path folder = fs::path(BINARY_DIR) / "components_test";
        writeFile(folder / "Short.clip.json", R"({"length": 0.2})");
        writeFile(folder / "Long.clip.json", R"({"length": 0.4})");
        resources().setFolder(folder);
    }
    SceneObject* build(const std::string& text) {
        // The number of problems is compared before and after, so a document with an unknown
        // component or a broken reference fails the test even if the tree gets built.
        const int problems = ObjectDocument::problemCount();
        const ObjectDocument document(parseJson(text), "Test");
        SceneObject* root = document.build(nullptr);
        // The root is switched on only when the whole tree exists, so components that refer to
        // later siblings find them when they start.
        root->setActive(true);
        EXPECT_EQ(ObjectDocument::problemCount(), problems);
        return root;
    }
    void frames(int count) {
        // One frame is a tenth of a second; the expected values below are worked out from this
        // step.
        for (int i = 0; i < count; ++i) world.frame(0.1);
    }

    // googletest makes a new fixture for each test, so objects and clock start afresh every time.
    World world;
};

}  // namespace

TEST_F(ComponentsTest, EventsArePassedOnByNumberOrInTurn) {
    SceneObject* root = build(R"({"format": 1, "components": [{"type": "Receiver"}], "children": [
        {"name": "Number", "components": [{"type": "AnimationEventFunction",
            "data": {"m_Target": ".", "m_Functions": ["A", "", "B"]}}]},
        {"name": "Turn", "components": [{"type": "AnimationEventListener",
            "data": {"m_Target": ".", "m_Functions": ["A", "", "B"], "m_isUseIndex": true}}]},
        {"name": "All", "components": [{"type": "AnimationEventListener",
            "data": {"m_Target": ".", "m_Functions": ["A", "", "B"]}}]}]})");
    // The number is an index into m_Functions: 2 calls B and 0 calls A, the empty name at 1 calls
    // nothing, and -1 and 3 lie outside the list and are ignored.
    for (const int number : {-1, 2, 1, 3, 0}) root->find("Number")->sendMessage("DoEvent", number);
    EXPECT_EQ(s_calls, "BA");
    s_calls.clear();
    SceneObject* turn = root->find("Turn");
    // With m_isUseIndex each event takes one entry in turn. The empty second entry calls nothing,
    // and the third event does not get past it to B, so only one A is heard.
    for (int i = 0; i < 3; ++i) turn->sendMessage("DoEvent");
    EXPECT_EQ(s_calls, "A");
    // Switching the object off and on puts the turn back to the first entry, so the next event
    // gives A again. "All" then calls the whole list on one event and leaves out the empty name,
    // which makes A, A and AB.
    turn->setActive(false);
    turn->setActive(true);
    turn->sendMessage("DoEvent");
    root->find("All")->sendMessage("DoEvent");
    EXPECT_EQ(s_calls, "AAAB");
}

TEST_F(ComponentsTest, AnimationsArePlayedTogetherInTurnOrAfresh) {
    SceneObject* root = build(R"({"format": 1, "children": [
        {"name": "Together", "active": false, "components": [
            {"type": "AnimationObject", "data": {"deactiveWhenAnimationEnd": true}}], "children": [
            {"name": "1", "components": [{"type": "Animation", "data": {"clip": "res:Short", "playsAutomatically": false}}]},
            {"name": "2", "components": [{"type": "Animation", "data": {"clip": "res:Long", "playsAutomatically": false}}]}]},
        {"name": "Queue", "components": [
            {"type": "Animation", "data": {"clips": ["res:Short", "res:Long"]}},
            {"type": "AnimationQueue", "data": {"animations": ["Short", "Long"]}}]},
        {"name": "Afresh", "components": [
            {"type": "GuaranteedAnimation"}, {"type": "Animation", "data": {"clip": "res:Long"}}]}]})");
    SceneObject* together = root->find("Together");
    // The object is still switched off here; the message has to reach it all the same and switch
    // it on.
    together->sendMessage("PlayAnimation");
    EXPECT_TRUE(together->activeSelf());
    const auto* queued = root->find("Queue")->getComponent<Animation>();
    auto* afresh = root->find("Afresh")->getComponent<Animation>();
    EXPECT_TRUE(queued->isPlaying("Short"));
    EXPECT_TRUE(afresh->isPlaying());
    // After 0.4 s the queue has left Short, which takes 0.2 s, and is inside Long. "Together" is
    // still on, because its longer child clip lasts 0.4 s.
    frames(4);
    EXPECT_TRUE(together->activeSelf());
    EXPECT_TRUE(queued->isPlaying("Long"));
    // GuaranteedAnimation makes the clip begin again whenever the object is switched on, so the
    // time is back at 0 although the clip had already run for 0.4 s.
    afresh->object().setActive(false);
    afresh->object().setActive(true);
    EXPECT_EQ(afresh->state("Long")->time(), 0);
    // One second has passed in all: the queue needed 0.2 + 0.4 s, and the restarted clip has had
    // 0.6 s for its 0.4 s, so it rests at its end with a normalized time of 1.
    frames(6);
    EXPECT_FALSE(together->activeSelf()) << "switched off after the longest animation";
    EXPECT_FALSE(queued->isPlaying());
    EXPECT_EQ(afresh->state("Long")->normalizedTime(), 1);
}

TEST_F(ComponentsTest, ObjectsKeepFixedDirectionsAndFollowTheirTargets) {
    SceneObject* root = build(R"({"format": 1, "children": [
        {"name": "Turning", "components": [{"type": "RotateObject", "data": {"m_rotateSpeed": 900}}], "children": [
            {"name": "World", "rot": [0, 10, 0], "components": [{"type": "FixedWorldRotation2"}]},
            {"name": "Ahead", "components": [{"type": "FixedWorldDirection", "data": {"m_vec3Direction": [1, 0, 0]}}]}]},
        {"name": "Follower", "pos": [1, 2, 0], "scale": [2, 2, 2], "components": [
            {"type": "FollowObject", "data": {"followObject": "#Leader"}}]},
        {"name": "Late", "pos": [5, 5, 5], "components": [{"type": "FollowObject"}]},
        {"name": "Viewer", "components": [{"type": "LookAt", "data": {"target": "#Leader"}}]},
        {"name": "Leader"}]})");
    // The leader stands at the origin for these frames, so the follower's offset from it is (1, 2,
    // 0) before the leader moves.
    frames(2);
    SceneObject* leader = root->find("Leader");
    leader->setPosition({0, 0, -4});
    leader->setLocalScale(Vec3(3));
    frames(1);
    // Three frames at 900 degrees a second turn the parent by 270 degrees. The two children must
    // cancel this turn: one keeps its own 10 degrees, the other keeps looking along x.
    EXPECT_NEAR(toEuler(root->find("Turning")->rotation()).y, 270, 1e-2f);
    EXPECT_NEAR(toEuler(root->find("Turning/World")->rotation()).y, 10, 1e-2f);
    EXPECT_NEAR(root->find("Turning/Ahead")->forward().x, 1, 1e-4f);
    EXPECT_NEAR(root->find("Viewer")->forward().z, -1, 1e-4f);
    EXPECT_EQ(root->find("Follower")->position(), Vec3(1, 2, -4));
    // The change in scale is added, not multiplied: the leader grows from 1 to 3, so the follower
    // goes from 2 to 4 and not to 6.
    EXPECT_EQ(root->find("Follower")->localScale(), Vec3(4));
    // Without a followObject the component leaves its object where it is.
    EXPECT_EQ(root->find("Late")->position(), Vec3(5));
}

TEST_F(ComponentsTest, ObjectsShowOnlyNearTheirTarget) {
    SceneObject* root = build(R"({"format": 1, "children": [{"name": "Shown"}, {"name": "Target"},
        {"name": "Item", "components": [{"type": "ActiveObjectFromDistance",
            "data": {"targetTransform": "#Target", "m_ActiveObj": ["#Shown"]}}]}]})");
    // Height decides in these cases: a target 0.8 above the item shows the object, one 0.8 below
    // it or level with it hides it, and 9 units to the side make no difference.
    const std::pair<Vec3, bool> cases[] = {
        {{0, -0.8f, 0}, false}, {{0, 0.8f, 0}, true}, {{9, 0.8f, 0}, true}, {{0, 0, 1}, false}};
    for (const auto& [place, isShown] : cases) {
        root->find("Target")->setPosition(place);
        frames(1);
        EXPECT_EQ(root->find("Shown")->activeSelf(), isShown) << place.x << ' ' << place.y << ' ' << place.z;
    }
}

TEST_F(ComponentsTest, ListItemsGrowAndTiltTowardsTheMiddle) {
    SceneObject* root = build(R"({"format": 1, "children": [{"name": "Target"},
        {"name": "Item", "scale": [2, 2, 2], "components": [
            {"type": "UICollider", "data": {"size": [100, 50]}},
            {"type": "ScaleObjectFromDistance", "data": {"targetTransform": "#Target", "targetScale": 1.2,
                "movement": "Horizontal", "boxCollider": "#Item", "autoColliderKeep": true}}]},
        {"name": "Same", "components": [{"type": "ScaleObjectFromDistance",
            "data": {"targetTransform": "#Target", "minDistance": 5, "maxDistance": 5, "farScale": 3}}]},
        {"name": "Tilted", "pos": [100000, 0, 0], "components": [{"type": "RotationObjectFromDistance",
            "data": {"targetTransform": "#Target", "m_MoveObject": "#Tilted/Part", "m_yPos": 30, "m_zRotate": 10}}],
            "children": [{"name": "Part"}]}]})");
    // Movement is "Horizontal", so only the 50 units in x count for the item and the 700 in y must
    // have no effect.
    root->find("Target")->setPosition({50, 700, 0});
    frames(1);
    const SceneObject* item = root->find("Item");
    // The item grows by a tenth from its own scale, 2 to 2.2, with z left alone. autoColliderKeep
    // takes a tenth off the collider in return, from 100 x 50 to 90 x 45.
    EXPECT_LT(glm::distance(item->localScale(), Vec3(2.2f, 2.2f, 2)), 1e-5f);
    EXPECT_LT(glm::distance(item->getComponent<UICollider>()->size, Vec2(90, 45)), 1e-3f);
    // Equal minimum and maximum distances leave no range to blend over, which must not end in a
    // division by zero; the target is beyond 5, so farScale applies.
    EXPECT_EQ(root->find("Same")->localScale(), Vec3(3, 3, 1));
    // The target is far to the left, so the part gets the full shift of 30 and the full tilt; 350
    // degrees is a turn of -10.
    EXPECT_FLOAT_EQ(root->find("Tilted/Part")->localPosition().y, 30);
    EXPECT_NEAR(root->find("Tilted/Part")->localEulerAngles().z, 350, 1e-2f);
}

TEST_F(ComponentsTest, TexturesScrollAndKeepTheirAspectRatio) {
    SceneObject* root = build(R"({"format": 1, "children": [
        {"name": "Endless", "components": [{"type": "UITexture", "data": {"uvRect": {"x": 0.5, "y": 0.5}}},
            {"type": "AnimatedUV", "data": {"m_uiTex": "#Endless"}}]},
        {"name": "Round", "components": [{"type": "UITexture"}, {"type": "FlowWidgetTexture", "data": {"m_Speed": 3}}]},
        {"name": "Shape", "components": [{"type": "UITexture"}, {"type": "RenderTextureAspectCtrl"}]}]})");
    // Returns a reference into the live component, so each call sees the rectangle as the last
    // frame left it.
    const auto shown = [&](const char* name) -> Rect& { return root->find(name)->getComponent<UITexture>()->uvRect; };
    // A texture half as wide as it is high shows the middle half of its width: 512 / 1024 = 0.5,
    // with (1 - 0.5) / 2 = 0.25 left out on each side.
    root->find("Shape")->getComponent<UITexture>()->mainTexture = std::make_shared<Texture>(Image(512, 1024));
    frames(1);
    EXPECT_EQ(shown("Shape"), (Rect{0.25f, 0, 0.5f, 1}));
    // Switching on again restarts the scrolling from zero, so y holds just one frame's step of
    // -0.1, without the 0.5 from the document or the step of the earlier frame.
    root->find("Endless")->setActive(false);
    root->find("Endless")->setActive(true);
    frames(1);
    EXPECT_NEAR(shown("Endless").y, -0.1f, 1e-5f);
    // Looks after each frame, because the last value alone could hide a frame in which x ran past
    // 1.
    for (int i = 0; i < 20; ++i) {
        frames(1);
        EXPECT_LE(shown("Round").x, 1);
    }
}

TEST_F(ComponentsTest, MaterialsScrollAndGetTheirRenderQueue) {
    writeFile(fs::path(BINARY_DIR) / "components_test/Wave.mat.json", R"({"shader": "Wave",
        "values": {"WaveSpeed": [1, 0, -0.5, 0], "_WaveScale": 1}, "textures": {"_MainTex": "res:None"}})");
    // All three objects name the same material, but each must work on its own copy: the render
    // queues differ, and "Late" must not receive the offset that "Water" sets.
    const std::string model = R"({"type": "ModelView", "data": {"materials": ["res:Wave"]}})";
    SceneObject* root = build(R"({"format": 1, "children": [
        {"name": "Water", "components": [)" +
                              model + R"(, {"type": "KALO.WaterShader"}]},
        {"name": "Late", "components": [)" +
                              model + R"(, {"type": "RenderQueueChanger"}]},
        {"name": "Flow", "components": [)" +
                              model + R"(, {"type": "FlowTexture3D", "data": {"m_Speed": 3}}]}]})");
    const auto material = [&](const char* name) -> Material& {
        return *root->find(name)->getComponent<ModelView>()->materials[0];
    };
    EXPECT_EQ(material("Water").renderQueue, 2000);
    EXPECT_EQ(material("Late").renderQueue, 3000);
    frames(300);  // half a minute
    // Offsets wrap into the range from 0 to 1, negative ones too: with a twentieth of the speed
    // per second, 30 s give 1.5 and -0.75, which leave 0.5 and 0.25.
    EXPECT_LT(glm::distance(material("Water").value("_WaveOffset"), Vec4(0.5f, 0, 0.25f, 0)), 1e-4f);
    EXPECT_FALSE(material("Late").hasProperty("_WaveOffset"));
    for (int i = 0; i < 20; ++i) {
        frames(1);
        EXPECT_LE(material("Flow").value("_MainTexOffset").x, 1);
    }
    EXPECT_EQ(material("Flow").value("_MainTexOffset").y, 0);
}

TEST_F(ComponentsTest, ComponentsRestartTheSceneAndQuitTheGame) {
    writeFile(fs::path(BINARY_DIR) / "components_test/Scene/Small.obj.json",
              R"({"format": 1, "components": [{"type": "SceneRestarter"}]})");
    // The scene's objects are looked up only after a frame, and the same holds for the restart
    // below.
    world.loadScene("Small");
    frames(1);
    const Ref<SceneObject> first = world.roots("Small").at(0);
    // The cast to a reference throws if the component does not handle clicks, so the test fails
    // here instead of calling through a null pointer.
    dynamic_cast<UIEventHandler&>(*first->components().at(0)).onClick();
    frames(1);
    // The reference turns empty once its object is destroyed. Together with the count of one root,
    // this shows that the scene was replaced and not loaded a second time beside the old one.
    EXPECT_FALSE(first);
    EXPECT_EQ(world.roots("Small").size(), 1u);

    build(R"({"format": 1, "components": [{"type": "Quit"}]})");
    // Quitting comes with a delay: not yet after 0.1 s, but by 0.4 s.
    frames(1);
    EXPECT_FALSE(world.isQuitting());
    frames(3);
    EXPECT_TRUE(world.isQuitting());
}

TEST_F(ComponentsTest, ModelsNameThePartsThatCostumesChange) {
    using Type = archery::BaseCostumeSet::CostumeDataType;
    SceneObject* root = build(R"({"format": 1, "children": [{"name": "Head"},
        {"name": "0", "components": [{"type": "CostumeSet", "data": {"dataParts": [{"target": ["#Head"]}]}}]},
        {"name": "1", "components": [{"type": "FaceCostumeSet",
            "data": {"dataParts": [{"target": ["#Head"], "attachBoneParent": "#Head"}]}}]},
        {"name": "2", "components": [{"type": "HairCostumeSet",
            "data": {"dataParts": [{"target": ["#Head"]}]}}]}]})");
    // The objects are named after the numeric values of the enum, so a change of these values
    // makes find look for the wrong name.
    for (const Type type : {Type::Common, Type::Face, Type::Hair}) {
        const auto* set = root->find(std::to_string(static_cast<int>(type)))->getComponent<archery::BaseCostumeSet>();
        const auto parts = set->GetData();
        // Stops the test here if the list is empty, because the next lines read its first element.
        ASSERT_EQ(parts.size(), 1u);
        EXPECT_EQ(parts[0]->type, type);
        EXPECT_EQ(parts[0]->target.at(0), root->find("Head"));
    }
}
