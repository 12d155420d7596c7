#pragma once

// Parses the text of one design table, which the packer writes from content/tables, into rows. Records are separated by
// "##", fields by ";", and field i fills column i of the row. There is no header, no quoting and no comment.

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "data/tables/TableRow.h"

namespace archery {

// A field that does not fit its column.
struct FieldError : std::runtime_error {
    using std::runtime_error::runtime_error;
};
struct FieldFormatError : FieldError {
    using FieldError::FieldError;
};
struct FieldOverflowError : FieldError {
    using FieldError::FieldError;
};

// A field error with the place where it occurred. Rows count from 1.
struct TableError : std::runtime_error {
    TableError(std::string_view table, size_t row, std::string_view column, std::string_view reason);

    std::string table;
    size_t row;
    std::string column;
    std::string reason;
};

// Parse one field. Numbers may have a sign and white space around them; a bool is a number, and all but 0 are true.
void readField(std::string_view field, int32_t& column);
void readField(std::string_view field, int16_t& column);
void readField(std::string_view field, uint8_t& column);
void readField(std::string_view field, bool& column);
void readField(std::string_view field, DateTime& column);
void readField(std::string_view field, TableText& column);
// No column has this type; it is for values of the config tables.
void readField(std::string_view field, float& value);

// Cuts a text at every divider, empty pieces included: "a;;" has three.
class Pieces {
public:
    Pieces(std::string_view text, std::string_view divider) : m_rest(text), m_divider(divider) {}
    std::optional<std::string_view> next();

private:
    std::string_view m_rest;
    std::string_view m_divider;
    bool m_atEnd = false;
};

// One column of any row: where it lies in the struct and how it is read.
struct TableColumn {
    std::string_view name;
    size_t offset;
    void (*read)(std::string_view field, void* column);
};

size_t countRecords(std::string_view text);
void readRecords(std::string_view table, std::string_view text, const std::vector<TableColumn>& columns, void* rows,
                 size_t rowSize);

template <HasFields Row>
const std::vector<TableColumn>& columnsOf() {
    static const std::vector<TableColumn> columns = [] {
        std::vector<TableColumn> list;
        const Row row;
        forEachField(row, [&]<class Column>(std::string_view name, const Column& column) {
            const auto offset = reinterpret_cast<const char*>(&column) - reinterpret_cast<const char*>(&row);
            list.push_back({name, static_cast<size_t>(offset), [](std::string_view field, void* target) {
                                readField(field, *static_cast<Column*>(target));
                            }});
        });
        return list;
    }();
    return columns;
}

// Columns beyond the last field keep their initial values, fields beyond the last column are ignored. Throws TableError
// for a field that does not fit its column.
template <HasFields Row>
std::vector<Row> readRows(std::string_view table, std::string_view text) {
    std::vector<Row> rows(countRecords(text));
    readRecords(table, text, columnsOf<Row>(), rows.data(), sizeof(Row));
    return rows;
}

}  // namespace archery
