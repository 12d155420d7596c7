#pragma once

#include "core/MonoSingleton.h"

namespace archery {

// Stores the token with which the publisher's server can send messages to this device. The next login sends it to the
// game server.
class GCMManager : public MonoSingleton<GCMManager> {
public:
    static std::string SaveRegisterId();  // empty: none
    static void Registeration(const std::string& RegisterId);

    void start() override;
    void OnDestroyed() override;
};

}  // namespace archery
