// Plays a hostile server: whatever it sends, the client must neither crash nor run out of memory. The first byte of an
// input decides whether a session begins; then come the frames, each as uint16 length and bytes.

#include "net/engine/CNetClient.h"
#include "tests/protocol/net/FakeNetwork.h"
#include "tests/protocol/net/TestKeys.h"

using namespace archery;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    static const Bytes serverKey = CCryptographicKey(TestKeyGroup).PublicKey();
    FakeNetwork network;
    CNetClient client(network, TestKeyGroup);
    client.RecvMessageHandler = [](const CMessage& message) { message.ToProtocolData<CPData_NotifyMessages>(); };
    client.Connect("wss://fuzz/");
    client.Update();
    network.last().events.opened();
    client.Update();
    S2CSystemProtocolData::CAuthAck welcome;
    welcome.PeerID = EPeerID{1};
    welcome.SessionID = "1";
    welcome.OpponentPublicKey = serverKey;
    welcome.PingIntervalSec = 1;
    if (size > 0 && data[0] % 8 != 0) network.last().events.received(CMessage::FromProtocolData(welcome).ToArray());

    for (size_t at = 1; at + 2 <= size;) {
        const size_t length = std::min<size_t>(data[at] | data[at + 1] << 8, size - at - 2);
        network.last().events.received({data + at + 2, data + at + 2 + length});
        at += 2 + length;
        client.SendProtocol(EProtocolID{10005});
        client.Update();
        network.advanceTime(TimeSpan::milliseconds(700));
    }
    return 0;
}
