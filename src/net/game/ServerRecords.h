#pragma once

// Include this to convert server records to messages or back. GS2CProtocolData.h is enough to read the records.

#include "net/game/GS2CProtocolData.h"
#include "net/game/MessageCatalogue.h"

namespace archery {

#define NO_RECORD(id, name)
#define RECORD_CODE(id, name)                                                      \
    extern template CMessage CMessage::FromProtocolData(const C##name&, ByteView); \
    extern template std::shared_ptr<C##name> CMessage::ToProtocolData(ByteView) const;
SERVER_MESSAGES(RECORD_CODE, RECORD_CODE, NO_RECORD, NO_RECORD)
#undef NO_RECORD
#undef RECORD_CODE

}  // namespace archery
