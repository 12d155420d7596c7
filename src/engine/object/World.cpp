/*
 * Steps the loaded objects through a frame and decides when their memory goes. A component waits
 * in m_newComponents until startNewComponents() has called start(), then sits in the StageList of
 * each stage it takes part in, and frame() runs these lists in order. Destroyed objects and
 * components are freed only in freeDestroyed(), so raw pointers held by a running stage stay
 * usable until then. Scenes requested through loadScene() are swapped before any stage of the next
 * frame runs.
 */
#include "engine/object/World.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/object/ObjectDocument.h"

namespace engine {

static World* s_world = nullptr;

World& world() {
    if (!s_world) throw std::logic_error("no World exists");
    return *s_world;
}
bool hasWorld() {
    return s_world != nullptr;
}

// --- stages ---

void StageList::add(Component* component) {
    if (indexOf(component) >= 0) return;  // already added: it disabled and enabled itself in onEnable() or start()
    indexOf(component) = static_cast<int>(m_components.size());
    m_components.push_back(component);
}

// The slot becomes null instead of being erased, because callAll() may be walking the list and the
// indices stored in the other components must stay right.
void StageList::remove(Component* component) {
    int& index = indexOf(component);
    if (index < 0) return;
    m_components[static_cast<size_t>(index)] = nullptr;
    index = -1;
    m_hasGaps = true;
}

template <void (Component::*Callback)()>
void StageList::callAll(const char* name) {
    // Components added during the walk lie beyond this count and get their first call in the next
    // run.
    const size_t count = m_components.size();
    size_t i = 0;
    while (i < count) {
        Component* component = nullptr;
        // One try block covers many calls. If the component at index 2 of 5 throws, the failure is
        // reported, i moves to 3 and the outer loop goes on from there.
        try {
            for (; i < count; ++i) {
                component = m_components[i];
                if (component) (component->*Callback)();
            }
        } catch (...) {
            reportFailure(component, name);
            ++i;
        }
    }
    if (!m_hasGaps) return;
    m_hasGaps = false;
    // Closing the gaps shifts components, so their indices are written anew: in [A, null, C], C
    // moves from 2 to 1.
    std::erase(m_components, nullptr);
    for (size_t at = 0; at < m_components.size(); ++at) indexOf(m_components[at]) = static_cast<int>(at);
}

void StageList::run() {
    switch (m_stage) {
        case FrameStage::FixedUpdate:
            return callAll<&Component::fixedUpdate>("fixedUpdate");
        case FrameStage::Update:
            return callAll<&Component::update>("update");
        case FrameStage::Navigate:
            return callAll<&Component::navigate>("navigate");
        case FrameStage::Animate:
            return callAll<&Component::animate>("animate");
        case FrameStage::LateUpdate:
            return callAll<&Component::lateUpdate>("lateUpdate");
        case FrameStage::Camera:
            return callAll<&Component::cameraUpdate>("cameraUpdate");
        case FrameStage::Overlay:
            return callAll<&Component::overlayUpdate>("overlayUpdate");
    }
}

void World::addToStages(Component& component) {
    // Bit i of the component's mask stands for stage i, so a mask of 5 enters it in stages 0 and
    // 2.
    for (int i = 0; i < FrameStageCount; ++i)
        if (component.m_stages & (1 << i)) m_stages[i].add(&component);
}

void World::removeFromStages(Component& component) {
    for (StageList& stage : m_stages) stage.remove(&component);
}

// --- the frame ---

World::World() {
    if (s_world) throw std::logic_error("a World exists already");
    s_world = this;
    for (int i = 0; i < FrameStageCount; ++i) m_stages[i].m_stage = static_cast<FrameStage>(i);
}

World::~World() {
    // The callbacks of dying objects may still call world(), so s_world is cleared last.
    m_isTearingDown = true;
    while (!m_roots.empty()) m_roots.back()->destroyNow();
    freeDestroyed();
    m_prototypes.clear();
    s_world = nullptr;
}

void World::frame(double realSeconds) {
    m_clock.advance(realSeconds);
    if (!m_nextScene.empty()) changeScene();
    mainThread::runPosted();
    if (onInput) onInput();
    startNewComponents();
    runFixedSteps();
    startNewComponents();
    stage(FrameStage::Update).run();
    stage(FrameStage::Navigate).run();
    m_routines.run(RoutineScheduler::Stage::Frame);
    runDelayedCalls();
    stage(FrameStage::Animate).run();
    stage(FrameStage::LateUpdate).run();
    stage(FrameStage::Camera).run();
    stage(FrameStage::Overlay).run();
    if (onDraw) onDraw();
    m_routines.run(RoutineScheduler::Stage::EndOfFrame);
    freeDestroyed();
}

void World::startNewComponents() {
    // The size is read anew on each turn, so a component that another's start() adds is started in
    // the same pass.
    for (size_t i = 0; i < m_newComponents.size(); ++i) {
        Component* component = m_newComponents[i].get();
        if (!component || !component->m_isActive || component->m_isStarted) continue;
        // Set before the call, so that start() does not run a second time even if it throws.
        component->m_isStarted = true;
        tryCall(component, "start", [&] { component->start(); });
        if (component->m_isActive) addToStages(*component);
    }
    m_newComponents.clear();
}

void World::runFixedSteps() {
    // A slow frame needs more steps, which would make the next frame even slower: steps beyond the limit are dropped.
    constexpr int MostSteps = 20;
    // With a step of 0.25 and 0.6 seconds accumulated, two steps run and 0.1 stays for the next
    // frame.
    m_stepAccumulator += m_clock.deltaTime;
    for (int i = 0; m_stepAccumulator >= m_clock.fixedStep(); ++i) {
        if (i == MostSteps) {
            m_stepAccumulator = 0;
            break;
        }
        const float step = m_clock.fixedStep();  // callbacks may change it for the next step
        m_stepAccumulator -= step;
        stage(FrameStage::FixedUpdate).run();
        if (onPhysics) onPhysics(step);
        m_routines.run(RoutineScheduler::Stage::FixedStep);
    }
}

void World::runDelayedCalls() {
    // Calls scheduled from within these calls wait for the next frame at the earliest. Due calls
    // run in list order, not by due time.
    const size_t count = m_delayedCalls.size();
    for (size_t i = 0; i < count; ++i) {
        DelayedCall& delayed = m_delayedCalls[i];
        if (!delayed.call || !delayed.owner || delayed.due > m_clock.time) continue;
        // Taken out before it runs: the entry cannot run twice, and its empty call marks it for
        // removal below.
        const auto call = std::exchange(delayed.call, nullptr);
        const std::string name = delayed.name;  // a copy: the call may schedule others, which moves the list
        tryCall(delayed.owner.get(), name.c_str(), call);
    }
    std::erase_if(m_delayedCalls, [](const DelayedCall& delayed) { return !delayed.call || !delayed.owner; });
}

void World::freeDestroyed() {
    for (size_t i = 0; i < m_toDestroy.size(); ++i)
        if (SceneObject* object = m_toDestroy[i].get()) object->destroyNow();
    m_toDestroy.clear();
    m_routines.sweep();
    // Components go before objects, since component->m_object is read here and m_destroyed may own
    // that object.
    for (Component* component : m_destroyedComponents)
        std::erase_if(component->m_object->m_components, [&](const auto& owned) { return owned.get() == component; });
    m_destroyedComponents.clear();
    m_destroyed.clear();
}

// --- scenes ---

void World::loadScene(const std::string& name) {
    m_nextScene = name;
}

void World::changeScene() {
    m_isTearingDown = true;
    // Walks backwards because destroyNow() removes roots from the list. One call may remove
    // several, so i is checked against the size again.
    for (size_t i = m_roots.size(); i-- > 0;)
        if (i < m_roots.size() && !m_roots[i]->m_isKept) m_roots[i]->destroyNow();
    freeDestroyed();
    m_isTearingDown = false;
    // Taken only after the old objects are gone, so a loadScene() from their callbacks still
    // counts. One made while the new scene is built waits for the next frame.
    m_activeScene = std::exchange(m_nextScene, {});
    if (const auto document = resources().load<ObjectDocument>("Scene/" + m_activeScene))
        addScene(m_activeScene, *document);
    else
        log::error("there is no scene \"", m_activeScene, "\"");
}

void World::addScene(const std::string& name, const ObjectDocument& document) {
    const auto built = document.buildRoots();
    // The roots carry the scene's name before the first of them is activated, so code run by
    // setActive() already sees it on the others.
    for (const ObjectDocument::Root& root : built) root.object->m_scene = name;
    for (const ObjectDocument::Root& root : built)
        if (root.object && root.isActive) root.object->setActive(true);
}

void World::unloadScene(const std::string& name) {
    for (SceneObject* root : roots(name)) root->destroyNow();
}

void World::moveToScene(SceneObject& root, const std::string& name) {
    root.setParent(nullptr);
    root.m_scene = name;
}

std::vector<SceneObject*> World::roots(const std::string& scene) const {
    std::vector<SceneObject*> found;
    for (const auto& root : m_roots)
        if (root->m_scene == scene && !root->m_isKept) found.push_back(root.get());
    return found;
}

std::vector<SceneObject*> World::allRoots() const {
    std::vector<SceneObject*> all;
    for (const auto& root : m_roots) all.push_back(root.get());
    return all;
}

void World::keepAcrossScenes(SceneObject& object) {
    object.setParent(nullptr);
    object.m_isKept = true;
}

SceneObject* World::prototype(const AssetStore::Reference& wanted) {
    if (!wanted.store) return nullptr;
    const std::string fullName = wanted.store->fullName(wanted.name);
    for (const auto& known : m_prototypes)
        if (known->m_scene == fullName) return known.get();
    // Without this check, a template that contains itself would be built without end.
    if (ObjectDocument::isBeingBuilt(fullName)) throw std::runtime_error("\"" + fullName + "\" contains itself");
    const auto document = wanted.store->load<ObjectDocument>(wanted.name);
    if (!document) return nullptr;
    SceneObject* built = document->build(nullptr);
    built->m_scene = fullName;
    // Once detached, the prototype is no longer among m_roots, so scene changes do not destroy it
    // and searches do not find it.
    m_prototypes.push_back(built->detach());
    return built;
}

void World::releasePrototypes(const AssetStore& bundle) {
    const std::string namePrefix = bundle.fullName({});
    std::erase_if(m_prototypes, [&](const auto& known) { return known->m_scene.starts_with(namePrefix); });
}

// --- the app ---

void World::eachComponent(const char* callback, const std::function<void(Component&)>& call) {
    // Callbacks may create or destroy objects, so the components are collected first. A Ref whose
    // component has died in the meantime is null and is skipped.
    std::vector<Ref<Component>> all;
    for (const auto& root : m_roots)
        for (Component* component : root->getComponentsInChildren<Component>()) all.push_back(component);
    for (const auto& component : all)
        if (component) tryCall(component.get(), callback, [&] { call(*component); });
}

void World::pause(bool isPaused) {
    eachComponent("onApplicationPause", [&](Component& component) { component.onApplicationPause(isPaused); });
}

void World::quit() {
    if (std::exchange(m_isQuitting, true)) return;
    eachComponent("onApplicationQuit", [](Component& component) { component.onApplicationQuit(); });
}

}  // namespace engine
