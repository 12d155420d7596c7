/*
 * Keeps the scene as a tree in which a parent owns its children and an object its components,
 * while the world owns the roots. Changes of the tree or of an active flag go through
 * refreshActive(), which enables or disables the components below to match. World matrices are
 * computed on demand and cached until a change of place invalidates the subtree. Destroying runs
 * the callbacks, makes the references null and hands the memory to the world instead of freeing
 * it, as callers may still be using it.
 */
#include "engine/object/SceneObject.h"

#include <algorithm>
#include <charconv>
#include <unordered_map>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

// --- tree ---

SceneObject* SceneObject::attach(std::unique_ptr<SceneObject> object, SceneObject* parent) {
    SceneObject* attached = object.get();
    attached->m_parent = parent;
    (parent ? parent->m_children : world().m_roots).push_back(std::move(object));
    return attached;
}

// Takes the object out of the list that owns it and passes the ownership on. The result is null if
// no list holds it, which destroyNow() checks.
std::unique_ptr<SceneObject> SceneObject::detach() {
    auto take = [this](std::vector<std::unique_ptr<SceneObject>>& siblings) -> std::unique_ptr<SceneObject> {
        const auto found =
            std::find_if(siblings.begin(), siblings.end(), [&](const auto& o) { return o.get() == this; });
        if (found == siblings.end()) return nullptr;
        auto object = std::move(*found);
        siblings.erase(found);
        return object;
    };
    if (m_parent) return take(m_parent->m_children);
    if (auto root = take(world().m_roots)) return root;
    return take(world().m_prototypes);
}

SceneObject* SceneObject::create(std::string name, SceneObject* parent) {
    auto object = std::unique_ptr<SceneObject>(new SceneObject);
    object->name = std::move(name);
    // Only a root carries the scene name; scene() climbs to the root to read it.
    if (!parent) object->m_scene = world().activeScene();
    SceneObject* created = attach(std::move(object), parent);
    created->refreshActive();
    return created;
}

bool SceneObject::isBelow(const SceneObject* ancestor) const {
    for (const SceneObject* object = this; object; object = object->m_parent)
        if (object == ancestor) return true;
    return false;
}

void SceneObject::setParent(SceneObject* parent, bool keepWorldPlace) {
    // isBelow() counts the object itself, so neither the object nor one of its descendants can
    // become its parent, which would close a loop.
    if (parent == m_parent || (parent && parent->isBelow(this))) return;
    // The world place depends on the old parent, so it has to be read before the move. The same
    // holds for the scene name, which a new root must take over from its former root.
    const Vec3 position = this->position(), scale = lossyScale();
    const Quat rotation = this->rotation();
    if (!parent) m_scene = scene();
    attach(detach(), parent);
    invalidateWorldMatrix();
    if (keepWorldPlace) {
        const Vec3 outer = parent ? parent->lossyScale() : Vec3(1);
        // A world scale of 4 below a parent scale of 2 gives a local scale of 2. Where the
        // parent's scale is 0 no division is possible, and the world scale is taken as it is.
        for (int i = 0; i < 3; ++i) m_scale[i] = outer[i] != 0 ? scale[i] / outer[i] : scale[i];
        setRotation(rotation);
        setPosition(position);
    }
    refreshActive();
    eachInTree([](SceneObject& object) {
        for (size_t i = 0; i < object.m_components.size(); ++i) {
            Component* component = object.m_components[i].get();
            if (component->m_isActive) tryCall(component, "onParentChanged", [&] { component->onParentChanged(); });
        }
    });
}

// Follows one name per step; an empty path returns this object, and a missing child gives null. A
// number in brackets counts children of the same name from 0: "Item[2]/Icon" skips two children
// called Item, takes the third and looks for Icon in it.
SceneObject* SceneObject::find(std::string_view path) const {
    auto* at = const_cast<SceneObject*>(this);
    while (!path.empty() && at) {
        const auto slash = path.find('/');
        std::string_view part = path.substr(0, slash);
        path.remove_prefix(slash == std::string_view::npos ? path.size() : slash + 1);
        int skip = 0;
        if (const auto bracket = part.find('['); bracket != std::string_view::npos && part.back() == ']') {
            std::from_chars(part.data() + bracket + 1, part.data() + part.size() - 1, skip);
            part = part.substr(0, bracket);
        }
        SceneObject* next = nullptr;
        for (const auto& child : at->m_children) {
            // The name is compared first, so only children with this name count down the number to
            // skip.
            if (child->name == part && skip-- == 0) {
                next = child.get();
                break;
            }
        }
        at = next;
    }
    return at;
}

const std::string& SceneObject::scene() const {
    const SceneObject* root = this;
    while (root->m_parent) root = root->m_parent;
    return root->m_scene;
}

// --- on and off ---

void SceneObject::setActive(bool isActive) {
    m_activeSelf = isActive;
    refreshActive();
}

void SceneObject::refreshActive() {
    // A destroyed object counts as inactive whatever its flag says, so no callback can switch it
    // on again.
    const bool isActive = isAlive() && m_activeSelf && (!m_parent || m_parent->m_isActive);
    // If the result is the same, everything below already matches it. Switching on a child of an
    // inactive parent thus only changes its own flag.
    if (isActive == m_isActive) return;
    // Must be set before the callbacks and the children, since these look at it to work out their
    // own state.
    m_isActive = isActive;
    // Callbacks may change these lists or switch this object again; the nested call has then done the rest.
    for (size_t i = 0; i < m_components.size() && m_isActive == isActive; ++i) {
        Component& component = *m_components[i];
        if (isActive) {
            component.enable();
        } else {
            component.stopRoutines();
            component.disable();
        }
    }
    for (size_t i = 0; i < m_children.size() && m_isActive == isActive;) {
        SceneObject* child = m_children[i].get();
        child->refreshActive();
        // Moves on only if the child is still in its place. If a callback took it out, the next
        // child has moved to this index and must not be skipped.
        if (i < m_children.size() && m_children[i].get() == child) ++i;
    }
}

// --- destruction ---

void SceneObject::destroy() {
    // Only queues the object, which stays alive and active for the code that called this.
    world().m_toDestroy.push_back(this);
}

void SceneObject::destroyNow() {
    if (!isAlive()) return;
    // Switching off first means that components are disabled and their routines stopped before
    // onDestroy runs.
    setActive(false);
    eachInTree([](SceneObject& object) {
        for (size_t i = 0; i < object.m_components.size(); ++i) {
            Component* component = object.m_components[i].get();
            if (component->m_isAwake) tryCall(component, "onDestroy", [&] { component->onDestroy(); });
        }
    });
    if (!isAlive()) return;  // a callback has already destroyed it
    invalidateRefsBelow();
    if (auto self = detach()) world().m_destroyed.push_back(std::move(self));
}

void SceneObject::invalidateRefsBelow() {
    eachInTree([](SceneObject& object) {
        object.invalidateRefs();
        for (const auto& component : object.m_components) component->invalidateRefs();
    });
}

// --- place ---

void SceneObject::invalidateWorldMatrix() {
    ++m_placeVersion;
    m_isWorldValid = false;
    // Goes down even where the matrix is already invalid, since the version has to count the
    // change there as well.
    for (const auto& child : m_children) child->invalidateWorldMatrix();
}

void SceneObject::setLocalPosition(Vec3 position) {
    if (m_position == position) return;
    m_position = position;
    invalidateWorldMatrix();
}

void SceneObject::setLocalRotation(Quat rotation) {
    if (m_rotation == rotation) return;
    m_rotation = rotation;
    invalidateWorldMatrix();
}

Vec3 SceneObject::localEulerAngles() const {
    // Different angles can describe the same rotation, so the angles that were set are returned as
    // long as they still give the current one. They are brought into the range from 0 to 360: -90
    // becomes 270.
    return m_rotation == fromEuler(m_degrees) ? glm::mod(m_degrees, 360.0f) : toEuler(m_rotation);
}

void SceneObject::setLocalEulerAngles(Vec3 degrees) {
    m_degrees = degrees;
    setLocalRotation(fromEuler(degrees));
}

void SceneObject::setLocalScale(Vec3 scale) {
    if (m_scale == scale) return;
    m_scale = scale;
    invalidateWorldMatrix();
}

const Mat4& SceneObject::worldMatrix() const {
    if (!m_isWorldValid) {
        Mat4 local = glm::mat4_cast(m_rotation);
        // Scales the columns of the rotation, so a point is scaled first, then rotated, then
        // moved. Without rotation, with scale 2 and position 5, the point 1 lands at 7.
        for (int i = 0; i < 3; ++i) local[i] *= m_scale[i];
        local[3] = Vec4(m_position, 1);
        m_world = m_parent ? m_parent->worldMatrix() * local : local;
        m_isWorldValid = true;
    }
    return m_world;
}

Quat SceneObject::rotation() const {
    return m_parent ? m_parent->rotation() * m_rotation : m_rotation;
}

Vec3 SceneObject::lossyScale() const {
    // Multiplies axis by axis and ignores rotations, so the result is only approximate if an
    // object is rotated below an unevenly scaled parent.
    return m_parent ? m_parent->lossyScale() * m_scale : m_scale;
}

void SceneObject::setPosition(Vec3 position) {
    setLocalPosition(m_parent ? m_parent->inverseTransformPoint(position) : position);
}

void SceneObject::setRotation(Quat rotation) {
    // Solves parent * local = wanted for the local rotation: 90 degrees below a parent turned by
    // 30 about the same axis gives 60. Normalizing keeps rounding errors from growing.
    setLocalRotation(m_parent ? glm::normalize(glm::inverse(m_parent->rotation()) * rotation) : rotation);
}

// --- components ---

Component* SceneObject::adopt(std::unique_ptr<Component> component, uint8_t stages) {
    Component* added = component.get();
    added->m_object = this;
    added->m_stages = stages;
    // Looks up the dynamic type of the component. If it is not registered, the type stays null,
    // and sendMessage() and instantiate() pass the component over.
    if (!added->m_type) added->m_type = componentRegistry().find(typeid(*added));
    m_components.push_back(std::move(component));
    // Comes last, as the callbacks may already need the object, the type and the list entry.
    if (m_isActive) added->enable();
    return added;
}

Component* SceneObject::addComponent(const ComponentType& type) {
    return adopt(type.create(), type.stages());
}

void SceneObject::destroyComponent(Component* component) {
    const auto found =
        std::find_if(m_components.begin(), m_components.end(), [&](const auto& c) { return c.get() == component; });
    // The search compares addresses only, so a component of another object is ignored without
    // being touched.
    if (found == m_components.end() || !component->isAlive()) return;
    component->stopRoutines();
    component->disable();
    if (component->m_isAwake) tryCall(component, "onDestroy", [&] { component->onDestroy(); });
    component->invalidateRefs();
    // The component stays in the object's list for now, so loops over it that are underway keep
    // their indices.
    world().m_destroyedComponents.push_back(component);
}

int SceneObject::sendMessage(std::string_view operation, double argument) {
    int receivers = 0;
    for (size_t i = 0; i < m_components.size(); ++i) {
        Component* component = m_components[i].get();
        if (!component->isAlive() || !component->type()) continue;
        if (const auto* call = component->type()->operation(operation)) {
            // Counted before the call, so a receiver that fails still counts.
            ++receivers;
            const auto tell = [&] { (*call)(*component, argument); };
            tryCall(component, "message", std::ref(tell));  // std::ref avoids a memory allocation
        }
    }
    return receivers;
}

// --- copies ---

namespace {
using CopyMap = std::unordered_map<const Tracked*, Tracked*>;
}

// Copies the tree outside the world first, so no callback runs on a half-finished copy. Then come
// the fields, the place in the tree, onFieldsChanged and at last the activation.
SceneObject* SceneObject::instantiate(const SceneObject& original, SceneObject* parent) {
    CopyMap copies;
    const auto copyTree = [&copies](const auto& self, const SceneObject& from) -> std::unique_ptr<SceneObject> {
        auto to = std::unique_ptr<SceneObject>(new SceneObject);
        copies.emplace(&from, to.get());
        to->name = from.name;
        to->tag = from.tag;
        to->m_layer = from.m_layer;
        to->m_activeSelf = from.m_activeSelf;
        to->m_position = from.m_position;
        to->m_rotation = from.m_rotation;
        to->m_degrees = from.m_degrees;
        to->m_scale = from.m_scale;
        for (const auto& component : from.m_components) {
            if (!component->isAlive() || !component->type()) continue;
            auto copy = component->type()->create();
            copy->m_object = to.get();
            copy->m_stages = component->m_stages;
            copy->m_isEnabled = component->m_isEnabled;
            copies.emplace(component.get(), copy.get());
            to->m_components.push_back(std::move(copy));
        }
        for (const auto& child : from.m_children) {
            auto copy = self(self, *child);
            copy->m_parent = to.get();
            to->m_children.push_back(std::move(copy));
        }
        return to;
    };
    auto copy = copyTree(copyTree, original);
    // A reference to something inside the original is turned to its copy, while one that leads
    // outside is kept: a copied panel refers to its own button but to the same camera.
    const auto remap = [&copies](const Tracked* target) {
        const auto found = copies.find(target);
        return found == copies.end() ? const_cast<Tracked*>(target) : found->second;
    };
    // Has to wait until the whole tree is copied, since a field may refer to an object that is
    // copied later than its component.
    for (const auto& [from, to] : copies) {
        if (const auto* component = dynamic_cast<const Component*>(from))
            component->type()->copyFields(*component, *static_cast<Component*>(to), remap);
    }
    if (!parent) copy->m_scene = world().activeScene();
    SceneObject* placed = attach(std::move(copy), parent);
    placed->eachInTree([](SceneObject& object) {
        for (const auto& component : object.m_components)
            tryCall(component.get(), "onFieldsChanged", [&] { component->onFieldsChanged(); });
    });
    placed->refreshActive();
    return placed;
}

}  // namespace engine
