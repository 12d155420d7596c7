#pragma once

// Base of enumerations whose values are objects. Derived classes can add values.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace archery {

class InheritableEnum {
public:
    struct NamedValue {
        std::string_view name;
        int32_t value;
    };

    explicit InheritableEnum(int32_t value) : Value(value) {}
    virtual ~InheritableEnum() = default;

    int32_t Value;

    // Returns all named values of the class, including those of the class that it extends.
    virtual std::vector<NamedValue> GetCurrFieldInfos() const { return {}; }

    virtual std::string ToString() const {
        for (const NamedValue& named : GetCurrFieldInfos())
            if (named.value == Value) return std::string(named.name);
        return {};
    }
    virtual bool Equals(const InheritableEnum* other) const { return other && other->Value == Value; }
};

}  // namespace archery
