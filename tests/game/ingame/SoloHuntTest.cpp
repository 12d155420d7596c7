// A hunt alone from the play button on, with a server that says what each test needs.

#include "game/hunt/HerdFixture.h"
#include "hunt/TempInfoManager.h"
#include "ingame/PhaseInGame.h"
#include "ingame/PhaseInGameReady.h"
#include "ingame/PhaseInGameResult.h"
#include "net/calls/QORNetworkManager.h"
#include "phases/PhaseManager.h"
#include "phases/Phases.h"

using namespace archery;
using Phase = CommonDefine::Phase;

namespace {

constexpr int64_t Self = 77, Stranger = 78;

// Builds the message with which the server opens a field: one player with an attached bow, one
// deer and one random value. Some of its numbers come back in the tests: FieldID 5 as MatchRoomID,
// DrawTime 0.3 as the zoom time. With Stranger as the argument it is a field in which the player
// does not take part.
std::shared_ptr<CReadyToStartFieldReq> fieldOf(int64_t player) {
    auto self = std::make_shared<CFieldPlayerInfo>();
    self->PID = player;
    self->BowInfo = std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1, .Rank = 1, .IsAttached = true});
    self->BowInfo->StatInfo = std::make_shared<CBowInfo::CStatInfo>(
        CBowInfo::CStatInfo{.MinDamage = 90, .MaxDamage = 110, .Range = 100, .DrawTime = 0.3f, .ReloadTime = 0.4f});
    self->BowMateryInfo = std::make_shared<CBowMasteryInfo>(CBowMasteryInfo{.CountryID = 1, .Level = 1});
    auto deer = std::make_shared<CSpawnedAnimalInfo>(CSpawnedAnimalInfo{.SpawnID = 1, .AnimalID = 1003, .HP = 100});
    return std::make_shared<CReadyToStartFieldReq>(CReadyToStartFieldReq{.GameMode = EGameMode::Solo,
                                                                         .StageID = 1,
                                                                         .FieldID = 5,
                                                                         .FieldPlayerInfos = {self},
                                                                         .RandomValues = {5000},
                                                                         .SpawnedAnimalInfos = {deer}});
}

class SoloHunt : public HerdTest {
protected:
    // The phases have to exist as components before MovePhaseMain is called. A missing ground is
    // thrown as an exception because GoogleTest's ASSERT macros cannot be used in a constructor.
    SoloHunt() {
        AccountManager::Instance().Save(Self, "key");
        AccountManager::Instance().SetAnimalLureInfos({std::make_shared<CAnimalInfo>(
            CAnimalInfo{.AnimalID = 1001, .LureLevel = 1, .StageID = 1, .IsAttached = true})});
        SceneObject* phases = SceneObject::create("Phases");
        SceneObject::create("Main", phases)->addComponent<PhaseMain>();
        SceneObject::create("Ready", phases)->addComponent<PhaseInGameReady>();
        SceneObject::create("InGame", phases)->addComponent<PhaseInGame>();
        SceneObject::create("Result", phases)->addComponent<PhaseInGameResult>();
        PhaseManager::Instance()->MovePhaseMain();
        QORNetworkManager::Instance();
        if (!loaded()) throw std::runtime_error("the ground is missing");
    }

    static Phase phase() { return PhaseManager::Instance()->CurrentPhase(); }
    static bool isBlocked() { return UIPopupPanelManager::IsActiveInputDefence(); }
    static PlayerManager& players() { return *PlayerManager::Instance(); }
    static CNetworkManager& server() { return CNetworkManager::Instance(); }
    static bool hasNotice() { return PrefabManager::panel<PanelPopupCommon>()->activeSelf(); }

    void play() { ASSERT_TRUE(round().StartInGameReady(EGameMode::Solo, 1)); }
    // Leads from the lobby into a running hunt by playing the server's part: the field message
    // brings on the InGame phase, the start message frees the input. It has to be called in the
    // lobby, where the play button is.
    void hunt() {
        play();
        server().ReadyToStartFieldReqEvent(fieldOf(Self));
        ASSERT_TRUE(playUntil([] { return phase() == Phase::InGame; }));
        EXPECT_TRUE(isBlocked()) << "until the server starts the field";
        startField();
        // This is the one deer of fieldOf. An animal left over from an earlier hunt would keep the
        // count from being 1.
        ASSERT_TRUE(playUntil([] { return manager().ListAnimals().size() == 1; }));
    }
    // The field ends 200 seconds after the server's present time, which is longer than the tests
    // wait. No frame runs between the message and the check, so the input has to be free at once.
    static void startField() {
        server().NotifyFieldStartInfoEvent(std::make_shared<CNotifyFieldStartInfo>(
            CNotifyFieldStartInfo{server().ServerTime() + TimeSpan::seconds(200), {}}));
        EXPECT_FALSE(isBlocked());
    }
    // Whether the result counts as the player's own depends on its PID, so callers have to set it.
    static void endField(const CFieldResultInfo& result, bool isTimeOut = false) {
        server().NotifyFieldEndInfoEvent(std::make_shared<CNotifyFieldEndInfo>(
            CNotifyFieldEndInfo{EGameMode::Solo, isTimeOut, {std::make_shared<CFieldResultInfo>(result)}}));
    }
    // Nothing comes from the server any more.
    bool reachesLobby(double seconds) {
        // The limit is measured on the world's real time in frames of 0.1 seconds. With 0 seconds
        // no frame runs, so the return must already have happened inside the event that caused it.
        const double end = world.clock().realTime + seconds;
        while (phase() != Phase::Main && world.clock().realTime < end) world.frame(0.1);
        // Being in the lobby is not enough: a touch defence left standing would make it useless.
        return phase() == Phase::Main && !isBlocked();
    }
};

}  // namespace

TEST_F(SoloHunt, LeadsFromThePlayButtonToTheTrophyAndBack) {
    hunt();
    EXPECT_EQ(round().MatchRoomID, 5);
    EXPECT_EQ(players().GetCurrentPlayerPID(), Self);
    EXPECT_FLOAT_EQ(TempInfoManager::Instance()->ZoomInMainCamTime, 0.3f) << "the server's bow";

    QORNetworkManager::Instance()->SendKilledAnimalInfo(1, EShotType::HeartShot, 120, 30);
    // The second report names no animal. If it were taken, the kill of the first one would be
    // lost.
    QORNetworkManager::Instance()->SendKilledAnimalInfo(0, EShotType::None, 0, 0);
    EXPECT_TRUE(players().IsAnimalKill()) << "one report a round";
    // The score of 900 travels in this message and is read back below through GetRoundEndPacket.
    server().NotifyHuntingRoundEndInfoEvent(
        std::make_shared<CNotifyHuntingRoundEndInfo>(CNotifyHuntingRoundEndInfo{Self, 1, 1, 1003, 900}));
    endField({.PID = Self, .Score = 900});
    ASSERT_TRUE(until(10, [] { return phase() == Phase::InGameResult; }));
    EXPECT_FALSE(isBlocked());
    EXPECT_EQ(round().GetRoundEndPacket(Self)->Score, 900);
    PhaseManager::Instance()->MovePhaseMain();
    EXPECT_TRUE(manager().ListAnimals().empty());
    // A second hunt in the same world shows that nothing of the first one stands in its way.
    hunt();
}

TEST_F(SoloHunt, EndsInTheLobbyWithoutATrophy) {
    const struct {
        const char* what;
        CFieldResultInfo result;
        bool isTimeOut;
        double seconds;
    } cases[] = {{"given up", {.PID = Self, .IsLeft = true}, false, 0},
                 {"not among the results", {.PID = Stranger, .Score = 5}, false, 0},
                 {"the time is up", {.PID = Self}, true, 5},
                 {"all animals are gone", {.PID = Self}, false, 5}};
    // The cases share one world, so each hunt starts from the lobby to which the case before has
    // returned. Cases with 0 seconds must return at once, the others may take up to 5 seconds.
    for (const auto& [what, result, isTimeOut, seconds] : cases) {
        hunt();
        // A round without a kill is reported here. When the time is up, the player has not shot,
        // so nothing is sent before the end.
        if (!isTimeOut) QORNetworkManager::Instance()->SendKilledAnimalInfo(0, EShotType::None, 0, 0);
        endField(result, isTimeOut);
        EXPECT_TRUE(reachesLobby(seconds)) << what;
        EXPECT_FALSE(hasNotice()) << what;
    }
}

TEST_F(SoloHunt, ASilentServerIsLeftAfterAMinute) {
    // Narrows the return down to between 55 and 65 seconds of silence: the first wait must fail,
    // the second one continues it for 10 more. The notice must then close without leading out of
    // the lobby.
    const auto expectLeft = [&](const char* when) {
        EXPECT_FALSE(reachesLobby(55)) << when;
        EXPECT_TRUE(reachesLobby(10)) << when;
        EXPECT_TRUE(hasNotice()) << when;
        run(1);
        tap(PrefabManager::panel<PanelPopupCommon>()->m_CenterOkBtn.get());
        run(1);
        EXPECT_EQ(phase(), Phase::Main) << when;
    };
    play();
    expectLeft("after the join");

    play();
    server().ReadyToStartFieldReqEvent(fieldOf(Self));
    ASSERT_TRUE(playUntil([] { return phase() == Phase::InGame; }));
    // The field is loaded, but the start message is left out, so the input is still blocked while
    // the time runs.
    expectLeft("before the start");

    hunt();
    QORNetworkManager::Instance()->SendKilledAnimalInfo(1, EShotType::HeartShot, 120, 30);
    expectLeft("after the kill");

    hunt();
    QORNetworkManager::Instance()->SendNotifyLeaveFieldInfo(false);
    expectLeft("after giving up");
}

TEST_F(SoloHunt, AFieldThatCannotBeginLeadsBack) {
    play();
    // The refusal takes the place of the field message. It must lift the touch defence itself,
    // without a frame in between.
    server().JoinStageAckEvent(std::make_shared<CJoinStageAck>(CJoinStageAck{EErrorCode::STAGE_PLAYER_LEVEL_IS_LOW}));
    EXPECT_FALSE(isBlocked());
    run(1);
    tap(PrefabManager::panel<PanelPopupCommon>()->m_CenterOkBtn.get());
    EXPECT_EQ(phase(), Phase::Main);
    server().ReadyToStartFieldReqEvent(fieldOf(Self));
    run(2);
    EXPECT_EQ(phase(), Phase::Main) << "nobody waits for it any more";

    play();
    // The field is refused as soon as it arrives, because the player's PID is not among its
    // players.
    server().ReadyToStartFieldReqEvent(fieldOf(Stranger));
    EXPECT_TRUE(reachesLobby(0)) << "without the player";
    EXPECT_TRUE(hasNotice());

    play();
    round().ResetPreset();
    server().ReadyToStartFieldReqEvent(fieldOf(Self));
    // The end follows the field message without a frame in between, so it arrives while the field
    // is still being prepared.
    endField({.PID = Self, .IsLeft = true}, true);
    EXPECT_TRUE(reachesLobby(0)) << "it ended before it began";
}
