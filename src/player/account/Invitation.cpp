#include "player/account/Invitation.h"

#include <algorithm>

#include "core/ApplicationUtil.h"
#include "core/CommonDefine.h"
#include "core/Utility.h"
#include "net/game/CNetworkManager.h"
#include "player/account/AccountManager.h"

namespace archery::UIUtility {

void SendShare(std::string_view tag, std::string_view token) {
    using ApplicationUtil::EscapeURL;
    std::string country = AccountManager::Instance().CountryCode();
    const std::string& site = CNetworkManager::Settings.invite_url;
    if (tag.empty() || token.empty() || country.empty() || site.empty()) return;
    if (CommonDefine::StoreType == EStoreType::Steam) return;
    std::transform(country.begin(), country.end(), country.begin(), [](unsigned char c) { return std::toupper(c); });
    Utility::Share({}, site + "/invite/friend?country=" + EscapeURL(country) + "&tag=" + EscapeURL(tag) +
                           "&token=" + EscapeURL(token));
}

}  // namespace archery::UIUtility
