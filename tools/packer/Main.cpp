// packer: makes what the game ships from the sources under content/, and looks into the results.

#include <iostream>

#include "Commands.h"

namespace {

using namespace archery;

// One row of the command table. argumentCount covers the words after the command, without
// --settings and its file.
struct Command {
    std::string_view name;
    std::string_view arguments;
    std::string_view purpose;
    size_t argumentCount;
    int (*run)(const Arguments&);
};

// Both main and printUsage read this table, so a new command needs a row here and its function.
// The functions index positional without a check and rely on the count given here.
constexpr Command Commands[] = {
    {"--tables", "CONTENT ARCHIVE", "checks the design tables and packs them into one archive", 2, packTables},
    {"--shipped-tables", "CONTENT ARCHIVE", "the same without a password, for the tables shipped with the game", 2,
     packShippedTables},
    {"--dump", "TABLE ARCHIVE", "prints a table of a packed archive, ready to be edited", 2, dumpTable},
    {"--bundles", "CONTENT FOLDER", "packs each folder below bundles/ into a bundle, and lists them in FOLDER/1.av", 2,
     packBundles},
    {"--check", "CONTENT", "builds every panel, prefab and scene, and lists faults in them and in the design tables", 1,
     checkContent},
    {"--skeleton", "PANEL", "prints a first template for a panel class, with a place for each of its fields", 1,
     writeSkeleton},
};

// Returns 2, which tells a wrong call from a command that failed with 1.
int printUsage() {
    std::cerr << "usage: packer COMMAND ARGUMENT... [--settings FILE]\n\n";
    for (const Command& command : Commands)
        std::cerr << "  " << command.name << ' ' << command.arguments << "\n      " << command.purpose << '\n';
    std::cerr << "\nThe password of the tables is in the settings file or the variable HUNT_TABLE_PASSWORD.\n";
    return 2;
}

}  // namespace

int main(int count, char** words) {
    Arguments arguments;
    // Word 0 is the program and word 1 the command, so arguments start at 2.
    for (int i = 2; i < count; ++i) {
        // --settings may stand anywhere after the command. As the last word, with no file behind
        // it, it counts as an ordinary argument.
        if (std::string_view(words[i]) == "--settings" && i + 1 < count)
            arguments.settings = words[++i];
        else
            arguments.positional.emplace_back(words[i]);
    }
    for (const Command& command : Commands) {
        // The count is tested first, so words[1] is not read when there is no command. A known
        // command with the wrong number of arguments ends in the usage text too.
        if (count < 2 || command.name != words[1] || command.argumentCount != arguments.positional.size()) continue;
        try {
            return command.run(arguments);
        } catch (const std::exception& error) {
            std::cerr << error.what() << '\n';
            return 1;
        }
    }
    return printUsage();
}
