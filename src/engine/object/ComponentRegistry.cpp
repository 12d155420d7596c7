#include "engine/object/ComponentRegistry.h"

namespace engine {

ComponentRegistry& componentRegistry() {
    static ComponentRegistry registry;
    return registry;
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
    component->m_type = this;
    return component;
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
