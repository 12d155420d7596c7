// The commands --tables, --shipped-tables and --dump.

#include <iostream>

#include "Commands.h"
#include "TableContent.h"
#include "TableRules.h"
#include "ZipWriter.h"
#include "data/tables/CFileCompressor.h"
#include "data/tables/TableParser.h"
#include "net/game/GameSettings.h"

namespace archery {

namespace {

// A settings file takes precedence: the variable is read only when no file was given. An empty
// password throws, so packTables does not write an archive without one by mistake.
std::string tablePassword(const Arguments& arguments) {
    GameSettings settings;
    if (!arguments.settings.empty())
        loadSettings(settings, arguments.settings);
    else
        settings.table_password = settingFromEnvironment("table_password");
    if (settings.table_password.empty())
        throw std::runtime_error("there is no table_password: give --settings FILE or set HUNT_TABLE_PASSWORD");
    return settings.table_password;
}

// Shared by both packing commands. All errors are printed together, and with any of them the
// archive is not written, so an earlier one stays as it was.
int pack(const fs::path& content, const fs::path& archive, const std::string& password) {
    Errors errors;
    const TableContent tables = readTableContent(content / "tables", errors);
    // The rules and the term sheets come in only when the tables were read without errors.
    if (errors.empty()) checkTables(tables, readTerms(content / "terms"), errors);
    for (const std::string& error : errors) std::cerr << error << '\n';
    if (!errors.empty()) return 1;

    ZipWriter zip(password);
    // Each table becomes one entry under its own name, which is the name that dumpTable looks for.
    for (const auto& [name, table] : tables) zip.add(name, table.text());
    if (!writeFile(archive, zip.finish())) return 1;
    std::cout << archive.string() << ": " << tables.size() << " tables\n";
    return 0;
}

}  // namespace

int packTables(const Arguments& arguments) {
    return pack(arguments.positional[0], arguments.positional[1], tablePassword(arguments));
}

// Does not ask for a password, so it needs neither a settings file nor the variable.
int packShippedTables(const Arguments& arguments) {
    return pack(arguments.positional[0], arguments.positional[1], {});
}

int dumpTable(const Arguments& arguments) {
    const std::string& name = arguments.positional[0];
    // Looked up first, so a mistyped table name is reported before the archive or the password is
    // needed.
    const TableSchema* schema = findTableSchema(name);
    if (!schema) throw std::runtime_error(name + " is not a table");
    const auto archive = readFile(arguments.positional[1]);
    if (!archive) throw std::runtime_error("cannot read " + arguments.positional[1]);
    TableTexts texts;
    if (!CFileCompressor::ExtractToDataStrings(*archive, tablePassword(arguments), texts)) return 1;

    for (const auto& [table, text] : texts) {
        if (table != name) continue;
        // The column names come from the schema, not from the archive. Comparing addresses finds
        // the first column, so semicolons stand only between names.
        for (const TableSchema::Column& column : schema->columns)
            std::cout << (&column == schema->columns.data() ? "" : ";") << column.name;
        // Records are separated by "##" in the archive and get a line each here. The line break
        // goes before each record, which also ends the header line.
        for (Pieces records(text, "##"); const auto record = records.next();) std::cout << '\n' << *record;
        std::cout << '\n';
        return 0;
    }
    // Reached only when no entry has the name, as a match returns from inside the loop.
    throw std::runtime_error(arguments.positional[1] + " has no " + name);
}

}  // namespace archery
