#pragma once

// The design tables as people write them: one file per table, RefBow.txt and so on. The first line names the columns,
// in any order; a column that is left out is 0 or empty. Cells are separated by ";" and may have blanks around them.
// Empty lines and lines that begin with "#" are skipped.

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

struct TableSchema {
    struct Column {
        std::string_view name;
        std::string_view initial;  // the cell's text when the column is left out
    };

    std::string_view name;  // "RefBow"
    bool isUnique;
    std::vector<Column> columns;             // the first one is the key
    void (*check)(std::string_view record);  // throws TableError for a field that the game cannot read
};

const std::vector<TableSchema>& tableSchemas();
const TableSchema* findTableSchema(std::string_view name);

struct ContentRow {
    const TableSchema* schema;
    std::string place;               // file and line
    std::vector<std::string> cells;  // in the order of the schema

    const std::string& text(std::string_view column) const;
    int number(std::string_view column) const;
};

struct ContentTable {
    std::vector<ContentRow> rows;
    std::string text() const;  // in the format that the game reads
};

using TableContent = std::vector<std::pair<std::string, ContentTable>>;  // in the order of the schemas

// What is wrong with the content, one line each with its place.
using Errors = std::vector<std::string>;
void addError(Errors& errors, const ContentRow& row, std::string_view column, std::string_view reason);

TableContent readTableContent(const fs::path& folder, Errors& errors);

}  // namespace archery
