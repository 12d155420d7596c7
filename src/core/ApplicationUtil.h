#pragma once

// Opens addresses with the system's own programs. Most of them come from tables, so only web pages over https, mails
// and pages of the app store pass.

#include <functional>
#include <string>
#include <string_view>

namespace archery::ApplicationUtil {

// False when the address was refused or nothing could open it.
bool OpenURL(std::string_view url);
// For an address that a server names: a page of the web or the app store, no mail.
bool OpenPage(std::string_view url);

// What opens a checked address; replaced where nobody watches a screen. Returns the former one.
using Opener = std::function<bool(const std::string& url)>;
Opener SetOpener(Opener opener);

// Text as one argument of an address: everything but letters, digits and "-._~" in percent form.
std::string EscapeURL(std::string_view text);

}  // namespace archery::ApplicationUtil
