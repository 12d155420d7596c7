/*
 * Keeps one process-wide table from message id to name. Initialize rebuilds it from the system
 * messages and then the caller's list, while lookups read it without a lock, so the two must not
 * overlap.
 */
#include "net/engine/CProtocolMethodManager.h"

#include <map>

#include "net/engine/SystemProtocol.h"

namespace archery {

static std::map<EProtocolID, std::string_view> s_names;

static bool define(const CProtocolDefinition& definition, std::string& errorString) {
    // emplace leaves an existing entry alone, so the first name stays in the table and the error
    // reports the second one.
    if (s_names.emplace(definition.id, definition.name).second) return true;
    errorString = "Duplicate ProtocolID - ID : " + std::to_string(static_cast<int32_t>(definition.id)) +
                  " Name : " + std::string(definition.name);
    return false;
}

bool CProtocolMethodManager::Initialize(std::span<const CProtocolDefinition> contents, std::string& errorString) {
    s_names.clear();
    for (const CProtocolDefinition& definition : SystemProtocols)
        if (!define(definition, errorString)) return false;
    for (const CProtocolDefinition& definition : contents)
        if (!define(definition, errorString)) return false;
    return true;
}

std::string_view CProtocolMethodManager::FindProtocolName(EProtocolID id) {
    const auto found = s_names.find(id);
    return found == s_names.end() ? std::string_view{} : found->second;
}

}  // namespace archery
