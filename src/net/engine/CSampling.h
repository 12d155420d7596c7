#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>

namespace archery {

// The last 100 round-trip times in milliseconds, and their average without outliers.
class CSampling {
public:
    static constexpr size_t DEFAULT_CAPACITY = 100;

    void Regist(int32_t value);
    int32_t GetValue(int32_t& stddev) const;
    int32_t LastValue() const { return m_sample.empty() ? 0 : m_sample.back(); }
    void Clear() { m_sample.clear(); }

private:
    std::deque<int32_t> m_sample;
};

}  // namespace archery
