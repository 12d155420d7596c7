#pragma once

// A global setting that scene objects override while they exist. The newest override counts. Once all of them are gone,
// in any order, the original value returns.

#include <algorithm>
#include <utility>
#include <vector>

namespace archery {

template <class Value>
class BorrowedSetting {
public:
    // Both return the value that the setting must get now.
    Value setOverride(const void* owner, Value before, Value value) {
        if (m_overrides.empty()) m_original = before;
        m_overrides.emplace_back(owner, value);
        return value;
    }
    Value removeOverride(const void* owner) {
        std::erase_if(m_overrides, [&](const auto& one) { return one.first == owner; });
        return m_overrides.empty() ? m_original : m_overrides.back().second;
    }

private:
    Value m_original{};
    std::vector<std::pair<const void*, Value>> m_overrides;
};

}  // namespace archery
