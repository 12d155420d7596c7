#pragma once

#include "core/InheritableEnum.h"

namespace archery {

// The servers that content can come from.
class AssetServerEnum : public InheritableEnum {
public:
    static const AssetServerEnum None, Dev, QA, Review, Release;

    // None for an unknown value or name.
    static const AssetServerEnum& From(int32_t value);
    static const AssetServerEnum& From(std::string_view name);

    std::vector<NamedValue> GetCurrFieldInfos() const override;

private:
    using InheritableEnum::InheritableEnum;
};

}  // namespace archery
