#pragma once

// The component classes that content may create, each with its FIELDS and the operations that may be called by name (by
// animation events, for example). Content can reach nothing else. A class registers itself in its own source file:
//
//     REGISTER_COMPONENT(UILabel);
//     REGISTER_COMPONENT(SoundPlayer).operation("Play", &SoundPlayer::Play);
//
// Bundles come from sources that are not trusted. They may only create classes that are registered for them, the ones
// that scenes are made of:
//
//     REGISTER_COMPONENT(Light).forBundles();

#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <vector>

#include "engine/object/FieldIO.h"

namespace engine {

enum class FieldKind { Value, Object, Component, Asset, List };

// One of a component class's FIELDS.
class ComponentField {
public:
    explicit ComponentField(std::string_view name) : name(name) {}
    virtual ~ComponentField() = default;

    virtual void read(Component& component, const json::value& value, const FieldContext& context) const = 0;
    virtual void copy(const Component& from, Component& to, const Remap& remap) const = 0;
    virtual bool setNumber(Component& component, std::string_view part, float value) const = 0;
    virtual FieldKind kind() const = 0;
    virtual std::type_index target() const = 0;                  // type of the referenced object, asset or list items
    virtual bool isEmpty(const Component& component) const = 0;  // a null reference or asset
    virtual SceneObject* object(const Component& component) const = 0;  // referenced object; null for other fields

    const std::string_view name;
};

class ComponentType {
public:
    using Operation = std::function<void(Component&, double)>;

    const std::string& name() const { return m_name; }
    // The template from which the class's single shared object is made; "UI/<name>" unless madeFrom() names another.
    const std::string& resource() const { return m_resource; }
    ComponentType& madeFrom(std::string resource) {
        m_resource = std::move(resource);
        return *this;
    }
    ComponentType& forBundles() {
        m_isForBundles = true;
        return *this;
    }
    bool isForBundles() const { return m_isForBundles; }
    uint8_t stages() const { return m_stages; }
    std::unique_ptr<Component> create() const;

    const std::vector<std::unique_ptr<ComponentField>>& fields() const { return m_fields; }
    const ComponentField* field(std::string_view name) const;
    void copyFields(const Component& from, Component& to, const Remap& remap) const;

    template <class T>
    ComponentType& operation(std::string name, void (T::*call)()) {
        return addOperation(std::move(name),
                            [call](Component& component, double) { (static_cast<T&>(component).*call)(); });
    }
    template <class T, class Argument>
    ComponentType& operation(std::string name, void (T::*call)(Argument)) {
        return addOperation(std::move(name), [call](Component& component, double argument) {
            (static_cast<T&>(component).*call)(static_cast<Argument>(argument));
        });
    }
    const Operation* operation(std::string_view name) const;

private:
    friend class ComponentRegistry;
    ComponentType& addOperation(std::string name, Operation operation);
    void addField(ComponentField* field);  // takes ownership

    std::string m_name;
    std::string m_resource;
    std::unique_ptr<Component> (*m_create)() = nullptr;
    std::vector<std::unique_ptr<ComponentField>> m_fields;
    std::map<std::string, Operation, std::less<>> m_operations;
    uint8_t m_stages = 0;
    bool m_isForBundles = false;
};

class ComponentRegistry {
public:
    template <class T>
    ComponentType& add(std::string name);

    const ComponentType* find(std::string_view name) const;
    const ComponentType* find(std::type_index type) const;
    const std::map<std::string, std::unique_ptr<ComponentType>, std::less<>>& types() const { return m_types; }

private:
    ComponentType& make(std::string name, std::type_index type);  // or returns the existing one

    std::map<std::string, std::unique_ptr<ComponentType>, std::less<>> m_types;
    std::map<std::type_index, ComponentType*> m_byClass;
};

ComponentRegistry& componentRegistry();

#define REGISTER_COMPONENT(Type) \
    [[maybe_unused]] static ::engine::ComponentType& s_typeOf##Type = ::engine::componentRegistry().add<Type>(#Type)

namespace detail {

// Compiled once for each type of field, whatever class the field belongs to.
template <class Value>
class MemberField final : public ComponentField {
public:
    using Member = Value Component::*;
    MemberField(std::string_view name, Member member) : ComponentField(name), m_member(member) {}

    void read(Component& component, const json::value& value, const FieldContext& context) const override {
        readField(value, component.*m_member, context);
    }
    void copy(const Component& from, Component& to, const Remap& remap) const override {
        Value& copied = to.*m_member;
        copied = from.*m_member;
        remapField(copied, remap);
    }
    bool setNumber(Component& component, std::string_view part, float value) const override {
        return engine::setNumber(component.*m_member, part, value);
    }
    FieldKind kind() const override {
        if constexpr (std::is_same_v<Value, Ref<SceneObject>>)
            return FieldKind::Object;
        else if constexpr (isRef<Value>)
            return FieldKind::Component;
        else if constexpr (isAssetPointer<Value>)
            return FieldKind::Asset;
        else if constexpr (isVector<Value>)
            return FieldKind::List;
        else
            return FieldKind::Value;
    }
    std::type_index target() const override {
        if constexpr (isRef<Value>)
            return typeid(std::remove_pointer_t<decltype(std::declval<Value>().get())>);
        else if constexpr (isAssetPointer<Value>)
            return typeid(typename Value::element_type);
        else if constexpr (isVector<Value>)
            return typeid(typename Value::value_type);
        else
            return typeid(Value);
    }
    bool isEmpty(const Component& component) const override {
        if constexpr (isRef<Value> || isAssetPointer<Value>)
            return !(component.*m_member);
        else
            return false;
    }

    SceneObject* object(const Component& component) const override {
        if constexpr (isRef<Value>) {
            auto* target = (component.*m_member).get();
            if constexpr (std::is_same_v<Value, Ref<SceneObject>>)
                return target;
            else
                return target ? &target->object() : nullptr;
        } else {
            return nullptr;
        }
    }

private:
    Member m_member;
};

// The usual field types are compiled in ComponentRegistry.cpp and nowhere else.
#define USUAL_FIELDS(FIELD) \
    FIELD(bool)             \
    FIELD(int32_t)          \
    FIELD(float)            \
    FIELD(std::string)      \
    FIELD(Vec2)             \
    FIELD(Vec3)             \
    FIELD(Vec4)             \
    FIELD(Color)            \
    FIELD(Ref<SceneObject>) \
    FIELD(std::vector<Ref<SceneObject>>)
#define USUAL_FIELD(Value) extern template class MemberField<Value>;
USUAL_FIELDS(USUAL_FIELD)
#undef USUAL_FIELD

}  // namespace detail

template <class T>
ComponentType& ComponentRegistry::add(std::string name) {
    ComponentType& type = make(std::move(name), typeid(T));
    if (type.m_create) return type;
    type.m_create = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
    type.m_stages = stagesOf<T>();
    T::eachField([&]<class Value, class Owner>(std::string_view field, Value Owner::*member) {
        type.addField(new detail::MemberField<Value>(field, static_cast<Value Component::*>(member)));
    });
    return type;
}

}  // namespace engine
