#pragma once

// The numbers that both players of a duel draw. The server sends each field's list to both; whoever
// draws in the same order gets the same values. Without a list every draw is an ordinary random one.
// Main thread only.

#include <cstdint>
#include <vector>

namespace archery::Utility {

void SetRandValueInfo(const std::vector<int16_t>& values);  // 0 to 10000
void ClearRandomValue();

float RandomRange(float min, float max);  // both ends included
int RandomRange(int min, int max);        // below max

}  // namespace archery::Utility
