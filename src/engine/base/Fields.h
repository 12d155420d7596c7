#pragma once

// One list of fields per class, written once inside the class:
//
//     struct BowInfo {
//         int32_t BowID = 0;
//         std::string Name;
//         FIELDS(BowInfo, BowID, Name)
//     };
//
// Everything that has to know a class's fields uses this list, in its order: the wire format, JSON, design tables,
// object documents and animation curves. A class whose base class has FIELDS uses FIELDS_DERIVED and lists only its own
// fields; the base's come first.

#include <string_view>
#include <type_traits>

#define ENGINE_PARENS ()
#define ENGINE_EXPAND(...) ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(ENGINE_EXPAND3(__VA_ARGS__))))
#define ENGINE_EXPAND3(...) ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(ENGINE_EXPAND2(__VA_ARGS__))))
#define ENGINE_EXPAND2(...) ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(ENGINE_EXPAND1(__VA_ARGS__))))
#define ENGINE_EXPAND1(...) __VA_ARGS__

#define ENGINE_FOR_EACH(macro, fixed, ...) __VA_OPT__(ENGINE_EXPAND(ENGINE_FOR_EACH_STEP(macro, fixed, __VA_ARGS__)))
#define ENGINE_FOR_EACH_STEP(macro, fixed, first, ...) \
    macro(fixed, first) __VA_OPT__(ENGINE_FOR_EACH_AGAIN ENGINE_PARENS(macro, fixed, __VA_ARGS__))
#define ENGINE_FOR_EACH_AGAIN() ENGINE_FOR_EACH_STEP

#define ENGINE_VISIT_FIELD(Type, member) visit(std::string_view{#member}, &Type::member);

#define FIELDS(Type, ...)                                             \
    template <class Visit>                                            \
    static constexpr void eachField([[maybe_unused]] Visit&& visit) { \
        ENGINE_FOR_EACH(ENGINE_VISIT_FIELD, Type, __VA_ARGS__)        \
    }

#define FIELDS_DERIVED(Type, Base, ...)                               \
    template <class Visit>                                            \
    static constexpr void eachField([[maybe_unused]] Visit&& visit) { \
        Base::eachField(visit);                                       \
        ENGINE_FOR_EACH(ENGINE_VISIT_FIELD, Type, __VA_ARGS__)        \
    }

namespace engine {

template <class T>
concept HasFields = requires {
    T::eachField([](std::string_view, auto) {});
};

// Calls visit(name, reference to the field) for every field of one object.
template <HasFields T, class Visit>
constexpr void forEachField(T& object, Visit&& visit) {
    std::remove_const_t<T>::eachField([&](std::string_view name, auto member) { visit(name, object.*member); });
}

template <HasFields T>
constexpr int fieldCount() {
    int count = 0;
    T::eachField([&](std::string_view, auto) { ++count; });
    return count;
}

}  // namespace engine
