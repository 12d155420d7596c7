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
    Value take(const void* borrower, Value before, Value value) {
        if (m_borrowers.empty()) m_original = before;
        m_borrowers.emplace_back(borrower, value);
        return value;
    }
    Value giveBack(const void* borrower) {
        std::erase_if(m_borrowers, [&](const auto& one) { return one.first == borrower; });
        return m_borrowers.empty() ? m_original : m_borrowers.back().second;
    }

private:
    Value m_original{};
    std::vector<std::pair<const void*, Value>> m_borrowers;
};

}  // namespace archery
