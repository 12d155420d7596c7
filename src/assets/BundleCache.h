#pragma once

// The cache of downloaded bundles: <cache>/ab/<bundle>/<hash>.ab. When it gets too large, the bundles that were not
// used for the longest time are removed.

#include <string>

#include "engine/base/Files.h"

namespace archery::bundleCache {

inline constexpr uintmax_t RoomForAll = uintmax_t(2) << 30;

// Returns an empty path for an invalid name or hash.
engine::fs::path fileOf(const std::string& bundle, const std::string& hash);
bool contains(const std::string& bundle, const std::string& hash);

// Marks the bundle as just used. Removes its other versions, and the oldest bundles while the cache exceeds `room`.
void markUsed(const std::string& bundle, const std::string& hash, uintmax_t room = RoomForAll);

}  // namespace archery::bundleCache
