/*
 * Turns the text of a sheet into lists of texts by key, in one pass without going back. Reader
 * cuts the text into rows of cells and counts lines for the error messages; TermSheet::parse takes
 * the first row as the header and checks the further rows against it. A fault throws a
 * TermSheetError, so no half-read sheet gets out.
 */
#include "engine/localization/TermSheet.h"

#include "engine/base/Letters.h"
#include "engine/base/Utf8.h"

namespace engine {

TermSheetError::TermSheetError(int line, std::string_view reason)
    : std::runtime_error("line " + std::to_string(line) + ": " + std::string(reason)) {}

namespace {

class Reader {
public:
    explicit Reader(std::string_view text) : m_text(text) {
        // The byte order mark takes three bytes in UTF-8. Left in, it would hide an opening quote
        // of the first cell.
        if (m_text.starts_with("\uFEFF")) m_text.remove_prefix(3);
    }

    bool isAtEnd() const { return m_text.empty(); }
    int line() const { return m_line; }

    std::vector<std::string> row() {
        const int start = m_line;
        std::vector<std::string> cells;
        do cells.push_back(m_text.starts_with('"') ? quotedCell() : plainCell());
        while (skip(','));
        skip('\r');
        if (!skip('\n') && !isAtEnd()) throw TermSheetError(m_line, "unexpected text after the end of a cell");
        // The error names the row's first line, as line breaks in quotes may have moved m_line on.
        for (const std::string& cell : cells)
            if (!utf8::isValid(cell)) throw TermSheetError(start, "not UTF-8");
        return cells;
    }

private:
    bool skip(char c) {
        if (!m_text.starts_with(c)) return false;
        m_text.remove_prefix(1);
        if (c == '\n') ++m_line;
        return true;
    }

    void moveByte(std::string& cell) {
        cell += m_text[0];
        m_text.remove_prefix(1);
    }

    std::string plainCell() {
        std::string cell;
        while (!isAtEnd() && m_text[0] != ',' && m_text[0] != '\n' && m_text[0] != '\r') moveByte(cell);
        return cell;
    }

    std::string quotedCell() {
        const int start = m_line;
        std::string cell;
        skip('"');
        while (!isAtEnd()) {
            // The first quote is dropped here. If a second follows, that one goes into the cell:
            // "a""b" gives a"b.
            if (skip('"') && !m_text.starts_with('"')) return cell;
            // moveByte does not count lines, so breaks inside quotes are counted here.
            if (m_text[0] == '\n') ++m_line;
            moveByte(cell);
        }
        throw TermSheetError(start, "a quote is not closed");
    }

    std::string_view m_text;
    int m_line = 1;
};

}  // namespace

TermSheet TermSheet::parse(std::string_view text) {
    Reader reader(text);
    const std::vector<std::string> header = reader.row();
    if (header.size() < 2) throw TermSheetError(1, "no language column");

    TermSheet sheet;
    for (size_t i = 1; i < header.size(); ++i) sheet.languages.emplace_back(trimmed(header[i]));
    while (!reader.isAtEnd()) {
        const int line = reader.line();
        std::vector<std::string> cells = reader.row();
        while (cells.size() > header.size() && cells.back().empty()) cells.pop_back();  // spreadsheets add empty cells
        if (cells.size() > header.size()) throw TermSheetError(line, "more cells than columns");
        const std::string key(trimmed(cells[0]));
        if (key.empty()) continue;
        cells.erase(cells.begin());
        // Short rows get empty texts, so a column number from languages fits every row.
        cells.resize(sheet.languages.size());
        if (!sheet.terms.try_emplace(key, std::move(cells)).second)
            throw TermSheetError(line, "the key " + key + " is there twice");
    }
    return sheet;
}

}  // namespace engine
