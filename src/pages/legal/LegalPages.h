#pragma once

// Opens the terms of use and the privacy texts.

namespace archery::LegalPages {

// The pages open inside the game, which trusts its own server; a browser may not.
void ReadTerms();
void ReadPolicy();
void ReadNotice();

}  // namespace archery::LegalPages
