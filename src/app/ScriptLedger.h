#pragma once

// Compares what the game knows and shows about its player with what the local server has saved about them.

#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

class ScriptLedger {
public:
    explicit ScriptLedger(fs::path server) : m_players(std::move(server) / "players") {}

    // Returns everything that differs now, such as "bow 3: ...". This may be because a notice is still on its way.
    // Empty while the player is not logged in.
    std::vector<std::string> differences() const;

private:
    fs::path m_players;
};

}  // namespace archery
