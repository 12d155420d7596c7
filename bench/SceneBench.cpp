// What drawing a hunting ground costs: eight animals and the archer on 720 x 1440 pixels, against the bare
// renderer of tools/models/study, which draws the same picture without scene objects, joints or materials.
// "timesStudy" is the ratio within this run, "unlike" the share of the pixels that differ visibly, "allocations"
// how often one picture asks for memory.
//
//     build/bench/SceneBench   (from the project's root; PICTURES=FOLDER leaves both pictures there)

#include "../tools/models/study/Renderer.cpp"
//
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>

#include "engine/app/Window.h"
#include "engine/model/ModelView.h"
#include "engine/object/World.h"
#include "engine/scene/SceneAir.h"
#include "engine/scene/SceneRenderer.h"

static size_t s_allocations = 0;
[[gnu::noinline]] void* operator new(size_t size) {
    ++s_allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept {
    std::free(memory);
}

namespace fs = std::filesystem;

namespace {

// A mesh as the study wants it: x to the left, skins bent already.
void addMesh(Scene& scene, const engine::ModelView& view, size_t node, const std::string& layer) {
    const engine::Model& model = *view.model;
    const engine::ModelMesh& from = model.meshes[size_t(model.nodes[node].mesh)];
    const mat4 mirror = glm::scale(mat4(1), vec3(-1, 1, 1));
    const mat4 world = view.object().worldMatrix();
    Mesh mesh{.layer = layer, .first = int(scene.vertices.size()), .count = int(from.corners.size())};
    for (const char* name : {"lit", "unlit", "water", "glow"}) {
        if (from.material == name) break;
        mesh.material = Material(int(mesh.material) + 1);
    }
    vec3 low(1e9f), high(-1e9f);
    for (const engine::ModelCorner& corner : from.corners) {
        mat4 place(from.isSkinned ? 0 : 1);
        for (int k = 0; from.isSkinned && k < 4; ++k) {
            const engine::ModelJoint& joint = model.joints[corner.joints[k]];
            place += world * view.nodePlaces()[size_t(joint.node)] * joint.fromRest * (float(corner.weights[k]) / 255);
        }
        place = mirror * place;
        const vec3 normal = glm::mat3(place) * vec3(corner.normal[0], corner.normal[1], corner.normal[2]);
        Vertex vertex{vec3(place * vec4(corner.position, 1)),
                      {int8_t(normal.x), int8_t(normal.y), int8_t(normal.z), 0},
                      {corner.color[0], corner.color[1], corner.color[2], corner.color[3]}};
        low = glm::min(low, vertex.position), high = glm::max(high, vertex.position);
        scene.vertices.push_back(vertex);
    }
    mesh.centre = (low + high) * 0.5f;
    mesh.radius = glm::length(high - low) * 0.5f;
    scene.meshes.push_back(mesh);
}

}  // namespace

Scene::Scene(const std::string&) {
    for (const engine::ModelView* view : engine::ModelView::shown()) {
        const engine::Model& model = *view->model;
        std::map<int, size_t> made;  // the ground's meshes stand in many places
        for (size_t i = 0; i < model.nodes.size(); ++i) {
            const engine::ModelNode& node = model.nodes[i];
            if (node.mesh < 0 || node.isHidden) continue;
            const auto [known, isNew] = made.try_emplace(node.mesh, meshes.size());
            if (isNew) addMesh(*this, *view, i, view->isStatic ? node.layer : view->object().name);
            Mesh& mesh = meshes[known->second];
            const mat4 mirror = glm::scale(mat4(1), vec3(-1, 1, 1));
            const bool isSkin = model.meshes[size_t(node.mesh)].isSkinned;
            const mat4 place =
                isSkin ? mat4(1)
                       : glm::transpose(mirror * view->object().worldMatrix() * view->nodePlaces()[i] * mirror);
            mesh.instances.push_back({{place[0], place[1], place[2]}});
            mesh.sizes.push_back(glm::length(vec3(place[0][0], place[1][0], place[2][0])));
        }
        for (const auto& [name, value] : model.air)
            air[name] = name == "light" || name == "disc" ? value * vec3(-1, 1, 1) : value;
    }
}

namespace {

struct Ground {
    engine::Window window{{.title = "bench", .size = {720, 1440}, .isOffscreen = true}};
    engine::World world;
    engine::SceneRenderer renderer;
    engine::SceneObject* pivot = engine::SceneObject::create("pivot");
    engine::Camera* camera = nullptr;
    std::unique_ptr<Scene> scene;
    std::unique_ptr<Renderer> study;
    GLint studyArray = 0;

    static std::string bundle(std::string name) {
        const std::string key = name;
        std::ranges::transform(name, name.begin(), [](char c) { return char(std::tolower(c)); });
        return "bundles/" + name + "/" + key;
    }

    explicit Ground(const char* name) {
        add(bundle(name), "Ground", {}, 0).isStatic = true;
        engine::ModelView::shown().back()->object().addComponent<engine::SceneAir>();
        const char* animals[] = {"Deer", "Boar",  "Elk",  "Fox",  "Rabbit", "Wolf",
                                 "Bear", "Moose", "Duck", "Ibex", "Lynx",   "Raccoon"};
        for (int i = 0; i < 8; ++i) {
            add(bundle(animals[(size_t(name[3]) + i) % 12]), "Animal",
                {float(i) * 1.1f - 3.9f, -3.2f, 16 + float(i % 3) * 3}, float(i) * 70);
        }
        engine::ModelView& archer = add("resources/Character/Prefab/Hunter", "Player", {}, 0);
        archer.object().setParent(pivot);
        auto* eye = engine::SceneObject::create("eye", pivot);
        eye->setLocalPosition({0.4f, 1.8f, -1.8f});
        camera = eye->addComponent<engine::Camera>();

        scene = std::make_unique<Scene>("");
        study = std::make_unique<Renderer>(*scene);
        glGetIntegerv(GL_VERTEX_ARRAY_BINDING, &studyArray);
    }

    engine::ModelView& add(const std::string& file, const char* name, engine::Vec3 at, float turn) {
        auto* object = engine::SceneObject::create(name);
        object->setActive(false);
        object->setPosition(at);
        object->setLocalEulerAngles({0, turn, 0});
        auto& view = *object->addComponent<engine::ModelView>();
        view.model = engine::Model::parse(engine::readFile("content/" + file + ".glb").value(), file);
        object->setActive(true);
        if (const engine::ModelClip* clip = view.model->findClip("Idle1")) {
            clip->pose(0.5f, view.pose());
            view.poseChanged();
        }
        return view;
    }

    void draw(float yaw) {
        pivot->setLocalEulerAngles({0, yaw, 0});
        glBindFramebuffer(GL_FRAMEBUFFER, 0);  // the study leaves its own
        renderer.draw(window.screen());
        glFinish();
    }
    void drawStudy(float yaw) {
        glBindVertexArray(GLuint(studyArray));
        study->draw(yaw, 0, 60, 0);
        glFinish();
    }
};

double milliseconds(const std::function<void()>& work) {
    const auto start = std::chrono::steady_clock::now();
    work();
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

void compare(benchmark::State& state, const char* name, engine::EdgeSmoothing smoothing) {
    const bool hasSamples = smoothing == engine::EdgeSmoothing::Samples;
    for (const auto& [key, value] : std::map<std::string, float>{{"taps", 4},
                                                                 {"glow", 1},
                                                                 {"moving", 1},
                                                                 {"redraw", 0},
                                                                 {"msaa", hasSamples ? 4 : 0},
                                                                 {"fxaa", !hasSamples}})
        settings[key] = value;
    Ground ground(name);
    ground.renderer.smoothing = smoothing;
    ground.study->prepare(720, 1440);

    ground.draw(0);
    const engine::Image ours = ground.window.capture();
    ground.drawStudy(0);
    const fs::path folder = std::getenv("PICTURES") ? std::getenv("PICTURES") : fs::temp_directory_path();
    const fs::path picture = folder / (std::string(name) + "Study.png");
    ground.study->save(picture);
    const engine::Image theirs = engine::Image::decode(engine::readFile(picture).value(), name).value();
    if (std::getenv("PICTURES"))
        engine::writePng(folder / (std::string(name) + ".png"), ours);
    else
        fs::remove(picture);
    double unlike = 0;
    for (size_t i = 0; i < ours.pixels.size(); ++i) unlike += std::abs(ours.pixels[i] - theirs.pixels[i]) > 12;
    state.counters["unlike"] = unlike / double(ours.pixels.size());

    const size_t allocations = s_allocations;
    ground.draw(0);
    state.counters["allocations"] = double(s_allocations - allocations);

    double best = 1e9, bestStudy = 1e9;
    float yaw = 0;
    for (auto _ : state) {
        yaw = yaw > 6 ? 0 : yaw + 0.5f;
        best = std::min(best, milliseconds([&] { ground.draw(yaw); }));
        bestStudy = std::min(bestStudy, milliseconds([&] { ground.drawStudy(yaw); }));
    }
    state.counters["ms"] = best;
    state.counters["timesStudy"] = best / bestStudy;
}

#define GROUND(name) BENCHMARK_CAPTURE(compare, name, #name, engine::EdgeSmoothing::Afterwards)->Iterations(40)
GROUND(MapForest);
GROUND(MapLake);
GROUND(MapMeadow);
GROUND(MapMountain);
GROUND(MapCanyon);
GROUND(MapSnowfield);
BENCHMARK_CAPTURE(compare, MapForestFourSamples, "MapForest", engine::EdgeSmoothing::Samples)->Iterations(40);

}  // namespace
