#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/tables/ReferenceTable.h"
#include "data/tables/TableList.h"
#include "engine/base/Singleton.h"

namespace archery {

// RefBowTable and its siblings: the types of the tables.
#define TABLE(Name, KeyType, KeyColumn, Kind) using Ref##Name##Table = Kind##Table<CRef##Name, KeyType>;
REFERENCE_TABLES(TABLE)
#undef TABLE

// The store of all design tables. It owns every row for as long as it lives: a row that somebody
// holds stays valid when a later load replaces its table. Main thread only.
//
// For a table called Bow there are FindRefBow(key), which gives the row (for a grouped table the
// list of rows) or null, GetRefBows() for the whole table, and RegistRefBow(rows). Whoever looks into
// a row includes its own header, such as BowTables.h.
class CReferenceManager : public engine::CSingleton<CReferenceManager> {
public:
    CReferenceManager();

    // Replaces the tables that the archive holds. Either all of them change or none: false means that
    // the archive is unreadable or a unique table has a double key, and the log says where. Raises
    // TableError for a field that does not fit its column.
    bool Load(std::string_view archive, const std::string& password);

// FindRef is a template only so that each source file compiles the few that it calls.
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
    Table* own(Table* table);
    bool loadTable(std::string_view name, std::string_view text);

#define TABLE(Name, KeyType, KeyColumn, Kind) Ref##Name##Table* m_DicRef##Name;
    REFERENCE_TABLES(TABLE)
#undef TABLE
    std::vector<std::shared_ptr<ReferenceTable>> m_tables;  // the current ones and all former ones
};

}  // namespace archery
