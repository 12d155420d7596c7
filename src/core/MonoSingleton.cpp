/*
 * Gives singleton objects their readable names: the type archery::SettingManager becomes
 * SettingManager.
 */
#include "core/MonoSingleton.h"

#include <cxxabi.h>

#include <cstdlib>

namespace archery {

std::string shortTypeName(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? text : type.name();
    // The text was allocated with malloc; after a failure it is null, which free accepts.
    std::free(text);
    const auto colon = name.rfind("::");
    return colon == std::string::npos ? name : name.substr(colon + 2);
}

}  // namespace archery
