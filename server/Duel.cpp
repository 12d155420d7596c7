/*
 * Takes a two-player match from the search for an opponent to the settled result. Both players'
 * hunts point to one Duel through a shared_ptr, while the match queue holds references that do not
 * keep it alive. joinDuel pairs the player with a waiting duel or queues a new one, and updateDuel
 * then drives everything: it moves the shared duel's phase on, then lets the calling player's own
 * hunt catch up. One player's context cannot send to the other, so news for the opponent waits in
 * that side's pendingMessages until the opponent's own update. Rewards are likewise settled per
 * player, each in their own update.
 */
#include "server/Duel.h"

#include <algorithm>

#include "data/tables/AnimalTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/WorldTables.h"
#include "net/game/QuestInfos.h"
#include "server/Animals.h"
#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

static constexpr TimeSpan PreparingLimit = TimeSpan::seconds(120);  // loading, and choosing a lure
static constexpr TimeSpan WaitingLimit = TimeSpan::seconds(50);     // once one player is ready; clients wait for 60 s
static constexpr TimeSpan LateShots = TimeSpan::seconds(1);         // for reports that were on their way
static constexpr size_t Candidates = 3;                             // as many as a client shows
static constexpr uint8_t PaidDuelsPerDay = 5;
static constexpr int32_t CoinsPerDuel = 40;
static constexpr int32_t TrophiesPerDuel = 30;
static constexpr uint8_t DuelPointsPerWin = 3;

static bool holds(const std::vector<int32_t>& list, int32_t item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

static Duel::Side& ownSide(Context& context) {
    return context.hunt->duel->sides[context.hunt->side];
}
// Valid only once the second side has joined: while the duel is Waiting, sides has one entry and
// this index would be out of range.
static Duel::Side& otherSide(Context& context) {
    return context.hunt->duel->sides[1 - context.hunt->side];
}

// ---- the result

int32_t Duel::scoreOf(size_t side) const {
    // Takes the best score per animal, not the sum of all rounds, and skips animals that are not
    // targets. The sum therefore depends on decideTargets having cut the targets down to the final
    // two.
    int32_t sum = 0;
    for (const auto& [animal, score] : sides[side].best)
        if (holds(targets, animal)) sum += score;
    return sum;
}

// The side asked about is checked first, so when both have gone, both calls return Lose and nobody
// wins. Scores matter only if both stayed.
EFieldResultType Duel::resultOf(size_t side) const {
    const auto isGone = [&](size_t one) { return sides[one].hasLeft || sides[one].hasGivenUp; };
    if (isGone(side)) return EFieldResultType::Lose;
    if (isGone(1 - side)) return EFieldResultType::Win;
    const int32_t lead = scoreOf(side) - scoreOf(1 - side);
    return lead > 0 ? EFieldResultType::Win : lead < 0 ? EFieldResultType::Lose : EFieldResultType::Draw;
}

// One side's result, as both players are told.
static std::shared_ptr<CFieldResultInfo> makeResult(const Duel& duel, size_t side) {
    // The stage has to be a key in both sides' hunters, as at() throws otherwise. Trophies come
    // from this stored hunter and not from the account, so reward changing one player's account
    // does not shift what the other is told.
    const CFieldPlayerInfo& player = *duel.sides[side].hunters.at(duel.stageID);
    auto result = std::make_shared<CFieldResultInfo>();
    result->PID = player.PID;
    result->IsLeft = duel.sides[side].hasLeft;
    result->IsGiveUp = duel.sides[side].hasGivenUp;
    result->fieldResultType = duel.resultOf(side);
    result->Score = duel.scoreOf(side);
    if (result->fieldResultType == EFieldResultType::Win) result->RewardTrophy = TrophiesPerDuel;
    // A loss costs two thirds of a win, 30 * 2 / 3 = 20, but no more than the player has: with 12
    // trophies the change is -12 and the total ends at 0, not below.
    if (result->fieldResultType == EFieldResultType::Lose)
        result->RewardTrophy = -std::min(player.Trophy, TrophiesPerDuel * 2 / 3);
    result->Trophy = player.Trophy + result->RewardTrophy;
    return result;
}

// Whether the player gets the tutorial's chest. Only once, as it is the client that reports the tutorial's progress.
static bool isTutorialChestDue(const Context& context) {
    return context.account.State.Tutorial.TutorialStep < ETutorialStep::ChestOpen && !context.account.HasLessonChest;
}

static void giveVictoryChest(Context& context, CFieldResultInfo& result) {
    Progress& state = context.account.State;
    for (const auto& chest : state.VictoryChests.VictoryChestInfos) {
        // A ChestID of 0 marks a free slot. If none is free, the loop ends without a chest and
        // HasLessonChest stays unset, so a tutorial chest remains due for a later duel.
        if (chest->ChestID != 0) continue;
        const CRefFTUEConfig* tutorial = context.tables.FindRefFTUEConfig("ChestTutorial_ChestID");
        if (tutorial && isTutorialChestDue(context)) {
            result.VictoryChestID = configNumber(&tutorial->value, 0);
            context.account.HasLessonChest = true;
        } else if (const auto* order = context.tables.FindRefVictoryChestOrder(context.hunt->stageID)) {
            // Chest grades rotate with the number of wins, which reward has already raised: with
            // an order of 4 entries, win 1 takes index 0, win 4 index 3 and win 5 index 0 again.
            // The max covers a lost tutorial duel with no wins yet, where the index would
            // otherwise be -1.
            const auto* turn = (*order)[static_cast<size_t>(std::max(state.Duels.TotalWinCnt, 1) - 1) % order->size()];
            // The loop does not stop at a match, so if several chests have the grade, the last row
            // counts.
            for (const CRefChest& row : context.tables.GetRefChests())
                if (row.VictoryChestGrade == turn->VictoryChestGrade) result.VictoryChestID = row.ChestID;
        }
        chest->ChestID = result.VictoryChestID;
        chest->UnlockStageID = state.Level.MaxUnlockStageID;
        return;
    }
}

// Whether this is the tutorial's duel. Even a lost one brings a chest, as the tutorial continues with that.
static bool isTutorialDuel(const Context& context) {
    return context.account.State.Tutorial.TutorialStep < ETutorialStep::DuelMode;
}

// Writes one player's result into their account and fills in the rewards that own reports back.
// The win has to be counted before giveVictoryChest, which picks the chest by TotalWinCnt.
static void reward(Context& context, CFieldResultInfo& own) {
    Account& account = context.account;
    CNotifyDuelMatchRecordInfo& career = account.State.Duels;
    countForQuests(context, EGeneralQuestConditionType::DuelPlay);
    if (own.fieldResultType == EFieldResultType::Win) {
        ++career.TotalWinCnt;
        // One signed number holds both kinds of streak: wins count up from 0, losses down. A win
        // at -3 gives 1, a loss at 2 gives -1, and a draw leaves it alone.
        career.StreakCnt = std::max(career.StreakCnt, 0) + 1;
        career.TotalWinTrophy += own.RewardTrophy;
        CDuelChestInfo& chest = *account.State.DuelChest.DuelChestInfo;
        // Points stop at the chest's target: with 8 of 10 points a win brings 2 instead of 3, and
        // a full chest brings 0.
        own.RewardDuelPoint = static_cast<uint8_t>(std::min<int>(DuelPointsPerWin, chest.TargetPoint - chest.Point));
        chest.Point = static_cast<uint8_t>(chest.Point + own.RewardDuelPoint);
        own.DailyDuelWinCoinRewardInfo = payDailyCoins(context, account.Today.PaidDuels, PaidDuelsPerDay, CoinsPerDuel);
        // Without a season to enter, only the ranking is skipped; the other rewards of the win
        // still apply.
        if (SeasonRecord* season = enterSeason(account, context.tables, context.now))
            changeRankingScore(context, ERankingType::WinPoint, [&] { ++season->WinPoint; });
        countForQuests(context, EGeneralQuestConditionType::DuelWin);
    } else if (own.fieldResultType == EFieldResultType::Lose) {
        ++career.TotalLoseCnt;
        career.StreakCnt = std::min(career.StreakCnt, 0) - 1;
    } else {
        ++career.TotalDrawCnt;
    }
    const bool isWin = own.fieldResultType == EFieldResultType::Win;
    // In the tutorial's duel a draw or giving up still brings the chest, but leaving does not.
    if (isWin || (isTutorialDuel(context) && isTutorialChestDue(context) && !own.IsLeft))
        giveVictoryChest(context, own);
    career.Trophy = own.Trophy;
    career.BestTrophy = std::max(career.BestTrophy, career.Trophy);
    career.BestWinningStreakCnt = std::max(career.BestWinningStreakCnt, career.StreakCnt);
    // Negating turns a losing streak of -4 into 4. During a winning streak the value is negative
    // and cannot beat the record.
    career.BestLosingStreakCnt = std::max(career.BestLosingStreakCnt, -career.StreakCnt);
}

// Settles the duel for the calling player only. reward has to come before leaveField, because
// giveVictoryChest still reads context.hunt, and before DuelEnd is built, so that the player's own
// result includes the chest and points. The local shared_ptr keeps the duel alive for the second
// makeResult whatever happens to the hunt.
CNotifyFieldEndInfo settleDuel(Context& context) {
    const std::shared_ptr<Duel> duel = context.hunt->duel;
    const size_t side = context.hunt->side;
    const auto own = makeResult(*duel, side);
    reward(context, *own);
    leaveField(context);
    context.account.DuelEnd = {EGameMode::Duel, duel->isTimeOut, {own, makeResult(*duel, 1 - side)}};
    return *context.account.DuelEnd;
}

// ---- bringing two together

// Chooses the animals that the players can choose from: up to two lures of each player in turn, first those for this
// stage, and of these first the ones that both have. If that makes fewer than two, the stage's own animals are added,
// common ones first, as the others take a strong bow.
static std::vector<int32_t> chooseCandidates(Context& context, int32_t stageID, std::vector<Duel::Side> sides) {
    std::vector<int32_t> local;
    for (const CRefAnimal& animal : context.tables.GetRefAnimals())
        if (animal.IsDisplay && animal.LureStage == stageID) local.push_back(animal.AnimalID);
    // Shuffling before a stable sort leaves animals of equal rarity in random order. The lures
    // below are treated the same way.
    std::shuffle(local.begin(), local.end(), context.random);
    std::stable_sort(local.begin(), local.end(), [&](int32_t a, int32_t b) {
        return context.tables.FindRefAnimal(a)->Rarity < context.tables.FindRefAnimal(b)->Rarity;
    });
    // Lower is better. With two sides, a local animal that both have ranks 0, a local one that
    // only one has 1, a foreign one that both have 10, and a foreign one that one has 11. The 10
    // must stay above the number of sides, or ownership would outweigh the stage.
    const auto rank = [&](int32_t animal) {
        return std::count_if(sides.begin(), sides.end(), [&](const auto& side) { return !holds(side.lures, animal); }) +
               (holds(local, animal) ? 0 : 10);
    };
    std::vector<int32_t> chosen;
    const auto add = [&](int32_t animal) {
        if (chosen.size() < Candidates && !holds(chosen, animal)) chosen.push_back(animal);
    };
    // The sides were passed by value, so this reordering does not touch the duel's own lists.
    for (Duel::Side& side : sides) {
        std::shuffle(side.lures.begin(), side.lures.end(), context.random);
        std::stable_sort(side.lures.begin(), side.lures.end(), [&](int32_t a, int32_t b) { return rank(a) < rank(b); });
    }
    // Turns alternate between the players: if the first has A and C on top and the second B and D,
    // the result is A, B, C, and D no longer fits. A duplicate takes no place.
    for (size_t turn = 0; turn < 2; ++turn)
        for (const Duel::Side& side : sides)
            if (turn < side.lures.size()) add(side.lures[turn]);
    // Can still end with fewer than two if the stage has too few animals; joinDuel checks for
    // that.
    for (const int32_t animal : local)
        if (chosen.size() < 2) add(animal);
    return chosen;
}

// Needs both sides in place, as the candidates come from their lures, and a stage for which both
// have a hunter, as openField and makeResult look it up with at().
static void prepare(Context& context, Duel& duel, int32_t stageID) {
    duel.phase = Duel::Phase::Preparing;
    duel.phaseEnd = context.now + PreparingLimit;
    duel.stageID = stageID;
    duel.fieldID = context.now.ticks;
    duel.randomValues = drawRandomValues(context);
    duel.targets = chooseCandidates(context, stageID, duel.sides);
}

// The highest stage where both may hunt; 0 when there is none.
static int32_t commonStage(const Duel::Side& one, const Duel::Side& other) {
    // Goes through the first side's stages from the top: with stages 1 to 3 against 1 and 2, the
    // result is 2.
    for (auto stage = one.hunters.rbegin(); stage != one.hunters.rend(); ++stage)
        if (other.hunters.contains(stage->first)) return stage->first;
    return 0;
}

void joinDuel(Context& context, int32_t stageID) {
    Duel::Side self;
    for (const auto& animal : context.account.Owned.Animals.AnimalInfos)
        if (findOwnLureLevel(context, animal->AnimalID)) self.lures.push_back(animal->AnimalID);
    // Checked before abandonHunt, so that a refused request does not cost the player the current
    // hunt.
    require(chooseCandidates(context, stageID, {self}).size() >= 2, EErrorCode::STAGE_NOT_ENOUGH_DUEL_TARGET_ANIMALS);
    abandonHunt(context);
    // A hunter is made for every permitted stage up to the requested one, so that an opponent
    // limited to lower stages can still be matched.
    for (int32_t stage = 1; stage <= stageID; ++stage)
        if (auto hunter = makeHunter(context, stage); hunter && findMode(context, stage, EGameMode::Duel))
            self.hunters[stage] = std::move(hunter);

    Hunt hunt;
    hunt.phase = Hunt::Phase::Searching;
    hunt.mode = EGameMode::Duel;
    hunt.stageID = stageID;
    hunt.phaseEnd = context.now + context.matchQueue.maxWait;
    auto& waiting = context.matchQueue.waiting;
    // Drops duels whose players are gone and those already paired. After this, lock() in the loop
    // below gives a duel that is Waiting and has just side 0.
    std::erase_if(waiting, [](const auto& known) {
        const auto duel = known.lock();
        return !duel || duel->phase != Duel::Phase::Waiting;
    });
    for (const auto& known : waiting) {
        const auto duel = known.lock();
        const int32_t common = commonStage(duel->sides[0], self);
        if (common == 0 || duel->sides[0].isAway) continue;
        hunt.duel = duel;
        hunt.side = 1;
        // The loop must end after this: self has been moved from, and the duel is no longer open.
        // The first player's hunt is not touched here; it catches up in that player's next
        // updateDuel.
        duel->sides.push_back(std::move(self));
        prepare(context, *duel, common);
        break;
    }
    if (!hunt.duel) {
        hunt.duel = std::make_shared<Duel>();
        hunt.duel->sides.push_back(std::move(self));
        waiting.push_back(hunt.duel);
    }
    context.hunt = std::move(hunt);
}

// Runs once per player, when their hunt leaves Searching. The duel's stage replaces the requested
// one, since pairing may have settled on a lower stage.
static void openField(Context& context) {
    Hunt& hunt = *context.hunt;
    const Duel& duel = *hunt.duel;
    hunt.phase = Hunt::Phase::Preparing;
    hunt.stageID = duel.stageID;
    hunt.self = ownSide(context).hunters.at(duel.stageID);
    CReadyToStartFieldReq ready{EGameMode::Duel, duel.stageID, duel.fieldID};
    ready.FieldPlayerInfos = {hunt.self, otherSide(context).hunters.at(duel.stageID)};
    ready.RandomValues = duel.randomValues;
    for (const int32_t animal : duel.targets) ready.DicTargetAnimalID[animal] = holds(ownSide(context).lures, animal);
    context.sendLater(ready);
}

// ---- the field

// A player who has not chosen one of their own lures gets the first of them.
void chooseTarget(Context& context, int32_t animalID) {
    Duel::Side& own = ownSide(context);
    const auto& offered = context.hunt->duel->targets;
    // The first choice is final, and a target other than 0 is what marks a side as ready.
    if (context.hunt->phase != Hunt::Phase::Preparing || own.target != 0) return;
    const auto isOwn = [&](int32_t animal) { return holds(own.lures, animal); };
    const auto first = std::find_if(offered.begin(), offered.end(), isOwn);
    // With 7, 9 and 4 offered and lures for 9 and 4, asking for 7 gives 9. A player with none of
    // the offered lures gets the first offer, so the target is set in any case.
    own.target = holds(offered, animalID) && isOwn(animalID) ? animalID : first != offered.end() ? *first : offered[0];
    Duel& duel = *context.hunt->duel;
    // The min can only shorten the wait: a choice after 30 s moves the end from 120 s to 80 s, one
    // after 100 s leaves it at 120 s.
    if (duel.phase == Duel::Phase::Preparing) duel.phaseEnd = std::min(duel.phaseEnd, context.now + WaitingLimit);
    updateDuel(context);
}

// Two animals count, even when both have chosen the same one.
static void decideTargets(Duel& duel) {
    // With 7, 9 and 4 offered, choices 9 and 4 give exactly these, while 4 chosen twice gives 4
    // and 7. Running it again on its own result changes nothing, which updateDuel relies on when
    // it repeats the call for each player.
    std::vector<int32_t> two;
    for (const Duel::Side& side : duel.sides)
        if (side.target != 0 && !holds(two, side.target)) two.push_back(side.target);
    for (const int32_t animal : duel.targets)
        if (two.size() < 2 && !holds(two, animal)) two.push_back(animal);
    duel.targets = two;
}

static void runClock(Context& context, Duel& duel) {
    duel.phaseEnd =
        context.now + TimeSpan::milliseconds(findMode(context, duel.stageID, EGameMode::Duel)->RoundDurationMS);
    if (duel.rival) duel.rival->next = context.now + TimeSpan::seconds(randomBetween(context, 2, 6));
}

// Whether the tutorial explains this duel: it does so in the first one, and when it introduces boosters.
static bool isExplained(const Context& context) {
    const CNotifyDuelMatchRecordInfo& duels = context.account.State.Duels;
    const bool isFirst = duels.TotalWinCnt + duels.TotalLoseCnt + duels.TotalDrawCnt == 0;
    return (isFirst && isTutorialDuel(context)) ||
           context.account.State.Tutorial.TutorialStep == ETutorialStep::BoosterItem;
}

// If the tutorial explains the duel, the time only starts with the player's first round; a human opponent never has to
// wait for that. The client's clock stands as long as more than a duel's time is left.
static void start(Context& context, Duel& duel) {
    constexpr TimeSpan LongestLesson = TimeSpan::seconds(3'600);
    decideTargets(duel);
    duel.phase = Duel::Phase::Running;
    runClock(context, duel);
    duel.isClockWaiting = duel.rival && isExplained(context);
    // Overrides what runClock has just set: the end and the rival's first move are both put an
    // hour ahead, until startClock calls runClock again with the real times.
    if (duel.isClockWaiting) duel.phaseEnd = duel.rival->next = context.now + LongestLesson;
}

void startClock(Context& context) {
    Duel& duel = *context.hunt->duel;
    // The exchange clears the flag, so later rounds do not restart the clock.
    if (!std::exchange(duel.isClockWaiting, false)) return;
    runClock(context, duel);
    context.sendLater(CNotifyFieldStartInfo{duel.phaseEnd, duel.targets});
}

void noteRoundStart(Duel& duel, size_t side) {
    duel.sides[1 - side].pendingMessages.push_back(
        [](Session& session) { session.send(GS2CProtocol::NotifyOpponentHuntingRoundStartInfo); });
}

// Keeps the better score per animal: 40 followed by 25 stays 40. The report is taken by value, so
// removing the coin reward affects only the opponent's copy.
void noteRoundEnd(Duel& duel, size_t side, CNotifyHuntingRoundEndInfo end) {
    int32_t& best = duel.sides[side].best[end.AnimalID];
    best = std::max(best, end.Score);
    end.DailyFieldCoinRewardInfo = nullptr;  // only for the player
    duel.sides[1 - side].pendingMessages.push_back([end = std::move(end)](Session& session) { session.send(end); });
}

void leaveDuel(Context& context, bool isGiveUp) {
    Duel& duel = *context.hunt->duel;
    // Whoever leaves first decides the duel. Leaving after it is over sets no flag and so cannot
    // turn a finished result into a loss.
    if (duel.phase == Duel::Phase::Over) return;
    (isGiveUp ? ownSide(context).hasGivenUp : ownSide(context).hasLeft) = true;
    duel.phase = Duel::Phase::Over;
}

// Moves the duel on to its next phase when that is due. Called for both players.
static void updatePhase(Context& context, Duel& duel) {
    const auto isReady = [](const Duel::Side& side) { return side.target != 0; };
    if (duel.phase == Duel::Phase::Preparing) {
        // Readiness is tested before the deadline, so a last choice that arrives just after the
        // limit still starts the duel.
        if (std::all_of(duel.sides.begin(), duel.sides.end(), isReady)) return start(context, duel);
        if (context.now < duel.phaseEnd) return;
        // Whoever has not chosen counts as having left: one ready player wins, and if neither is
        // ready, both lose.
        for (Duel::Side& side : duel.sides) side.hasLeft = !isReady(side);
        duel.phase = Duel::Phase::Over;
    } else if (duel.phase == Duel::Phase::Running) {
        // The rival plays before the time is checked, so this last update still gives it a turn.
        if (duel.rival) playRival(context, duel);
        if (context.now < duel.phaseEnd + LateShots) return;
        duel.phase = Duel::Phase::Over;
        duel.isTimeOut = true;
    }
}

void updateDuel(Context& context) {
    Hunt& hunt = *context.hunt;
    Duel& duel = *hunt.duel;
    if (duel.phase == Duel::Phase::Waiting) {
        // Only the player who opened the duel gets here. When the search time is up, a computer
        // rival takes side 1, but not while the player is away.
        if (context.now < hunt.phaseEnd || ownSide(context).isAway) return;
        duel.sides.push_back(makeRival(context, hunt.stageID));
        duel.rival.emplace();
        prepare(context, duel, hunt.stageID);
        // The rival chooses at once, so the duel starts as soon as the human player has chosen.
        duel.sides[1].target =
            duel.targets[static_cast<size_t>(randomBetween(context, 0, static_cast<int32_t>(duel.targets.size()) - 1))];
    }
    if (hunt.phase == Hunt::Phase::Searching) openField(context);
    updatePhase(context, duel);
    if (duel.phase == Duel::Phase::Preparing) return;

    // If the duel ended before it began, a player who was ready is told of the start, too, and then of the end.
    Duel::Side& own = ownSide(context);
    const bool isGone = own.hasLeft || own.hasGivenUp;
    if (hunt.phase == Hunt::Phase::Preparing && !isGone) {
        // Reached when the opponent left during the choice: this player hears of it only after
        // choosing or when the preparing time is up.
        if (own.target == 0 && context.now < duel.phaseEnd) return;
        // start has not run if the duel ended early, so the targets may still be the longer list
        // of candidates.
        decideTargets(duel);
        hunt.phase = Hunt::Phase::Running;
        context.sendLater(CNotifyFieldStartInfo{duel.phaseEnd, duel.targets});
    }
    // The exchange empties the list, so each message is handed over once, and before the end of
    // the duel is announced.
    for (auto& item : std::exchange(own.pendingMessages, {})) context.queuedMessages.push_back(std::move(item));
    // Has to stay last: settleDuel leaves the field, after which hunt and own should no longer be
    // used.
    if (duel.phase == Duel::Phase::Over) context.sendLater(settleDuel(context));
}

}  // namespace archery
