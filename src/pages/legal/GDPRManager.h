#pragma once

// Privacy consent: whether its rules apply in the player's country, what the player answered, and where
// the legal pages are.

#include <optional>
#include <string>

#include "engine/base/Singleton.h"

namespace archery {

class GDPRManager : public engine::Singleton<GDPRManager> {
public:
    bool IsEnable() const;

    // Whether they applied at the last successful login.
    bool IsPrevGDPRContry() const;
    void SetPrevGDPRContry();

    // The answer to the age question. It waits here for the next login, which carries it once.
    std::optional<bool> IsUnder16;

    std::string GetPPHtml() const;          // privacy policy
    std::string GetPN() const;              // privacy notice as plain text
    std::string GetPNHtml() const;          // and as a page
    std::string GetTermsofUseHtml() const;  // terms and conditions
};

}  // namespace archery
