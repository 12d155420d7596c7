/*
 * Keeps a sliding window of samples and averages those within one standard deviation of the mean.
 */
#include "net/engine/CSampling.h"

#include <cmath>
#include <numeric>

namespace archery {

void CSampling::Regist(int32_t value) {
    if (m_sample.size() >= DEFAULT_CAPACITY) m_sample.pop_front();
    m_sample.push_back(value);
}

int32_t CSampling::GetValue(int32_t& stddev) const {
    stddev = 0;
    if (m_sample.empty()) return 0;
    const auto count = static_cast<double>(m_sample.size());
    const double mean = std::accumulate(m_sample.begin(), m_sample.end(), 0.0) / count;
    double squares = 0;
    for (const int32_t value : m_sample) squares += (value - mean) * (value - mean);
    stddev = static_cast<int32_t>(std::sqrt(squares / count));

    // For 10, 10, 10, 50 the mean is 20 and the deviation 17, so 50 is left out and the result is
    // 10.
    int64_t sum = 0;
    int64_t kept = 0;
    for (const int32_t value : m_sample) {
        if (std::abs(value - mean) > stddev) continue;
        sum += value;
        ++kept;
    }
    // The deviation was cut to a whole number, so nothing may be kept: 1 and 2 give mean 1.5 and
    // deviation 0, and the result is 1.
    return static_cast<int32_t>(kept > 0 ? sum / kept : static_cast<int64_t>(mean));
}

}  // namespace archery
