/*
 * Moves all enabled animators together, once per frame, and only then calls events and state
 * behaviours. The first animate() of a frame advances each animator's run, shows its pose and
 * collects its reports in a shared list, which deliverReports() works through at the end.
 * Parameters, states and clips live in the AnimatorRun, and the public methods get it from run(),
 * which makes it when first needed. Lists and frame number are static, so they are shared by all
 * animators.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/AnimatorRun.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

REGISTER_COMPONENT(Animator).forBundles();

// --- behaviours ---

static std::map<std::string, StateMachineBehaviour::Make, std::less<>>& behaviourClasses() {
    // A static inside the function exists as soon as it is first used. Classes register while
    // static objects of other source files are initialized, in an order that is not fixed.
    static std::map<std::string, StateMachineBehaviour::Make, std::less<>> classes;
    return classes;
}

bool StateMachineBehaviour::add(const char* name, Make make) {
    // A name that is already taken keeps its first class, and the result is false.
    return behaviourClasses().emplace(name, make).second;
}

std::unique_ptr<StateMachineBehaviour> StateMachineBehaviour::create(const std::string& name,
                                                                     const Settings& settings) {
    const auto found = behaviourClasses().find(name);
    if (found != behaviourClasses().end()) return found->second(settings);
    log::error("there is no state behaviour \"", name, "\"");
    return nullptr;
}

StateMachineBehaviour* Animator::findBehaviour(bool (*isWanted)(StateMachineBehaviour*)) const {
    const AnimatorRun* const run = this->run();
    if (!run) return nullptr;
    // The first behaviour that fits is returned, so asking for a base class may find any class
    // derived from it.
    for (const auto& behaviour : run->behaviours())
        if (isWanted(behaviour.get())) return behaviour.get();
    return nullptr;
}

// --- parameters and states ---

AnimatorRun* Animator::run() const {
    const auto* const view = object().getComponent<ModelView>();
    const auto& model = view ? view->model : std::shared_ptr<Model>{};
    // The run is made for one controller and one model. When either changes, a new one takes its
    // place, and parameters set on the old one are not carried over. An object without a ModelView
    // still gets a run, with a null model.
    if (!controller)
        m_run = nullptr;
    else if (!m_run || !m_run->isFor(controller.get(), model.get()))
        m_run = std::make_shared<AnimatorRun>(controller, model);
    return m_run.get();
}

void Animator::SetTrigger(std::string_view name) {
    // All kinds of parameters are stored as floats: a set trigger or true is 1, a reset trigger or
    // false is 0.
    SetFloat(name, 1);
}
void Animator::ResetTrigger(std::string_view name) {
    SetFloat(name, 0);
}
void Animator::SetInteger(std::string_view name, int value) {
    SetFloat(name, static_cast<float>(value));
}
void Animator::SetBool(std::string_view name, bool value) {
    SetFloat(name, value);
}
void Animator::SetFloat(std::string_view name, float value) {
    // Without a controller there is nowhere to store the value, so it is lost. Set the controller
    // first.
    if (AnimatorRun* const run = this->run()) run->setParameter(name, value);
}
float Animator::GetFloat(std::string_view name) const {
    const AnimatorRun* const run = this->run();
    return run ? run->parameter(name) : 0;
}

bool Animator::Play(std::string_view state, int layer, float normalizedTime) {
    AnimatorRun* const run = this->run();
    return run && run->play(state, layer, normalizedTime);
}
bool Animator::CrossFade(std::string_view state, float fade, int layer) {
    AnimatorRun* const run = this->run();
    return run && run->crossFade(state, layer, fade);
}
int Animator::GetLayerIndex(std::string_view name) const {
    const AnimatorRun* const run = this->run();
    return run ? run->findLayer(name) : -1;
}
AnimatorStateInfo Animator::GetCurrentStateInfo(int layer) const {
    const AnimatorRun* const run = this->run();
    return run ? run->info(layer) : AnimatorStateInfo{};
}
const ModelClip* Animator::GetCurrentClip(int layer) const {
    const AnimatorRun* const run = this->run();
    return run ? run->clip(layer) : nullptr;
}

// --- the frame ---

static std::vector<Animator*> s_animators;  // all enabled ones
static uint64_t s_movedFrame = 0;

namespace {
struct Delivery {
    Ref<Animator> animator;
    std::shared_ptr<AnimatorRun> run;  // keeps alive what the report refers to
    AnimatorRun::Report report;
};
}  // namespace
static std::vector<Delivery> s_deliveries;

void Animator::onEnable() {
    s_animators.push_back(this);
    // Shows the current pose at once instead of leaving the model as it was until the next
    // animate().
    showPose();
}

void Animator::onDisable() {
    std::erase(s_animators, this);
    // Forgets the frame when no animator is left, so that one enabled later is not skipped because
    // its clock happens to show the same number.
    if (s_animators.empty()) s_movedFrame = 0;
}

// The first animator that is called in a frame moves all of them.
void Animator::animate() {
    const uint64_t frame = world().clock().frame;
    if (s_movedFrame == frame) return;
    s_movedFrame = frame;
    for (Animator* const animator : s_animators) animator->advance();
    // Must wait until the loop has ended: a callback may enable or disable animators, which
    // changes s_animators and would break the iteration.
    deliverReports();
}

void Animator::advance() {
    AnimatorRun* const run = this->run();
    if (!run) return;
    const Clock& clock = world().clock();
    // A negative speed counts as 0, so a clip can stand still but not run backwards.
    run->advance(useRealTime ? clock.unscaledDeltaTime : clock.deltaTime, std::max(speed, 0.0f));
    // Each delivery shares ownership of the run, because a callback may change the controller and
    // make run() replace m_run while reports of the old run still wait.
    for (const AnimatorRun::Report& report : run->reports) s_deliveries.push_back({this, m_run, report});
    run->reports.clear();
    showPose();
}

void Animator::showPose() {
    AnimatorRun* const run = this->run();
    auto* const view = object().getComponent<ModelView>();
    // Without a view or a pose to fill there is nothing to show, but advance() has already moved
    // the run and taken its reports, so events still arrive.
    if (!run || !view || view->pose().empty()) return;
    view->pose() = run->pose();
    view->applyPose();
}

void Animator::deliverReports() {
    for (const Delivery& delivery : s_deliveries) {
        Animator* const animator = delivery.animator.get();
        // An earlier callback may have destroyed this animator. Its remaining reports are then
        // dropped.
        if (!animator) continue;
        const auto& [kind, layer, state, behaviour, event] = delivery.report;
        // Each report has its own try block, so one callback that throws does not keep the others
        // from being called or the list from being cleared.
        try {
            if (kind == AnimatorRun::Report::Kind::Event)
                animator->object().sendMessage(*event);
            else if (kind == AnimatorRun::Report::Kind::Enter)
                behaviour->OnStateEnter(*animator, state, layer);
            else
                behaviour->OnStateExit(*animator, state, layer);
        } catch (...) {
            reportFailure(animator, "event or state callback");
        }
    }
    // Also releases the runs that were kept for these reports.
    s_deliveries.clear();
}

}  // namespace engine
