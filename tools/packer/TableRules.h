#pragma once

#include <set>

#include "TableContent.h"

namespace archery {

using TermKeys = std::set<std::string, std::less<>>;
TermKeys readTerms(const fs::path& folder);  // the keys of all sheets; throws std::runtime_error

// Checks what the game relies on across tables: every row that is referred to exists, names have a text, levels have no
// gaps, and nothing divides by 0.
void checkTables(const TableContent& tables, const TermKeys& terms, Errors& errors);

}  // namespace archery
