#include "pages/legal/GDPRManager.h"

#include "data/views/DataManager.h"
#include "engine/base/Letters.h"
#include "engine/localization/Localization.h"
#include "net/game/CNetworkManager.h"
#include "platform/LocalData.h"

namespace archery {

static const std::string PrevInGDPRCountry = "IsPrevInGDPRCCountry";

static std::string countryCode() {
    return upperCase(CNetworkManager::Instance().CountryCode());
}

// GDPRCountryCodes is one text with all country codes; any separator works.
bool GDPRManager::IsEnable() const {
    const std::string countries = upperCase(DataManager::Instance().GetCommonConfig<TableText>("GDPRCountryCodes"));
    if (countries == "ALL") return true;
    const std::string country = countryCode();
    return !country.empty() && countries.find(country) != std::string::npos;
}

bool GDPRManager::IsPrevGDPRContry() const {
    return serverSettings().getInt(PrevInGDPRCountry) == 1;
}

void GDPRManager::SetPrevGDPRContry() {
    serverSettings().setInt(PrevInGDPRCountry, IsEnable());
}

// The legal pages are in a folder beside the resource server's check page.
static std::string legalPage(const std::string& name) {
    const std::string& address = CNetworkManager::Settings.resource_url;
    return address.substr(0, address.rfind('/') + 1) + "eula_page/" + name;
}

// Each page has a Korean version for players in Korea, and for those elsewhere who play in Korean.
static std::string pageInLanguage(const std::string& name) {
    const bool isKorean = countryCode() == "KR" || Localization::Instance().language() == "Korean";
    return legalPage(name + (isKorean ? "_KR.html" : "_EN.html"));
}

std::string GDPRManager::GetPPHtml() const {
    return pageInLanguage("PrivacyPolicy");
}
std::string GDPRManager::GetPN() const {
    return legalPage("PrivacyNotice_EN.txt");
}
std::string GDPRManager::GetPNHtml() const {
    return legalPage("PrivacyNotice_EN.html");
}
std::string GDPRManager::GetTermsofUseHtml() const {
    return pageInLanguage("TermsandConditions");
}

}  // namespace archery
