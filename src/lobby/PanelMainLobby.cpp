#include "lobby/PanelMainLobby.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "data/account/AccountManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/RoundManager.h"
#include "lobby/LobbyManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelMainLobby);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

void PanelMainLobby::awake() {
    UIPopupPanelManager::StartMainOutro = [page = Ref<PanelMainLobby>(this)] {
        return page && page->activeSelf() ? page->StartMainLobbyOutro() : 0.0f;
    };
    SafeSetClickEvent(m_btnPlay, [] {
        RoundManager* round = RoundManager::Instance();
        round->StartInGameReady(EGameMode::Solo, round->CurrStageID());
    });
    SafeSetClickEvent(m_btnDuelPlay, [] {
        if (AccountManager::Instance().IsUnlockDuel()) RoundManager::Instance()->StartInGameReady(EGameMode::Duel, 0);
    });
}

float PanelMainLobby::StartMainLobbyOutro() {
    Out();
    return OutroAnimation ? OutroAnimation->length : 0;
}

void PanelMainLobby::OnIn(bool) {
    LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::MainLobby, true);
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

void PanelMainLobby::refresh() {
    const AccountManager& account = AccountManager::Instance();
    const Culture culture = Localization::Instance().culture();
    SafeText(m_labelNickName, account.NickName());
    SafeText(m_labelLevel, std::to_string(account.Level()));
    SafeText(m_labelCoin, formatNumber(culture, account.Coin(), "n0"));
    SafeText(m_labelCash, formatNumber(culture, account.Cash(), "n0"));
    if (m_textureFlag) {
        const TexturePointer flag = ResourceManager::GetFlag(account.CountryCode());
        m_textureFlag->mainTexture =
            flag ? flag : ResourceManager::LoadTexture(std::string(CommonDefine::DefaultFlagPath));
    }
    refreshBow();
    refreshDuel();
}

void PanelMainLobby::refreshDuel() {
    SafeSetActive(m_objDuelLock, !AccountManager::Instance().IsUnlockDuel());
    SafeText(m_labelUnlockDuel, LocalizeFormat("Lobby_DuelUnlockLevel", CommonDefine::UnlockDuelUserLevel));
}

void PanelMainLobby::refreshBow() {
    const auto bow = AccountManager::Instance().GetEquippedBow(AccountManager::Instance().CurrCountryID());
    SafeSetActive(m_textureBow, bow != nullptr);
    if (!bow) return;
    const std::string icon = bow->RefData ? std::string(bow->RefData->IconID) : std::string();
    ResourceManager::GetBowIcon(icon, [this](bool, const std::string&, AssetEnum, const AssetObject& picture) {
        if (m_textureBow) m_textureBow->mainTexture = picture.as<Texture>();
    });
    SafeText(m_labelBowName, Localize(bow->BowName()));
    if (m_labelBowName) m_labelBowName->color = CommonDefine::GetItemRariyColor(static_cast<int>(bow->Rarity()), false);
    SafeText(m_labelBowLevel, LocalizeFormat("Home_BowLevel", bow->Level()));
    SafeText(m_labelBowDamage, LocalizeFormat("Home_BowDamage", bow->GetMinDamage()));
    SafeText(m_labelBowRange, LocalizeFormat("Home_BowRange", bow->Range()));
}

}  // namespace archery
