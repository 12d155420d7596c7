#pragma once

// Texts that games of the same publisher exchange. No screen uses them. The scrambling is no real protection; its key
// comes from the settings.

#include <string>

namespace archery::CrossPromotionUtility {

bool IsAppInstalled(const std::string& checkAppString);  // always false: only phones can tell

// Raw DEFLATE in Base64. Both functions throw std::runtime_error for invalid text.
std::string Compress(const std::string& strData);
std::string DeCompress(const std::string& strCompressData);

inline std::string ScramblerKey;  // without one the text stays as it is
std::string Encrypt(const std::string& strData);
std::string Decrypt(std::string strEncryptData);  // also accepts spaces instead of "+", as web forms send them

}  // namespace archery::CrossPromotionUtility
