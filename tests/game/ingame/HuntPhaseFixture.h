/*
 * Sets up what tests of whole game phases need: cameras, a saved account with a lure, one object
 * per phase, and then the move to the lobby. Tests play the server by raising its notifications
 * through the static helpers and run frames until the phase changes. The constructor keeps an
 * order: account and phases are there before MovePhaseMain, and no test starts until the ground
 * has loaded.
 */
#pragma once

// A player in the lobby and all phases of solo hunt and duel. The tests decide what the server says.

#include "game/hunt/animals/HerdFixture.h"
#include "ingame/duel/PhaseInGameDuel.h"
#include "ingame/duel/PhaseInGameDuelReady.h"
#include "ingame/duel/PhaseInGameDuelResult.h"
#include "ingame/result/PhaseInGameResult.h"
#include "ingame/solo/PhaseInGame.h"
#include "ingame/solo/PhaseInGameReady.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "title/Phases.h"
#include "title/QORNetworkManager.h"

namespace archery {

class HuntPhaseTest : public HerdTest {
protected:
    using Phase = CommonDefine::Phase;
    // Self is the id saved in the account, so messages with it concern the own player, while
    // Stranger stands for somebody else.
    static constexpr int64_t Self = 77, Stranger = 78;

    HuntPhaseTest() {
        SceneObject::instantiate(*world.prototype("Hunt/Cameras"))->setActive(true);
        AccountManager::Instance().Save(Self, "key");
        AccountManager::Instance().SetAnimalLureInfos({std::make_shared<CAnimalInfo>(
            CAnimalInfo{.AnimalID = 1001, .LureLevel = 1, .StageID = 1, .IsAttached = true})});
        SceneObject* phases = SceneObject::create("Phases");
        add<PhaseMain, PhaseInGameReady, PhaseInGame, PhaseInGameResult, PhaseInGameDuelReady, PhaseInGameDuel,
            PhaseInGameDuelResult>(phases);
        PhaseManager::Instance()->MovePhaseMain();
        QORNetworkManager::Instance();
        // A fatal assertion cannot be used in a constructor, so an exception keeps the test body
        // from running without a ground.
        if (!waitUntilLoaded()) throw std::runtime_error("the ground is missing");
    }

    static std::shared_ptr<CFieldPlayerInfo> playerOf(int64_t pid) {
        // Each call builds its own bow, stats and mastery, so a test can change one player without
        // affecting another.
        auto player = std::make_shared<CFieldPlayerInfo>();
        player->PID = pid;
        player->FacebookID = "face";
        player->BowInfo = std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1, .Rank = 1, .IsAttached = true});
        player->BowInfo->StatInfo = std::make_shared<CBowInfo::CStatInfo>(
            CBowInfo::CStatInfo{.MinDamage = 90, .MaxDamage = 110, .Range = 100, .DrawTime = 0.3f, .ReloadTime = 0.4f});
        player->BowMateryInfo = std::make_shared<CBowMasteryInfo>(CBowMasteryInfo{.CountryID = 1, .Level = 1});
        return player;
    }
    static RoundSpawns::AnimalList oneDeer() {
        return {std::make_shared<CSpawnedAnimalInfo>(CSpawnedAnimalInfo{.SpawnID = 1, .AnimalID = Deer, .HP = 100})};
    }

    static Phase phase() { return PhaseManager::Instance()->CurrentPhase(); }
    static bool isBlocked() { return UIPopupPanelManager::IsActiveInputDefence(); }
    static PlayerManager& players() { return *PlayerManager::Instance(); }
    static CNetworkManager& server() { return CNetworkManager::Instance(); }
    static bool hasNotice() { return PrefabManager::panel<PanelPopupCommon>()->activeSelf(); }
    void confirmNotice() {
        // The panel gets a second to appear before the tap and another to go away after it.
        run(1);
        tap(PrefabManager::panel<PanelPopupCommon>()->m_CenterOkBtn.get());
        run(1);
    }

    static void startField(double secondsLong, std::vector<int32_t> targets = {}) {
        // The message carries a point in server time, not a length, so it is worked out when it is
        // sent: 60 means a minute from now.
        server().NotifyFieldStartInfoEvent(std::make_shared<CNotifyFieldStartInfo>(
            CNotifyFieldStartInfo{server().ServerTime() + TimeSpan::seconds(secondsLong), std::move(targets)}));
    }
    static void endField(EGameMode mode, const CFieldResultInfo& result, bool isTimeOut = false) {
        // The message takes a list of results; this one holds a single copy, so the caller's own
        // result stays unchanged.
        server().NotifyFieldEndInfoEvent(std::make_shared<CNotifyFieldEndInfo>(
            CNotifyFieldEndInfo{mode, isTimeOut, {std::make_shared<CFieldResultInfo>(result)}}));
    }
    static void endRound(int64_t pid, int16_t spawnID, int32_t animalID, int32_t score) {
        server().NotifyHuntingRoundEndInfoEvent(
            std::make_shared<CNotifyHuntingRoundEndInfo>(CNotifyHuntingRoundEndInfo{pid, 1, spawnID, animalID, score}));
    }
    // Whether the game gets back to the lobby in this time without further messages from the server.
    bool reachesLobby(double seconds) {
        // Measured in real time, because slow motion would stretch game time. Reaching the lobby
        // with the input still blocked does not count.
        const double end = world.clock().realTime + seconds;
        while (phase() != Phase::Main && world.clock().realTime < end) world.frame(0.1);
        return phase() == Phase::Main && !isBlocked();
    }

private:
    // The fold over the comma operator makes one child object for each phase type, in the order
    // listed.
    template <class... Phases>
    static void add(SceneObject* parent) {
        (SceneObject::create("Phase", parent)->template addComponent<Phases>(), ...);
    }
};

}  // namespace archery
