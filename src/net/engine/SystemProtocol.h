/*
 * Ties each system message together from separate parts that must agree: an id constant, a row in
 * SystemProtocols and, where the message has a record, a protocolOption specialisation that makes
 * the record satisfy ProtocolData.
 */
#pragma once

// The connection's own messages: authentication, acknowledgements, ping and pong, the reject notice, and the bulk
// message that carries several game messages at once.

#include "engine/base/Enum.h"
#include "net/engine/CProtocolMethodManager.h"

namespace archery {

// These ids and those of S2CSystemProtocol lie below MaxSystemProtocolID, which is what makes
// IsUnReSendableProtocol true for them.
struct C2SSystemProtocol {
    static constexpr EProtocolID AuthReq{100};
    static constexpr EProtocolID NotifyRecvedProtocolInfos{101};
    static constexpr EProtocolID NotifyPingInfo{102};
};

struct S2CSystemProtocol {
    static constexpr EProtocolID AuthAck{200};
    static constexpr EProtocolID NotifyRecvedProtocolInfos{201};
    static constexpr EProtocolID NotifyPongInfo{202};
    static constexpr EProtocolID NotifyReject{203};  // has no record
};

// This id lies above MaxSystemProtocolID, so IsUnReSendableProtocol is false for it, although its
// name is registered with the system messages.
struct BulkProtocol {
    static constexpr EProtocolID NotifyMessages{1'000'000};
};

// Initialize enters these before the game's messages, so a game message that reuses one of these
// ids makes it fail. An id without a row here counts as undefined.
inline constexpr CProtocolDefinition SystemProtocols[] = {
    {C2SSystemProtocol::AuthReq, "C2SSystemProtocol.AuthReq"},
    {C2SSystemProtocol::NotifyRecvedProtocolInfos, "C2SSystemProtocol.NotifyRecvedProtocolInfos"},
    {C2SSystemProtocol::NotifyPingInfo, "C2SSystemProtocol.NotifyPingInfo"},
    {S2CSystemProtocol::AuthAck, "S2CSystemProtocol.AuthAck"},
    {S2CSystemProtocol::NotifyRecvedProtocolInfos, "S2CSystemProtocol.NotifyRecvedProtocolInfos"},
    {S2CSystemProtocol::NotifyPongInfo, "S2CSystemProtocol.NotifyPongInfo"},
    {S2CSystemProtocol::NotifyReject, "S2CSystemProtocol.NotifyReject"},
    {BulkProtocol::NotifyMessages, "BulkProtocol.NotifyMessages"},
};

ENUM(ESystemErrorCode, int32_t, SUCCESS = 0, INVALID = 1, UNKNOWN = 2, FAILED_RECONNECT = 3)
ENUM(ECryptographicKeySize, int32_t, KS1024 = 0, KS512 = 1, KS256 = 2)
enum class EPeerID : int32_t { None = 0, Max = 2'147'483'647 };

struct C2SSystemProtocolData {
    struct CAuthReq {
        EPeerID PrevPeerID = EPeerID::None;
        std::string PrevSessionID;
        Bytes MyPublicKey;
        // The enumeration's value is not the key length: KS1024 is 0.
        ECryptographicKeySize KeySize = ECryptographicKeySize::KS1024;
        FIELDS(CAuthReq, PrevPeerID, PrevSessionID, MyPublicKey, KeySize)
    };
    struct CNotifyRecvedProtocolInfos {
        // A list, so one message can acknowledge several others.
        std::vector<int64_t> RecvedSequenceNums;
        FIELDS(CNotifyRecvedProtocolInfos, RecvedSequenceNums)
    };
    // ServerClock::SendPing fills this by position. Swapping two of the integers would still
    // compile but mix up the figures, which are 0 until the first pong arrives.
    struct CNotifyPingInfo {
        int32_t LastLatencyMs = 0;
        int32_t AvgLatencyMs = 0;
        int32_t LatencyStddevMs = 0;
        DateTime PingSendTime;
        FIELDS(CNotifyPingInfo, LastLatencyMs, AvgLatencyMs, LatencyStddevMs, PingSendTime)
    };
};

struct S2CSystemProtocolData {
    struct CAuthAck {
        ESystemErrorCode ErrorCode = ESystemErrorCode::SUCCESS;
        bool IsReConnect = false;
        std::string SessionID;
        EPeerID PeerID = EPeerID::None;
        Bytes OpponentPublicKey;
        int32_t TimeOutReConnectSec = 0;
        int32_t PingIntervalSec = 0;
        bool IsUtcServerTime = false;
        bool EnableBulkSend = false;
        // One byte, so the largest limit that fits is 255 KiB, or 261,120 bytes.
        uint8_t MaxProtocolLength = 0;  // in KiB
        DateTime ServerTime;
        int32_t ReSendCnt = 0;
        std::string CountryCode;
        FIELDS(CAuthAck, ErrorCode, IsReConnect, SessionID, PeerID, OpponentPublicKey, TimeOutReConnectSec,
               PingIntervalSec, IsUtcServerTime, EnableBulkSend, MaxProtocolLength, ServerTime, ReSendCnt, CountryCode)
    };
    // Has the same content as the client's record but needs its own type, because protocolOption
    // gives a type just one id.
    struct CNotifyRecvedProtocolInfos {
        std::vector<int64_t> RecvedSequenceNums;
        FIELDS(CNotifyRecvedProtocolInfos, RecvedSequenceNums)
    };
    struct CNotifyPongInfo {
        DateTime ServerTime;
        // Must repeat the ping's PingSendTime exactly: OnPong looks for an equal value, so a
        // rounded one would match no ping.
        DateTime PingSentTime;
        FIELDS(CNotifyPongInfo, ServerTime, PingSentTime)
    };
};

struct CPData_NotifyMessages {
    std::vector<Bytes> Datas;  // whole frames
    FIELDS(CPData_NotifyMessages, Datas)
};

// Only the id is given here and for the other system records, so the defaults hold: not encrypted
// and never compressed.
template <>
inline constexpr CProtocolOption protocolOption<C2SSystemProtocolData::CAuthReq>{C2SSystemProtocol::AuthReq};
template <>
inline constexpr CProtocolOption protocolOption<C2SSystemProtocolData::CNotifyRecvedProtocolInfos>{
    C2SSystemProtocol::NotifyRecvedProtocolInfos};
template <>
inline constexpr CProtocolOption protocolOption<C2SSystemProtocolData::CNotifyPingInfo>{
    C2SSystemProtocol::NotifyPingInfo};
template <>
inline constexpr CProtocolOption protocolOption<S2CSystemProtocolData::CAuthAck>{S2CSystemProtocol::AuthAck};
template <>
inline constexpr CProtocolOption protocolOption<S2CSystemProtocolData::CNotifyRecvedProtocolInfos>{
    S2CSystemProtocol::NotifyRecvedProtocolInfos};
template <>
inline constexpr CProtocolOption protocolOption<S2CSystemProtocolData::CNotifyPongInfo>{
    S2CSystemProtocol::NotifyPongInfo};
// With this limit a payload of 9,999 bytes stays as it is and one of 10,000 is compressed. The
// bulk message as a whole is not encrypted.
template <>
inline constexpr CProtocolOption protocolOption<CPData_NotifyMessages>{BulkProtocol::NotifyMessages, false, 10'000};

}  // namespace archery
