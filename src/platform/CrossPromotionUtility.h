#pragma once

// What the maker's games tell each other. No screen needs any of it. The scrambler hides nothing from anybody who wants
// to know; its key is a setting.

#include <string>

namespace archery::CrossPromotionUtility {

bool IsAppInstalled(const std::string& checkAppString);  // phones only

// Raw DEFLATE in Base64. Both raise a runtime_error for text that they cannot read.
std::string Compress(const std::string& strData);
std::string DeCompress(const std::string& strCompressData);

inline std::string ScramblerKey;  // without one the text stays as it is
std::string Encrypt(const std::string& strData);
std::string Decrypt(std::string strEncryptData);  // also with blanks in place of "+", as forms make them

}  // namespace archery::CrossPromotionUtility
