/*
 * Keeps the entries in a vector in the order of insertion and finds them through position(). Up to
 * 16 entries are scanned; from the 17th on, a std::map leads from each key to its place in the
 * vector. An empty m_index means that there is no index, so code that changes the vector must
 * leave the index either empty or complete.
 */
#pragma once

// A map that keeps the order in which its keys were added. Setting a key again keeps its place.
// Small maps are searched from front to back; larger ones keep an index.

#include <cstddef>
#include <initializer_list>
#include <map>
#include <stdexcept>
#include <utility>
#include <vector>

namespace engine {

// K needs == for the scan and < for the index, and both must agree on which keys are equal. Adding
// or erasing an entry may invalidate pointers and references to values, as they point into the
// vector.
template <class K, class V>
class OrderedMap {
public:
    using Entry = std::pair<K, V>;  // change keys only through the map

    OrderedMap() = default;
    // A key listed twice keeps its first place and takes the last value.
    OrderedMap(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) (*this)[entry.first] = entry.second;
    }

    size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }
    void reserve(size_t count) { m_entries.reserve(count); }
    void clear() {
        m_entries.clear();
        m_index.clear();
    }

    auto begin() { return m_entries.begin(); }
    auto end() { return m_entries.end(); }
    auto begin() const { return m_entries.begin(); }
    auto end() const { return m_entries.end(); }

    V* find(const K& key) { return const_cast<V*>(std::as_const(*this).find(key)); }
    const V* find(const K& key) const {
        const size_t at = position(key);
        return at < size() ? &m_entries[at].second : nullptr;
    }
    bool contains(const K& key) const { return find(key) != nullptr; }

    V& at(const K& key) { return const_cast<V&>(std::as_const(*this).at(key)); }
    const V& at(const K& key) const {
        if (const V* value = find(key)) return *value;
        throw std::out_of_range("no such key");
    }

    V& operator[](const K& key) {
        if (V* value = find(key)) return *value;
        m_entries.emplace_back(key, V{});
        // The 17th entry indexes all entries at once; later ones are added singly.
        if (!m_index.empty())
            m_index.emplace(key, size() - 1);
        else if (size() > Unindexed)
            buildIndex();
        return m_entries.back().second;
    }

    bool erase(const K& key) {
        const size_t at = position(key);
        if (at >= size()) return false;
        m_entries.erase(m_entries.begin() + static_cast<std::ptrdiff_t>(at));
        // The entries behind the erased one have moved down by one, so their old positions are
        // wrong. Going from 17 entries to 16 leaves no index.
        m_index.clear();
        if (size() > Unindexed) buildIndex();
        return true;
    }

    // Order counts: the same pairs added in another order are unequal.
    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.m_entries == b.m_entries; }

private:
    static constexpr size_t Unindexed = 16;

    // Returns size() for a missing key.
    size_t position(const K& key) const {
        if (!m_index.empty()) {
            const auto found = m_index.find(key);
            return found == m_index.end() ? size() : found->second;
        }
        size_t at = 0;
        while (at < size() && !(m_entries[at].first == key)) ++at;
        return at;
    }
    void buildIndex() {
        for (size_t i = 0; i < size(); ++i) m_index.emplace(m_entries[i].first, i);
    }

    std::vector<Entry> m_entries;
    std::map<K, size_t> m_index;  // empty while the map is small
};

}  // namespace engine
