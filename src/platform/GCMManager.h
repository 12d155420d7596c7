#pragma once

#include "core/MonoSingleton.h"

namespace archery {

// Keeps the token by which the maker's server can send messages to this device. The next login tells it.
class GCMManager : public MonoSingleton<GCMManager> {
public:
    static std::string SaveRegisterId();  // empty: none
    static void Registeration(const std::string& RegisterId);

    void start() override;
    void OnDestroyed() override;
};

}  // namespace archery
