#include "core/SharedRandom.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Random.h"

namespace archery::Utility {

static std::vector<float> m_listRandomValueInfos;
static uint8_t m_RandomIndex = 0;  // wraps at 256, so longer lists are never read to their end

void SetRandValueInfo(const std::vector<int16_t>& values) {
    ClearRandomValue();
    for (const int16_t value : values) m_listRandomValueInfos.push_back(static_cast<float>(value) / 10000);
}

void ClearRandomValue() {
    m_listRandomValueInfos.clear();
    m_RandomIndex = 0;
}

static float nextValue() {
    const float value = m_listRandomValueInfos[m_RandomIndex++];
    if (m_RandomIndex >= m_listRandomValueInfos.size()) m_RandomIndex = 0;
    return value;
}

float RandomRange(float min, float max) {
    if (m_listRandomValueInfos.empty()) return engine::randomRange(min, max);
    return std::clamp(min + (max - min) * nextValue(), min, std::max(min, max));
}

// Both players must get exactly the same number: all in single precision, with halves rounded to even.
int RandomRange(int min, int max) {
    const int last = std::max(min, max - 1);
    if (m_listRandomValueInfos.empty()) return engine::randomRange(min, max);
    const float drawn = nextValue() * static_cast<float>(last - min) + static_cast<float>(min);
    return std::clamp(static_cast<int>(std::nearbyintf(drawn)), min, last);
}

}  // namespace archery::Utility
