/*
 * Turns JSON into live scene objects. A Builder walks the nodes of one root recursively, creates
 * the objects and components at once and queues the component fields, which it assigns in queue
 * order when the whole tree stands. A node with a template is filled from the template's document
 * first and from its own entries afterwards, so that the later ones win. A stack of the documents
 * underway, shared by all builders, detects templates that contain themselves, and the current
 * AssetStore scope follows the document whose JSON is being read. Errors in a node are logged and
 * counted while its siblings are still built.
 */
#include "engine/object/ObjectDocument.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/object/World.h"

namespace engine {

static const AssetKind<ObjectDocument> s_documents({".obj.json"},
                                                   [](const std::string& bytes, const std::string& name) {
                                                       return std::make_shared<ObjectDocument>(parseJson(bytes), name);
                                                   });

static int s_problems = 0;
int ObjectDocument::problemCount() {
    return s_problems;
}

// The documents that are being built, from the outermost to the innermost.
static std::vector<std::string> s_underway;
bool ObjectDocument::isBeingBuilt(const std::string& path) {
    return std::ranges::find(s_underway, path) != s_underway.end();
}

namespace {
// Pairs each push with a pop, also when the build is left by an exception. The guards are local
// variables of nested calls, so pop_back() removes the entry of the same guard.
struct Underway {
    explicit Underway(const std::string& path) { s_underway.push_back(path); }
    ~Underway() { s_underway.pop_back(); }
};
}  // namespace

// Builds in two passes: first all objects and components, then the fields, since these may refer to
// any object of the document.
class ObjectDocument::Builder {
public:
    SceneObject* build(const json::value& source, const std::string& file, SceneObject* parent) {
        const Underway self(file);
        SceneObject* root = SceneObject::create({}, parent);
        // With the root off, every object below it is inactive too. Components added by fill() are
        // therefore not enabled while their fields still have to be assigned.
        root->setActive(false);
        const bool isActive = fill(*root, source, root, file, 0);
        // The order of the queue decides between values for the same field. If a template's data
        // gives depth 10 and the node that uses it sets depth 20, the 10 was queued first and the
        // 20 is written last.
        for (const Assignment& assignment : m_assignments) assign(assignment);
        root->eachInTree([](SceneObject& object) {
            for (const auto& component : object.components())
                tryCall(component.get(), "onFieldsChanged", [&] { component->onFieldsChanged(); });
        });
        root->m_activeSelf = false;
        m_isRootActive = isActive;
        return root;
    }
    bool isRootActive() const { return m_isRootActive; }

private:
    static constexpr int DeepestNesting = 32;
    // The depth limit alone would not be enough. If each template has two children that use the
    // next template, a doubling costs two levels, so 32 levels would still allow 2^16 = 65,536
    // objects in the lowest row alone.
    static constexpr int MostObjects = 100'000;  // templates that use others twice would double at every level

    // Holds one field value until the tree is complete. The value points into the JSON of a
    // document, which must stay loaded until assign() has run. The store is taken when the entry
    // is queued, as the scope of a template has ended by the time its fields are assigned.
    struct Assignment {
        Component* component;
        std::string field;
        const json::value* value;
        SceneObject* referenceRoot;
        std::string file;
        AssetStore* store = AssetStore::own();
    };

    template <class... Parts>
    void problem(const std::string& file, const SceneObject& object, const Parts&... parts) {
        ++s_problems;
        std::string place;
        // Climbs to the topmost parent and puts each name in front: "Title", then "Frame/Title",
        // then "Panel/Frame/Title".
        for (const SceneObject* at = &object; at; at = at->parent())
            place = at->name + (place.empty() ? "" : "/") + place;
        log::error(file, ", ", place, ": ", parts...);
    }

    // Returns whether the object is to be active.
    bool fill(SceneObject& object, const json::value& source, SceneObject* referenceRoot, const std::string& file,
              int depth) {
        if (!source.is_object()) {
            problem(file, object, "an object was expected");
            return false;
        }
        // Counts calls of fill() and not objects, so a child with a template counts twice. Only
        // call 100,001 logs the error; later ones return silently, or the log would be flooded. A
        // child refused here stays in the tree, empty and inactive. The count starts anew for each
        // root of a scene.
        if (++m_objectCount > MostObjects) {
            if (m_objectCount == MostObjects + 1) problem(file, object, "too many objects");
            return false;
        }
        if (depth > DeepestNesting) {
            problem(file, object, "nested too deeply");
            return false;
        }
        const json::object& node = source.get_object();
        bool isActive = true;

        // The top node of the template is filled into this same object, not into a child of it.
        // The components and children of the template come first, and those of the node are added
        // to them.
        if (const json::value* use = node.if_contains("use")) {
            const std::string path = use->is_string() ? std::string(use->get_string()) : std::string();
            const auto [store, name] = AssetStore::resolve(path);
            // Also finds indirect loops: if A uses B and B uses A, the stack holds A and B when A
            // is asked for again. The check comes before the load, and the rest of the node is
            // still built.
            if (isBeingBuilt(store ? store->fullName(name) : path)) {
                problem(file, object, "the template \"", path, "\" contains itself");
            } else if (const auto used = store ? store->load<ObjectDocument>(name) : nullptr) {
                const Underway inner(used->m_path);
                // Must be in place before the template is filled, since names inside it are
                // resolved against the current store, and queued fields remember that store.
                const AssetStore::Scope scope(store);
                m_used.push_back(used);
                // Passes the object as the new reference root, so references in the template start
                // here, wherever the template is inserted.
                isActive = fill(object, used->m_source, &object, used->m_path, depth + 1);
            } else {
                problem(file, object, "there is no template \"", path, "\"");
            }
        }
        // Runs after the template, so the node's own values replace the template's, and before the
        // children, so that errors further down can name their place.
        for (const char* property : {"name", "tag", "layer", "pos", "rot", "scale"})
            if (const json::value* value = node.if_contains(property)) setProperty(object, property, *value, file);
        if (const json::value* active = node.if_contains("active"))
            isActive = active->is_bool() ? active->get_bool() : isActive;

        if (const json::value* components = node.if_contains("components"); components && components->is_array())
            for (const json::value& component : components->get_array())
                addComponent(object, component, referenceRoot, file);
        if (const json::value* children = node.if_contains("children"); children && children->is_array()) {
            for (const json::value& childSource : children->get_array()) {
                // Since the root is off, setActive() only records the child's own flag here;
                // nothing is enabled yet.
                SceneObject* child = SceneObject::create({}, &object);
                child->setActive(fill(*child, childSource, referenceRoot, file, depth + 1));
            }
        }
        // Comes last, so that the paths can reach the children of the template as well as those
        // that the node adds itself.
        if (const json::value* overrides = node.if_contains("set"); overrides && overrides->is_object())
            for (const auto& [target, value] : overrides->get_object())
                isActive = setOverride(object, target, value, referenceRoot, file, isActive);
        return isActive;
    }

    void addComponent(SceneObject& object, const json::value& source, SceneObject* referenceRoot,
                      const std::string& file) {
        const json::object* description = source.if_object();
        const json::value* typeName = description ? description->if_contains("type") : nullptr;
        if (!typeName || !typeName->is_string()) return problem(file, object, "a component needs a \"type\"");
        const ComponentType* type = componentRegistry().find(std::string_view(typeName->get_string()));
        if (!type) return problem(file, object, "unknown component \"", typeName->get_string().c_str(), "\"");
        Component* component = object.addComponent(*type);
        if (const json::value* enabled = description->if_contains("enabled"); enabled && enabled->is_bool())
            component->setEnabled(enabled->get_bool());
        if (const json::value* data = description->if_contains("data"); data && data->is_object())
            for (const auto& [field, value] : data->get_object())
                m_assignments.push_back({component, std::string(field), &value, referenceRoot, file});
    }

    bool setOverride(SceneObject& object, std::string_view target, const json::value& value, SceneObject* referenceRoot,
                     const std::string& file, bool isActive) {
        // Splits at the last slash and then at the first dot after it. "Title/UILabel.term" gives
        // the path "Title", the type "UILabel" and the field "term". "Object.pos" has an empty
        // path, for which find() returns the object itself.
        const auto slash = target.rfind('/');
        const std::string_view path = slash == std::string_view::npos ? std::string_view{} : target.substr(0, slash);
        const std::string_view member = slash == std::string_view::npos ? target : target.substr(slash + 1);
        const auto dot = member.find('.');
        SceneObject* at = object.find(path);
        if (!at || dot == std::string_view::npos) {
            problem(file, object, "cannot set \"", target, "\": no such child, or no field is named");
            return isActive;
        }
        const std::string_view type = member.substr(0, dot), field = member.substr(dot + 1);
        if (type == "Object") {
            if (field == "active" && value.is_bool()) {
                // The object's own flag is handed back and not applied, because the caller sets
                // the flag from the result of fill() and would overwrite it. Objects further down
                // have had their flag set already, so theirs is changed directly.
                if (at == &object) return value.get_bool();
                at->setActive(value.get_bool());
            } else {
                setProperty(*at, field, value, file);
            }
            return isActive;
        }
        // The first component of the type gets the value; a second one of the same type on this
        // object cannot be reached.
        for (const auto& component : at->components()) {
            if (component->type() && component->type()->name() == type) {
                // The reference root is that of the document with the override, not that of the
                // template, so a reference written in "set" starts from the overriding document.
                m_assignments.push_back({component.get(), std::string(field), &value, referenceRoot, file});
                return isActive;
            }
        }
        problem(file, object, "cannot set \"", target, "\": no such component");
        return isActive;
    }

    // Applies the value at once, as these properties refer to no other object. For pos, rot and
    // scale all three numbers are read before the object changes, so a bad one leaves the old
    // value in place.
    void setProperty(SceneObject& object, std::string_view property, const json::value& value,
                     const std::string& file) {
        try {
            Vec3 v;
            if (property == "name") return fromJson(value, object.name);
            if (property == "tag") return fromJson(value, object.tag);
            if (property == "layer") {
                std::string layer;
                fromJson(value, layer);
                return object.setLayer(layerNumber(layer));
            }
            readNumbers(value, v, 3);
            if (property == "pos")
                object.setLocalPosition(v);
            else if (property == "rot")
                object.setLocalEulerAngles(v);
            else if (property == "scale")
                object.setLocalScale(v);
            else
                throw JsonError("unknown property");
        } catch (const JsonError& error) {
            problem(file, object, property, ": ", error.what());
        }
    }

    void assign(const Assignment& assignment) {
        const ComponentType& type = *assignment.component->type();
        const ComponentField* field = type.field(assignment.field);
        // Catches per field, so that one bad value does not keep the fields after it from being
        // assigned.
        try {
            if (!field) throw JsonError("unknown field");
            const AssetStore::Scope scope(assignment.store);
            field->read(*assignment.component, *assignment.value,
                        {assignment.referenceRoot, assignment.file + ", " + type.name() + "." + assignment.field});
        } catch (const std::exception& error) {
            problem(assignment.file, assignment.component->object(), type.name(), ".", assignment.field, ": ",
                    error.what());
        }
    }

    std::vector<Assignment> m_assignments;
    std::vector<std::shared_ptr<ObjectDocument>> m_used;  // kept loaded, as m_assignments points into their JSON
    int m_objectCount = 0;
    bool m_isRootActive = true;
};

ObjectDocument::ObjectDocument(json::value source, std::string path)
    : m_source(std::move(source)), m_path(std::move(path)), m_store(AssetStore::own()) {
    const json::object* root = m_source.if_object();
    const json::value* format = root ? root->if_contains("format") : nullptr;
    // A format is only found if the document is a JSON object. buildRoots() relies on this when it
    // calls get_object() without a check.
    if (!format || *format != 1) throw JsonError("\"format\": 1 is missing");
}

SceneObject* ObjectDocument::build(SceneObject* parent) const {
    // The build may happen long after the load, while another store is current, so the document's
    // own store is made current again.
    const AssetStore::Scope scope(m_store.get());
    return Builder().build(m_source, m_path, parent);
}

std::vector<ObjectDocument::Root> ObjectDocument::buildRoots() const {
    const AssetStore::Scope scope(m_store.get());
    const auto buildRoot = [this](const json::value& source) -> Root {
        // Each root gets its own builder, so its references start from that root and its fields
        // are assigned before the next root is created.
        Builder builder;
        SceneObject* object = builder.build(source, m_path, nullptr);
        return {object, builder.isRootActive()};
    };
    const json::value* roots = m_source.get_object().if_contains("roots");
    // A document without a list of roots counts as one root itself, while an empty list gives no
    // roots at all.
    if (!roots || !roots->is_array()) return {buildRoot(m_source)};
    std::vector<Root> built;
    for (const json::value& root : roots->get_array()) built.push_back(buildRoot(root));
    return built;
}

}  // namespace engine
