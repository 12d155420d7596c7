#pragma once

// Privacy consent: whether privacy rules apply in the player's country, what the player answered, and the addresses of
// the legal pages.

#include <optional>
#include <string>

#include "engine/base/Singleton.h"

namespace archery {

class GDPRManager : public engine::Singleton<GDPRManager> {
public:
    bool IsEnable() const;

    // Whether the privacy rules applied at the last successful login.
    bool IsPrevGDPRContry() const;
    void SetPrevGDPRContry();

    // The answer to the age question. The next login sends it to the server and clears it.
    std::optional<bool> IsUnder16;

    // --- addresses of the legal pages ---
    std::string GetPPHtml() const;          // privacy policy
    std::string GetPN() const;              // privacy notice as plain text
    std::string GetPNHtml() const;          // the same as a web page
    std::string GetTermsofUseHtml() const;  // terms and conditions
};

}  // namespace archery
