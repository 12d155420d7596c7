/*
 * Fills row structs from text without knowing their types: readRecords gets a list of columns,
 * each with a name, an offset and a read function, and writes through raw pointers. readRows first
 * sizes its vector with countRecords and then has readRecords walk the same text, so both must cut
 * records in the same way. The readField overloads convert one field and throw a FieldError if it
 * does not fit; readRecords turns that into a TableError that adds table, row and column.
 */
#include "data/tables/TableParser.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Letters.h"
#include "engine/base/Log.h"

namespace archery {

// The parts are copied into strings of the exception's own, because the reason passed by
// readRecords belongs to a FieldError that is gone once its handler ends.
TableError::TableError(std::string_view table, size_t row, std::string_view column, std::string_view reason)
    : std::runtime_error(log::join(table, ", row ", row, ", column ", column, ": ", reason)),
      table(table),
      row(row),
      column(column),
      reason(reason) {}

namespace {

// Shows at most the first 40 bytes, so that a long field does not swamp the message.
std::string quoted(std::string_view field) {
    return log::join('"', field.substr(0, 40), '"');
}

// Returns false when the number is out of range. Throws FieldFormatError when the field is not a number.
template <class Number>
bool parse(std::string_view field, Number& value, const char* wanted) {
    // from_chars accepts neither leading white space nor a plus sign, so both are removed first.
    std::string_view digits = trimmed(field);
    // "+5" becomes "5", but "+-5" stays as it is and fails below instead of being read as -5.
    if (digits.starts_with('+') && !digits.starts_with("+-")) digits.remove_prefix(1);
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // from_chars stops at the first character that does not belong to the number, so the end is
    // compared too: "12a" is an error, not 12. This check comes before the range, so a number that
    // is both too large and followed by letters counts as malformed.
    if (error == std::errc::invalid_argument || end != digits.data() + digits.size())
        throw FieldFormatError(quoted(field) + " is not " + wanted);
    // When this is false, from_chars has left value unchanged, so the caller must not use it as a
    // result.
    return error == std::errc{};
}

// Fast path for most fields: true when the field consists of a few digits only.
bool isShortNumber(std::string_view field, int64_t& value) {
    // Nine digits give at most 999999999, which fits even int32_t, so the loop needs no overflow
    // check. An empty field is left to parse, which rejects it.
    if (field.empty() || field.size() > 9) return false;
    value = 0;
    for (const char c : field) {
        if (c < '0' || c > '9') return false;
        // "407" grows as 4, 40, 407.
        value = value * 10 + (c - '0');
    }
    return true;
}

// Reads into int64_t whatever the column's type, then checks against the limits of that type.
// "300" for a uint8_t takes the fast path and fails only at the comparison with 255; " -7" has a
// space and a sign and goes through parse.
template <class Number>
Number readNumber(std::string_view field) {
    int64_t value = 0;
    bool isInRange = true;
    if (!isShortNumber(field, value)) isInRange = parse(field, value, "a whole number");
    using Limits = std::numeric_limits<Number>;
    // The unary plus promotes the limits to int, so that those of uint8_t are passed to the
    // message as the numbers 0 and 255 and not as characters.
    if (!isInRange || value < Limits::min() || value > Limits::max())
        throw FieldOverflowError(log::join(quoted(field), " lies outside ", +Limits::min(), " to ", +Limits::max()));
    return static_cast<Number>(value);
}

}  // namespace

// In the number overloads the column is assigned only after all checks, so a field that throws
// leaves the old value in place.
void readField(std::string_view field, int32_t& column) {
    column = readNumber<int32_t>(field);
}
void readField(std::string_view field, int16_t& column) {
    column = readNumber<int16_t>(field);
}
void readField(std::string_view field, uint8_t& column) {
    column = readNumber<uint8_t>(field);
}
// Goes through int32_t, so "2" and "-1" are true, while the word "true" is a format error.
void readField(std::string_view field, bool& column) {
    column = readNumber<int32_t>(field) != 0;
}

void readField(std::string_view field, DateTime& column) {
    const auto time = DateTime::parse(field);
    if (!time) throw FieldFormatError(quoted(field) + " is not a date");
    column = *time;
}

// The assignment builds a new TableText from the field, which clears the absent flag even for an
// empty field. The text is not trimmed.
void readField(std::string_view field, TableText& column) {
    column = field;
}

// from_chars also accepts "inf" and "nan"; isfinite rejects them here as out of range.
void readField(std::string_view field, float& value) {
    if (!parse(field, value, "a number") || !std::isfinite(value))
        throw FieldOverflowError(quoted(field) + " is out of range");
}

// The end is reached when no divider is left, not when the rest is empty; that is how "a;;" still
// yields its last empty piece. The pieces are views into the text and are valid only as long as it
// is.
std::optional<std::string_view> Pieces::next() {
    if (m_atEnd) return std::nullopt;
    const size_t end = m_rest.find(m_divider);
    const std::string_view piece = m_rest.substr(0, end);
    m_atEnd = end == std::string_view::npos;
    if (!m_atEnd) m_rest.remove_prefix(end + m_divider.size());
    return piece;
}

// One more than the number of dividers, so an empty text counts as one record.
size_t countRecords(std::string_view text) {
    size_t count = 0;
    for (Pieces records(text, "##"); records.next();) ++count;
    return count;
}

// Rows must point to at least countRecords(text) constructed rows of rowSize bytes, since nothing
// here checks the bounds.
void readRecords(std::string_view table, std::string_view text, const std::vector<TableColumn>& columns, void* rows,
                 size_t rowSize) {
    Pieces records(text, "##");
    char* row = static_cast<char*>(rows);
    // An empty record is still a piece and does not end the loop; only nullopt does.
    for (size_t number = 1; const auto record = records.next(); ++number, row += rowSize) {
        auto field = record->begin();
        for (const TableColumn& column : columns) {
            const auto end = std::find(field, record->end(), ';');
            try {
                column.read({field, end}, row + column.offset);
            } catch (const FieldError& error) {
                throw TableError(table, number, column.name, error.what());
            }
            // The record has no more fields, so the later columns keep their initial values: "7;1"
            // in ShopPackageItem sets ID and ItemType and leaves ItemID and ItemAmount at 0.
            // "7;1;" goes on to an empty ItemID, which is a format error.
            if (end == record->end()) break;
            field = end + 1;
        }
    }
}

}  // namespace archery
