#pragma once

#include "TableContent.h"

namespace archery {

// Reports each picture, animal and ground that is named in a design table but missing in the content.
void checkAssets(const TableContent& tables, const fs::path& content, Errors& errors);

}  // namespace archery
