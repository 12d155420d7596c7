#pragma once

// The subcommands of packer. Each returns the program's exit code. Mistakes in the content are printed, other errors
// are thrown.

#include <string>
#include <vector>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

struct Arguments {
    std::vector<std::string> positional;
    fs::path settings;  // empty when none was given
};

int packTables(const Arguments& arguments);
int packShippedTables(const Arguments& arguments);
int dumpTable(const Arguments& arguments);
int packBundles(const Arguments& arguments);
int checkContent(const Arguments& arguments);
int writeSkeleton(const Arguments& arguments);

}  // namespace archery
