#pragma once

// Ordinary chance for everything that peers need not share. Main thread only.

#include <algorithm>
#include <random>

namespace engine {

inline std::mt19937& randomGenerator() {
    static std::mt19937 generator{std::random_device{}()};
    return generator;
}
inline void seedRandom(unsigned seed) {
    randomGenerator().seed(seed);
}  // the same draws again, for tests

inline float randomRange(float min, float max) {
    return std::uniform_real_distribution<float>(min, std::max(min, max))(randomGenerator());
}
// Below max; min when there is nothing between.
inline int randomRange(int min, int max) {
    return std::uniform_int_distribution<int>(min, std::max(min, max - 1))(randomGenerator());
}

}  // namespace engine
