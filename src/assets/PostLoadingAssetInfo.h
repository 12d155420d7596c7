#pragma once

#include <memory>
#include <string>
#include <typeindex>

#include "engine/base/Json.h"
#include "engine/object/Component.h"

namespace archery {

using namespace engine;

class ComponentDataReader;

// An asset that component data refers to and that has to be loaded first.
struct PostLoadingAssetInfo {
    std::type_index asset_type;
    std::string asset_name;
    Ref<Component> variable;    // the component that needs the asset
    std::string variable_name;  // name of its field for the asset
    std::shared_ptr<ComponentDataReader> reader;
    json::value value;  // the field's value in the component data
};

}  // namespace archery
