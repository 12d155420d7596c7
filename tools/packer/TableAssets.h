#pragma once

#include "TableContent.h"

namespace archery {

// Names each picture, animal and ground that a design table asks for and that the content lacks.
void checkAssets(const TableContent& tables, const fs::path& content, Complaints& complaints);

}  // namespace archery
