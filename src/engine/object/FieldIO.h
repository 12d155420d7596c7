#pragma once

// How the FIELDS of components are read from content, copied and animated. Besides the plain values of Json.h a field
// may be:
//   Ref<SceneObject>, Ref<a component>   "#Frame/Yes" from the document's root, "." the root itself,
//                                        "res:UI/Row" the original of a template
//   shared_ptr<an asset>                 "res:UI/Atlas/Common"; AssetStore.h lists the other prefixes
//   Vec2, Vec3, Vec4                     [x, y, ...]
//   Quat                                 [x, y, z] in degrees
//   Color                                "gold" of the palette, "#RRGGBB", "#RRGGBBAA" or [r, g, b, a] in 0..1
//   lists of these, and structs of these with FIELDS of their own

#include <functional>

#include "engine/base/Json.h"
#include "engine/base/Math.h"
#include "engine/object/Resources.h"
#include "engine/object/SceneObject.h"

namespace engine {

// Reads content that writes its values in another format than documents do.
class FieldDialect {
public:
    virtual ~FieldDialect() = default;
    virtual SceneObject* object(const json::value& value) = 0;
    virtual std::shared_ptr<Asset> asset(std::type_index kind, const json::value& value) = 0;
    // Converts a list, numbers or a struct with these members to the format of documents.
    virtual json::value plain(const json::value& value, const std::vector<std::string_view>& members) = 0;
};

struct FieldContext {
    SceneObject* root = nullptr;  // where "#..." paths start
    std::string place;            // for messages: file and component
    FieldDialect* dialect = nullptr;
};

// The object that a reference names. Throws JsonError if there is none.
SceneObject* resolveObject(const json::value& value, const FieldContext& context);
Color readColor(const json::value& value);

template <class T>
inline constexpr bool isRef = false;
template <class T>
inline constexpr bool isRef<Ref<T>> = true;
template <class T>
inline constexpr bool isAssetPointer = false;
template <class T>
inline constexpr bool isAssetPointer<std::shared_ptr<T>> = std::is_base_of_v<Asset, T>;

template <class V>
void readNumbers(const json::value& value, V& out, int count) {
    if (!value.is_array() || value.get_array().size() != static_cast<size_t>(count))
        detail::failJson("a list of " + std::to_string(count) + " numbers", value);
    for (int i = 0; i < count; ++i)
        out[i] = static_cast<float>(detail::jsonNumber(value.get_array()[static_cast<size_t>(i)]));
}

template <class T>
void readReference(const json::value& value, Ref<T>& out, const FieldContext& context) {
    SceneObject* object = resolveObject(value, context);
    if constexpr (std::is_same_v<T, SceneObject>) {
        out = object;
    } else {
        out = object ? object->getComponent<T>() : nullptr;
        if (object && !out) throw JsonError("\"" + object->name + "\" has no component of the wanted class");
    }
}

std::shared_ptr<Asset> readAsset(std::type_index kind, const json::value& value, const FieldContext& context);

template <class T>
void readPlainField(const json::value& value, T& out, const FieldContext& context);

template <class T>
void readField(const json::value& value, T& out, const FieldContext& context) {
    if constexpr (isRef<T>) {
        readReference(value, out, context);
    } else if constexpr (isAssetPointer<T>) {
        out = std::static_pointer_cast<typename T::element_type>(
            readAsset(typeid(typename T::element_type), value, context));
    } else if (!context.dialect || std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>) {
        readPlainField(value, out, context);
    } else {
        std::vector<std::string_view> members;
        if constexpr (HasFields<T>) T::eachField([&](std::string_view name, auto) { members.push_back(name); });
        readPlainField(context.dialect->plain(value, members), out, context);
    }
}

template <class T>
void readPlainField(const json::value& value, T& out, const FieldContext& context) {
    if constexpr (std::is_same_v<T, Vec2>) {
        readNumbers(value, out, 2);
    } else if constexpr (std::is_same_v<T, Vec3>) {
        readNumbers(value, out, 3);
    } else if constexpr (std::is_same_v<T, Vec4>) {
        readNumbers(value, out, 4);
    } else if constexpr (std::is_same_v<T, Quat>) {
        Vec3 degrees;
        readNumbers(value, degrees, 3);
        out = fromEuler(degrees);
    } else if constexpr (std::is_same_v<T, Color>) {
        out = readColor(value);
    } else if constexpr (isVector<T>) {
        if (!value.is_array()) detail::failJson("a list", value);
        out.clear();
        for (const json::value& item : value.get_array()) readField(item, out.emplace_back(), context);
    } else if constexpr (HasFields<T>) {
        if (!value.is_object()) detail::failJson("an object", value);
        size_t known = 0;
        forEachField(out, [&](std::string_view name, auto& field) {
            if (const json::value* member = value.get_object().if_contains(name)) {
                readField(*member, field, context);
                ++known;
            }
        });
        if (known != value.get_object().size()) detail::failJson("only known members", value);
    } else {
        fromJson(value, out);
    }
}

// Used when a subtree is copied: returns an object's or component's copy, or itself if it was not copied.
using Remap = std::function<Tracked*(const Tracked*)>;

template <class T>
void remapField(T& field, const Remap& remap) {
    if constexpr (isRef<T>) {
        if (auto* target = field.get())
            field = dynamic_cast<std::remove_reference_t<decltype(*target)>*>(remap(target));
    } else if constexpr (isVector<T>) {
        if constexpr (!std::is_arithmetic_v<typename T::value_type>)
            for (auto& item : field) remapField(item, remap);
    } else if constexpr (HasFields<T>) {
        forEachField(field, [&](std::string_view, auto& member) { remapField(member, remap); });
    }
}

// Sets one number inside a field. `part` is "" for the field itself, "x" or "g" for a part of a vector or colour,
// "rect.width" for a nested one. Returns false if there is no such number.
template <class T>
bool setNumber(T& field, std::string_view part, float value) {
    if constexpr (std::is_same_v<T, bool>) {
        if (part.empty()) field = value >= 0.5f;
        return part.empty();
    } else if constexpr (std::is_arithmetic_v<T>) {
        if (part.empty()) field = static_cast<T>(value);
        return part.empty();
    } else if constexpr (std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Vec4>) {
        const auto axis = std::string_view("xyzw").find(part);
        if (part.size() != 1 || axis >= static_cast<size_t>(T::length())) return false;
        field[static_cast<int>(axis)] = value;
        return true;
    } else if constexpr (std::is_same_v<T, Color>) {
        float* const channels[] = {&field.r, &field.g, &field.b, &field.a};
        const auto channel = std::string_view("rgba").find(part);
        if (part.size() != 1 || channel == std::string_view::npos) return false;
        *channels[channel] = value;
        return true;
    } else if constexpr (HasFields<T>) {
        const auto dot = part.find('.');
        bool isSet = false;
        forEachField(field, [&](std::string_view name, auto& member) {
            if (name == part.substr(0, dot))
                isSet =
                    setNumber(member, dot == std::string_view::npos ? std::string_view{} : part.substr(dot + 1), value);
        });
        return isSet;
    } else {
        return false;
    }
}

}  // namespace engine
