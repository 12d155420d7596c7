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

static constexpr TimeSpan LoadingLimit = TimeSpan::seconds(120);
static constexpr TimeSpan BeginnersTime = TimeSpan::seconds(24 * 60 * 60);  // no hurry in the first hunt
static constexpr TimeSpan LateReports = TimeSpan::seconds(1);               // for reports that were on their way
static constexpr uint8_t PaidHuntsPerDay = 20;

// Daily quests and rank-up missions count kills alike.
template <class Task>
static void countKill(Task& task, const Kill& kill) {
    using State = decltype(task.State);
    if (task.State != State::Progress) return;
    if (!meets(task.KillConditionInfo.get(), kill) && !meets(task.ScoreConditionInfo.get(), kill)) return;
    if (++task.ProgressCnt >= task.CompleteCnt) task.State = State::Complete;
}

static void recordKill(Visit& visit, const Kill& kill, const CSpawnedAnimalInfo& animal,
                       const CNotifyKilledAnimalInfo& report, int32_t damage) {
    Account& account = visit.account;
    CAnimalInfo* record = findRecord(account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animal.AnimalID);
    if (!record) {  // met for the first time
        account.Owned.Animals.AnimalInfos.push_back(std::make_shared<CAnimalInfo>());
        record = account.Owned.Animals.AnimalInfos.back().get();
        record->AnimalID = animal.AnimalID;
        record->StageID = kill.animal.LureStage;
    }
    ++record->KillCnt;
    const CBowInfo& used = *visit.hunt->self->BowInfo;
    CBowInfo* bow = findRecord(account.Owned.Bows.BowInfos, &CBowInfo::BowID, used.BowID);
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
        countTopRanks(visit);
    }
    for (const auto& quest : account.State.DailyQuests.DailyQuestInfos) countKill(*quest, kill);
    if (bow)
        for (const auto& mission : bow->BowRankUpMissionInfos) countKill(*mission, kill);

    countKillForCampaign(visit, kill);

    SeasonRecord* season = enterSeason(account, visit.tables, visit.now);
    if (!season) return;
    int32_t& best = season->AnimalScores[std::to_string(animal.AnimalID)];
    if (kill.score > best) changeRankingScore(visit, ERankingType::Championship, [&] { best = kill.score; });
}

std::shared_ptr<CDailyFieldCoinRewardInfo> payDailyCoins(Visit& visit, uint8_t& paid, uint8_t limit, int32_t coins) {
    const DateTime tomorrow = visit.account.State.DailyQuests.NextDailyRefreshTime;
    if (visit.account.Today.End != tomorrow) visit.account.Today = {tomorrow};
    auto counter = std::make_shared<CDailyFieldCoinRewardInfo>();
    counter->MaxRewardCnt = limit;
    if (paid < limit && coins > 0) {
        ++paid;
        counter->CoinAmount = coins;
        visit.account.State.Money.Coin += coins;
    }
    counter->RewardedCnt = paid;
    return counter;
}

static uint8_t paidHuntsPerDay(const Visit& visit) {
    const int32_t more = sumOfPerks(visit, ECharacterEffectType::HuntCoinRewardCntIncrease);
    return static_cast<uint8_t>(std::min(PaidHuntsPerDay + more, 255));
}

static int32_t coinsFor(const Visit& visit, int32_t stageID, const CRefAnimal& animal) {
    if (const auto* rows = visit.tables.FindRefHuntCoinReward(stageID))
        for (const CRefHuntCoinReward* row : *rows)
            if (row->Rarity == animal.Rarity)
                return withPerks(visit, ECharacterEffectType::HuntCoinAmountIncrease, row->CoinAmount);
    return 0;
}

// ---- the field of a hunt alone

std::shared_ptr<CFieldPlayerInfo> makeHunter(const Visit& visit, int32_t stageID) {
    const Account& account = visit.account;
    const CRefStage* stage = visit.tables.FindRefStage(stageID);
    for (const auto& bow : account.Owned.Bows.BowInfos) {
        const CRefBow* row = visit.tables.FindRefBow(bow->BowID);
        if (!row || !stage || !bow->IsAttached || row->CountryID != stage->CountryID) continue;
        auto self = std::make_shared<CFieldPlayerInfo>();
        self->PID = account.PID;
        self->Level = account.State.Level.Level;
        self->Trophy = account.State.Duels.Trophy;
        self->NickName = account.State.NickName.NickName;
        self->CoutryCode = account.CountryCode;
        self->FacebookID = pictureOf(visit.tables, account);
        self->BowInfo = std::make_shared<CBowInfo>(*bow);
        if (const auto* mastery =
                findRecord(account.Owned.Bows.BowMasteryInfos, &CBowMasteryInfo::CountryID, row->CountryID))
            self->BowMateryInfo = std::make_shared<CBowMasteryInfo>(*mastery);
        return self;
    }
    return nullptr;
}

std::vector<int16_t> drawRandomValues(Visit& visit) {
    std::vector<int16_t> values(256);
    for (int16_t& value : values) value = static_cast<int16_t>(randomBetween(visit, 0, 10'000));
    return values;
}

static void openHunt(Visit& visit) {
    Hunt& hunt = *visit.hunt;
    hunt.phaseEnd = visit.now + LoadingLimit;
    hunt.roundStart = visit.now;  // the client hunts from here on, even if its answer takes a while
    hunt.self->ConsumableItemIDsWithToggleOn = hunt.boosters;
    visit.sendLater(CReadyToStartFieldReq{
        hunt.mode, hunt.stageID, visit.now.ticks, {hunt.self}, drawRandomValues(visit), hunt.animals});
}

void leaveField(Visit& visit) {
    switchOffUsedUp(visit);
    visit.hunt.reset();
}

static void endHunt(Visit& visit, bool isTimeOut, bool isLeft, bool isGiveUp) {
    auto own = std::make_shared<CFieldResultInfo>();
    own->PID = visit.account.PID;
    own->IsLeft = isLeft;
    own->IsGiveUp = isGiveUp;
    own->Score = visit.hunt->score;
    visit.sendLater(CNotifyFieldEndInfo{EGameMode::Solo, isTimeOut, {own}});
    leaveField(visit);
}

// ---- requests

CJoinStageAck answer(Visit& visit, const CJoinStageReq& request) {
    const CAnimalInfo* lure = findRecord(visit.account.Owned.Animals.AnimalInfos, &CAnimalInfo::IsAttached, true);
    require(lure, EErrorCode::STAGE_NOT_EXIST_ATTACHED_ANIMAL);
    const bool isDuel = request.GameMode == EGameMode::Duel;
    require(isDuel || request.GameMode == EGameMode::Solo, EErrorCode::INVALID);
    const int32_t stageID = isDuel && request.StageID != 0 ? request.StageID : lure->StageID;
    require(stageID <= visit.account.State.Level.MaxUnlockStageID && findMode(visit, stageID, request.GameMode),
            EErrorCode::COMMON_PLAYER_UNLOCK_STAGE_ID_IS_LOW);
    Hunt hunt;
    hunt.self = makeHunter(visit, stageID);
    require(hunt.self != nullptr, EErrorCode::STAGE_NOT_EXIST_ATTACHED_BOW_IN_COUNTRY);
    if (isDuel) {
        const CRefCommonConfig* level = visit.tables.FindRefCommonConfig("UnlockDuelUserLevel");
        require(visit.account.State.Level.Level >= configNumber(level ? &level->Value : nullptr, 1),
                EErrorCode::STAGE_PLAYER_LEVEL_IS_LOW);
        joinDuel(visit, stageID);
    } else {
        hunt.mode = EGameMode::Solo;
        hunt.stageID = stageID;
        hunt.boosters = activeBoosters(visit, EGameMode::Solo);
        spawnAnimals(visit, hunt, lure->AnimalID);
        require(!hunt.animals.empty(), EErrorCode::INVALID);
        abandonHunt(visit);
        visit.hunt = std::move(hunt);
        openHunt(visit);
    }
    return {EErrorCode::SUCCESS, request.GameMode};
}

CCancelMatchingAck answer(Visit& visit, const Bare<C2GSProtocol::CancelMatchingReq>&) {
    const bool isMatched = visit.hunt && (!visit.hunt->duel || visit.hunt->duel->phase != Duel::Phase::Waiting);
    require(!isMatched, EErrorCode::STAGE_MATCHING_CAN_NOT_BE_CANCELED);
    visit.hunt.reset();
    return {};
}

void answer(Visit& visit, const CReadyToStartFieldAck& ready) {
    if (!visit.hunt) return;
    Hunt& hunt = *visit.hunt;
    if (hunt.duel) return chooseTarget(visit, ready.ChosenTargetAnimalID);
    if (hunt.phase != Hunt::Phase::Preparing) return;
    useUp(visit, hunt.boosters);
    hunt.phase = Hunt::Phase::Running;
    const bool isFirstHunt = visit.account.State.Tutorial.TutorialStep < ETutorialStep::SoloMode;
    hunt.phaseEnd =
        visit.now + (isFirstHunt ? BeginnersTime
                                 : TimeSpan::milliseconds(findMode(visit, hunt.stageID, hunt.mode)->RoundDurationMS));
    hunt.round = 1;
    hunt.isRoundOver = false;
    visit.sendLater(CNotifyFieldStartInfo{hunt.phaseEnd});
}

// Whether reports still count. A duel may have ended although this player's client does not know it yet.
static bool isRunning(const std::optional<Hunt>& hunt) {
    return hunt && hunt->phase == Hunt::Phase::Running && (!hunt->duel || hunt->duel->phase == Duel::Phase::Running);
}

CStartHuntingRoundAck answer(Visit& visit, const CStartHuntingRoundReq& request) {
    require(isRunning(visit.hunt) && visit.hunt->duel && visit.now < visit.hunt->duel->phaseEnd,
            EErrorCode::STAGE_ENDED_FIELD);
    Hunt& hunt = *visit.hunt;
    require(hunt.isRoundOver, EErrorCode::INVALID);
    const auto& targets = hunt.duel->targets;
    require(std::find(targets.begin(), targets.end(), request.ChosenTargetAnimalID) != targets.end(),
            EErrorCode::STAGE_NOT_EXIST_CHOSEN_TARGET_ANIMAL);
    startClock(visit);
    hunt.boosters = activeBoosters(visit, EGameMode::Duel);
    useUp(visit, hunt.boosters);
    spawnAnimals(visit, hunt, request.ChosenTargetAnimalID);
    hunt.roundStart = visit.now;
    hunt.isRoundOver = false;
    noteRoundStart(*hunt.duel, hunt.side);
    return {EErrorCode::SUCCESS, ++hunt.round, request.ChosenTargetAnimalID, hunt.animals};
}

// ---- judging a report

// Whether a reported kill is possible: there must have been time to draw the bow for as many arrows as the animal
// takes.
static bool isPlausible(const CNotifyKilledAnimalInfo& report, const CSpawnedAnimalInfo& animal, const Hunt& hunt,
                        int32_t greatest, double secondsInField) {
    constexpr double ArrowFlies = 600;  // metres at most
    const auto& bow = hunt.self->BowInfo->StatInfo;
    const double shots = std::floor(secondsInField / std::max(bow ? bow->DrawTime : 0, 0.1f));
    return std::isfinite(report.Distance) && report.Distance >= 0 && report.Distance <= ArrowFlies &&
           report.KillDamage > 0 && shots * greatest >= animal.HP;
}

void answer(Visit& visit, const CNotifyKilledAnimalInfo& report) {
    if (!isRunning(visit.hunt) || visit.hunt->isRoundOver) return;
    Hunt& hunt = *visit.hunt;
    hunt.isRoundOver = true;
    CNotifyHuntingRoundEndInfo end{visit.account.PID, hunt.round, report.SpawnID};
    end.UsedConsumableItemIDs = hunt.boosters;
    const CSpawnedAnimalInfo* animal = findRecord(hunt.animals, &CSpawnedAnimalInfo::SpawnID, report.SpawnID);
    const CRefAnimal* row = animal ? visit.tables.FindRefAnimal(animal->AnimalID) : nullptr;
    const int32_t greatest = greatestDamage(visit, hunt);
    if (row && isPlausible(report, *animal, hunt, greatest, (visit.now - hunt.roundStart).totalSeconds())) {
        const int32_t damage = std::min(report.KillDamage, greatest);
        const int32_t score = scoreOf(visit, *row, *animal, damage);
        recordKill(visit, {hunt.mode, hunt.stageID, *row, report.KillShotType, score, starsOf(visit, *row, score)},
                   *animal, report, damage);
        end.AnimalID = animal->AnimalID;
        end.Score = score;
        hunt.score = score;
    }
    end.DailyFieldCoinRewardInfo = payDailyCoins(visit, visit.account.Today.PaidHunts, paidHuntsPerDay(visit),
                                                 end.AnimalID ? coinsFor(visit, hunt.stageID, *row) : 0);
    visit.sendLater(end);
    if (!hunt.duel) return endHunt(visit, false, false, false);
    switchOffUsedUp(visit);
    noteRoundEnd(*hunt.duel, hunt.side, end);
}

void answer(Visit& visit, const CNotifyLeaveFieldInfo& leave) {
    if (!visit.hunt || visit.hunt->phase == Hunt::Phase::Searching) return;
    if (!visit.hunt->duel) return endHunt(visit, false, !leave.IsGiveUp, leave.IsGiveUp);
    leaveDuel(visit, leave.IsGiveUp);
    updateDuel(visit);
}

void answer(Visit& visit, const CNotifyUsedConsumableItemInfo& used) {
    CConsumableItemInfo* item =
        findRecord(visit.account.Owned.Items.ConsumableItemInfos, &CConsumableItemInfo::ItemID, used.ItemID);
    if (!visit.hunt || !item || item->ItemAmount <= 0) return;
    if (std::ranges::count(visit.hunt->boosters, used.ItemID) > 0) return;  // a second one does not help more
    --item->ItemAmount;
    visit.hunt->boosters.push_back(used.ItemID);
    countForQuests(visit, EGeneralQuestConditionType::InGameItemUse);
}

// ---- time

void updateHunt(Visit& visit) {
    if (!visit.hunt) return;
    const Hunt& hunt = *visit.hunt;
    if (hunt.duel) return updateDuel(visit);
    const bool isPreparing = hunt.phase == Hunt::Phase::Preparing;
    if (hunt.phaseEnd + (isPreparing ? TimeSpan{} : LateReports) <= visit.now) endHunt(visit, true, isPreparing, false);
}

void abandonHunt(Visit& visit) {
    if (visit.hunt && visit.hunt->duel && visit.hunt->duel->phase != Duel::Phase::Waiting) {
        leaveDuel(visit, false);
        settleDuel(visit);
    }
    leaveField(visit);
}

}  // namespace archery
