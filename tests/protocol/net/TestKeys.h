/*
 * Provides the Diffie-Hellman group that the client and the test's server must share.
 */
#pragma once

#include "net/engine/CCryptographicKey.h"

namespace archery {

inline const KeyGroup TestKeyGroup{"DC1DDB0D9D16ED68EDA6A8E0B5C9F2E26ECB72ABE8A605F27E167EE472CC0747", "02"};

}  // namespace archery
