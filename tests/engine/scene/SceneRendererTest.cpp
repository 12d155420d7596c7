// Draws small scenes off-screen and looks at the pixels.

#include <epoxy/gl.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/app/Window.h"
#include "engine/model/ModelView.h"
#include "engine/object/World.h"
#include "engine/render/QuadRenderer.h"
#include "engine/render/RenderTexture.h"
#include "engine/scene/SceneAir.h"
#include "engine/scene/SceneRenderer.h"

using namespace engine;

namespace {

constexpr glm::ivec2 Size{200, 300};
using Pixel = std::array<int, 3>;

// The camera is at the origin and looks ahead. Tests put the floor two metres below it.
struct SceneRendererTest : testing::Test {
    static constexpr Pixel Red{255, 0, 0}, Blue{0, 0, 255};

    Window window{{.title = "test", .size = Size, .isOffscreen = true}};
    World world;
    SceneRenderer renderer;
    Camera* camera = SceneObject::create("eye")->addComponent<Camera>();
    Image picture;

    SceneRendererTest() {
        renderer.smoothing = EdgeSmoothing::None;
        Camera::s_screenAspect = float(Size.x) / Size.y;
    }

    // A white square that faces the camera, or upwards as a floor.
    static std::shared_ptr<Model> square(float half, bool isFloor = false) {
        auto model = std::make_shared<Model>();
        model->nodes.resize(1);
        model->nodes[0].mesh = 0;
        ModelMesh& mesh = model->meshes.emplace_back();
        mesh.material = "lit";
        mesh.radius = half * 1.5f;
        for (const auto& [x, y] : {std::pair{-1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {1, 1}, {1, -1}}) {
            const Vec2 at = Vec2(x, y) * half;
            ModelVertex corner{isFloor ? Vec3(at.x, 0, at.y) : Vec3(at, 0), {0, 0, 0, 0}, {65535, 65535, 65535, 0}};
            corner.normal[isFloor ? 1 : 2] = isFloor ? 127 : -127;
            mesh.vertices.push_back(corner);
        }
        return model;
    }
    static ModelView* show(std::shared_ptr<Model> model, Vec3 position, bool isStatic = false, int layer = 0) {
        SceneObject* object = SceneObject::create("thing");
        object->setActive(false);
        object->setPosition(position);
        object->setLayer(layer);
        auto* view = object->addComponent<ModelView>();
        view->model = std::move(model);
        view->isStatic = isStatic;
        object->setActive(true);
        return view;
    }
    static void cover(ModelView* view, const char* shader, Vec4 color) {
        auto material = std::make_shared<Material>();
        material->shader = shader;
        material->values["_BaseColor"] = color;
        view->materials = {material};
    }

    bool draw() {
        window.clear(0, 0, 0);
        const bool isDrawn = renderer.draw(window.screen());
        picture = window.capture();
        if (const char* folder = std::getenv("TEST_PICTURES"))
            writePng(std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + ".png",
                     picture);
        return isDrawn;
    }
    // The picture's colour at a point of the world.
    Pixel at(Vec3 point) const {
        const Vec3 spot = camera->worldToViewportPoint(point);
        const uint8_t* found = picture.at(int(spot.x * Size.x), int((1 - spot.y) * Size.y));
        return {found[0], found[1], found[2]};
    }
};

}  // namespace

TEST_F(SceneRendererTest, WithoutACameraTheScreenStaysAsItIs) {
    camera->setEnabled(false);
    show(square(9), {0, 0, 5});
    EXPECT_FALSE(draw());
    EXPECT_EQ(at({0, 0, 5}), (Pixel{0, 0, 0}));
}

// Runs with the normal shadow map and with the small one for machines with little memory.
class ShadowsTest : public SceneRendererTest, public testing::WithParamInterface<bool> {
protected:
    ShadowsTest() { SceneRenderer::s_useSmallShadowMap = GetParam(); }
    ~ShadowsTest() override { SceneRenderer::s_useSmallShadowMap = false; }
};
INSTANTIATE_TEST_SUITE_P(Quality, ShadowsTest, testing::Bool());

TEST_P(ShadowsTest, ChangeWhenModelsMoveAppearOrDisappear) {
    const Vec3 spot(0, -2, 9);
    const auto roof = square(1, true);
    show(square(60, true), {0, -2, 0}, true)->castsShadow = false;
    draw();
    const int bright = at(spot)[0];

    // The sun stands to the right, above and behind.
    const Vec3 above = spot + SceneAir::valueOf(nullptr, "light") * 5.0f;
    for (const bool isStatic : {true, false}) {
        camera->setEnabled(false);
        ModelView* view = show(roof, above, isStatic);
        draw();  // it appears while the camera is off
        camera->setEnabled(true);
        draw();
        EXPECT_LT(at(spot)[0], bright - 40);
        view->object().setActive(false);
        draw();
        EXPECT_EQ(at(spot)[0], bright);
        view->object().setActive(true);
        draw();
        EXPECT_LT(at(spot)[0], bright - 40);
        view->object().setPosition(above + Vec3(4, 0, 0));
        draw();
        EXPECT_EQ(at(spot)[0], bright);
        view->object().destroyNow();
    }
}

// A new ground takes three frames: to prepare it, to draw its shadows and to show it. The old picture stays until then.
TEST_F(SceneRendererTest, ANewLandAppearsAsAWhole) {
    const Vec3 spot(0, -2, 9);
    const auto showLand = [] {
        ModelView* land = show(square(60, true), {0, -2, 0}, true);
        land->object().addComponent<SceneAir>();
        return &land->object();
    };
    const auto seen = [&] {
        world.frame(0);
        EXPECT_TRUE(draw());
        return at(spot);
    };
    SceneObject* land = showLand();
    const Pixel grass = seen();  // at once, as nothing was there before
    EXPECT_GT(grass[1], 50);
    land->setActive(false);
    EXPECT_EQ(seen(), (Pixel{0, 0, 0}));
    land->setActive(true);
    EXPECT_EQ(seen(), grass);  // at once, as it is not new
    land->destroyNow();

    ModelView* former = show(square(60), {0, 0, 20});
    cover(former, "Silhouette", {1, 0, 0, 1});
    EXPECT_EQ(seen(), Red);
    former->object().destroyNow();
    land = showLand();
    EXPECT_EQ(seen(), Red);
    EXPECT_EQ(seen(), Red);
    EXPECT_EQ(seen(), grass);

    land->destroyNow();
    land = showLand();
    EXPECT_EQ(seen(), grass);
    land->destroyNow();  // before it has appeared
    seen();
    EXPECT_EQ(seen(), (Pixel{0, 0, 0}));

    showLand();
    world.frame(0);  // frames without drawing
    world.frame(0);
    EXPECT_EQ(seen(), grass);
}

TEST_F(SceneRendererTest, MaterialsReplaceAModelsOwnLook) {
    cover(show(square(10), {0, 0, 20}), "Silhouette", {0, 0, 1, 1});
    const auto small = square(1);
    cover(show(small, {-1.5f, 0, 10}), "Silhouette", {1, 0, 0, 1});
    cover(show(small, {1.5f, 0, 10}), "Silhouette", {1, 0, 0, 0.5f});
    ModelView* edged = show(small, {0, 3, 10});
    cover(edged, "Silhouette", {0, 0, 0, 1});
    edged->outline = {1, 0, 0, 1};
    draw();
    EXPECT_EQ(at({0, -1.2f, 10}), Blue);
    EXPECT_EQ(at({-1.5f, 0, 10}), Red);
    EXPECT_NEAR(at({1.5f, 0, 10})[0], 128, 1);
    EXPECT_NEAR(at({1.5f, 0, 10})[2], 128, 1);
    EXPECT_EQ(at({0, 3, 10}), (Pixel{0, 0, 0}));
    EXPECT_EQ(at({0, 4.02f, 10}), Red);

    // A static model can be covered for a while, too.
    ModelView* still = show(small, {0, 0, 5}, true);
    draw();
    const Pixel own = at({0, 0, 5});
    cover(still, "Silhouette", {1, 0, 0, 1});
    draw();
    EXPECT_EQ(at({0, 0, 5}), Red);
    still->materials.clear();
    draw();
    EXPECT_EQ(at({0, 0, 5}), own);
}

TEST_F(SceneRendererTest, CamerasSeeTheirLayersOneOverTheOther) {
    cover(show(square(20), {0, 0, 5}), "Silhouette", {0, 0, 1, 1});
    cover(show(square(1), {0, 0, 10}, false, 3), "Silhouette", {1, 0, 0, 1});  // farther away, but drawn on top
    camera->cullingMask = ~(1u << 3);
    auto* second = SceneObject::create("second")->addComponent<Camera>();
    second->cullingMask = 1u << 3;
    second->depth = 1;
    draw();
    EXPECT_EQ(at({0, 0, 10}), Red);
    EXPECT_EQ(at({1.3f, 0, 10}), Blue);
    second->fieldOfView = 40;
    draw();
    EXPECT_EQ(at({1.3f, 0, 10}), Red);

    // A camera can draw into a texture, with a transparent background. Drawn on the screen, the texture is upright.
    second->object().setPosition({0, 1, 0});
    second->target = std::make_shared<RenderTexture>(100, 100);
    draw();
    EXPECT_EQ(at({0, 0, 10}), Blue);
    QuadRenderer quads;
    QuadBatch batch;
    const uint32_t white = premultiplied({});
    batch.add(second->target, std::array<QuadVertex, 4>{{{{-1, 1}, {0, 100}, white},
                                                         {{1, 1}, {100, 100}, white},
                                                         {{1, -1}, {100, 0}, white},
                                                         {{-1, -1}, {0, 0}, white}}});
    window.clear(0, 1, 0);
    quads.begin(window.screen());
    quads.draw(batch, Mat4(1));
    quads.end();
    picture = window.capture();
    EXPECT_EQ((Pixel{picture.at(100, 190)[0], picture.at(100, 190)[1], 0}), Red);
    EXPECT_EQ((Pixel{picture.at(100, 80)[0], picture.at(100, 80)[1], 0}), (Pixel{0, 255, 0}));
}

// If the texture stayed bound, whatever is drawn next would never reach the window.
TEST_F(SceneRendererTest, AfterDrawingToATextureTheWindowIsTheTargetAgain) {
    camera->target = std::make_shared<RenderTexture>(100, 100);
    show(square(1), {0, 0, 5});
    EXPECT_FALSE(draw());
    GLint frame = -1;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frame);
    EXPECT_EQ(frame, 0);
}

TEST_F(SceneRendererTest, BuffersAreFreedWithTheirModel) {
    const auto buffers = [] {
        int count = 0;
        for (GLuint name = 1; name < 100; ++name) count += glIsBuffer(name);
        return count;
    };
    const std::string bytes = readFile(fs::path(SOURCE_DIR) / "content/bundles/mapforest/MapForest.glb").value();
    int left = 0;
    for (int i = 0; i < 4; ++i) {
        ModelView* view = show(Model::parse(bytes, "MapForest"), {}, true);
        draw();
        EXPECT_GT(renderer.counts().triangles, 5000);
        EXPECT_GT(renderer.counts().shadowTriangles, 5000);
        draw();
        EXPECT_EQ(renderer.counts().shadowTriangles, 0);  // static shadows are drawn only once
        view->object().destroyNow();
        world.frame(0);
        if (i == 0) left = buffers();
    }
    EXPECT_EQ(buffers(), left);
}
