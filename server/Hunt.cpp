#include "server/Hunt.h"

#include <algorithm>
#include <cmath>

#include "server/Conditions.h"
#include "server/Rules.h"

namespace archery {

static constexpr float Scale = 10'000;
static constexpr TimeSpan PreparingLimit = TimeSpan::seconds(120);  // loading, and choosing a lure
static constexpr TimeSpan LateShots = TimeSpan::seconds(1);         // on their way when the time was up
static constexpr int32_t OpponentPause = 12;                        // seconds between its shots, at least
static constexpr uint8_t PaidHuntsPerDay = 20;
static constexpr uint8_t PaidDuelsPerDay = 5;
static constexpr int32_t CoinsPerDuel = 40;
static constexpr int32_t TrophiesPerDuel = 30;
static constexpr uint8_t DuelPointsPerWin = 3;

static int32_t between(Visit& visit, int32_t least, int32_t most) {
    return std::uniform_int_distribution<int32_t>(least, std::max(least, most))(visit.random);
}

static const CRefMode* findMode(const Visit& visit, int32_t stageID, EGameMode mode) {
    if (const auto* rows = visit.tables.FindRefMode(stageID))
        for (const CRefMode* row : *rows)
            if (row->ModeID == static_cast<int32_t>(mode)) return row;
    return nullptr;
}

// ---- animals

// The sum of the boosters of one kind that are switched on. Duels know none.
static float boost(const Visit& visit, const Hunt& hunt, EConsumableItemEffectType effect) {
    float sum = 0;
    if (hunt.mode == EGameMode::Duel) return sum;
    for (const auto& item : visit.account.Owned.Items.ConsumableItemInfos)
        if (const CRefGameItem* row = visit.tables.FindRefGameItem(item->ItemID);
            row && item->ToggleOn && row->EffectType == static_cast<int32_t>(effect))
            sum += static_cast<float>(item->EffectValue) / Scale;
    return sum;
}

static std::shared_ptr<CSpawnedAnimalInfo> makeAnimal(Visit& visit, const Hunt& hunt, int32_t animalID, int16_t spawnID,
                                                      const CRefAnimalLureLevelGroup* lure) {
    const CRefAnimal* row = visit.tables.FindRefAnimal(animalID);
    if (!row) return nullptr;
    auto animal = std::make_shared<CSpawnedAnimalInfo>();
    animal->SpawnID = spawnID;
    animal->AnimalID = animalID;
    if (const auto* weight = draw(visit.random, visit.tables.FindRefAnimalWeightGroup(row->WeightGroupID))) {
        const float bonus = (lure ? static_cast<float>(lure->WeightBonusRate) / Scale : 0) +
                            boost(visit, hunt, EConsumableItemEffectType::WeightIncrease);
        animal->WeightRank = static_cast<uint8_t>(weight->WeightRank);
        animal->Weight = static_cast<int32_t>(
            std::lround(static_cast<float>(between(visit, weight->WeightMin, weight->WeightMax)) * (1 + bonus)));
    }
    const int32_t furs = lure ? lure->FurRankGroupID : row->FurRankGroupIfNoLureID;
    if (const auto* fur = draw(visit.random, visit.tables.FindRefAnimalFurRankGroup(furs)))
        animal->FurRank = static_cast<uint8_t>(std::clamp<long>(
            fur->FurRank + std::lround(boost(visit, hunt, EConsumableItemEffectType::FurRankUpgrade)), 1, 10));
    const int32_t tougher = row->HPAdditionRatioWeightRank * std::max(animal->WeightRank - 1, 0) +
                            row->HPAdditionRatioFurRank * std::max(animal->FurRank - 1, 0);
    animal->HP =
        static_cast<int32_t>(std::lround(static_cast<float>(row->BaseHP) * (1 + static_cast<float>(tougher) / Scale)));
    return animal;
}

static const CRefAnimalLureLevelGroup* levelOfLure(const Visit& visit, int32_t animalID) {
    const CAnimalInfo* lure = findRecord(visit.account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    const CRefAnimal* row = visit.tables.FindRefAnimal(animalID);
    return lure && row && lure->LureLevel > 0 ? findLureLevel(visit.tables, *row, lure->LureLevel) : nullptr;
}

// The stage's own animals; with some luck the lure has brought one of its kind.
static void spawnAnimals(Visit& visit, Hunt& hunt, int32_t lureAnimal) {
    const CRefMode* mode = findMode(visit, hunt.stageID, hunt.mode);
    const CRefSpawnNormal* spawn = mode ? visit.tables.FindRefSpawnNormal(mode->SpawnID) : nullptr;
    if (!spawn) return;
    const auto* count = draw(visit.random, visit.tables.FindRefAnimalCountGroup(spawn->AnimalCountGroupID));
    const CRefAnimalLureLevelGroup* lure = levelOfLure(visit, lureAnimal);
    const float chance = lure ? static_cast<float>(lure->Probability) / Scale *
                                    (1 + boost(visit, hunt, EConsumableItemEffectType::LureAnimalSpawn))
                              : 0;
    const bool isLured = hunt.mode == EGameMode::Duel || static_cast<float>(between(visit, 0, 9'999)) < chance * Scale;
    hunt.animals.clear();
    for (int16_t id = 1; id <= (count ? count->AnimalCount : 1); ++id) {
        const auto* own = draw(visit.random, visit.tables.FindRefAnimalSpawnGroup(spawn->AnimalSpawnGroupID));
        const bool comesForLure = id == 1 && isLured;
        const int32_t animalID = comesForLure ? lureAnimal : own ? own->AnimalID : 0;
        if (auto animal = makeAnimal(visit, hunt, animalID, id, comesForLure ? lure : nullptr))
            hunt.animals.push_back(std::move(animal));
    }
}

// ---- scores

static int32_t scoreOf(const Visit& visit, const CRefAnimal& row, const CSpawnedAnimalInfo& animal, int32_t damage) {
    const auto* weights = visit.tables.FindRefAnimalWeightGroup(row.WeightGroupID);
    const float lightest = weights && !weights->empty() ? static_cast<float>(weights->front()->WeightMin) : 0;
    const CRefCommonConfig* share = visit.tables.FindRefCommonConfig("DamageScoreModifier");
    const float damageShare = static_cast<float>(configNumber(share ? &share->Value : nullptr, 2'000)) / Scale;
    const float weight = lightest > 0 ? static_cast<float>(animal.Weight) / lightest : 0;
    return static_cast<int32_t>(std::round(weight * static_cast<float>(row.ScoreAdditionRatioWeight) / Scale +
                                           static_cast<float>(row.BaseScore) +
                                           static_cast<float>(row.ScoreAdditionRatioFurRank) / Scale * animal.FurRank +
                                           std::round(static_cast<float>(damage) * damageShare)));
}

static int32_t starsOf(const Visit& visit, const CRefAnimal& row, int32_t score) {
    int32_t stars = 0;
    if (const auto* bands = visit.tables.FindRefAnimalScoreStarRatingGroup(row.ScoreStarRatingGroupID))
        for (const CRefAnimalScoreStarRatingGroup* band : *bands)
            if (score >= band->ScoreMin) stars = std::max(stars, band->StarRating);
    return stars;
}

// Daily quests and rank-up missions count kills alike.
template <class Task>
static void countKill(Task& task, const Kill& kill) {
    using State = decltype(task.State);
    if (task.State != State::Progress) return;
    if (!meets(task.KillConditionInfo.get(), kill) && !meets(task.ScoreConditionInfo.get(), kill)) return;
    if (++task.ProgressCnt >= task.CompleteCnt) task.State = State::Complete;
}

static void noteKill(Visit& visit, const Kill& kill, const CSpawnedAnimalInfo& animal,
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
    CBowInfo* bow = findRecord(account.Owned.Bows.BowInfos, &CBowInfo::BowID, visit.hunt->bow->BowID);
    if (kill.score > record->BestScore) {
        record->BestScore = kill.score;
        record->BowID = visit.hunt->bow->BowID;
        record->BowRank = visit.hunt->bow->Rank;
        record->KilledShotType = report.KillShotType;
        record->KilledDamage = damage;
        record->Distance = report.Distance;
        record->WeightRank = animal.WeightRank;
        record->Weight = animal.Weight;
        record->FurRank = animal.FurRank;
    }
    for (const auto& quest : account.State.DailyQuests.DailyQuestInfos) countKill(*quest, kill);
    if (bow)
        for (const auto& mission : bow->BowRankUpMissionInfos) countKill(*mission, kill);

    countKillForCampaign(visit, kill);

    const int32_t season = rankingSeason(visit.now, ERankingType::Championship).RankingSeasonInfo->SeasonNum;
    if (account.Season.Number != season) account.Season = {season};
    int32_t& best = account.Season.AnimalScores[std::to_string(animal.AnimalID)];
    best = std::max(best, kill.score);
}

// Only so many hunts and duels are paid each day.
static std::shared_ptr<CDailyFieldCoinRewardInfo> payForField(Visit& visit, uint8_t& paid, uint8_t limit,
                                                              int32_t coins) {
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

static int32_t coinsFor(const Visit& visit, int32_t stageID, const CRefAnimal& animal) {
    if (const auto* rows = visit.tables.FindRefHuntCoinReward(stageID))
        for (const CRefHuntCoinReward* row : *rows)
            if (row->Rarity == animal.Rarity) return row->CoinAmount;
    return 0;
}

// ---- the end

static void giveVictoryChest(Visit& visit, CFieldResultInfo& result) {
    Progress& state = visit.account.State;
    for (const auto& chest : state.VictoryChests.VictoryChestInfos) {
        if (chest->ChestID != 0) continue;
        const CRefFTUEConfig* tutorial = visit.tables.FindRefFTUEConfig("ChestTutorial_ChestID");
        if (tutorial && state.Tutorial.TutorialStep < ETutorialStep::ChestOpen) {
            result.VictoryChestID = configNumber(&tutorial->value, 0);
        } else if (const auto* order = visit.tables.FindRefVictoryChestOrder(visit.hunt->stageID)) {
            const auto* turn = (*order)[static_cast<size_t>(state.Duels.TotalWinCnt) % order->size()];
            for (const CRefChest& row : visit.tables.GetRefChests())
                if (row.VictoryChestGrade == turn->VictoryChestGrade) result.VictoryChestID = row.ChestID;
        }
        chest->ChestID = result.VictoryChestID;
        chest->UnlockStageID = state.Level.MaxUnlockStageID;
        return;
    }
}

static void scoreDuel(Visit& visit, CFieldResultInfo& own) {
    Account& account = visit.account;
    CNotifyDuelMatchRecordInfo& career = account.State.Duels;
    countForQuests(visit, EGeneralQuestConditionType::DuelPlay);
    if (own.fieldResultType == EFieldResultType::Win) {
        ++career.TotalWinCnt;
        career.StreakCnt = std::max(career.StreakCnt, 0) + 1;
        own.RewardTrophy = TrophiesPerDuel;
        career.TotalWinTrophy += TrophiesPerDuel;
        CDuelChestInfo& chest = *account.State.DuelChest.DuelChestInfo;
        own.RewardDuelPoint = static_cast<uint8_t>(std::min<int>(DuelPointsPerWin, chest.TargetPoint - chest.Point));
        chest.Point = static_cast<uint8_t>(chest.Point + own.RewardDuelPoint);
        giveVictoryChest(visit, own);
        own.DailyDuelWinCoinRewardInfo = payForField(visit, account.Today.PaidDuels, PaidDuelsPerDay, CoinsPerDuel);
        ++account.Season.WinPoint;
        countForQuests(visit, EGeneralQuestConditionType::DuelWin);
    } else if (own.fieldResultType == EFieldResultType::Lose) {
        ++career.TotalLoseCnt;
        career.StreakCnt = std::min(career.StreakCnt, 0) - 1;
        own.RewardTrophy = -std::min(career.Trophy, TrophiesPerDuel * 2 / 3);
    } else {
        ++career.TotalDrawCnt;
    }
    career.Trophy += own.RewardTrophy;
    career.BestTrophy = std::max(career.BestTrophy, career.Trophy);
    career.BestWinningStreakCnt = std::max(career.BestWinningStreakCnt, career.StreakCnt);
    career.BestLosingStreakCnt = std::max(career.BestLosingStreakCnt, -career.StreakCnt);
    own.Trophy = career.Trophy;
}

static void endHunt(Visit& visit, bool isTimeOut, bool isLeft, bool isGiveUp) {
    const Hunt& hunt = *visit.hunt;
    auto own = std::make_shared<CFieldResultInfo>();
    own->PID = visit.account.PID;
    own->IsLeft = isLeft;
    own->IsGiveUp = isGiveUp;
    own->Score = hunt.score;
    CNotifyFieldEndInfo end{hunt.mode, isTimeOut, {own}};
    if (hunt.mode == EGameMode::Duel) {
        auto other = std::make_shared<CFieldResultInfo>();
        other->PID = hunt.opponent->PID;
        other->Score = hunt.opponentScore;
        other->Trophy = hunt.opponent->Trophy;
        const int32_t lead = isLeft || isGiveUp ? -1 : hunt.score - hunt.opponentScore;
        own->fieldResultType = lead > 0   ? EFieldResultType::Win
                               : lead < 0 ? EFieldResultType::Lose
                                          : EFieldResultType::Draw;
        other->fieldResultType = lead > 0   ? EFieldResultType::Lose
                                 : lead < 0 ? EFieldResultType::Win
                                            : EFieldResultType::Draw;
        scoreDuel(visit, *own);
        end.FieldResultInfos.push_back(other);
    }
    visit.tell(end);
    visit.hunt.reset();
}

// ---- requests

static void openField(Visit& visit) {
    Hunt& hunt = *visit.hunt;
    hunt.phase = Hunt::Phase::Preparing;
    hunt.phaseEnd = visit.now + PreparingLimit;

    const Account& account = visit.account;
    auto self = std::make_shared<CFieldPlayerInfo>();
    self->PID = account.PID;
    self->Level = account.State.Level.Level;
    self->Trophy = account.State.Duels.Trophy;
    self->NickName = account.State.NickName.NickName;
    self->CoutryCode = account.CountryCode;
    self->BowInfo = hunt.bow;
    const int32_t country = visit.tables.FindRefBow(hunt.bow->BowID)->CountryID;
    if (const auto* mastery = findRecord(account.Owned.Bows.BowMasteryInfos, &CBowMasteryInfo::CountryID, country))
        self->BowMateryInfo = std::make_shared<CBowMasteryInfo>(*mastery);
    hunt.masteryBonus = self->BowMateryInfo ? self->BowMateryInfo->DamageMultiplierBowMastery : 0;
    if (hunt.mode == EGameMode::Solo)
        for (const auto& item : account.Owned.Items.ConsumableItemInfos)
            if (item->ToggleOn) self->ConsumableItemIDsWithToggleOn.push_back(item->ItemID);

    CReadyToStartFieldReq ready{hunt.mode, hunt.stageID, visit.now.ticks, {self}};
    for (int i = 0; i < 256; ++i) ready.RandomValues.push_back(static_cast<int16_t>(between(visit, 0, 10'000)));
    if (hunt.mode == EGameMode::Duel) {
        ready.FieldPlayerInfos.push_back(hunt.opponent);
        for (const int32_t animal : hunt.targets)
            ready.DicTargetAnimalID[animal] = levelOfLure(visit, animal) != nullptr;
    } else {
        ready.SpawnedAnimalInfos = hunt.animals;
    }
    visit.tell(ready);
}

static void findOpponent(Visit& visit) {
    Hunt& hunt = *visit.hunt;
    auto opponent = std::make_shared<CFieldPlayerInfo>();
    const auto& profiles = visit.tables.GetRefAIProfileDummys();
    if (!profiles.empty()) {
        const auto profile = profiles.begin() + between(visit, 0, static_cast<int32_t>(profiles.size()) - 1);
        opponent->PID = profile->ID;  // players begin far above
        opponent->NickName = profile->Name;
        opponent->CoutryCode = profile->CountryCode;
    }
    opponent->Level = visit.account.State.Level.Level;
    opponent->Trophy = std::max(0, visit.account.State.Duels.Trophy + between(visit, -30, 30));
    opponent->BowInfo = hunt.bow;
    opponent->BowMateryInfo = std::make_shared<CBowMasteryInfo>();
    hunt.opponent = opponent;
}

// Animals of this stage and of the player's own lures; at least two, one of them the player's own.
static void chooseCandidates(Visit& visit, Hunt& hunt) {
    for (const CRefAnimal& animal : visit.tables.GetRefAnimals()) {
        const bool isOwn = levelOfLure(visit, animal.AnimalID) != nullptr;
        if (animal.IsDisplay && (animal.LureStage == hunt.stageID || isOwn)) hunt.targets.push_back(animal.AnimalID);
    }
    std::shuffle(hunt.targets.begin(), hunt.targets.end(), visit.random);
    std::stable_partition(hunt.targets.begin(), hunt.targets.end(),
                          [&](int32_t animal) { return levelOfLure(visit, animal) != nullptr; });
    hunt.targets.resize(std::min<size_t>(hunt.targets.size(), 4));
}

static std::shared_ptr<CBowInfo> bowFor(const Visit& visit, int32_t stageID) {
    const CRefStage* stage = visit.tables.FindRefStage(stageID);
    for (const auto& bow : visit.account.Owned.Bows.BowInfos)
        if (const CRefBow* row = visit.tables.FindRefBow(bow->BowID);
            row && stage && bow->IsAttached && row->CountryID == stage->CountryID)
            return std::make_shared<CBowInfo>(*bow);
    throw Denied{EErrorCode::STAGE_NOT_EXIST_ATTACHED_BOW_IN_COUNTRY};
}

CJoinStageAck answer(Visit& visit, const CJoinStageReq& request) {
    const CAnimalInfo* lure = findRecord(visit.account.Owned.Animals.AnimalInfos, &CAnimalInfo::IsAttached, true);
    require(lure, EErrorCode::STAGE_NOT_EXIST_ATTACHED_ANIMAL);
    const bool isDuel = request.GameMode == EGameMode::Duel;
    require(isDuel || request.GameMode == EGameMode::Solo, EErrorCode::INVALID);
    Hunt hunt;
    hunt.mode = request.GameMode;
    hunt.stageID = isDuel && request.StageID != 0 ? request.StageID : lure->StageID;
    require(hunt.stageID <= visit.account.State.Level.MaxUnlockStageID && findMode(visit, hunt.stageID, hunt.mode),
            EErrorCode::COMMON_PLAYER_UNLOCK_STAGE_ID_IS_LOW);
    hunt.bow = bowFor(visit, hunt.stageID);
    if (isDuel) {
        const CRefCommonConfig* level = visit.tables.FindRefCommonConfig("UnlockDuelUserLevel");
        require(visit.account.State.Level.Level >= configNumber(level ? &level->Value : nullptr, 1),
                EErrorCode::STAGE_PLAYER_LEVEL_IS_LOW);
        chooseCandidates(visit, hunt);
        require(hunt.targets.size() >= 2, EErrorCode::STAGE_NOT_ENOUGH_DUEL_TARGET_ANIMALS);
        hunt.phase = Hunt::Phase::Searching;
        hunt.phaseEnd = visit.now + TimeSpan::seconds(between(visit, 1, 3));
        visit.hunt = std::move(hunt);
    } else {
        spawnAnimals(visit, hunt, lure->AnimalID);
        require(!hunt.animals.empty(), EErrorCode::INVALID);
        visit.hunt = std::move(hunt);
        openField(visit);
    }
    return {EErrorCode::SUCCESS, request.GameMode};
}

CCancelMatchingAck answer(Visit& visit, const Bare<C2GSProtocol::CancelMatchingReq>&) {
    require(!visit.hunt || visit.hunt->phase == Hunt::Phase::Searching, EErrorCode::STAGE_MATCHING_CAN_NOT_BE_CANCELED);
    visit.hunt.reset();
    return {};
}

// The boosters that are switched on are spent when the hunt begins.
static void spendBoosters(Visit& visit) {
    for (const auto& item : visit.account.Owned.Items.ConsumableItemInfos) {
        if (!item->ToggleOn) continue;
        if (--item->ItemAmount <= 0) item->ToggleOn = false;
        countForQuests(visit, EGeneralQuestConditionType::BoosterItemUse);
    }
}

void answer(Visit& visit, const CReadyToStartFieldAck& ready) {
    if (!visit.hunt || visit.hunt->phase != Hunt::Phase::Preparing) return;
    Hunt& hunt = *visit.hunt;
    hunt.phase = Hunt::Phase::Running;
    hunt.phaseEnd = visit.now + TimeSpan::milliseconds(findMode(visit, hunt.stageID, hunt.mode)->RoundDurationMS);
    if (hunt.mode == EGameMode::Solo) {
        spendBoosters(visit);
        hunt.round = 1;
        hunt.roundStart = visit.now;
        hunt.isRoundOver = false;
    } else {
        // Whoever does not choose one of the own lures hunts with the first of them.
        const auto chosen = std::find(hunt.targets.begin(), hunt.targets.end(), ready.ChosenTargetAnimalID);
        if (chosen != hunt.targets.end() && levelOfLure(visit, *chosen)) std::iter_swap(hunt.targets.begin(), chosen);
        hunt.targets.resize(2);
        hunt.opponentShot = visit.now + TimeSpan::seconds(OpponentPause);
    }
    visit.tell(CNotifyFieldStartInfo{hunt.phaseEnd, hunt.targets});
}

CStartHuntingRoundAck answer(Visit& visit, const CStartHuntingRoundReq& request) {
    require(visit.hunt && visit.hunt->phase == Hunt::Phase::Running && visit.hunt->mode == EGameMode::Duel,
            EErrorCode::STAGE_ENDED_FIELD);
    Hunt& hunt = *visit.hunt;
    const auto& targets = hunt.targets;
    require(std::find(targets.begin(), targets.end(), request.ChosenTargetAnimalID) != targets.end(),
            EErrorCode::STAGE_NOT_EXIST_CHOSEN_TARGET_ANIMAL);
    spawnAnimals(visit, hunt, request.ChosenTargetAnimalID);
    hunt.roundStart = visit.now;
    hunt.isRoundOver = false;
    return {EErrorCode::SUCCESS, ++hunt.round, request.ChosenTargetAnimalID, hunt.animals};
}

// ---- judging a report

// What a single shot of that bow can do at most.
static int32_t greatestDamage(const Visit& visit, const Hunt& hunt) {
    const CBowInfo::CStatInfo* bow = hunt.bow->StatInfo.get();
    if (!bow) return 0;
    const CRefCommonConfig* perfect = visit.tables.FindRefCommonConfig("DamageMultiplierPerfect");
    const float bonus =
        std::max({bow->DamageMultiplierHeartShot, bow->DamageMultiplierLungShot, bow->DamageMultiplierHeadShot}) +
        static_cast<float>(configNumber(perfect ? &perfect->Value : nullptr, 1'000)) / Scale + hunt.masteryBonus +
        boost(visit, hunt, EConsumableItemEffectType::BaseDamageIncrese);
    return static_cast<int32_t>(std::ceil(static_cast<float>(bow->MaxDamage) * (1 + bonus)));
}

// A player cannot have killed what needs more arrows than there was time for.
static bool canBeTrue(const CNotifyKilledAnimalInfo& report, const CSpawnedAnimalInfo& animal, int32_t greatest,
                      double secondsInField) {
    constexpr double ArrowFlies = 600;    // metres at most
    constexpr double QuickestShot = 0.5;  // seconds from one to the next
    const double shots = 1 + std::floor(secondsInField / QuickestShot);
    return std::isfinite(report.Distance) && report.Distance >= 0 && report.Distance <= ArrowFlies &&
           report.KillDamage > 0 && shots * greatest >= animal.HP;
}

void answer(Visit& visit, const CNotifyKilledAnimalInfo& report) {
    if (!visit.hunt || visit.hunt->phase != Hunt::Phase::Running || visit.hunt->isRoundOver) return;
    Hunt& hunt = *visit.hunt;
    hunt.isRoundOver = true;
    CNotifyHuntingRoundEndInfo end{visit.account.PID, hunt.round, report.SpawnID};
    end.UsedConsumableItemIDs = std::exchange(hunt.usedItems, {});
    const CSpawnedAnimalInfo* animal = findRecord(hunt.animals, &CSpawnedAnimalInfo::SpawnID, report.SpawnID);
    const CRefAnimal* row = animal ? visit.tables.FindRefAnimal(animal->AnimalID) : nullptr;
    const int32_t greatest = greatestDamage(visit, hunt);
    int32_t coins = 0;
    if (row && canBeTrue(report, *animal, greatest, (visit.now - hunt.roundStart).totalSeconds())) {
        const int32_t damage = std::min(report.KillDamage, greatest);
        const int32_t score = scoreOf(visit, *row, *animal, damage);
        noteKill(visit, {hunt.mode, hunt.stageID, *row, report.KillShotType, score, starsOf(visit, *row, score)},
                 *animal, report, damage);
        end.AnimalID = animal->AnimalID;
        end.Score = score;
        hunt.score += score;
        if (hunt.mode == EGameMode::Solo) coins = coinsFor(visit, hunt.stageID, *row);
    }
    end.DailyFieldCoinRewardInfo = payForField(visit, visit.account.Today.PaidHunts, PaidHuntsPerDay, coins);
    visit.tell(end);
    if (hunt.mode == EGameMode::Solo) endHunt(visit, false, false, false);
}

void answer(Visit& visit, const CNotifyLeaveFieldInfo& leave) {
    if (visit.hunt && visit.hunt->phase != Hunt::Phase::Searching)
        endHunt(visit, false, !leave.IsGiveUp, leave.IsGiveUp);
}

void answer(Visit& visit, const CNotifyUsedConsumableItemInfo& used) {
    CConsumableItemInfo* item =
        findRecord(visit.account.Owned.Items.ConsumableItemInfos, &CConsumableItemInfo::ItemID, used.ItemID);
    if (!visit.hunt || !item || item->ItemAmount <= 0) return;
    --item->ItemAmount;
    visit.hunt->usedItems.push_back(used.ItemID);
    countForQuests(visit, EGeneralQuestConditionType::InGameItemUse);
}

// ---- time

static void shootForOpponent(Visit& visit) {
    Hunt& hunt = *visit.hunt;
    const int32_t animalID = hunt.targets[static_cast<size_t>(between(visit, 0, 1))];
    const CRefAnimal* row = visit.tables.FindRefAnimal(animalID);
    const auto animal = makeAnimal(visit, hunt, animalID, 1, nullptr);
    const bool hits = row && animal && between(visit, 1, 100) <= 60;
    const int32_t score = hits ? scoreOf(visit, *row, *animal, animal->HP) : 0;
    hunt.opponentScore += score;
    visit.tell(CNotifyHuntingRoundEndInfo{hunt.opponent->PID, ++hunt.opponentRound, int16_t{hits}, hits ? animalID : 0,
                                          score});
    visit.tell(GS2CProtocol::NotifyOpponentHuntingRoundStartInfo);
    hunt.opponentShot = visit.now + TimeSpan::seconds(between(visit, OpponentPause, OpponentPause + 6));
}

void updateHunt(Visit& visit) {
    if (!visit.hunt) return;
    const Hunt::Phase phase = visit.hunt->phase;
    if (phase == Hunt::Phase::Running && visit.hunt->mode == EGameMode::Duel && visit.hunt->opponentShot <= visit.now &&
        visit.now < visit.hunt->phaseEnd)
        shootForOpponent(visit);
    const bool isOver = visit.hunt->phaseEnd + (phase == Hunt::Phase::Running ? LateShots : TimeSpan{}) <= visit.now;
    if (!isOver) return;
    if (phase == Hunt::Phase::Searching) {
        findOpponent(visit);
        openField(visit);
    } else {
        endHunt(visit, true, phase == Hunt::Phase::Preparing, false);
    }
}

}  // namespace archery
