// Compares the wire form of the game's messages with bytes that were worked out by hand, so that a field moved on both
// sides of the connection does not go unnoticed.

#include <gtest/gtest.h>

#include <set>

#include "net/game/ServerRecords.h"

namespace archery {

static std::string hex(const Bytes& bytes) {
    std::string text;
    for (const uint8_t byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

TEST(Messages, TravelInTheirFixedForm) {
    CNotifyKilledAnimalInfo kill{7, EShotType::HeartShot, 120, 34.5f};
    EXPECT_EQ(hex(CBinaryConverter::Serialize(kill)),
              "0007000378000000"
              "00000a42");

    // The detail record is absent, but the flag that says so is there.
    EXPECT_EQ(hex(CBinaryConverter::Serialize(CPurchaseProductReq{4, 1001})), "0004000000e903000001");

    // A text that is absent counts zero bytes.
    CInterlockPlatformReq link{EPlatformType::Facebook, "ab", "c"};
    EXPECT_EQ(hex(CBinaryConverter::Serialize(link)),
              "0003020000006162"
              "0100000063"
              "00000000");

    CLoginReq login{std::make_shared<CLoginInfo>()};
    CLoginInfo& info = *login.LoginInfo;
    info.StoreType = EStoreType::AOS;
    info.BuildVersion = "1.01.01.000007";
    info.LanguageCode = "EN";
    info.DeviceName = "dev";
    info.DeviceID = "model";
    info.OsVersion = "linux";
    EXPECT_EQ(CBinaryConverter::Size(login), 82u);

    CNotifyVictoryChestInfos chests;
    chests.VictoryChestInfos.push_back(std::make_shared<CVictoryChestInfo>());
    chests.VictoryChestInfos[0]->Slot = 1;
    chests.VictoryChestInfos[0]->ChestID = 2;
    chests.VictoryChestInfos.push_back(nullptr);
    EXPECT_EQ(hex(CBinaryConverter::Serialize(chests)),
              "0002000000"
              "0001020000000000000000000001"
              "01");
}

TEST(Messages, CatalogueHoldsEveryMessageOnce) {
    std::string error;
    ASSERT_TRUE(CProtocolMethodManager::Initialize(gameMessages(), error)) << error;
    EXPECT_EQ(CProtocolMethodManager::FindProtocolName(C2GSProtocol::LoginReq), "C2GSProtocol.LoginReq");
    EXPECT_EQ(CProtocolMethodManager::FindProtocolName(EProtocolID{20119}), "GS2CProtocol.ToggleConsumableItemsAck");
    EXPECT_EQ(CProtocolMethodManager::FindProtocolName(EProtocolID{10024}), "");
    EXPECT_EQ(CProtocolMethodManager::FindProtocolName(EProtocolID{20040}), "");

    std::set<EProtocolID> encrypted;
#define NOTHING(id, name)
#define NOTE_ENCRYPTED(id, name) \
    if (protocolOption<C##name>.IsEncrypt) encrypted.insert(protocolOption<C##name>.ProtocolID);
    CLIENT_MESSAGES(NOTE_ENCRYPTED, NOTE_ENCRYPTED, NOTHING, NOTHING)
    SERVER_MESSAGES(NOTE_ENCRYPTED, NOTE_ENCRYPTED, NOTHING, NOTHING)
    EXPECT_EQ(encrypted, (std::set<EProtocolID>{EProtocolID{10000}, EProtocolID{10039}, EProtocolID{10040},
                                                EProtocolID{20000}, EProtocolID{20065}, EProtocolID{20066}}));
}

}  // namespace archery
