/*
 * Builds an invitation link from the player's country, a tag and a token, and passes it to the
 * share function.
 */
#include "player/account/Invitation.h"

#include "core/ApplicationUtil.h"
#include "core/CommonDefine.h"
#include "core/Utility.h"
#include "engine/base/Letters.h"
#include "net/game/CNetworkManager.h"
#include "player/account/AccountManager.h"

namespace archery::UIUtility {

void SendShare(std::string_view tag, std::string_view token) {
    using ApplicationUtil::EscapeURL;
    const std::string country = AccountManager::Instance().CountryCode();
    const std::string& site = CNetworkManager::Settings.invite_url;
    // The link needs all four parts, so a single empty one ends the call silently.
    if (tag.empty() || token.empty() || country.empty() || site.empty()) return;
    if (CommonDefine::StoreType == EStoreType::Steam) return;
    // Escaping keeps a character such as & from splitting the query.
    Utility::Share({}, site + "/invite/friend?country=" + EscapeURL(upperCase(country)) + "&tag=" + EscapeURL(tag) +
                           "&token=" + EscapeURL(token));
}

}  // namespace archery::UIUtility
