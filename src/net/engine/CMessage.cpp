/*
 * Builds and reads frames in one buffer with the header at fixed offsets. For sending,
 * sealPayload() may replace the buffer with a compressed and then an encrypted one, each with room
 * for the header, which is written last. For receiving, the constructor fits the buffer to the
 * announced length, and openPayload() undoes both steps in reverse as the option bits tell.
 */
#include "net/engine/CMessage.h"

#include <algorithm>

#include "net/engine/CCompressor.h"
#include "net/engine/CEncryptor.h"

namespace archery {

CMessage::CMessage(Bytes frame) : m_frame(std::move(frame)) {
    if (m_frame.empty()) throw std::runtime_error("data is null or empty");
    if (m_frame.size() < HeaderSize) {
        // Drops a header field that is cut off, so that it becomes 0.
        constexpr size_t FieldEnds[] = {0, 8, 12, 13, HeaderSize};
        // Cuts back to the last complete field, and the next line fills up with zeros. Of 10
        // bytes, 8 are kept, so the id becomes 0.
        m_frame.resize(*(std::upper_bound(std::begin(FieldEnds), std::end(FieldEnds), m_frame.size()) - 1));
        m_frame.resize(HeaderSize);
        return;
    }
    // A negative length counts as 0. Surplus bytes are dropped, while a payload shorter than
    // announced is kept as it is.
    const auto length = static_cast<size_t>(std::max(0, field<int32_t>(13)));
    m_frame.resize(HeaderSize + std::min(length, m_frame.size() - HeaderSize));
}

// Needs the frame at its final size, because the payload length is taken from it.
void CMessage::writeHeader(EProtocolID id, int option) {
    setField<int64_t>(0, CProtocolMethodManager::IsUnReSendableProtocol(id) ? Unnumbered : 0);
    setField(8, id);
    setField(12, static_cast<uint8_t>(option));
    setField(13, static_cast<int32_t>(m_frame.size() - HeaderSize));
}

void CMessage::SetSequenceNum(int64_t number) {
    if (!CProtocolMethodManager::IsUnReSendableProtocol(ProtocolID())) setField(0, number);
}

// Compressed first, encrypted second.
void CMessage::sealPayload(const CProtocolOption& option, ByteView sharedKey) {
    int bits = None;
    if (option.CompressibleSize > 0 && Payload().size() >= option.CompressibleSize) {
        // The new buffer is complete before it replaces the one that Payload() points into.
        m_frame = CCompressor::Compress(Payload(), HeaderSize);
        bits |= Compress;
    }
    if (option.IsEncrypt) {
        if (sharedKey.empty()) throw std::runtime_error("Failed ProtocolData to Message - Invalid SharedKey");
        m_frame = CEncryptor::Encrypt(sharedKey, Payload(), HeaderSize);
        bits |= Encrypt;
    }
    writeHeader(option.ProtocolID, bits);
}

// The result points into this message or into `opened`, so both must outlive it.
ByteView CMessage::openPayload(const CProtocolOption& option, ByteView sharedKey, Bytes& opened) const {
    ByteView payload = Payload();
    if (payload.empty()) return payload;
    if (Option() & ProtoBuf) throw std::runtime_error("Failed Message to ProtocolData - Unknown encoding");
    // A record that must be encrypted is refused in clear text: only the real peer knows the key.
    if (option.IsEncrypt && !(Option() & Encrypt))
        throw std::runtime_error("Failed Message to ProtocolData - Not encrypted");
    if (Option() & Encrypt) {
        if (sharedKey.empty()) throw std::runtime_error("Failed Message to ProtocolData - Invalid SecretKey");
        payload = opened = CEncryptor::Decrypt(sharedKey, payload);
    }
    // After decryption, `payload` points into `opened`. Decompress() returns a separate buffer, so
    // its input is replaced only after it has been read.
    if (Option() & Compress) payload = opened = CCompressor::Decompress(payload);
    return payload;
}

}  // namespace archery
