/*
 * Loads grounds and their presets through RoundManager and checks what is in the world afterwards,
 * also when a load fails, is cancelled or is overtaken by another. Loading takes several frames,
 * so tests request a stage and then wait with waitUntilLoaded before they look at the result. The
 * phase matters too: it decides where a failed load leads, and going through a hunt makes the next
 * load choose another preset. The last tests cover the start of a round, its players and the
 * server's notices.
 */
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/WorldTables.h"
#include "engine/object/Layers.h"
#include "game/hunt/HuntFixture.h"
#include "hunt/InputManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "title/QORNetworkManager.h"

using namespace archery;
using Phase = CommonDefine::Phase;
using LoadResult = RoundManager::LoadResult;

namespace {

class RoundManagerTest : public HuntTest {
protected:
    static void enter(Phase phase) { PhaseManager::Instance()->ChangePhase(phase, false, true, true); }

    // Counts whole trees and not just the roots, so that an object left behind as a child of
    // another is noticed too.
    size_t objects() const {
        size_t count = 0;
        for (SceneObject* root : world.allRoots()) root->eachInTree([&](SceneObject&) { ++count; });
        return count;
    }
    static PanelPopupCommon& notice() { return *PrefabManager::panel<PanelPopupCommon>(); }
};

}  // namespace

TEST_F(RoundManagerTest, EveryGroundLoadsAndLeavesNothingBehind) {
    size_t before = 0;
    for (int pass = 0; pass < 10; ++pass) {
        // Goes by index until there is no further stage, so a new stage in the table is covered
        // without a change here.
        for (int i = 0; const CRefStage* stage = DataManager::Instance().GetStageRefIndex(i); ++i) {
            round().LoadMainMap(stage->StageID);
            ASSERT_TRUE(waitUntilLoaded()) << stage->MapAssetName;
            ASSERT_TRUE(round().GetStartTransform());
            EXPECT_TRUE(round().Sun());
            // A Ref turns false once its object is destroyed, which is checked below. A plain
            // pointer could not tell.
            const Ref<SceneObject> preset = round().GetStartTransform()->parent();
            round().SetVisbleRoundObject(false);
            EXPECT_FALSE(round().GetCurrRound()->isActiveAndEnabled());
            EXPECT_FALSE(preset->activeInHierarchy());
            round().SetVisbleRoundObject(true);
            EXPECT_TRUE(preset->activeInHierarchy());

            // Going into a hunt and back marks the preset as used. The load after it has to bring
            // another one, while a repeated load without a hunt keeps what is there.
            enter(Phase::InGame);
            round().StartRound();
            enter(Phase::Main);
            round().LoadMainMap(stage->StageID);
            ASSERT_TRUE(waitUntilLoaded());
            EXPECT_FALSE(preset) << "after a hunt, another preset is loaded";
            const Transform* start = round().GetStartTransform();
            ASSERT_TRUE(start);
            round().LoadMainMap(stage->StageID);
            EXPECT_TRUE(round().IsLoadComplete());
            EXPECT_EQ(round().GetStartTransform(), start) << "only once";
            enter(Phase::Main);
        }
        round().Clear(true);
        // Frames have to pass before counting, because objects may be removed later than the call
        // to Clear.
        world.frame(2);
        world.frame(0.01);
        // The first pass sets the measure, since it may create objects that stay for good. The
        // nine passes after it must not add to them.
        if (pass == 0) before = objects();
    }
    EXPECT_EQ(objects(), before);
}

TEST_F(RoundManagerTest, AFailedLoadIsReportedAndLeadsBack) {
    const fs::path files = ownFiles();
    // Three kinds of damage: a ground that is missing, one cut off after 1000 bytes, and a ground
    // whose preset is missing.
    fs::remove(files / "mapforest.ab");
    fs::resize_file(files / "maplake.ab", 1000);
    fs::remove(files / "mapcanyonpreset.ab");
    for (const int stage : {3, 2, 5}) {
        // Blocks touches as during a real load. If a failure left this on, the player could not
        // press the button of the notice.
        UIPopupPanelManager::Instance()->OpenTouchDefence();
        enter(Phase::InGameDuelReady);
        ASSERT_TRUE(round().LoadDuelMap(stage));
        EXPECT_FALSE(waitUntilLoaded());
        EXPECT_EQ(round().Result(), LoadResult::Failed) << stage;
        EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
        run(1);
        ASSERT_TRUE(notice().activeInHierarchy());
        // Nothing of the stage may stay, not even a ground that loaded well while its preset
        // failed.
        EXPECT_TRUE(world.roots(std::string(round().CurrStageRef()->MapAssetName)).empty());
        tap(notice().m_CenterOkBtn.get());
        run(1);
        EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), Phase::Main);
    }
    round().LoadMainMap(1);
    EXPECT_TRUE(waitUntilLoaded()) << "other grounds can still be loaded";

    // The same damaged stage, but requested from the lobby this time, where there is no earlier
    // page to return to.
    round().LoadMainMap(3);
    EXPECT_FALSE(waitUntilLoaded());
    run(1);
    tap(notice().m_CenterOkBtn.get());
    run(1);
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), Phase::Title)
        << "in the lobby, a failed load leads to the title";
}

TEST_F(RoundManagerTest, TheStageRequestedLastIsLoaded) {
    // Requests overlap, some a frame apart and some within one frame. Those given up must neither
    // finish later nor leave objects, which is why another second passes before the roots are
    // counted.
    round().LoadMainMap(1);
    world.frame(0.01);
    round().LoadMainMap(2);
    world.frame(0.01);
    round().LoadMainMap(1);
    round().LoadMainMap(3);
    ASSERT_TRUE(waitUntilLoaded());
    run(1);
    // Roots are looked up by the name of the map, under which both the ground and its preset are
    // filed.
    EXPECT_EQ(world.roots("MapForest").size(), 2) << "ground and preset";
    EXPECT_TRUE(world.roots("MapMeadow").empty());
    EXPECT_TRUE(world.roots("MapLake").empty());

    const Transform* start = round().GetStartTransform();
    round().LoadMainMap(99);
    EXPECT_FALSE(round().LoadDuelMap(99));
    EXPECT_TRUE(round().IsLoadComplete()) << "a stage that does not exist changes nothing";
    ASSERT_TRUE(round().LoadDuelMap(3));
    EXPECT_EQ(round().GetStartTransform(), start) << "a duel on the same stage keeps the preset";
    EXPECT_EQ(round().GetRoundTurnTime(), 120);
    // Accepted because stage 3 is still loaded. Starting solo also replaces the turn time of the
    // duel.
    EXPECT_TRUE(round().StartInGameReady(EGameMode::Solo, 3));
    EXPECT_EQ(round().GetRoundTurnTime(), 150);
}

TEST_F(RoundManagerTest, ALoadCanBeCancelledAndStartedAgain) {
    round().LoadMainMap(1);
    // One frame lets the load begin, so that Clear has something to cancel.
    world.frame(0.01);
    round().Clear(false);
    EXPECT_EQ(round().Result(), LoadResult::None);
    round().LoadMainMap(1);
    ASSERT_TRUE(waitUntilLoaded());

    // While another preset is loading, and if that is cancelled, the former one stays in use.
    enter(Phase::InGame);
    // After this round the next load wants another preset, which gives the checks below a load to
    // interrupt.
    round().StartRound();
    enter(Phase::Main);
    AssetManager::Instance()->ClearAssets({"mapmeadow"});  // so that loading another preset takes a moment
    round().LoadMainMap(1);
    const Transform* start = round().GetStartTransform();
    EXPECT_FALSE(round().IsLoadComplete());
    // With false, only the load under way is dropped, and the ground and preset in use stay. With
    // true, as at the end of this test, these go as well.
    round().Clear(false);
    EXPECT_TRUE(round().IsLoadComplete());
    run(1);
    EXPECT_EQ(round().GetStartTransform(), start);
    EXPECT_EQ(world.roots("MapMeadow").size(), 2);

    // Preset 9 does not exist: the former one stays in use.
    CReferenceManager::Instance().RegistRefFTUEConfig({{.name = "1stSingleGame_AnimalPreset", .value = "9"}});
    round().LoadMainMap(1);
    ASSERT_TRUE(waitUntilLoaded());
    EXPECT_EQ(round().GetStartTransform(), start);

    resources().setFolder(folder / "builtin");
    // There is no built-in file for preset 9 yet, so this reports failure. Once the file is
    // written, the same call succeeds.
    EXPECT_FALSE(round().SetPresetLoad());
    writeFile(folder / "builtin/Preset/MapMeadowPreset/MapMeadowPreset9.obj.json",
              R"({"format": 1, "name": "Other", "components": [{"type": "BasePreset", "data": {"MoveAbleX": 2}}]})");
    EXPECT_TRUE(round().SetPresetLoad());
    EXPECT_EQ(round().GetMoveAbleX(), 2);
    // Still two: the new preset has taken the place of the former one and was not added to it.
    EXPECT_EQ(world.roots("MapMeadow").size(), 2);

    round().Clear(true);
    // Without a stage the getters return zeros, so callers can still ask after Clear.
    EXPECT_EQ(round().CurrStageID(), 0);
    EXPECT_EQ(round().GetStartPos(), Vec3(0));
    EXPECT_EQ(round().GetMoveAbleX(), 0);
    EXPECT_TRUE(world.roots("MapMeadow").empty());
}

TEST_F(RoundManagerTest, InactiveObjectsStayInactiveWhenAGroundIsShown) {
    const std::string ground = bundleOf("testmap", {{"TestMap.obj.json", R"({"format": 1, "roots": [
        {"name": "On"}, {"name": "Off", "active": false},
        {"name": "1", "layer": "GUI", "components": [{"type": "Light"}]},
        {"name": "2", "layer": "Sun", "components": [{"type": "Light"}]},
        {"name": "3", "components": [{"type": "Light"}]},
        {"name": "4", "layer": "Sun", "components": [{"type": "Light"}]}]})"}},
                                        "TestMap");
    const std::string presets = bundleOf("testmappreset", {{"TestMapPreset1.obj.json", R"({"format": 1,
        "name": "Preset", "components": [{"type": "BasePreset"}]})"}});
    // Each line of the list carries the hash of its bundle, so the bundles have to be made before
    // the list.
    const fs::path files =
        ownFiles("1,testmap.ab,0," + bundleHash(ground) + "\n1,testmappreset.ab,0," + bundleHash(presets) + "\n");
    writeFile(files / "testmap.ab", ground);
    writeFile(files / "testmappreset.ab", presets);
    CReferenceManager::Instance().RegistRefStage({{.StageID = 1, .MapAssetName = "TestMap", .PresetMaxCount = 1}});
    DataManager::Instance().SetArchive(nullptr, {});
    DataManager::Instance().Clear();
    DataManager::Instance().Load();

    // Hidden before the load begins: what arrives later has to be hidden as well.
    round().SetVisbleRoundObject(false);
    round().LoadMainMap(1);
    ASSERT_TRUE(waitUntilLoaded());
    const auto names = [&] {
        std::string on;
        for (const SceneObject* root : world.roots("TestMap"))
            if (root->activeSelf()) on += root->name + " ";
        return on;
    };
    EXPECT_EQ(names(), "");
    round().SetVisbleRoundObject(true);
    // "Off" is missing: showing the ground restores the state each object had in its file instead
    // of activating all of them.
    EXPECT_EQ(names(), "On 1 2 3 4 Preset ");
    // Objects 2 and 4 are both lights on the layer Sun, and the later one is taken. Lights on
    // other layers do not count.
    EXPECT_EQ(round().Sun()->object().name, "4");
}

TEST_F(RoundManagerTest, ARoundActivatesTouchInputArcherAndCamera) {
    EXPECT_FALSE(round().StartInGameReady(EGameMode::Solo, 1)) << "this stage is not loaded";
    // A duel may get ready before its stage is loaded. It keeps the number for the later load, and
    // reading the number clears it.
    EXPECT_TRUE(round().StartInGameReady(EGameMode::Duel, 4));
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), Phase::InGameDuelReady);
    EXPECT_EQ(round().GetTargetStageID(), 4);
    EXPECT_EQ(round().GetTargetStageID(), 0) << "the stage is returned only once";
    EXPECT_EQ(round().GetRoundTurnTime(), 60) << "without a mode";
    EXPECT_EQ(round().GetRoundStartRunningTime(), 30);
    EXPECT_EQ(round().TimeOutDuration(), 0);

    using ShotSteps = CommonDefine::ShotSteps;
    round().SetActiveRound(true, true);
    EXPECT_TRUE(InputManager::Instance()->IsActive());
    EventManager::ExcuteEvent_ShotStep(ShotSteps::Ready, true);
    round().SetActiveRound(false, false);
    EXPECT_FALSE(InputManager::Instance()->IsActive());
    // Sent while the round is inactive, so neither the players nor the camera may hear it: both
    // stay at Ready.
    EventManager::ExcuteEvent_ShotStep(ShotSteps::Shot, true);
    EXPECT_EQ(PlayerManager::Instance()->ShotStep(), ShotSteps::Ready);
    EXPECT_EQ(CameraManager::Instance()->ShotStep(), ShotSteps::Ready);
}

TEST_F(RoundManagerTest, ADuelCanBeTriedWithoutAServer) {
    PlayerManager& players = *PlayerManager::Instance();
    round().LoadMainMap(2);
    round().SetPlayerInfo();
    ASSERT_TRUE(players.m_MyCharacter);
    EXPECT_FALSE(players.OpponetInfo()) << "a solo hunt has no opponent";
    ASSERT_TRUE(round().LoadDuelMap(2));
    // The same call as above, but after LoadDuelMap it has to supply an opponent too. The guest's
    // PID must differ from the player's own, or the two could not be told apart.
    round().SetPlayerInfo();
    EXPECT_EQ(players.OpponetInfo()->Who().PlayerName, "Guest0001");
    EXPECT_NE(players.OpponetInfo()->Who().PID, players.m_MyCharacter->Who().PID);
}

TEST_F(RoundManagerTest, HearsFromTheServerHowARoundEnds) {
    // Called for its effect alone, before the first notice is sent. The result is not used.
    QORNetworkManager::Instance();
    CNetworkManager& server = CNetworkManager::Instance();
    int opponentStarts = 0;
    EventManager::SetEvent_OpponentRounStart([&] { ++opponentStarts; }, true);
    server.NotifyOpponentHuntingRoundStartInfoEvent();
    EXPECT_EQ(opponentStarts, 1);

    server.NotifyHuntingRoundEndInfoEvent(
        std::make_shared<CNotifyHuntingRoundEndInfo>(CNotifyHuntingRoundEndInfo{.PID = 5, .Score = 3}));
    // Round ends are kept by player, so the packet is looked up with the PID it came with.
    EXPECT_EQ(round().GetRoundEndPacket(5)->Score, 3);
    UIPopupPanelManager::Instance()->OpenTouchDefence();
    server.NotifyFieldEndInfoEvent(std::make_shared<CNotifyFieldEndInfo>(CNotifyFieldEndInfo{.IsTimeOut = true}));
    EXPECT_TRUE(round().PacketGameEnd()->IsTimeOut);
    // The end of the game also has to lift the block on touches, which may still be on from
    // waiting for the server.
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
}
