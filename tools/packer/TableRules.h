#pragma once

#include <set>

#include "TableContent.h"

namespace archery {

using TermKeys = std::set<std::string, std::less<>>;
TermKeys readTerms(const fs::path& folder);  // the keys of all sheets; raises a runtime_error

// What the game relies on beyond the single table: rows that others name exist, names have a text,
// ladders are whole, and nothing divides by 0.
void checkTables(const TableContent& tables, const TermKeys& terms, Complaints& complaints);

}  // namespace archery
