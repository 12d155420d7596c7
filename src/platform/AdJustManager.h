#pragma once

#include "core/MonoSingleton.h"

namespace archery {

// Tells the publisher which advertisement a new player came from.
class AdJustManager : public MonoSingleton<AdJustManager> {
public:
    void FirstLogin(int64_t pid);

    void OnAwake() override;
    void onApplicationPause(bool isPaused) override;
};

}  // namespace archery
