/*
 * Holds the design tables and replaces them from an archive, all or nothing. REFERENCE_TABLES
 * names the tables, and each expansion with another TABLE macro produces one part: the initial
 * tables, the map of loaders, and the RegistRef methods. Load() unpacks the texts, loadTable()
 * picks the loader by name and parses the rows, and regist() builds the keyed table from them.
 */
#include "data/tables/CReferenceManager.h"

#include <unordered_map>

#include "data/tables/AllTables.h"
#include "data/tables/CFileCompressor.h"
#include "data/tables/TableParser.h"
#include "engine/base/Log.h"

namespace archery {

CReferenceManager::CReferenceManager() {
// Gives each pointer a default table, so that none is null before the first Load().
#define TABLE(Name, KeyType, KeyColumn, Kind) m_DicRef##Name = addTable(new Ref##Name##Table);
    REFERENCE_TABLES(TABLE)
#undef TABLE
}

bool CReferenceManager::Load(std::string_view archive, const std::string& password) {
    TableTexts texts;
    if (!CFileCompressor::ExtractToDataStrings(archive, password, texts)) return false;
    // Works on a copy, so a failure halfway leaves the current tables in place. A table that the
    // archive lacks keeps its present rows.
    CReferenceManager next = *this;
    for (const auto& [name, text] : texts)
        if (!next.loadTable(name, text)) return false;
    *this = std::move(next);
    return true;
}

// Skips unknown tables, because an archive may be newer than the program.
bool CReferenceManager::loadTable(std::string_view name, std::string_view text) {
    using Loader = bool (*)(CReferenceManager&, std::string_view);
#define TABLE(Name, KeyType, KeyColumn, Kind)                                        \
    {"Ref" #Name, [](CReferenceManager& store, std::string_view tableText) {         \
         return store.RegistRef##Name(readRows<CRef##Name>("Ref" #Name, tableText)); \
     }},
    static const std::unordered_map<std::string_view, Loader> loaders{REFERENCE_TABLES(TABLE)};
#undef TABLE
    const auto found = loaders.find(name);
    return found == loaders.end() || found->second(*this, text);
}

// The key column is passed twice: as text for error messages and as a member pointer to read the
// key from a row.
#define TABLE(Name, KeyType, KeyColumn, Kind)                                                            \
    bool CReferenceManager::RegistRef##Name(std::vector<CRef##Name> rows) {                              \
        return regist("Ref" #Name, #KeyColumn, &CRef##Name::KeyColumn, m_DicRef##Name, std::move(rows)); \
    }
REFERENCE_TABLES(TABLE)
#undef TABLE

template <class Table, class Row, class Column>
bool CReferenceManager::regist(std::string_view name, std::string_view keyName, Column Row::*key, Table*& table,
                               std::vector<Row> rows) {
    // A table without rows counts as a failure and makes the whole Load() fail.
    if (rows.empty()) return false;
    try {
        // If two rows share a key, the constructor throws before the assignment, so the pointer
        // keeps its old table.
        table = addTable(new Table(std::move(rows), key));
        return true;
    } catch (const DoubleKey& error) {
        log::error(TableError(name, error.row, keyName, error.what()).what());
        return false;
    }
}

// m_tables takes ownership through the base class; the returned pointer keeps the exact type for
// the caller.
template <class Table>
Table* CReferenceManager::addTable(Table* table) {
    m_tables.push_back(std::unique_ptr<ReferenceTable>(table));
    return table;
}

}  // namespace archery
