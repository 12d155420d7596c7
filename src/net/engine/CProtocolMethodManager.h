#pragma once

// Links message ids, names and record types. MessageCatalogue.h lists the game's messages once and fills both parts:
//
//   at compile time   template <> inline constexpr CProtocolOption protocolOption<CLoginReq>{id, true};
//   at run time       CProtocolMethodManager::Initialize(list of CProtocolDefinition, error)

#include <span>
#include <string>
#include <string_view>

#include "net/engine/CBinaryConverter.h"

namespace archery {

// Ids below 999 belong to the connection's own system messages, higher ids to game messages.
enum class EProtocolID : int32_t { None = 0, MaxSystemProtocolID = 999, Max = 2'147'483'647 };

struct CProtocolOption {
    EProtocolID ProtocolID = EProtocolID::None;
    bool IsEncrypt = false;         // sent encrypted, and refused when it arrives in clear
    uint32_t CompressibleSize = 0;  // compressed from this payload length on; 0 = never
};

// Every message record specialises this.
template <class Record>
inline constexpr CProtocolOption protocolOption{};

template <class Record>
concept ProtocolData = HasFields<Record> && protocolOption<Record>
.ProtocolID != EProtocolID::None;

struct CProtocolDefinition {
    EProtocolID id;
    std::string_view name;  // "C2GSProtocol.LoginReq"; must stay valid until the process ends
};

// The names of all messages, for reports. Filled once before the first connection, then only read.
class CProtocolMethodManager {
public:
    // Adds the game's messages to the system messages, which are always known. Returns false and sets errorString when
    // an id is defined twice.
    static bool Initialize(std::span<const CProtocolDefinition> contents, std::string& errorString);

    static std::string_view FindProtocolName(EProtocolID id);  // empty when unknown
    static bool IsDefinedProtocol(EProtocolID id) { return !FindProtocolName(id).empty(); }

    // True for system messages: they are never numbered, kept, resent or acknowledged.
    static bool IsUnReSendableProtocol(EProtocolID id) { return id < EProtocolID::MaxSystemProtocolID; }
};

}  // namespace archery
