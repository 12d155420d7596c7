#pragma once

#include <memory>
#include <string>
#include <typeindex>

#include "engine/base/Json.h"
#include "engine/object/Component.h"

namespace archery {

using namespace engine;

class ComponentDataReader;

// An asset that component data names and that has to be fetched first.
struct PostLoadingAssetInfo {
    std::type_index asset_type;
    std::string asset_name;
    Ref<Component> variable;    // whose field it is for
    std::string variable_name;  // of the field
    std::shared_ptr<ComponentDataReader> reader;
    json::value value;  // all that the data says of the field
};

}  // namespace archery
