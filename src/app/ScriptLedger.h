#pragma once

// Holds what the game knows and shows of its player against what the local server has written down of them.

#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

class ScriptLedger {
public:
    explicit ScriptLedger(fs::path server) : m_players(std::move(server) / "players") {}

    // "bow 3" and whatever else differs now; news may still be on their way. Nothing before there is a player.
    std::vector<std::string> differences() const;

private:
    fs::path m_players;
};

}  // namespace archery
