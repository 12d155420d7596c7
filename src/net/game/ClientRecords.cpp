#include "net/game/MessageCatalogue.h"

namespace archery {

// The only place that compiles the conversion of client records to messages and back (see MessageCatalogue.h).
#define NO_RECORD(id, name)
#define RECORD_CODE(id, name)                                               \
    template CMessage CMessage::FromProtocolData(const C##name&, ByteView); \
    template std::shared_ptr<C##name> CMessage::ToProtocolData(ByteView) const;
CLIENT_MESSAGES(RECORD_CODE, RECORD_CODE, NO_RECORD, NO_RECORD)

}  // namespace archery
