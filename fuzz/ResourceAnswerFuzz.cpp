// Reads arbitrary bytes as the resource server's answer, and arbitrary text that was encrypted correctly.

#include "net/engine/CEncryptor.h"
#include "net/game/ResourceServer.h"

using namespace archery;

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    const std::string key = "0123456789abcdef";
    const std::string text(data, data + size);
    for (const std::string& body : {text, CEncryptor::Encrypt(key, text)}) {
        try {
            ResourceServer::readAnswer(key, body);
        } catch (const std::exception&) {
        }
    }
    return 0;
}
