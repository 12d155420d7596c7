#pragma once

// Opens URLs with the system's default programs. Most URLs come from tables, so only https pages, mails and pages of
// the app store are allowed.

#include <functional>
#include <string>
#include <string_view>

namespace archery::ApplicationUtil {

// False when the address was refused or nothing could open it.
bool OpenURL(std::string_view url);
// For a URL that a server sends: only pages of the web or the app store, no mails.
bool OpenPage(std::string_view url);

// The function that opens an allowed URL. Tests replace it. SetOpener returns the previous one.
using Opener = std::function<bool(const std::string& url)>;
Opener SetOpener(Opener opener);

// Escapes a text for use as one argument of a URL: everything but letters, digits and "-._~" becomes "%XX".
std::string EscapeURL(std::string_view text);

}  // namespace archery::ApplicationUtil
