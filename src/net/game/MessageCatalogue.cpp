/*
 * Builds one static table from both message lists, client rows first, and returns a view of it.
 */
#include "net/game/MessageCatalogue.h"

namespace archery {

std::span<const CProtocolDefinition> gameMessages() {
#define CLIENT_MESSAGE(id, name) {EProtocolID{id}, "C2GSProtocol." #name},
#define SERVER_MESSAGE(id, name) {EProtocolID{id}, "GS2CProtocol." #name},
    // Ids have gaps, so they are no index: 10025 stands at index 24.
    static constexpr CProtocolDefinition messages[] = {
        CLIENT_MESSAGES(CLIENT_MESSAGE, CLIENT_MESSAGE, CLIENT_MESSAGE, CLIENT_MESSAGE)
            SERVER_MESSAGES(SERVER_MESSAGE, SERVER_MESSAGE, SERVER_MESSAGE, SERVER_MESSAGE)};
#undef CLIENT_MESSAGE
#undef SERVER_MESSAGE
    return messages;
}

}  // namespace archery
