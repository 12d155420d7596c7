/*
 * Pages put their states into m_listStates, and the last one decides what is shown. Each change of
 * the shown state first switches the listed scene objects, then starts what the state needs:
 * loading the ground, hiding it after a delay, or clearing the lobby. Loading and hiding share one
 * routine slot, so they never run against each other. The stand and the showcase are optional, and
 * their functions check for them before use.
 */
#include "backdrop/LobbyManager.h"

#include "assets/ResourceManager.h"
#include "backdrop/CostumeManager.h"
#include "core/GameObjectUtility.h"
#include "core/Session.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIRoot.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(LobbyManager);

void LobbyManager::OnAwake() {
    // The manager is looked up at each call rather than captured, so the callback returns null
    // when there is none.
    AnimalManager::Instance()->GetAnimalPos = [](LobbyAnimalType type) {
        return Existing() ? Existing()->GetAnimalPos(type) : nullptr;
    };
    // The lobby shows the stage where the chosen animal lives.
    CNetworkManager::Instance().AttachAnimalAckEvent.add(this, [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) LoadingStageWait(LoadStageWating::AttachAnimalLure);
    });
    // The contents are cleared even if the state is already None; SetGameState without force then
    // does nothing more to the scene.
    Session::OnLogout.add(this, [this] {
        ClearLobby();
        SetGameState(GameStateTypes::None, false);
    });
    // Only the objects are switched here. ShowGameState would also call PlayerManager to hide the
    // archer.
    SetGameObjects(GameStateTypes::None);
}

// --- states ---

void LobbyManager::SetGameState(GameStateTypes type, bool isForce) {
    // This must be read before the list changes, as GameState returns the last entry.
    const bool isNew = type != GameState();
    // Removing the state before adding it keeps each state once. With MainLobby, EquipItem,
    // Profile in the list, setting EquipItem gives MainLobby, Profile, EquipItem.
    std::erase(m_listStates, type);
    // None is never stored: it empties the list, and GameState reports an empty list as None.
    if (type == GameStateTypes::None)
        m_listStates.clear();
    else
        m_listStates.push_back(type);
    if (isNew || isForce) ShowGameState();
}

// If there is no other state to go back to, the scene stays as it is.
void LobbyManager::ResetGameState(GameStateTypes type) {
    if (m_listStates.size() < 2) return;
    // A covered page only leaves the list. With MainLobby, AnimalBook, Profile, closing AnimalBook
    // changes nothing on screen, and closing Profile later leads straight to MainLobby.
    const bool isShown = type == GameState();
    std::erase(m_listStates, type);
    if (isShown) ShowGameState();
}

void LobbyManager::ShowGameState() {
    SetGameObjects(GameState());
    SetLobbyState(GameState());
}

static void switchAll(const std::vector<Ref<SceneObject>>& objects, bool isOn) {
    for (const auto& object : objects) GameObjectUtility::SafeSetActive(object, isOn);
}

// The current state comes last, as several states may list the same object.
void LobbyManager::SetGameObjects(GameStateTypes type) {
    // The pointer stays valid because the loop does not change the list. Each state should have
    // one entry: of two with the same state, only the last would be used and the other one would
    // not be switched at all.
    const GameObjectInfo* shown = nullptr;
    for (const GameObjectInfo& info : m_listGameObjects) {
        if (info.StateType == type) {
            shown = &info;
            continue;
        }
        switchAll(info.ListOn, false);
        switchAll(info.ListOff, false);
    }
    // A state without an entry leaves all listed objects inactive.
    if (!shown) return;
    switchAll(shown->ListOn, true);
    // An object in both lists of the state ends up inactive, since ListOff comes second.
    switchAll(shown->ListOff, false);
}

void LobbyManager::SetLobbyState(GameStateTypes type) {
    // A routine of the previous state must not go on: it could show the archer on a page without
    // ground, or hide him after the return to the home page.
    m_LoadSceneWaitCoroutine.clear();
    switch (type) {
        case GameStateTypes::MainLobby:
            return LoadingStageWait(LoadStageWating::None);
        case GameStateTypes::AnimalBook:
        case GameStateTypes::EquipItem:
            return m_LoadSceneWaitCoroutine.play(this, LeaveGroundCoroutine());
        case GameStateTypes::InGame:
            // This clears animals, bow and costumes, but does not touch the ground, which
            // RoundManager holds.
            return ClearLobby();
        case GameStateTypes::InGameResult:
        // Ground and archer stay as the previous state left them; only the listed objects change.
        case GameStateTypes::Profile:
            return;
        case GameStateTypes::None:
            return PlayerManager::Instance()->SetVisibleMyCharacter(false);
    }
}

// --- ground and archer ---

void LobbyManager::CreateLobby(int32_t stageID) {
    PlayerManager::Instance()->CreateLobbyPlayer();
    RoundManager::Instance()->LoadMainMap(stageID);
}

// CreateLobby has to come first, because the routine judges the load by the result that
// RoundManager reports.
void LobbyManager::LoadingStageWait(LoadStageWating next) {
    CreateLobby(AccountManager::Instance().CurrStageID());
    m_LoadSceneWaitCoroutine.play(this, LoadSceneWaitCoroutine(next));
}

// Archer and camera get the same start transform, so they must be placed together. It is fetched
// at each call, as the routine below may call this both before and after loading.
static void showArcherOnGround() {
    PlayerManager* players = PlayerManager::Instance();
    RoundManager* round = RoundManager::Instance();
    players->SetVisibleMyCharacter(true);
    round->SetVisbleRoundObject(true);
    Transform* start = round->GetStartTransform();
    players->SetLobbyPosition(start);
    CameraManager::Instance()->StartLobbyView(start);
}

// With None the ground loads quietly. With another value a loading icon is requested, and both the
// failed and the successful end have to close it again.
Routine LobbyManager::LoadSceneWaitCoroutine(LoadStageWating next) {
    constexpr float IconDelay = 2;  // seconds
    if (next != LoadStageWating::None) UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(IconDelay);
    const RoundManager* round = RoundManager::Instance();
    if (round->GetStartTransform())  // the map is loaded; at most its preset changes
        showArcherOnGround();
    else
        PlayerManager::Instance()->SetVisibleMyCharacter(false);
    while (round->Result() == RoundManager::LoadResult::Loading) {
        // The loading icon closes by itself after a while, but loading a ground may take longer.
        if (next != LoadStageWating::None && !UIPopupPanelManager::IsActiveInputDefence())
            UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(0);
        co_await nextFrame();
    }
    if (!round->IsLoadComplete()) {  // the player has already been told
        if (next != LoadStageWating::None) UIPopupPanelManager::Instance()->CloseTouchDefence();
        co_return;
    }

    showArcherOnGround();
    if (next == LoadStageWating::None) co_return;
    // The ground and the archer are in place for a frame before the icon closes and the next step
    // begins.
    co_await nextFrame();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (next == LoadStageWating::AttachAnimalLure) OnLureAttached();
    if (next == LoadStageWating::DuelResult) PhaseManager::Instance()->MovePhaseMain();
}

// The page fades in over the ground: without it the window would be black for a moment.
Routine LobbyManager::LeaveGroundCoroutine() {
    constexpr float FadeSeconds = 0.25f;
    // The routine sits in the shared slot, so going home within this quarter of a second cancels
    // the hiding.
    co_await seconds(FadeSeconds);
    PlayerManager::Instance()->SetVisibleMyCharacter(false);
    RoundManager::Instance()->SetVisbleRoundObject(false);
}

// --- the stand ---

std::shared_ptr<Texture> LobbyManager::Picture() const {
    // The check matters because the stand's Picture creates a texture when there is none. Asking
    // an inactive stand would bring back the one that onDisable released.
    return m_AnimalBook && m_AnimalBook->activeInHierarchy() ? m_AnimalBook->Picture() : nullptr;
}

// On an interface of 1000 by 2000, a widget of 500 by 500 shows a part of 0.5 by 0.25. Half of the
// rest on each axis gives the offset 0.25, 0.375, which never falls below 0.
Vec4 LobbyManager::GetRenderTexture(float width, float height) const {
    const Vec2 part = Vec2(width, height) / UIRoot::size();
    return {glm::max((Vec2(1) - part) * 0.5f, Vec2(0)), part};
}

// Asking for the place also points the stand's camera for this type, so a call is not a mere
// query: the latest caller decides the view.
Transform* LobbyManager::GetAnimalPos(LobbyAnimalType type) {
    if (!m_AnimalBook) return nullptr;
    m_AnimalBook->SetCamPos(type);
    return m_AnimalBook->m_AnimalPos.get();
}

// --- the showcase ---

void LobbyManager::SetVisibleBow(bool isVisibleBow) {
    if (m_EquipLobbyInfo) m_EquipLobbyInfo->SetVisibleBow(isVisibleBow);
}

void LobbyManager::CreateLobbyBow(int32_t bowID) {
    const CRefBow* row = DataManager::Instance().GetBowRef(bowID);
    if (!row || !m_EquipLobbyInfo) return;
    // The same bow is not built again as long as its object exists; then only the rotation starts
    // anew.
    if (bowID != m_CurrBowID || !m_objBow) {
        SetVisibleBow(true);
        ClearBow();
        // ClearBow sets m_CurrBowID to 0, so the new number must be stored after it.
        m_CurrBowID = bowID;
        if (const SceneObject* original = ResourceManager::GetBow(row->AssetID)) {
            m_objBow = SceneObject::instantiate(*original, m_EquipLobbyInfo->m_BowPos.get());
            m_objBow->setActive(true);
            const auto* view = m_objBow->getComponent<ModelView>();
            if (!view) return;
            const ModelView::Sphere bow = view->bounds();
            m_EquipLobbyInfo->SetBowRotPos(bow.center, bow.radius, *m_objBow);
        }
    }
    m_EquipLobbyInfo->StartRotation(true);
}

void LobbyManager::ClearBow() {
    if (m_objBow) m_objBow->destroyNow();
    m_CurrBowID = 0;
    if (m_EquipLobbyInfo) m_EquipLobbyInfo->InitBowRotPos();
}

void LobbyManager::RotationBow(float degrees) {
    if (m_EquipLobbyInfo) m_EquipLobbyInfo->RotationBow(degrees);
}

void LobbyManager::RotationCharacter(float degrees) {
    if (m_EquipLobbyInfo) m_EquipLobbyInfo->RotationCharacter(degrees);
}

Transform* LobbyManager::GetCharacterPos() const {
    return m_EquipLobbyInfo ? m_EquipLobbyInfo->m_CharacterPos.get() : nullptr;
}

// The list of states is not touched, so a caller that also wants to leave the current state must
// set it, as the logout handler does.
void LobbyManager::ClearLobby() {
    AnimalManager::Instance()->ClearLobby();
    ClearBow();
    CostumeManager::Instance()->Clear();
}

}  // namespace archery
