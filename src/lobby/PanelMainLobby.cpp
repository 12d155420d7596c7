#include "lobby/PanelMainLobby.h"

#include "core/GameObjectUtility.h"
#include "data/account/AccountManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Resources.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelMainLobby);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

void PanelMainLobby::OnIn(bool) {
    AccountManager& account = AccountManager::Instance();
    account.RefreshCost.add(this, [this] { refresh(); });
    account.RefreshLevelInfo.add(this, [this](bool) { refresh(); });
    account.RefreshBowItem.add(this, [this] { refresh(); });
    LocalizeUtility::ObserveLocalizeEvent(this, "refresh", [this] { refresh(); });
}

void PanelMainLobby::OnOut() {
    AccountManager& account = AccountManager::Instance();
    account.RefreshCost.removeAll(this);
    account.RefreshLevelInfo.removeAll(this);
    account.RefreshBowItem.removeAll(this);
    LocalizeUtility::DropLocalizeEvents(this);
}

void PanelMainLobby::OnBackButton() {
    UIPopupPanelManager::Instance()->PlayPopupExit();
}

static std::shared_ptr<Texture> picture(const std::string& path, std::string_view fallback) {
    const auto found = resources().load<Texture>(path);
    return found ? found : resources().load<Texture>(std::string(fallback));
}

void PanelMainLobby::refresh() {
    const AccountManager& account = AccountManager::Instance();
    const Culture culture = Localization::Instance().culture();
    SafeText(m_labelNickName, account.NickName());
    SafeText(m_labelLevel, std::to_string(account.Level()));
    SafeText(m_labelCoin, formatNumber(culture, account.Coin(), "n0"));
    SafeText(m_labelCash, formatNumber(culture, account.Cash(), "n0"));
    if (m_textureFlag)
        m_textureFlag->mainTexture =
            picture(CommonDefine::FlagPath(account.CountryCode()), CommonDefine::DefaultFlagPath);
    refreshBow();
}

void PanelMainLobby::refreshBow() {
    const auto bow = AccountManager::Instance().GetEquippedBow(AccountManager::Instance().CurrCountryID());
    SafeSetActive(m_textureBow, bow != nullptr);
    if (!bow) return;
    const std::string icon = bow->RefData ? std::string(bow->RefData->IconID) : std::string();
    if (m_textureBow)
        m_textureBow->mainTexture =
            picture(std::string(CommonDefine::BowIconPath) + "/" + icon, CommonDefine::DefaultBowIcon);
    SafeText(m_labelBowName, Localize(bow->BowName()));
    if (m_labelBowName) m_labelBowName->color = CommonDefine::GetItemRariyColor(static_cast<int>(bow->Rarity()), false);
    SafeText(m_labelBowLevel, LocalizeFormat("Home_BowLevel", bow->Level()));
    SafeText(m_labelBowDamage, LocalizeFormat("Home_BowDamage", bow->GetMinDamage()));
    SafeText(m_labelBowRange, LocalizeFormat("Home_BowRange", bow->Range()));
}

}  // namespace archery
