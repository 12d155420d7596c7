/*
 * Turns a folder of hand-written table files into checked rows in the game's column order. The
 * schemas are built once from the game's own row types, so column names, initial texts and the
 * field check follow the code that the game reads with. readTableContent first reports files
 * without a schema, then reads the files schema by schema through a TableFile, which maps the
 * header's columns to schema positions and validates each row. Problems go into the shared Errors
 * list and reading continues, so one run shows many of them.
 */
#include "TableContent.h"

#include <algorithm>
#include <set>

#include "data/tables/AllTables.h"
#include "data/tables/TableList.h"
#include "data/tables/TableParser.h"
#include "engine/base/Letters.h"
#include "engine/base/Log.h"

namespace archery {

namespace {

enum Kind { Unique, Grouped };

// The overload chosen by a field's type supplies the text for a column that the file leaves out.
// Text is the type whose initial is empty, and TableFile::key relies on that to recognise text
// keys.
std::string_view initialText(const TableText&) {
    return "";
}
std::string_view initialText(const DateTime&) {
    return "0001-01-01";
}
std::string_view initialText(int) {
    return "0";
}

template <class Row>
TableSchema schemaOf(std::string_view name, Kind kind) {
    // The lambda captures nothing, so it converts to the plain function pointer `check` while
    // still knowing the row type.
    TableSchema schema{name, kind == Unique, {}, [](std::string_view record) { readRows<Row>("", record); }};
    const Row initial;
    // The order in which the fields are visited becomes the order of the columns, and so of the
    // cells in each record.
    forEachField(initial, [&](std::string_view column, const auto& field) {
        schema.columns.push_back({column, initialText(field)});
    });
    return schema;
}

// An unknown name gives the number of columns, one past the last valid index. Callers use this
// value as the mark for "not found".
size_t columnIndex(const TableSchema& schema, std::string_view name) {
    const auto found = std::find_if(schema.columns.begin(), schema.columns.end(),
                                    [&](const TableSchema::Column& column) { return column.name == name; });
    return static_cast<size_t>(found - schema.columns.begin());
}

// Needs at least one cell, since pop_back removes the last separator. The cells "1", "" and "x"
// become "1;;x".
std::string joined(const std::vector<std::string>& cells) {
    std::string record;
    for (const std::string& cell : cells) (record += cell) += ';';
    record.pop_back();
    return record;
}

class TableFile {
public:
    TableFile(const TableSchema& schema, const fs::path& file, Errors& errors)
        : m_schema(schema), m_file(file.string()), m_errors(errors) {}

    ContentTable read(std::string_view text) {
        ContentTable table;
        int line = 0;
        for (Pieces lines(text, "\n"); const auto piece = lines.next();) {
            // Skipped lines count too, so that the reported number matches the line in an editor.
            ++line;
            if (trimmed(*piece).empty() || piece->starts_with('#')) continue;
            const std::string place = log::join(m_file, ':', line);
            if (m_columns.empty())
                readHeader(*piece, place);
            else if (auto row = readRow(*piece, place))
                table.rows.push_back(std::move(*row));
        }
        return table;
    }

private:
    void readHeader(std::string_view line, const std::string& place) {
        for (Pieces names(line, ";"); const auto piece = names.next();) {
            const std::string_view name = trimmed(*piece);
            // An unknown column is stored as well. Without its entry, the cells after it would
            // land in the wrong columns; readRow drops the cell beneath it.
            m_columns.push_back(columnIndex(m_schema, name));
            if (m_columns.back() == m_schema.columns.size())
                m_errors.push_back(log::join(place, ": ", m_schema.name, " has no column \"", name, '"'));
        }
    }

    std::optional<ContentRow> readRow(std::string_view line, const std::string& place) {
        ContentRow row{&m_schema, place, {}};
        for (const TableSchema::Column& column : m_schema.columns) row.cells.emplace_back(column.initial);

        size_t count = 0;
        for (Pieces cells(line, ";"); const auto cell = cells.next(); ++count)
            if (count < m_columns.size() && m_columns[count] < row.cells.size())
                row.cells[m_columns[count]] = trimmed(*cell);
        // The loop counts surplus cells without storing them, so both too few and too many are
        // caught here.
        if (count != m_columns.size()) {
            m_errors.push_back(log::join(place, ": ", count, " cells under ", m_columns.size(), " column names"));
            return std::nullopt;
        }

        const std::string record = joined(row.cells);
        // A "#" at the end would merge with the separator: "1;a#" and "2;b" would join to
        // "1;a###2;b", which splits after "1;a" and leaves "#2;b".
        if (record.find("##") != record.npos || record.ends_with('#')) {
            m_errors.push_back(place + ": a row must not contain \"##\" or end with \"#\", as \"##\" separates rows");
            return std::nullopt;
        }
        try {
            m_schema.check(record);
        } catch (const TableError& error) {
            addError(m_errors, row, error.column, error.reason);
            return std::nullopt;
        }
        // Only rows that passed the checks above claim a key. A duplicate is reported but still
        // returned.
        if (m_schema.isUnique && !m_keys.insert(key(row)).second)
            addError(m_errors, row, m_schema.columns[0].name, row.cells[0] + " is already used in an earlier row");
        return row;
    }

    // Numbers that are written differently are still the same key.
    std::string key(const ContentRow& row) const {
        const bool isText = m_schema.columns[0].initial.empty();
        return isText ? row.cells[0] : std::to_string(row.number(m_schema.columns[0].name));
    }

    const TableSchema& m_schema;
    const std::string m_file;
    Errors& m_errors;
    std::vector<size_t> m_columns;  // indices of the schema's columns, in the file's order
    std::set<std::string> m_keys;
};

}  // namespace

// The static vector is built on the first call and never changed, so the schema pointers kept in
// rows stay valid.
const std::vector<TableSchema>& tableSchemas() {
#define TABLE(Name, KeyType, KeyColumn, Kind) schemaOf<CRef##Name>("Ref" #Name, Kind),
    static const std::vector<TableSchema> schemas{REFERENCE_TABLES(TABLE)};
#undef TABLE
    return schemas;
}

const TableSchema* findTableSchema(std::string_view name) {
    for (const TableSchema& schema : tableSchemas())
        if (schema.name == name) return &schema;
    return nullptr;
}

// A name that the schema lacks makes at() throw std::out_of_range.
const std::string& ContentRow::text(std::string_view column) const {
    return cells.at(columnIndex(*schema, column));
}

int ContentRow::number(std::string_view column) const {
    int32_t value = 0;
    readField(text(column), value);
    return value;
}

std::string ContentTable::text() const {
    std::string text;
    // Rows "1;a" and "2;b" become "1;a##2;b", with no separator at either end.
    for (const ContentRow& row : rows) (text += text.empty() ? "" : "##") += joined(row.cells);
    return text;
}

void addError(Errors& errors, const ContentRow& row, std::string_view column, std::string_view reason) {
    errors.push_back(log::join(row.place, ": column ", column, ": ", reason));
}

TableContent readTableContent(const fs::path& folder, Errors& errors) {
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (entry.path().extension() != ".txt" || !findTableSchema(entry.path().stem().string()))
            errors.push_back(entry.path().string() + ": there is no such table");

    TableContent tables;
    // Going by schema instead of by directory entry keeps the result's order independent of the
    // file system. A table without a file is skipped without an error.
    for (const TableSchema& schema : tableSchemas()) {
        const fs::path file = folder / (std::string(schema.name) + ".txt");
        if (!fs::exists(file)) continue;
        const auto text = readFile(file);
        if (!text) {
            errors.push_back(file.string() + ": cannot be read");
            continue;
        }
        // The game could not read a table without rows, so it is left out.
        ContentTable table = TableFile(schema, file, errors).read(*text);
        if (!table.rows.empty()) tables.emplace_back(schema.name, std::move(table));
    }
    return tables;
}

}  // namespace archery
