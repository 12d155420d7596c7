#pragma once

// Random numbers that need not be the same for all players. Main thread only.

#include <algorithm>
#include <random>

namespace engine {

inline std::mt19937& randomGenerator() {
    static std::mt19937 generator{std::random_device{}()};
    return generator;
}
// For tests: the same seed gives the same numbers again.
inline void seedRandom(unsigned seed) {
    randomGenerator().seed(seed);
}

inline float randomRange(float min, float max) {
    return std::uniform_real_distribution<float>(min, std::max(min, max))(randomGenerator());
}
// A number from min to max - 1; min if there is none.
inline int randomRange(int min, int max) {
    return std::uniform_int_distribution<int>(min, std::max(min, max - 1))(randomGenerator());
}

}  // namespace engine
