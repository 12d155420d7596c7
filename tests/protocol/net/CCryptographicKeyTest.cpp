/*
 * Runs a Diffie-Hellman agreement between pairs of CCryptographicKey objects. Each side hands out
 * its PublicKey, passes the other's to DeriveSharedKey and must then hold the same SharedKey,
 * which CEncryptor takes as its key. Fixed private values pin the exact bytes, fresh pairs check
 * the normal use, and altered public keys must be refused.
 */
#include <gtest/gtest.h>

#include "net/engine/CCryptographicKey.h"
#include "net/engine/CEncryptor.h"
#include "protocol/net/Hex.h"
#include "protocol/net/TestKeys.h"

namespace archery {
namespace {

const KeyGroup& Group = TestKeyGroup;
const Bytes ClientPrivate = fromHex("948fe603f61dc036b5c596dc09fe3ce3f3d30dc90f024c85f3c82db2ccab679d");
const Bytes ServerPrivate = fromHex("b3eacd33433b31b5252351032c9b3e7a2e7aa7738d5decdf0dd6c62680853c06");

TEST(CCryptographicKey, bothSidesAgreeOnTheExpectedKey) {
    CCryptographicKey client(Group, ClientPrivate);
    CCryptographicKey server(Group, ServerPrivate);
    // The key is a DER structure: 30 5b announces 91 bytes after the first two, which makes 93.
    const Bytes sent = client.PublicKey();
    EXPECT_EQ(sent.size(), 93u);
    EXPECT_TRUE(hex(sent).starts_with("305b303306092a864886f70d0103013026022100dc1d")) << hex(sent);

    client.DeriveSharedKey(server.PublicKey());
    server.DeriveSharedKey(sent);
    EXPECT_EQ(hex(client.SharedKey()), "4d86319560f95ecffe57524a3c12b69d7eedaa0564f7179e");
    EXPECT_EQ(server.SharedKey(), client.SharedKey());
    EXPECT_EQ(hex(CEncryptor::Encrypt(client.SharedKey(), byteView("a"))), "2c1493710bb8eaca5a1d2544fa0f8e50");

    // Zero bytes at the beginning of the shared secret are skipped.
    CCryptographicKey shorter(Group, Bytes{48});
    // Bytes{48} is a single byte of value 48, not 48 bytes, so this side has a very small private
    // value.
    shorter.DeriveSharedKey(server.PublicKey());
    EXPECT_EQ(hex(shorter.SharedKey()), "179e972318a44fdc3b5414fd4cd906837e1106cb2eb47873");
}

TEST(CCryptographicKey, freshPairsDifferAndWork) {
    CCryptographicKey client(Group);
    CCryptographicKey server(Group);
    EXPECT_NE(client.PublicKey(), server.PublicKey());
    client.DeriveSharedKey(server.PublicKey());
    server.DeriveSharedKey(client.PublicKey());
    EXPECT_EQ(client.SharedKey(), server.SharedKey());
}

TEST(CCryptographicKey, keysThatGiveTheSecretAwayAreRefused) {
    CCryptographicKey client(Group);
    // Puts a chosen value into a valid encoding. Without its last byte the key ends in 03, a
    // length, 00, 02, 01, so three lengths have to grow: the integer's at the end, the bit
    // string's four from the end and the outer one at index 1. A value of 33 bytes adds 32 to
    // each.
    const auto withValue = [](const std::string& value) {
        Bytes key = CCryptographicKey(Group, Bytes{1}).PublicKey();  // ends with the value 2
        const size_t added = value.size() / 2 - 1;
        key.pop_back();
        key.back() = static_cast<uint8_t>(key.back() + added);
        key[1] = static_cast<uint8_t>(key[1] + added);
        key[key.size() - 4] = static_cast<uint8_t>(key[key.size() - 4] + added);
        for (const uint8_t byte : fromHex(value)) key.push_back(byte);
        return key;
    };
    // Shows that the patched encoding is accepted as such, so the refusals below are due to the
    // values.
    EXPECT_NO_THROW(client.DeriveSharedKey(withValue("03")));
    const std::string last = "00DC1DDB0D9D16ED68EDA6A8E0B5C9F2E26ECB72ABE8A605F27E167EE472CC0746";
    // A public value of 0 or 1 would fix the shared secret at 0 or 1 whatever the private value
    // is.
    for (const std::string& value : {std::string("00"), std::string("01"), last})
        EXPECT_THROW(client.DeriveSharedKey(withValue(value)), std::runtime_error) << value;

    EXPECT_THROW(client.DeriveSharedKey({}), std::runtime_error);
    const Bytes whole = CCryptographicKey(Group).PublicKey();
    for (size_t length = 1; length < whole.size(); ++length)
        EXPECT_THROW(client.DeriveSharedKey(ByteView(whole).first(length)), std::runtime_error) << length;
    // The prime is the same but the generator is 5, and a peer has to use exactly our group.
    EXPECT_THROW(client.DeriveSharedKey(CCryptographicKey({Group.prime, "05"}).PublicKey()), std::runtime_error);
    EXPECT_THROW(CCryptographicKey({"17", "2"}), std::runtime_error);
}

}  // namespace
}  // namespace archery
