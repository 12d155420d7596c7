#pragma once

// One frame, as it is sent: int64 sequence number, int32 message id, a byte of options, int32 payload length, payload.
// A record is written straight into the frame's buffer, and the same buffer is sent, kept for resending and packed into
// bulk messages.

#include <cstring>

#include "net/engine/CProtocolMethodManager.h"

namespace archery {

class CMessage;
using CMessagePtr = std::shared_ptr<CMessage>;  // shared by the queues, the resend table and the socket's writer

class CMessage {
public:
    enum EOption : uint8_t { None = 0, Encrypt = 1, Compress = 2, NoData = 4, ProtoBuf = 8, All = 255 };

    static constexpr size_t HeaderSize = 17;
    static constexpr int64_t Unnumbered = INT64_MIN;  // for system messages; a game message has 0 until it is sent

    // A message without a record.
    explicit CMessage(EProtocolID id) : m_frame(HeaderSize) { writeHeader(id, NoData); }

    // Reads a received frame. Header fields that are missing at its end become 0.
    explicit CMessage(Bytes frame);

    // The shared key is needed only for records that travel encrypted.
    template <ProtocolData Record>
    static CMessage FromProtocolData(const Record& record, ByteView sharedKey = {});

    // Returns the record that the frame contains, or null when it contains none. Throws a runtime_error when the
    // payload cannot be trusted or read.
    template <ProtocolData Record>
    std::shared_ptr<Record> ToProtocolData(ByteView sharedKey = {}) const;

    int64_t SequenceNum() const { return field<int64_t>(0); }
    void SetSequenceNum(int64_t number);
    EProtocolID ProtocolID() const { return field<EProtocolID>(8); }
    uint8_t Option() const { return m_frame[12]; }
    ByteView Payload() const { return ByteView(m_frame).subspan(HeaderSize); }

    size_t Size() const { return m_frame.size(); }
    const Bytes& ToArray() const& { return m_frame; }
    Bytes ToArray() && { return std::move(m_frame); }

private:
    CMessage() = default;
    void writeHeader(EProtocolID id, int option);
    void sealPayload(const CProtocolOption& option, ByteView sharedKey);
    ByteView openPayload(const CProtocolOption& option, ByteView sharedKey, Bytes& opened) const;

    template <class T>
    T field(size_t offset) const {
        T value;
        std::memcpy(&value, m_frame.data() + offset, sizeof(T));
        return value;
    }
    template <class T>
    void setField(size_t offset, T value) {
        std::memcpy(m_frame.data() + offset, &value, sizeof(T));
    }

    Bytes m_frame;  // never shorter than the header
};

template <ProtocolData Record>
CMessage CMessage::FromProtocolData(const Record& record, ByteView sharedKey) {
    constexpr CProtocolOption Option = protocolOption<Record>;
    CMessage message;
    message.m_frame.resize(HeaderSize + CBinaryConverter::Size(record));
    CBinaryConverter::Write(record, message.m_frame.data() + HeaderSize);
    if constexpr (Option.IsEncrypt || Option.CompressibleSize > 0)
        message.sealPayload(Option, sharedKey);
    else
        message.writeHeader(Option.ProtocolID, None);
    return message;
}

template <ProtocolData Record>
std::shared_ptr<Record> CMessage::ToProtocolData(ByteView sharedKey) const {
    Bytes opened;
    return CBinaryConverter::Deserialize<Record>(openPayload(protocolOption<Record>, sharedKey, opened));
}

}  // namespace archery
