// Draws hunting grounds off-screen and looks at the pixels.

#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/app/Window.h"
#include "engine/model/ModelView.h"
#include "engine/object/World.h"
#include "engine/render/SceneAir.h"
#include "engine/render/SceneRenderer.h"

using namespace engine;

namespace {

// Members are built from top to bottom and destroyed in reverse, so the window is there before the
// renderer and outlives it, and the world exists before the camera's object is created.
struct SceneRendererTest : testing::Test {
    Window window{{.title = "test", .size = {360, 720}, .isOffscreen = true}};
    World world;
    SceneRenderer renderer;
    Camera* camera = SceneObject::create("eye")->addComponent<Camera>();

    SceneRendererTest() { camera->object().setPosition({0.4f, 1.8f, -1.8f}); }

    static std::shared_ptr<Model> load(const std::string& file) {
        return Model::parse(readFile(fs::path(SOURCE_DIR) / "content" / file).value(), file);
    }
    static ModelView* show(std::shared_ptr<Model> model, Vec3 position = {}) {
        SceneObject* object = SceneObject::create("thing");
        // The object is returned still inactive, so that showGround() can set isStatic and add the
        // SceneAir before anything becomes active.
        object->setActive(false);
        object->setPosition(position);
        auto* view = object->addComponent<ModelView>();
        view->model = std::move(model);
        return view;
    }
    static ModelView* showGround(const std::string& file) {
        ModelView* ground = show(load(file));
        ground->isStatic = true;
        ground->object().addComponent<SceneAir>();
        ground->object().setActive(true);
        return ground;
    }

    // With TEST_PICTURES set to a folder, each picture is also written there under the test's name
    // plus this one, so a test that draws several times needs different names to keep them all.
    Image draw(const char* name = "") {
        window.clear(0, 0, 0);
        renderer.draw(window.screen());
        const Image picture = window.capture();
        if (const char* folder = std::getenv("TEST_PICTURES"))
            writePng(std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + name +
                         ".png",
                     picture);
        return picture;
    }
};

}  // namespace

// Passes if the model can be read and drawn without an exception. Its picture is saved as
// Ground.png.
TEST_F(SceneRendererTest, Ground) {
    showGround("bundles/mapforest/MapForest.glb");
    draw();
}
