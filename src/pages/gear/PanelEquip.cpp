#include "pages/gear/PanelEquip.h"

#include "backdrop/CostumeManager.h"
#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/CNetworkManager.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelEquip).madeFrom("UI/PanelPopupEquip");

using namespace GameObjectUtility;
using EquipTypes = CommonDefine::EquipTypes;

void PanelEquip::PanelEquipInfo::SetVisible(bool isVisible) const {
    for (const auto& object : ListObjects) SafeSetActive(object, isVisible);
}

void PanelEquip::PlayPopupEquipItem() {
    if (auto* page = PrefabManager::panel<PanelEquip>()) page->Open();
}

void PanelEquip::PlayPopupEquipItemMoveUIBow(int32_t countryID, int32_t bowID) {
    auto* page = PrefabManager::panel<PanelEquip>();
    if (!page) return;
    page->OutNow();  // it may show something else
    page->m_SelectCountryID = countryID;
    page->m_SelectBowID = bowID;
    page->Open();
}

void PanelEquip::awake() {
    EquipHunters::awake();
    if (m_ToggleController)
        m_ToggleController->SetCallback(
            [this](const UIObjectToggle* tab) { OnToggleClick(static_cast<EquipStateType>(tab->ToggleIndex())); });
    SafeSetClickEvent(m_btnChangeCoustum, [this] { SetEquipState(EquipStateType::Costume); });
    for (const auto& picture : {m_texBowRender, m_texCharacterRender})
        SafeSetDragEvent(picture, [this](Vec2 movement) { turnShowcase(movement); });
}

// --- opening and closing ---

void PanelEquip::OnIn(bool) {
    LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::EquipItem, false);
    if (m_NoUpgradeToolTip) m_NoUpgradeToolTip->Clear();
    SafeSetActive(m_ToolTipCharacter, false);
    CostumeManager::Instance()->SetCostumeItem();
    SetEquipState(m_CurrStateType);
    listen(true);
}

// What was only tried on is gone with the dressing room.
void PanelEquip::OnOut() {
    listen(false);
    PlayerManager::Instance()->ApplyCostumeItem();
    LobbyManager::Instance()->ClearLobby();
    LobbyManager::Instance()->ResetGameState();
    CloseEquipState(m_CurrStateType);
    m_CurrStateType = EquipStateType::Bow;
    ClearBows();
    ClearHunters();
}

PanelEquip::Back PanelEquip::OnBack(bool) {
    if (m_CurrStateType != EquipStateType::Costume) return Back::Home;
    SetEquipState(EquipStateType::Character);
    return Back::Stay;
}

// The account knows already what an answer has changed.
void PanelEquip::listen(bool isListening) {
    CNetworkManager& front = CNetworkManager::Instance();
    const auto follow = [&](auto&... answers) {
        const auto refresh = [this](const auto& ack) {
            if (ack->ErrorCode == EErrorCode::SUCCESS) Refresh();
        };
        (answers.removeAll(this), ...);
        if (isListening) (answers.add(this, refresh), ...);
    };
    follow(front.AttachBowAckEvent, front.LevelUpBowAckEvent, front.RankUpBowAckEvent,
           front.ImmediatelyCompleteBowRankUpMissionAckEvent, front.AttachCharacterAckEvent,
           front.PurchaseCharacterAckEvent, front.AttachCostumeAckEvent, front.PurchaseCostumeAckEvent);
    if (isListening)
        front.AttachBowAckEvent.add(this, "dressing room", [](const auto& ack) {
            if (ack->ErrorCode == EErrorCode::SUCCESS)
                CostumeManager::Instance()->RefreshItem(EquipTypes::Bow, ack->BowID, false);
        });
    LocalizeUtility::DropLocalizeEvents(this);
    if (isListening) LocalizeUtility::ObserveLocalizeEvent(this, "texts", [this] { Refresh(); });
}

void PanelEquip::Refresh() {
    switch (m_CurrStateType) {
        case EquipStateType::Bow:
            if (m_wrapCountry) m_wrapCountry->UpdateItemForRefresh();
            return RefreshBowInfo();
        case EquipStateType::BowMastery:
            if (m_wrapBowMastery) m_wrapBowMastery->UpdateItemForRefresh();
            return;
        case EquipStateType::Character:
            return RefreshCharacterInfo();
        case EquipStateType::Costume:
            return SetCostumeInfo();
    }
}

// --- states ---

// Costumes have no tab of their own; with them, a tap on the characters' tab leads back.
void PanelEquip::SetEquipState(EquipStateType type) {
    if (!m_ToggleController) return;
    const bool isCostume = type == EquipStateType::Costume;
    const EquipStateType tab = isCostume ? EquipStateType::Character : type;
    m_ToggleController->ResetToggle(static_cast<int>(tab), !isCostume);
    if (isCostume) OnToggleClick(type);
}

void PanelEquip::OnToggleClick(EquipStateType type) {
    if (type != m_CurrStateType) CloseEquipState(m_CurrStateType);
    m_CurrStateType = type;
    ShowObjects(type);
    OpenEquipState(type);
}

void PanelEquip::ShowObjects(EquipStateType type) {
    for (const PanelEquipInfo& info : m_listEquipStateInfos)
        if (info.EquipState != type) info.SetVisible(false);
    for (const PanelEquipInfo& info : m_listEquipStateInfos)
        if (info.EquipState == type) info.SetVisible(true);
}

void PanelEquip::OpenEquipState(EquipStateType type) {
    switch (type) {
        case EquipStateType::Bow:
            CostumeManager::Instance()->HideCostumePlayer();
            return ActiveCountrySlot();
        case EquipStateType::BowMastery:
            CostumeManager::Instance()->HideCostumePlayer();
            return ActiveBowMasterySlot();
        case EquipStateType::Character:
            LobbyManager::Instance()->SetVisibleBow(false);
            return ActiveCharacterSlot();
        case EquipStateType::Costume:
            m_ToggleController->SetSelectIgnore(true);
            LobbyManager::Instance()->SetVisibleBow(false);
            return ActiveCostumeSlot();
    }
}

void PanelEquip::CloseEquipState(EquipStateType type) {
    AccountManager& account = AccountManager::Instance();
    switch (type) {
        case EquipStateType::Bow:
            return account.UpdateBowNewItem(m_SelectCountryID);
        case EquipStateType::BowMastery:
            return account.UpdateNewItem(EquipTypes::BowMastery);
        case EquipStateType::Character:
            SafeSetActive(m_ToolTipCharacter, false);
            return account.UpdateNewItem(EquipTypes::Character);
        case EquipStateType::Costume:
            if (m_ToggleController) m_ToggleController->SetSelectIgnore(false);
            return account.UpdateNewItem(EquipTypes::Costume);
    }
}

void PanelEquip::turnShowcase(Vec2 movement) {
    constexpr float MostDegrees = 5;
    const float degrees = -std::clamp(movement.x, -MostDegrees, MostDegrees);
    if (m_CurrStateType == EquipStateType::Bow)
        LobbyManager::Instance()->RotationBow(degrees);
    else if (m_CurrStateType != EquipStateType::BowMastery)
        LobbyManager::Instance()->RotationCharacter(degrees);
}

}  // namespace archery
