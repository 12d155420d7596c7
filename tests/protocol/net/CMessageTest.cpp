/*
 * Pins the frames of CMessage byte by byte, together with the compression and encryption of their
 * payloads. FromProtocolData serializes a record, compresses it if it is large enough, encrypts it
 * if its protocolOption says so and puts the header in front; ToProtocolData goes the same way
 * back and needs the same key. CCompressor and CEncryptor are also called directly, with good
 * input and with malformed input that must raise std::runtime_error.
 */
#include <gtest/gtest.h>
#include <openssl/sha.h>

#include "net/engine/CCompressor.h"
#include "net/engine/CEncryptor.h"
#include "net/engine/CMessage.h"
#include "net/engine/SystemProtocol.h"
#include "net/game/ServerRecords.h"
#include "protocol/net/Hex.h"

namespace archery {

struct SecretNote {
    std::string Text;
    FIELDS(SecretNote, Text)
};
// The true demands encryption for this record. C++ requires the specialization to be declared
// before the first use that would instantiate the general template.
template <>
inline constexpr CProtocolOption protocolOption<SecretNote>{EProtocolID{30000}, true, 100};

namespace {

// Round brackets make 24 bytes of value 7, as long as a key that the key agreement yields.
const Bytes Key(24, 7);

TEST(CMessage, framesAreTheBytesThatPeersExpect) {
    // The header has 17 bytes: eight for the sequence number, four for the protocol ID, one for
    // the option and four for the payload length, all little-endian. 10005 is 0x2715 and so reads
    // 15270000. A message without a record has option 4 and length 0.
    EXPECT_EQ(hex(CMessage(EProtocolID{10005}).ToArray()),
              "0000000000000000"
              "15270000"
              "04"
              "00000000");
    // The first eight bytes are the smallest signed 64-bit number, which system messages carry in
    // place of a sequence number.
    EXPECT_EQ(hex(CMessage(S2CSystemProtocol::NotifyReject).ToArray()),
              "0000000000000080"
              "cb000000"
              "04"
              "00000000");

    C2SSystemProtocolData::CNotifyPingInfo ping{12, 15, 3, DateTime::fromUnixSeconds(1'700'000'000)};
    CMessage message = CMessage::FromProtocolData(ping);
    message.SetSequenceNum(5);  // the connection's own messages are never numbered
    // The length 0x15 is 21: one flag byte, three integers of four bytes and a time of eight.
    EXPECT_EQ(hex(message.ToArray()),
              "0000000000000080"
              "66000000"
              "00"
              "15000000"
              "00"
              "0c000000"
              "0f000000"
              "03000000"
              "0000e4e85ee5db08");
}

TEST(CMessage, cutFramesReadAsFarAsTheyGo) {
    EXPECT_THROW(CMessage(Bytes{}), std::runtime_error);
    Bytes frame = CMessage::FromProtocolData(CPData_NotifyMessages{{{1, 2, 3}}}).ToArray();
    // The lowest byte of the sequence number comes first in the frame, so this makes it 9.
    frame[0] = 9;

    frame.push_back(0xee);  // beyond the payload
    // The length in the header decides where the frame ends; the surplus byte is dropped.
    EXPECT_EQ(CMessage(frame).Size(), frame.size() - 1);

    // Twelve bytes cover the sequence number and the protocol ID only. The option falls back to 0,
    // and without a payload there is no record to return.
    const CMessage header(Bytes(frame.begin(), frame.begin() + 12));
    EXPECT_EQ(header.SequenceNum(), 9);
    EXPECT_EQ(header.ProtocolID(), BulkProtocol::NotifyMessages);
    EXPECT_EQ(header.Option(), 0);
    EXPECT_FALSE(header.ToProtocolData<CPData_NotifyMessages>());
}

TEST(CMessage, bulkIsCompressedFromItsThresholdOn) {
    const auto bulkOf = [](size_t payload) {  // flag, count, length of the one element
        return CMessage::FromProtocolData(CPData_NotifyMessages{{Bytes(payload - 9)}});
    };
    EXPECT_EQ(bulkOf(9'999).Option(), CMessage::None);
    const CMessage large = bulkOf(10'000);
    EXPECT_EQ(large.Option(), CMessage::Compress);
    EXPECT_LT(large.Size(), 200u);
    // The threshold counts the whole payload: 10,000 bytes less flag, count and length leave 9,991
    // for the element.
    EXPECT_EQ(large.ToProtocolData<CPData_NotifyMessages>()->Datas.at(0).size(), 9'991u);
}

TEST(CMessage, secretsTravelOnlyEncrypted) {
    const SecretNote note{std::string(500, 'x')};
    EXPECT_THROW(CMessage::FromProtocolData(note), std::runtime_error);
    const CMessage message = CMessage::FromProtocolData(note, Key);
    EXPECT_EQ(message.Option(), CMessage::Encrypt | CMessage::Compress);
    // Compression has to come before encryption, since ciphertext hardly shrinks; 500 equal
    // letters end up in a frame below 100 bytes.
    EXPECT_LT(message.Size(), 100u);
    // Reading twice shows that decoding leaves the message itself unchanged.
    for (int i = 0; i < 2; ++i) EXPECT_EQ(message.ToProtocolData<SecretNote>(Key)->Text, note.Text);
    EXPECT_THROW(message.ToProtocolData<SecretNote>(), std::runtime_error);
    EXPECT_THROW(message.ToProtocolData<SecretNote>(Bytes(24, 8)), std::runtime_error);

    // A frame in clear must not pass for a record that demands encryption, even if the reader has
    // the key.
    Bytes inClear = CMessage::FromProtocolData(CPData_NotifyMessages{}).ToArray();
    EXPECT_THROW(CMessage(inClear).ToProtocolData<SecretNote>(Key), std::runtime_error);
}

// Compares an encrypted message byte by byte: record, cipher and frame.
TEST(CMessage, loginFrameIsTheOneThatPeersExpect) {
    auto info = std::make_shared<CLoginInfo>();
    info->StoreType = EStoreType{1};
    info->BuildVersion = "1.01.01.000007";
    info->LanguageCode = "EN";
    info->DeviceName = "dev";
    info->DeviceID = "model";
    info->OsVersion = "linux";
    const CLoginReq login{info};
    EXPECT_EQ(CBinaryConverter::Size(login), 82u);
    CMessage message = CMessage::FromProtocolData(login, fromHex("4d86319560f95ecffe57524a3c12b69d7eedaa0564f7179e"));
    message.SetSequenceNum(1);
    // The cipher pads 82 bytes to the next full block of 16, which gives 96, and the header adds
    // 17.
    EXPECT_EQ(message.Size(), 113u);
    Bytes digest(SHA256_DIGEST_LENGTH);
    // The digest stands for all 113 bytes, so a change in any of them shows.
    SHA256(message.ToArray().data(), message.Size(), digest.data());
    EXPECT_EQ(hex(digest), "ab3e776327387bd943aa62a02036cb3dc3227bbab3e1562d61d7aa0721ab9304");
}

TEST(CCompressor, compressedDataComesBackUnchanged) {
    Bytes noise(10'000);
    uint32_t state = 1;
    // A fixed start value gives the same noise in every run. The top byte is taken because the low
    // bits of such a generator repeat after short periods.
    for (uint8_t& byte : noise) byte = static_cast<uint8_t>((state = state * 1664525 + 1013904223) >> 24);
    struct {
        Bytes data;
        size_t least, most;
    } cases[] = {{{}, 8, 8}, {{5}, 9, 9}, {Bytes(10'000), 9, 100}, {noise, 10'008, 10'008}};
    // Each block begins with eight bytes of header. Noise and a single byte do not shrink and are
    // stored as they are, 10,000 + 8 and 1 + 8, while 10,000 zeros fit into 100 bytes.
    for (const auto& [data, least, most] : cases) {
        const Bytes block = CCompressor::Compress(data);
        EXPECT_GE(block.size(), least);
        EXPECT_LE(block.size(), most);
        EXPECT_EQ(block[0] | block[1] << 8, static_cast<int>(data.size()));
        EXPECT_EQ(CCompressor::Decompress(block), data);
    }
}

TEST(CCompressor, lyingHeadersAreRefused) {
    // A header is two little-endian lengths, first that of the unpacked data, then that of the
    // stored data. Both come from the peer, so they must be checked before memory is reserved or
    // bytes are read.
    for (const char* block : {"01000000000000",  // no whole header
                              "0100000002000000"
                              "61",                // more stored than there is
                              "ffffffff00000000",  // negative
                              "00000000ffffffff",
                              "ffffff7f01000000"
                              "00",  // two gigabytes out of one byte
                              "6400000004000000"
                              "00000000"})  // does not decode
        EXPECT_THROW(CCompressor::Decompress(fromHex(block)), std::runtime_error) << block;
}

TEST(CEncryptor, textsAreEncryptedAsTheResourceServerExpects) {
    const std::string key = "0123456789abcdef";
    const std::string request =
        R"({"BuildVersionString":"1.01.01.000007","StoreType":1,"ResourceVersion":0,"ForcedServerGroupType":0})";
    std::string sealed = CEncryptor::Encrypt(key, request);
    EXPECT_EQ(sealed,
              "/1ql43cqD10NWC8c6pX8TMj6gobvQiC11SYR5iTeG9BkLWAPnO6/bLPqczVBca0bOFGDQg3SFJI5I+HPCtyu0kF0uQ3UM2cOfhzHgzfg"
              "FyfVJoRYPcVuQ1HY+Aa2NixBmpABL0jt6TwIwm2CNy+30A==");
    // Form decoding turns a plus sign into a space, so Decrypt has to read a space as a plus sign.
    std::replace(sealed.begin(), sealed.end(), '+', ' ');
    EXPECT_EQ(CEncryptor::Decrypt(key, sealed), request);
    EXPECT_EQ(CEncryptor::Encrypt(key, ""), "");
    EXPECT_EQ(CEncryptor::Decrypt(key, ""), "");

    // YWJj is correct Base64 for the three letters abc, but that is less than one cipher block.
    for (const char* text : {"abc", "ab=c", "====", "abcd====", "!!!!", "YWJj"})  // the last one is no ciphertext
        EXPECT_THROW(CEncryptor::Decrypt(key, text), std::runtime_error) << text;
    EXPECT_THROW(CEncryptor::Encrypt("short", "x"), std::runtime_error);
}

}  // namespace
}  // namespace archery
