#pragma once

// A setting of the whole game that things of a scene change while they exist. The newest one's value counts; when all
// are gone, in whatever order, it is as it was before the first.

#include <algorithm>
#include <utility>
#include <vector>

namespace archery {

template <class Value>
class BorrowedSetting {
public:
    // Both answer what the setting is to be from now on.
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
