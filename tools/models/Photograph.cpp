// Takes a picture of a model file as the game shows it, from where the archer's camera stands.
//
//   photograph MODEL.glb PICTURE.png WIDTH HEIGHT YAW PITCH ANGLE    in degrees; kit/view/photograph.py calls it

#include <algorithm>
#include <cstdio>
#include <stdexcept>

#include "engine/app/Window.h"
#include "engine/base/Files.h"
#include "engine/model/ModelView.h"
#include "engine/object/World.h"
#include "engine/scene/SceneAir.h"
#include "engine/scene/SceneRenderer.h"

using namespace engine;

// Shows the ground without its figures, or only the figures: moving objects get finer shadows in the game.
static ModelView& show(const std::string& file, bool isGround) {
    auto* object = SceneObject::create("model");
    object->setActive(false);
    auto& view = *object->addComponent<ModelView>();
    view.isStatic = isGround;
    view.model = Model::parse(readFile(file).value_or(""), file);
    for (ModelNode& node : view.model->nodes)
        node.isHidden |= isGround == (node.layer == "Animal" || node.layer == "Player");
    object->setActive(true);
    return view;
}

static void photograph(char** arguments) {
    const auto number = [&](int i) { return std::stof(arguments[i]); };
    const Rect area{0, 0, number(3), number(4)};
    const float yaw = number(5), pitch = number(6);
    Window window({.title = "photograph", .size = area.size(), .isOffscreen = true});
    World world;
    show(arguments[1], true).object().addComponent<SceneAir>();

    auto* archer = SceneObject::create("archer");  // turns with the camera
    archer->setLocalEulerAngles({0, yaw, 0});
    ModelView& figures = show(arguments[1], false);
    for (size_t i = 0; i < figures.pose().size(); ++i)
        if (figures.model->nodes[i].layer == "Player") figures.pose()[i].rotation = archer->rotation();
    figures.applyPose();

    auto* eye = SceneObject::create("eye", archer);
    eye->setLocalPosition({0.4f, 1.8f, -1.8f});
    eye->setLocalEulerAngles({-pitch, 0, 0});
    eye->addComponent<Camera>()->fieldOfView = number(7);

    SceneRenderer renderer;
    renderer.smoothing = EdgeSmoothing::Samples;
    renderer.draw(area);
    if (!writePng(arguments[2], window.capture(area))) throw std::runtime_error("the picture cannot be written");
}

int main(int count, char** arguments) {
    if (count != 8) {
        std::fputs("usage: photograph MODEL PICTURE WIDTH HEIGHT YAW PITCH ANGLE\n", stderr);
        return 2;
    }
    try {
        photograph(arguments);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "photograph: %s\n", error.what());
        return 1;
    }
}
