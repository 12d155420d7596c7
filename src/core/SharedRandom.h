#pragma once

// Random numbers that are the same for both players of a duel. The server sends one list per field to both; drawing in
// the same order gives the same values. Without a list, the numbers are ordinary random ones. Main thread only.

#include <cstdint>
#include <vector>

namespace archery::Utility {

void SetRandValueInfo(const std::vector<int16_t>& values);  // 0 to 10000
void ClearRandomValue();

float RandomRange(float min, float max);  // both ends included
int RandomRange(int min, int max);        // below max

}  // namespace archery::Utility
