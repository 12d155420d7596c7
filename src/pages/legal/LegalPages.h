#pragma once

namespace archery::LegalPages {

// Each opens inside the game, which knows its server; a browser may not trust it.
void ReadTerms();
void ReadPolicy();
void ReadNotice();

}  // namespace archery::LegalPages
