/*
 * Takes a player through a hunt, alone or as one side of a duel, and decides what a reported kill
 * is worth. The state lies in context.hunt, which requests and the regular updateHunt move from
 * phase to phase. Alone, joining sends the field, the client's ready answer starts the clock, and
 * the first kill report or the time limit ends the hunt. In a duel the same code judges each
 * round, while the start, the clock and the result are left to the functions of Duel.h. Whatever
 * ends a hunt resets context.hunt, so references into it are invalid afterwards.
 */
#include "server/Hunt.h"

#include <algorithm>
#include <cmath>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/WorldTables.h"
#include "net/game/QuestInfos.h"
#include "server/Animals.h"
#include "server/Boosters.h"
#include "server/Conditions.h"
#include "server/Leagues.h"
#include "server/Rules.h"
#include "server/Seasons.h"

namespace archery {

// How long the client may take to load the field before the hunt counts as left.
static constexpr TimeSpan LoadingLimit = TimeSpan::seconds(120);
static constexpr TimeSpan BeginnersTime = TimeSpan::seconds(24 * 60 * 60);  // no hurry in the first hunt
static constexpr TimeSpan LateReports = TimeSpan::seconds(1);               // for reports that were on their way
// The number of paid hunts before perks raise it.
static constexpr uint8_t PaidHuntsPerDay = 20;

// Daily quests and rank-up missions count kills alike.
template <class Task>
static void countKill(Task& task, const Kill& kill) {
    using State = decltype(task.State);
    if (task.State != State::Progress) return;
    // Either condition is enough, and a kill that meets both still counts once. Completed tasks
    // have returned above, so their progress stays put.
    if (!isMetBy(task.KillConditionInfo.get(), kill) && !isMetBy(task.ScoreConditionInfo.get(), kill)) return;
    if (++task.ProgressCnt >= task.CompleteCnt) task.State = State::Complete;
}

static void recordKill(Context& context, const Kill& kill, const CSpawnedAnimalInfo& animal,
                       const CNotifyKilledAnimalInfo& report, int32_t damage) {
    Account& account = context.account;
    CAnimalInfo* record = findRecord(account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animal.AnimalID);
    if (!record) {  // met for the first time
        account.Owned.Animals.AnimalInfos.push_back(std::make_shared<CAnimalInfo>());
        record = account.Owned.Animals.AnimalInfos.back().get();
        record->AnimalID = animal.AnimalID;
        // This is the stage where the animal can be lured, which need not be the one of this hunt.
        record->StageID = kill.animal.LureStage;
    }
    ++record->KillCnt;
    // The hunter carries a copy of the bow. The account's own record is looked up as well, because
    // the progress of the missions has to be kept there.
    const CBowInfo& used = *context.hunt->self->BowInfo;
    CBowInfo* bow = findRecord(account.Owned.Bows.BowInfos, &CBowInfo::BowID, used.BowID);
    // An equal score keeps the older record. The fields are replaced together, so that they all
    // describe the same kill, with the bow's rank at that time.
    if (kill.score > record->BestScore) {
        record->BestScore = kill.score;
        record->BowID = used.BowID;
        record->BowRank = used.Rank;
        record->KilledShotType = report.KillShotType;
        record->KilledDamage = damage;
        record->Distance = report.Distance;
        record->WeightRank = animal.WeightRank;
        record->Weight = animal.Weight;
        record->FurRank = animal.FurRank;
        countTopRanks(context);
    }
    for (const auto& quest : account.State.DailyQuests.DailyQuestInfos) countKill(*quest, kill);
    if (bow)
        for (const auto& mission : bow->BowRankUpMissionInfos) countKill(*mission, kill);

    countKillForCampaign(context, kill);

    SeasonRecord* season = enterSeason(account, context.tables, context.now);
    if (!season) return;
    // The first kill of an animal in a season creates its entry with 0, so any positive score is a
    // new best. The reference lets the callback below write straight into the season.
    int32_t& best = season->AnimalScores[std::to_string(animal.AnimalID)];
    if (kill.score > best) changeRankingScore(context, ERankingType::Championship, [&] { best = kill.score; });
}

std::shared_ptr<CDailyFieldCoinRewardInfo> payDailyCoins(Context& context, uint8_t& paid, uint8_t limit,
                                                         int32_t coins) {
    const DateTime tomorrow = context.account.State.DailyQuests.NextDailyRefreshTime;
    // A day is known by the time at which it ends. The caller's counter lies in Today, so this
    // assignment also sets paid back to its starting value; it must come before paid is read.
    if (context.account.Today.End != tomorrow) context.account.Today = {tomorrow};
    auto counter = std::make_shared<CDailyFieldCoinRewardInfo>();
    counter->MaxRewardCnt = limit;
    // A hunt without coins does not use up a paid one. With a limit of 20 and 19 paid, this hunt
    // pays and reports 20; the next one pays nothing and still reports 20.
    if (paid < limit && coins > 0) {
        ++paid;
        counter->CoinAmount = coins;
        context.account.State.Money.Coin += coins;
    }
    counter->RewardedCnt = paid;
    return counter;
}

static uint8_t paidHuntsPerDay(const Context& context) {
    const int32_t more = sumOfPerks(context, ECharacterEffectType::HuntCoinRewardCntIncrease);
    // The counter has eight bits. With 240 more from perks the sum is 260, which would wrap round
    // to 4, so it stops at 255.
    return static_cast<uint8_t>(std::min(PaidHuntsPerDay + more, 255));
}

static int32_t coinsFor(const Context& context, int32_t stageID, const CRefAnimal& animal) {
    if (const auto* rows = context.tables.FindRefHuntCoinReward(stageID))
        for (const CRefHuntCoinReward* row : *rows)
            if (row->Rarity == animal.Rarity)
                return withPerks(context, ECharacterEffectType::HuntCoinAmountIncrease, row->CoinAmount);
    // Without a row for the rarity there are no coins, and payDailyCoins then leaves the counter
    // alone.
    return 0;
}

// ---- the field of a hunt alone

std::shared_ptr<CFieldPlayerInfo> makeHunter(const Context& context, int32_t stageID) {
    const Account& account = context.account;
    const CRefStage* stage = context.tables.FindRefStage(stageID);
    for (const auto& bow : account.Owned.Bows.BowInfos) {
        const CRefBow* row = context.tables.FindRefBow(bow->BowID);
        // The hunter uses the bow attached for the stage's country. If there is none, or the stage
        // is unknown, the result is null, which joining a stage refuses.
        if (!row || !stage || !bow->IsAttached || row->CountryID != stage->CountryID) continue;
        auto self = std::make_shared<CFieldPlayerInfo>();
        self->PID = account.PID;
        self->Level = account.State.Level.Level;
        self->Trophy = account.State.Duels.Trophy;
        self->NickName = account.State.NickName.NickName;
        self->CoutryCode = account.CountryCode;
        self->FacebookID = pictureOf(context.tables, account);
        // Bow and mastery are copied, so that a later upgrade does not change the hunter already
        // in the field.
        self->BowInfo = std::make_shared<CBowInfo>(*bow);
        if (const auto* mastery =
                findRecord(account.Owned.Bows.BowMasteryInfos, &CBowMasteryInfo::CountryID, row->CountryID))
            self->BowMateryInfo = std::make_shared<CBowMasteryInfo>(*mastery);
        return self;
    }
    return nullptr;
}

std::vector<int16_t> drawRandomValues(Context& context) {
    std::vector<int16_t> values(256);
    // Values up to 10'000 fit into 16 bits, so the cast loses nothing.
    for (int16_t& value : values) value = static_cast<int16_t>(randomBetween(context, 0, 10'000));
    return values;
}

static void openHunt(Context& context) {
    Hunt& hunt = *context.hunt;
    // The hunt must already be in context.hunt. This is the limit for loading; the ready answer
    // replaces it with the end of the round.
    hunt.phaseEnd = context.now + LoadingLimit;
    hunt.roundStart = context.now;  // the client hunts from here on, even if its answer takes a while
    hunt.self->ConsumableItemIDsWithToggleOn = hunt.boosters;
    context.sendLater(CReadyToStartFieldReq{
        hunt.mode, hunt.stageID, context.now.ticks, {hunt.self}, drawRandomValues(context), hunt.animals});
}

void leaveField(Context& context) {
    // Boosters are switched off here too, so this is also called when there is no hunt; resetting
    // an empty one does nothing.
    switchOffUsedUp(context);
    context.hunt.reset();
}

static void endHunt(Context& context, bool isTimeOut, bool isLeft, bool isGiveUp) {
    auto own = std::make_shared<CFieldResultInfo>();
    own->PID = context.account.PID;
    own->IsLeft = isLeft;
    own->IsGiveUp = isGiveUp;
    own->Score = context.hunt->score;
    // The message is built before leaveField, which destroys the score it reads.
    context.sendLater(CNotifyFieldEndInfo{EGameMode::Solo, isTimeOut, {own}});
    leaveField(context);
}

// ---- requests

CJoinStageAck answer(Context& context, const CJoinStageReq& request) {
    const CAnimalInfo* lure = findRecord(context.account.Owned.Animals.AnimalInfos, &CAnimalInfo::IsAttached, true);
    require(lure, EErrorCode::STAGE_NOT_EXIST_ATTACHED_ANIMAL);
    const bool isDuel = request.GameMode == EGameMode::Duel;
    require(isDuel || request.GameMode == EGameMode::Solo, EErrorCode::INVALID);
    // A hunt alone ignores the requested stage. With a lure of stage 3 and a request for stage 5,
    // it takes place on 3 and a duel on 5; a duel that asks for 0 gets 3.
    const int32_t stageID = isDuel && request.StageID != 0 ? request.StageID : lure->StageID;
    // Once this has passed, the mode is known to exist for the stage. The ready answer relies on
    // it when it reads the round's duration.
    require(stageID <= context.account.State.Level.MaxUnlockStageID && findMode(context, stageID, request.GameMode),
            EErrorCode::COMMON_PLAYER_UNLOCK_STAGE_ID_IS_LOW);
    // The new hunt is prepared in a local variable, so that a refused request leaves the current
    // one untouched.
    Hunt hunt;
    hunt.self = makeHunter(context, stageID);
    require(hunt.self != nullptr, EErrorCode::STAGE_NOT_EXIST_ATTACHED_BOW_IN_COUNTRY);
    if (isDuel) {
        const CRefCommonConfig* level = context.tables.FindRefCommonConfig("UnlockDuelUserLevel");
        require(context.account.State.Level.Level >= configNumber(level ? &level->Value : nullptr, 1),
                EErrorCode::STAGE_PLAYER_LEVEL_IS_LOW);
        // A duel uses the local hunt only for the check of the bow above; joinDuel does the rest.
        joinDuel(context, stageID);
    } else {
        hunt.mode = EGameMode::Solo;
        hunt.stageID = stageID;
        hunt.boosters = activeBoosters(context, EGameMode::Solo);
        spawnAnimals(context, hunt, lure->AnimalID);
        require(!hunt.animals.empty(), EErrorCode::INVALID);
        // The old hunt is given up only now that nothing can be refused any more, and before the
        // move, as it would otherwise reset the new one.
        abandonHunt(context);
        context.hunt = std::move(hunt);
        openHunt(context);
    }
    return {EErrorCode::SUCCESS, request.GameMode};
}

CCancelMatchingAck answer(Context& context, const EmptyRequest<C2GSProtocol::CancelMatchingReq>&) {
    // A hunt alone counts as matched, and so does a duel that is past waiting. Cancelling without
    // any hunt succeeds.
    const bool isMatched = context.hunt && (!context.hunt->duel || context.hunt->duel->phase != Duel::Phase::Waiting);
    require(!isMatched, EErrorCode::STAGE_MATCHING_CAN_NOT_BE_CANCELED);
    // This lets go of the duel, and with it gone the pointer in the match queue expires.
    context.hunt.reset();
    return {};
}

void answer(Context& context, const CReadyToStartFieldAck& ready) {
    if (!context.hunt) return;
    Hunt& hunt = *context.hunt;
    if (hunt.duel) return chooseTarget(context, ready.ChosenTargetAnimalID);
    // A repeated answer is ignored, or it would consume the boosters again and restart the clock.
    // Since they are consumed only here, a hunt that never gets this far costs none.
    if (hunt.phase != Hunt::Phase::Preparing) return;
    consumeBoosters(context, hunt.boosters);
    hunt.phase = Hunt::Phase::Running;
    const bool isFirstHunt = context.account.State.Tutorial.TutorialStep < ETutorialStep::SoloMode;
    // The time runs from the client's answer, so loading does not shorten the round.
    hunt.phaseEnd = context.now +
                    (isFirstHunt ? BeginnersTime
                                 : TimeSpan::milliseconds(findMode(context, hunt.stageID, hunt.mode)->RoundDurationMS));
    hunt.round = 1;
    hunt.isRoundOver = false;
    context.sendLater(CNotifyFieldStartInfo{hunt.phaseEnd});
}

// Whether reports still count. A duel may have ended although this player's client does not know it yet.
static bool isRunning(const std::optional<Hunt>& hunt) {
    return hunt && hunt->phase == Hunt::Phase::Running && (!hunt->duel || hunt->duel->phase == Duel::Phase::Running);
}

CStartHuntingRoundAck answer(Context& context, const CStartHuntingRoundReq& request) {
    // Only duels have rounds to start; a hunt alone is refused here as well. New rounds need time
    // left on the duel's clock, while isRunning by itself does not look at it.
    require(isRunning(context.hunt) && context.hunt->duel && context.now < context.hunt->duel->phaseEnd,
            EErrorCode::STAGE_ENDED_FIELD);
    Hunt& hunt = *context.hunt;
    require(hunt.isRoundOver, EErrorCode::INVALID);
    const auto& targets = hunt.duel->targets;
    require(std::find(targets.begin(), targets.end(), request.ChosenTargetAnimalID) != targets.end(),
            EErrorCode::STAGE_NOT_EXIST_CHOSEN_TARGET_ANIMAL);
    startClock(context);
    // The boosters are read anew for each round, since the player may have switched them in
    // between.
    hunt.boosters = activeBoosters(context, EGameMode::Duel);
    consumeBoosters(context, hunt.boosters);
    spawnAnimals(context, hunt, request.ChosenTargetAnimalID);
    // isPlausible measures the time in the field from here.
    hunt.roundStart = context.now;
    hunt.isRoundOver = false;
    noteRoundStart(*hunt.duel, hunt.side);
    return {EErrorCode::SUCCESS, ++hunt.round, request.ChosenTargetAnimalID, hunt.animals};
}

// ---- judging a report

// Whether a reported kill is possible: there must have been time to draw the bow for as many arrows as the animal
// takes.
static bool isPlausible(const CNotifyKilledAnimalInfo& report, const CSpawnedAnimalInfo& animal, const Hunt& hunt,
                        int32_t damageLimit, double secondsInField) {
    constexpr double MaxDistance = 600;  // metres
    const auto& bow = hunt.self->BowInfo->StatInfo;
    // Each arrow needs a full draw. After 2.5 seconds with a draw time of 1 second there were 2
    // shots; at 50 damage each they can fell an animal with 90 HP but not one with 120. The
    // minimum of 0.1 avoids a division by zero when the bow has no stats.
    const double shots = std::floor(secondsInField / std::max(bow ? bow->DrawTime : 0, 0.1f));
    // The finite check also rejects a distance that is not a number.
    return std::isfinite(report.Distance) && report.Distance >= 0 && report.Distance <= MaxDistance &&
           report.KillDamage > 0 && shots * damageLimit >= animal.HP;
}

void answer(Context& context, const CNotifyKilledAnimalInfo& report) {
    if (!isRunning(context.hunt) || context.hunt->isRoundOver) return;
    Hunt& hunt = *context.hunt;
    // Set before the report is judged, so each round accepts one report, and one that is not
    // plausible ends the round too.
    hunt.isRoundOver = true;
    CNotifyHuntingRoundEndInfo end{context.account.PID, hunt.round, report.SpawnID};
    end.UsedConsumableItemIDs = hunt.boosters;
    const CSpawnedAnimalInfo* animal = findRecord(hunt.animals, &CSpawnedAnimalInfo::SpawnID, report.SpawnID);
    const CRefAnimal* row = animal ? context.tables.FindRefAnimal(animal->AnimalID) : nullptr;
    const int32_t damageLimit = maxDamage(context, hunt);
    // A row is found only for an animal of this hunt, so animal is not null past this check.
    if (row && isPlausible(report, *animal, hunt, damageLimit, (context.now - hunt.roundStart).totalSeconds())) {
        // Damage above the limit is cut rather than refused: 500 reported with a limit of 320
        // counts as 320.
        const int32_t damage = std::min(report.KillDamage, damageLimit);
        const int32_t score = scoreOf(context, *row, *animal, damage);
        recordKill(context, {hunt.mode, hunt.stageID, *row, report.KillShotType, score, starsOf(context, *row, score)},
                   *animal, report, damage);
        // The id is filled in only for an accepted kill. The coins below rely on this: without it
        // they are 0, and row is not read.
        end.AnimalID = animal->AnimalID;
        end.Score = score;
        hunt.score = score;
    }
    end.DailyFieldCoinRewardInfo = payDailyCoins(context, context.account.Today.PaidHunts, paidHuntsPerDay(context),
                                                 end.AnimalID ? coinsFor(context, hunt.stageID, *row) : 0);
    // The end of the round is sent before endHunt sends the end of the field.
    context.sendLater(end);
    // endHunt destroys the hunt that the reference above points to, so nothing may use it after
    // this.
    if (!hunt.duel) return endHunt(context, false, false, false);
    switchOffUsedUp(context);
    noteRoundEnd(*hunt.duel, hunt.side, end);
}

void answer(Context& context, const CNotifyLeaveFieldInfo& leave) {
    // While the player is still searching there is no field to leave; that is what cancelling the
    // match is for.
    if (!context.hunt || context.hunt->phase == Hunt::Phase::Searching) return;
    if (!context.hunt->duel) return endHunt(context, false, !leave.IsGiveUp, leave.IsGiveUp);
    leaveDuel(context, leave.IsGiveUp);
    // Updated at once, so the player need not wait for the next regular update.
    updateDuel(context);
}

void answer(Context& context, const CNotifyUsedConsumableItemInfo& used) {
    CConsumableItemInfo* item =
        findRecord(context.account.Owned.Items.ConsumableItemInfos, &CConsumableItemInfo::ItemID, used.ItemID);
    // There is no answer to this message, so one that does not fit is dropped without an error.
    if (!context.hunt || !item || item->ItemAmount <= 0) return;
    if (std::ranges::count(context.hunt->boosters, used.ItemID) > 0) return;  // a second one does not help more
    --item->ItemAmount;
    // Being in the list, the item is also named among those used when the round ends.
    context.hunt->boosters.push_back(used.ItemID);
    countForQuests(context, EGeneralQuestConditionType::InGameItemUse);
}

// ---- time

void updateHunt(Context& context) {
    if (!context.hunt) return;
    const Hunt& hunt = *context.hunt;
    if (hunt.duel) return updateDuel(context);
    const bool isPreparing = hunt.phase == Hunt::Phase::Preparing;
    // A running hunt stays open one second past its end, and a kill reported in that second still
    // counts. While loading there is no such delay, and the hunt ends as timed out and left.
    if (hunt.phaseEnd + (isPreparing ? TimeSpan{} : LateReports) <= context.now)
        endHunt(context, true, isPreparing, false);
}

void abandonHunt(Context& context) {
    // A duel with an opponent is left and settled before the hunt, which holds it, is reset. Its
    // result is not sent to the client here. A duel still waiting, or a hunt alone, is simply
    // dropped.
    if (context.hunt && context.hunt->duel && context.hunt->duel->phase != Duel::Phase::Waiting) {
        leaveDuel(context, false);
        settleDuel(context);
    }
    leaveField(context);
}

}  // namespace archery
