// The opponent whom the server plays: it hunts with a human's pauses, luck and mistakes, by the same rules and with
// the same bow and lures as the player.

#include <algorithm>
#include <cmath>

#include "data/tables/DuelTables.h"
#include "data/tables/PlayerTables.h"
#include "server/Animals.h"
#include "server/Boosters.h"
#include "server/Leagues.h"

namespace archery {

static constexpr size_t Player = 0, Own = 1;  // indices of Duel::sides

static bool happens(Context& context, double chance) {
    return std::bernoulli_distribution(std::clamp(chance, 0.0, 1.0))(context.random);
}

Duel::Side makeRival(Context& context, int32_t stageID) {
    const auto hunter = makeHunter(context, stageID);
    hunter->PID = 0;
    hunter->NickName.clear();
    hunter->FacebookID.clear();
    hunter->Trophy = std::max(0, hunter->Trophy + randomBetween(context, -30, 30));
    if (const auto& profiles = context.tables.GetRefAIProfileDummys(); !profiles.empty()) {
        const auto& profile =
            *(profiles.begin() + randomBetween(context, 0, static_cast<int32_t>(profiles.size()) - 1));
        hunter->PID = profile.ID;  // the ids of real players begin far above
        hunter->NickName = profile.Name;
        hunter->CoutryCode = profile.CountryCode;
        hunter->FacebookID = pictureOf(context.tables, profile);
    }
    Duel::Side side;
    side.hunters[stageID] = hunter;
    side.lures = context.hunt->duel->sides[Player].lures;
    return side;
}

// The chance that the rival does well. It is higher after wins of the player, lower after defeats, and higher while the
// rival is behind.
static double skill(const Context& context, const Duel& duel) {
    const double form = std::clamp(context.account.State.Duels.StreakCnt, -3, 3) * 0.13;
    const double behind = std::clamp((duel.scoreOf(Player) - duel.scoreOf(Own)) / 200.0, -1.0, 1.0) * 0.15;
    return 0.38 + form + behind;
}

// Mostly the animal on which the rival's best score is furthest behind the player's.
static int32_t chooseAnimal(Context& context, Duel& duel) {
    const auto lag = [&](int32_t animal) { return duel.sides[Player].best[animal] - duel.sides[Own].best[animal]; };
    const int32_t first = duel.targets[0], second = duel.targets[1];
    const bool isSecond = lag(first) == lag(second) ? second == duel.sides[Own].target : lag(first) < lag(second);
    return isSecond != happens(context, 0.2) ? second : first;
}

// None, or now and then one or two.
static std::vector<int32_t> chooseBoosters(Context& context) {
    std::vector<int32_t> boosters;
    for (const CRefGameItem& row : context.tables.GetRefGameItems())
        if (isBoosterFor(row, EGameMode::Duel)) boosters.push_back(row.ID);
    std::shuffle(boosters.begin(), boosters.end(), context.random);
    const size_t few = happens(context, 0.3) ? 1 + happens(context, 0.3) : 0;
    boosters.resize(std::min(boosters.size(), few));
    return boosters;
}

// The damage of one arrow; 0 for a miss. `ability` is the chance to hit well.
static int32_t shoot(Context& context, const CFieldPlayerInfo& self, const std::vector<int32_t>& boosters,
                     double ability) {
    const auto* bow = self.BowInfo->StatInfo.get();
    if (!bow || !happens(context, ability + 0.15)) return 0;
    const float aim = happens(context, ability)   ? bow->DamageMultiplierHeartShot
                      : happens(context, ability) ? bow->DamageMultiplierLungShot
                                                  : 0;
    const int32_t base = randomBetween(context, bow->MinDamage, bow->MaxDamage);
    return static_cast<int32_t>(std::lround(damageOf(context, self, boosters, base, aim)));
}

// Plays a whole round: arrow after arrow, until the animal is dead or has fled.
static CNotifyHuntingRoundEndInfo playRound(Context& context, Duel& duel) {
    const Rival& rival = *duel.rival;
    const CFieldPlayerInfo& self = *duel.sides[Own].hunters.at(duel.stageID);
    CNotifyHuntingRoundEndInfo end{self.PID, rival.round};
    end.UsedConsumableItemIDs = rival.boosters;
    const double ability = skill(context, duel);
    const CRefAnimal* row = context.tables.FindRefAnimal(rival.animalID);
    const auto animal =
        makeAnimal(context, rival.boosters, rival.animalID, 1, findOwnLureLevel(context, rival.animalID));
    if (!row || !animal) return end;
    do {
        const int32_t damage = shoot(context, self, rival.boosters, ability);
        animal->HP -= damage;
        if (animal->HP > 0) continue;
        end.SpawnID = animal->SpawnID;
        end.AnimalID = rival.animalID;
        end.Score = scoreOf(context, *row, *animal, damage);
        return end;
    } while (happens(context, ability));
    return end;
}

void playRival(Context& context, Duel& duel) {
    Rival& rival = *duel.rival;
    if (context.now < rival.next || duel.phaseEnd <= context.now) return;
    if (rival.isHunting) {
        noteRoundEnd(duel, Own, playRound(context, duel));
        rival.next = context.now + TimeSpan::seconds(randomBetween(context, 3, 8));
    } else {
        ++rival.round;
        rival.animalID = chooseAnimal(context, duel);
        rival.boosters = chooseBoosters(context);
        noteRoundStart(duel, Own);
        rival.next = context.now + TimeSpan::milliseconds(randomBetween(context, 8'000, 25'000));
    }
    rival.isHunting = !rival.isHunting;
}

}  // namespace archery
