/*
 * Holds the component classes that were registered, found by name or by C++ type, together with
 * their fields and operations. make() creates an entry and add() in the header fills it; create()
 * then builds components that point back to their entry.
 */
#include "engine/object/ComponentRegistry.h"

namespace engine {

// The header declares these templates extern, so their code has to be instantiated here or linking
// fails.
#define USUAL_FIELD(Value) template class detail::MemberField<Value>;
USUAL_FIELDS(USUAL_FIELD)
#undef USUAL_FIELD

ComponentRegistry& componentRegistry() {
    // Created on first use, so static registrations in other source files work in whatever order
    // they run.
    static ComponentRegistry registry;
    return registry;
}

ComponentType& ComponentRegistry::make(std::string name, std::type_index type) {
    std::unique_ptr<ComponentType>& known = m_types[name];
    if (known) return *known;
    known = std::make_unique<ComponentType>();
    // Has to come before the name is moved away in the next statement.
    known->m_resource = "UI/" + name;
    known->m_name = std::move(name);
    m_byClass.emplace(type, known.get());
    return *known;
}

const ComponentType* ComponentRegistry::find(std::string_view name) const {
    const auto found = m_types.find(name);
    return found == m_types.end() ? nullptr : found->second.get();
}

const ComponentType* ComponentRegistry::find(std::type_index type) const {
    const auto found = m_byClass.find(type);
    return found == m_byClass.end() ? nullptr : found->second;
}

std::unique_ptr<Component> ComponentType::create() const {
    auto component = m_create();
    // Set after construction, so type() is still null inside the component's constructor.
    component->m_type = this;
    return component;
}

ComponentType& ComponentType::addOperation(std::string name, Operation operation) {
    // A second operation with the same name replaces the first.
    m_operations[std::move(name)] = std::move(operation);
    return *this;
}

void ComponentType::addField(ComponentField* field) {
    m_fields.emplace_back(field);
}

const ComponentField* ComponentType::field(std::string_view name) const {
    for (const auto& field : m_fields)
        if (field->name == name) return field.get();
    return nullptr;
}

void ComponentType::copyFields(const Component& from, Component& to, const Remap& remap) const {
    for (const auto& field : m_fields) field->copy(from, to, remap);
}

const ComponentType::Operation* ComponentType::operation(std::string_view name) const {
    const auto found = m_operations.find(name);
    return found == m_operations.end() ? nullptr : &found->second;
}

}  // namespace engine
