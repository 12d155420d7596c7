#pragma once

// The bundles that were fetched before: <cache>/ab/<bundle>/<hash>.ab. What was not used for longest goes
// first when they take up too much room.

#include <string>

#include "engine/base/Files.h"

namespace archery::bundleCache {

inline constexpr uintmax_t RoomForAll = uintmax_t(2) << 30;

// Nowhere for a hash that is none.
engine::fs::path fileOf(const std::string& bundle, const std::string& hash);
bool holds(const std::string& bundle, const std::string& hash);

// The bundle is in use now: its other versions are removed, and whatever is too much.
void markUsed(const std::string& bundle, const std::string& hash, uintmax_t room = RoomForAll);

}  // namespace archery::bundleCache
