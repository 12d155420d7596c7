#pragma once

#include "TableContent.h"

namespace archery {

// Names each picture that a design table asks for and that does not lie below the folder of resources.
void checkPictures(const TableContent& tables, const fs::path& resources, Complaints& complaints);

}  // namespace archery
