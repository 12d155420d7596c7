#pragma once

// For whoever turns the server's records into messages, or back. To read them, GS2CProtocolData.h is enough.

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
