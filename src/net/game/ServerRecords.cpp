/*
 * Instantiates the CMessage conversions, declared extern in the header, for the records in the
 * first two groups of SERVER_MESSAGES; NO_RECORD skips the others.
 */
#include "net/game/ServerRecords.h"

#include "net/game/QuestInfos.h"

namespace archery {

#define NO_RECORD(id, name)
#define RECORD_CODE(id, name)                                               \
    template CMessage CMessage::FromProtocolData(const C##name&, ByteView); \
    template std::shared_ptr<C##name> CMessage::ToProtocolData(ByteView) const;
SERVER_MESSAGES(RECORD_CODE, RECORD_CODE, NO_RECORD, NO_RECORD)

}  // namespace archery
