#include "pages/SubPage.h"

namespace archery {

void SubPage::Open(const Bar&) {}

}  // namespace archery
