/*
 * Decides which SceneAir applies and looks up its values. Enabled components are listed in the
 * order in which they were enabled, and the last one is current; when it is disabled, the one
 * before it takes over again. source finds the model whose air counts, and valueOf reads a value
 * from that model or falls back to a clear day.
 */
#include "engine/scene/SceneAir.h"

#include <algorithm>

#include "engine/model/ModelView.h"
#include "engine/object/ComponentRegistry.h"

namespace engine {

REGISTER_COMPONENT(Light).forBundles();
REGISTER_COMPONENT(SceneAir).forBundles();

// Not owned: a component is listed from onEnable until onDisable.
static std::vector<const SceneAir*> s_enabled;

const SceneAir* SceneAir::current() {
    return s_enabled.empty() ? nullptr : s_enabled.back();
}

void SceneAir::onEnable() {
    s_enabled.push_back(this);
}

void SceneAir::onDisable() {
    // Works at any position, so components may be disabled in any order.
    std::erase(s_enabled, this);
}

const Model* SceneAir::source() const {
    // A model set here wins over that of the ModelView. Without either the result is null, which
    // valueOf accepts.
    if (model) return model.get();
    const auto* view = object().getComponent<ModelView>();
    return view ? view->model.get() : nullptr;
}

Vec3 SceneAir::valueOf(const Model* model, const char* name) {
    // A clear day, for models that do not set these values.
    static const std::map<std::string, Vec3> ClearDay{{"light", {0.45f, 0.80f, -0.40f}},
                                                      {"disc", {0.45f, 0.80f, 0.40f}},
                                                      {"sunColour", {2.0f, 1.85f, 1.6f}},
                                                      {"above", {0.42f, 0.50f, 0.60f}},
                                                      {"below", {0.18f, 0.20f, 0.17f}},
                                                      {"hazeCool", {0.66f, 0.78f, 0.86f}},
                                                      {"hazeWarm", {0.88f, 0.90f, 0.84f}},
                                                      {"glow", {0, 0, 0}},
                                                      {"water", {0.20f, 0.45f, 0.55f}},
                                                      {"fog", {0.004f, 1.35f, 0.9f}},
                                                      {"mist", {0, 0, 1}},
                                                      {"hazePower", {6, 0, 0}},
                                                      {"exposure", {1, 0, 0}},
                                                      {"leafLight", {1, 0, 0}}};
    if (model)
        if (const auto found = model->air.find(name); found != model->air.end()) return found->second;
    // Throws std::out_of_range for a name that neither the model nor the table has.
    return ClearDay.at(name);
}

}  // namespace engine
