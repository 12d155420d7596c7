#pragma once

// The terms of use and the privacy texts, to be read.

namespace archery::LegalPages {

// Each opens inside the game, which knows its server; a browser may not trust it.
void ReadTerms();
void ReadPolicy();
void ReadNotice();

}  // namespace archery::LegalPages
