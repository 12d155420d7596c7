// Reads every record type of the game's messages from arbitrary bytes. A record that could be read must stay the same
// when it is written and read again. The first two bytes choose the type.

#include <cstdlib>

#include "net/game/QuestInfos.h"
#include "net/game/ServerRecords.h"

using namespace archery;

template <class Record>
static void tryRecord(ByteView payload) {
    std::shared_ptr<Record> record;
    try {
        record = CBinaryConverter::Deserialize<Record>(payload);
    } catch (const std::runtime_error&) {
    }
    if (!record) return;
    const Bytes bytes = CBinaryConverter::Serialize(*record);
    if (CBinaryConverter::Serialize(*CBinaryConverter::Deserialize<Record>(bytes)) != bytes) std::abort();
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    if (size < 2) return 0;
    const ByteView payload(data + 2, size - 2);
#define TRY(id, name) &tryRecord<C##name>,
#define SKIP(id, name)
    static constexpr void (*records[])(ByteView) = {CLIENT_MESSAGES(TRY, TRY, SKIP, SKIP)
                                                        SERVER_MESSAGES(TRY, TRY, SKIP, SKIP)};
    records[(data[0] | data[1] << 8) % std::size(records)](payload);
    return 0;
}
