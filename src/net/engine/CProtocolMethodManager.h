#pragma once

// Ties message numbers, names and record types together. One catalogue of the game's messages feeds
// both halves:
//
//   at compile time   template <> inline constexpr CProtocolOption protocolOption<CLoginReq>{id, true};
//   at run time       CProtocolMethodManager::Initialize(list of CProtocolDefinition, error)

#include <span>
#include <string>
#include <string_view>

#include "net/engine/CBinaryConverter.h"

namespace archery {

// Below 999 the connection's own messages, above them the game's.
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
concept ProtocolData = Described<Record> && protocolOption<Record>
.ProtocolID != EProtocolID::None;

struct CProtocolDefinition {
    EProtocolID id;
    std::string_view name;  // "C2GSProtocol.LoginReq"; must outlive the process
};

// The names of all messages, for reports. Filled once before the first connection, then only read.
class CProtocolMethodManager {
public:
    // The connection's own messages are known already. False, with the reason, when a number is
    // defined twice.
    static bool Initialize(std::span<const CProtocolDefinition> contents, std::string& errorString);

    static std::string_view FindProtocolName(EProtocolID id);  // empty when unknown
    static bool IsDefinedProtocol(EProtocolID id) { return !FindProtocolName(id).empty(); }

    // Messages that are never numbered, kept, resent or acknowledged.
    static bool IsUnReSendableProtocol(EProtocolID id) { return id < EProtocolID::MaxSystemProtocolID; }
};

}  // namespace archery
