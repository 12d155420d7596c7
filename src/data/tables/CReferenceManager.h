#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/tables/ReferenceTable.h"
#include "data/tables/TableList.h"
#include "engine/base/Singleton.h"

namespace archery {

// The types of the tables, such as RefBowTable.
#define TABLE(Name, KeyType, KeyColumn, Kind) using Ref##Name##Table = Kind##Table<CRef##Name, KeyType>;
REFERENCE_TABLES(TABLE)
#undef TABLE

// Stores all design tables. Every row stays valid as long as this object lives, even when a later load replaces its
// table. Main thread only.
//
// For a table called Bow there are FindRefBow(key), which returns the row (the list of rows for a grouped table) or
// null, GetRefBows() for the whole table, and RegistRefBow(rows). Code that reads the fields of a row includes the
// header of its type, such as BowTables.h.
class CReferenceManager : public engine::CSingleton<CReferenceManager> {
public:
    CReferenceManager();

    // Replaces the tables that the archive contains: all of them or, on failure, none. Returns false and logs the place
    // when the archive is unreadable or a key occurs twice in a unique table. Throws TableError for a field that does
    // not fit its column.
    bool Load(std::string_view archive, const std::string& password);

// The FindRef functions are templates only so that each source file compiles just the few that it calls.
#define TABLE(Name, KeyType, KeyColumn, Kind)                                \
    template <int = 0>                                                       \
    Ref##Name##Table::Found FindRef##Name(Ref##Name##Table::Key key) const { \
        return m_DicRef##Name->find(key);                                    \
    }                                                                        \
    Ref##Name##Table& GetRef##Name##s() const {                              \
        return *m_DicRef##Name;                                              \
    }                                                                        \
    bool RegistRef##Name(std::vector<CRef##Name> rows);
    REFERENCE_TABLES(TABLE)
#undef TABLE

private:
    template <class Table, class Row, class Column>
    bool regist(std::string_view name, std::string_view keyName, Column Row::*key, Table*& table,
                std::vector<Row> rows);
    template <class Table>
    Table* addTable(Table* table);
    bool loadTable(std::string_view name, std::string_view text);

#define TABLE(Name, KeyType, KeyColumn, Kind) Ref##Name##Table* m_DicRef##Name;
    REFERENCE_TABLES(TABLE)
#undef TABLE
    std::vector<std::shared_ptr<ReferenceTable>> m_tables;  // the current tables and all replaced ones
};

}  // namespace archery
