#pragma once

// The rows of one design table, found by key and kept in the order of the table's text. They are created once and never
// change, so pointers to rows stay valid as long as the table exists.

#include <cstdint>
#include <stdexcept>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "data/tables/TableRow.h"

namespace archery {

// The type used to look up a row by a column: string_view for texts, else the column's own type.
template <class Column>
using KeyFor = std::conditional_t<std::is_same_v<Column, TableText>, std::string_view, Column>;

struct DoubleKey : std::runtime_error {
    explicit DoubleKey(size_t row) : std::runtime_error("the key is already used in an earlier row"), row(row) {}
    size_t row;  // counts from 1
};

struct ReferenceTable {
    virtual ~ReferenceTable() = default;
};

// One row per key: `for (const CRefBow& bow : table)`.
template <class Row, class Column>
class UniqueTable : public ReferenceTable {
public:
    using Key = KeyFor<Column>;
    using Found = const Row*;

    UniqueTable() = default;
    UniqueTable(std::vector<Row> rows, Column Row::*column) : m_rows(std::move(rows)) {
        m_byKey.reserve(m_rows.size());
        for (const Row& row : m_rows)
            if (!m_byKey.emplace(row.*column, &row).second) throw DoubleKey(m_byKey.size() + 1);
    }
    UniqueTable(const UniqueTable&) = delete;

    Found find(Key key) const {
        const auto found = m_byKey.find(key);
        return found == m_byKey.end() ? nullptr : found->second;
    }
    auto begin() const { return m_rows.begin(); }
    auto end() const { return m_rows.end(); }
    size_t size() const { return m_rows.size(); }
    bool empty() const { return m_rows.empty(); }

private:
    std::vector<Row> m_rows;
    std::unordered_map<Key, const Row*> m_byKey;
};

// A list of rows per key: `for (auto& [key, rows] : table)`. Readers may sort a list in place, and every later reader
// sees that order.
template <class Row, class Column>
class GroupedTable : public ReferenceTable {
public:
    using Key = KeyFor<Column>;
    using Rows = std::vector<const Row*>;
    using Found = Rows*;

    GroupedTable() = default;
    GroupedTable(std::vector<Row> rows, Column Row::*column) : m_rows(std::move(rows)) {
        for (const Row& row : m_rows) {
            const Key key = row.*column;
            // Rows of one group are mostly next to each other, which saves the lookup.
            const bool isNext = !m_groups.empty() && m_groups.back().first == key;
            const size_t place = isNext ? m_groups.size() - 1 : m_places.emplace(key, m_groups.size()).first->second;
            if (place == m_groups.size()) m_groups.emplace_back(key, Rows{});
            m_groups[place].second.push_back(&row);
        }
    }
    GroupedTable(const GroupedTable&) = delete;

    Found find(Key key) {
        const auto found = m_places.find(key);
        return found == m_places.end() ? nullptr : &m_groups[found->second].second;
    }
    auto begin() { return m_groups.begin(); }
    auto end() { return m_groups.end(); }
    size_t size() const { return m_groups.size(); }
    bool empty() const { return m_groups.empty(); }

private:
    std::vector<Row> m_rows;
    std::vector<std::pair<Key, Rows>> m_groups;
    std::unordered_map<Key, size_t> m_places;
};

}  // namespace archery
