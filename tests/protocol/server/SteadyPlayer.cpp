/*
 * Plays days of hunts and duels by sending requests and moving a simulated clock, so that no real
 * time has to pass. After each game it takes rewards, opens chests and buys improvements until
 * nothing more can be had, then equips the best gear. Successful takings cost simulated time and
 * enter the diary. What is asked next depends on the account's state after the previous request.
 */
#include "protocol/server/SteadyPlayer.h"

#include <sstream>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/WorldTables.h"
#include "net/game/QuestInfos.h"
#include "server/Hunt.h"

namespace archery {

using enum EErrorCode;
using Event = DiaryEntry::Event;

// The time is checked only between games, so the last one may run over: with 100 seconds, a hunt
// may start at 90 and end at 180.
void SteadyPlayer::playOneDay(double seconds) {
    ++m_day;
    m_begin = now;
    withContext(refreshAccount);
    takeEverything();
    while (elapsed() < seconds) {
        // When a duel is refused, a hunt takes its place and the counter keeps growing, so the
        // duel is tried again before the next game.
        if (m_huntsSinceDuel < HuntsBetweenDuels || !playDuel()) huntAlone();
        takeEverything();
    }
}

void SteadyPlayer::note(Event event, int32_t number) {
    diary.push_back({event, number, m_day, elapsed() / 60});
}

// ---- hunting

void SteadyPlayer::shoot(double seconds) {
    now = now + TimeSpan::seconds(seconds);
    CNotifyKilledAnimalInfo report;  // empty for a miss
    // The old value decides, so hits and misses alternate across hunts and duels, beginning with a
    // hit. A duel has four shots and therefore leaves the turn as it was.
    if (std::exchange(m_hits, !m_hits)) {
        const auto& bow = *hunt->self->BowInfo->StatInfo;
        // The list of animals must not be empty, because its size is the divisor. The shot type is
        // a number from 1 to 4.
        report = {hunt->animals[random() % hunt->animals.size()]->SpawnID, static_cast<EShotType>(1 + random() % 4),
                  bow.MaxDamage, 30};
    }
    ask(report);
}

void SteadyPlayer::huntAlone() {
    EXPECT_EQ(ask(CJoinStageReq{EGameMode::Solo}).ErrorCode, SUCCESS);
    const int32_t ground = hunt->stageID;
    ask(CReadyToStartFieldAck{});
    // The shot falls in the middle: 45 seconds pass before it and 45 after it.
    shoot(HuntSeconds / 2);
    now = now + TimeSpan::seconds(HuntSeconds / 2);
    note(Event::HuntedOnGround, ground);
    ask(CNotifyCompletedTutorialInfo{ETutorialStep::SoloMode});
    ++m_huntsSinceDuel;
}

// Wins and loses in turn: the losing side gives up, so that the result does not depend on the server's opponent.
bool SteadyPlayer::playDuel() {
    // Fixed before the clock moves, so that a duel takes 240 seconds in all. The wait in the queue
    // and the four shots of 25 seconds must fit in, or setting the clock to this end would turn it
    // back.
    const DateTime end = now + TimeSpan::seconds(DuelSeconds);
    if (ask(CJoinStageReq{EGameMode::Duel}).ErrorCode != SUCCESS) return false;
    now = now + matchQueue.maxWait;
    // The clock has to be past the longest wait before this update, because the code below relies
    // on hunt->duel.
    withContext(updateHunt);
    ask(CReadyToStartFieldAck{});
    // Targets 0 and 1 are each started twice, with one shot for each start.
    for (const int round : {0, 1, 0, 1}) {
        EXPECT_EQ(ask(CStartHuntingRoundReq{hunt->duel->targets.at(static_cast<size_t>(round))}).ErrorCode, SUCCESS);
        shoot(25);
    }
    // The first duel is a win: on side 0, side 1 gives up. In the next one the player's own side
    // does. Both fields are set directly, without a request, and must be set before updateHunt
    // runs.
    hunt->duel->sides[std::exchange(m_wins, !m_wins) ? 1 - hunt->side : hunt->side].hasGivenUp = true;
    hunt->duel->phase = Duel::Phase::Over;
    withContext(updateHunt);
    now = end;
    note(Event::Duelled);
    ask(CNotifyCompletedTutorialInfo{ETutorialStep::DuelMode});
    m_huntsSinceDuel = 0;
    return true;
}

// ---- taking

void SteadyPlayer::takeEverything() {
    // The order matters: something is bought only when there is nothing to take or open. Each
    // success starts the search again, because one gain can make another possible, as when
    // collected coins pay for an improvement.
    while (takeSomething() || openSomething() || improveSomething()) {
    }
    equipBest();
    const int32_t ground = account.State.Level.MaxUnlockStageID;
    // Written once for each ground, after equipping, so later improvements do not change the
    // entry.
    if (!equipment.contains(ground)) equipment[ground] = describeEquipment();
}

// A refusal fails the test and also returns false, which keeps takeEverything from repeating the
// same request forever.
template <class Request>
bool SteadyPlayer::take(const Request& request, Event event, int32_t number) {
    // Copied before the request, which may raise it. A jump from 4 to 6 gives a single entry with
    // the number 6.
    const int16_t level = account.State.Level.Level;
    const EErrorCode answer = ask(request).ErrorCode;
    EXPECT_EQ(answer, SUCCESS);
    if (answer != SUCCESS) return false;
    now = now + TimeSpan::seconds(TakingSeconds);
    note(event, number);
    if (event == Event::Collected && sentCount > 0) note(Event::OpenedChest);  // the reward was a chest
    if (account.State.Level.Level > level) note(Event::ReachedLevel, account.State.Level.Level);
    return true;
}

bool SteadyPlayer::takeSomething() {
    constexpr uint8_t GiftsForAll = 3;  // a fourth one is for owners of the pro pass
    const Progress& state = account.State;
    if (!state.Gifts.GiftInfos.empty()) return take(CRecvGiftReq{state.Gifts.GiftInfos[0]->GiftID});
    const uint8_t gifts = state.DailyGifts.RewardedSlot;
    // RewardedSlot is the last slot taken: after 2, slot 3 is asked for, and after 3 none.
    if (gifts < GiftsForAll && state.DailyGifts.RewardTime <= now)
        return take(CRewardDailyGiftReq{static_cast<uint8_t>(gifts + 1)});
    for (const auto& quest : state.DailyQuests.DailyQuestInfos)
        if (quest->State == EDailyQuestState::Complete && !quest->IsProPassQuest)
            return take(CRewardDailyQuestReq{quest->Slot});

    // Tiers are taken in order without gaps, so the count gives the next one. With two taken and
    // UnlockTierID 3, tier 3 is asked for; after that, 4 is above the limit.
    const auto next = [](const auto& taken) { return static_cast<uint8_t>(taken.size() + 1); };
    if (const uint8_t tier = next(state.QuestPass.QuestPassTierInfos); tier <= state.QuestPass.UnlockTierID)
        return take(CRewardQuestPassTierReq{tier, false});
    for (const Campaign& campaign : account.Campaigns)
        if (const uint8_t tier = next(campaign.Tiers.EventMilestoneTierInfos); tier <= campaign.Info.UnlockTierID)
            return take(CRewardEventMilestoneTierReq{campaign.Info.CampaignID, tier});
    return false;
}

bool SteadyPlayer::openSomething() {
    const CDuelChestInfo& duelChest = *account.State.DuelChest.DuelChestInfo;
    if (duelChest.Point >= duelChest.TargetPoint && duelChest.DailyRemainOpenCnt > 0)
        return take(EmptyRequest<C2GSProtocol::OpenDuelChestReq>{}, Event::OpenedChest);

    const auto gradeOf = [](const CVictoryChestInfo& chest) {
        return CReferenceManager::Instance().FindRefChest(chest.ChestID)->VictoryChestGrade;
    };
    const CVictoryChestInfo* quickest = nullptr;
    for (const auto& chest : account.State.VictoryChests.VictoryChestInfos) {
        // Such slots must be skipped before gradeOf, which needs a table row for the chest.
        if (chest->ChestID == 0) continue;
        // A chest has an OpenTime once its unlocking has begun. Returning right after the request
        // avoids going on through a list that it may have changed.
        if (chest->OpenTime && *chest->OpenTime <= now) {
            ask(CNotifyCompletedTutorialInfo{ETutorialStep::ChestOpen});
            return take(COpenVictoryChestReq{chest->Slot, false}, Event::OpenedChest);
        }
        // Among locked chests of equal grade the first one stays chosen.
        if (!chest->OpenTime && (!quickest || gradeOf(*chest) < gradeOf(*quickest))) quickest = chest.get();
    }
    if (quickest) ask(CUnlockVictoryChestReq{quickest->Slot});  // refused while another one unlocks
    // Starting to unlock is no gain yet. Returning true here would keep takeEverything looping,
    // since the same request would be made again each time.
    return false;
}

// ---- improving

std::vector<SteadyPlayer::Improvement> SteadyPlayer::improvements() {
    const CReferenceManager& tables = CReferenceManager::Instance();
    std::vector<Improvement> found;
    for (const auto& lure : account.Owned.Animals.AnimalInfos) {
        const auto* next = findLureLevel(tables, *tables.FindRefAnimal(lure->AnimalID), lure->LureLevel + 1);
        // The function keeps copies of the ID and the level, so it does not depend on the loop or
        // on rows that change later.
        if (next && lure->CardAmount >= next->CardAmount)
            found.push_back({next->CostAmount, [this, id = lure->AnimalID, level = next->Level] {
                                 return take(CLevelUpLureReq{id}, Event::ImprovedLure, level);
                             }});
    }
    for (const auto& bow : account.Owned.Bows.BowInfos) {
        const CRefBow& row = *tables.FindRefBow(bow->BowID);
        const auto* next = findBowLevel(tables, row, bow->Level + 1);
        if (next && bow->CardAmount >= next->CardAmount)
            found.push_back({next->CostAmount, [this, id = bow->BowID, level = next->Level] {
                                 return take(CLevelUpBowReq{id}, Event::ImprovedBow, level);
                             }});
        const auto* rank = findBowRank(tables, row, bow->Rank + 1);
        // A bow without missions counts as earned, because all_of is true for an empty list. The
        // same bow can be listed twice, once for its level and once for its rank.
        const bool isEarned = std::ranges::all_of(
            bow->BowRankUpMissionInfos, [](const auto& mission) { return mission->State == EMissionState::Complete; });
        if (rank && bow->Level >= rank->BowLevelRequired && isEarned)
            found.push_back({rank->CostAmount, [this, id = bow->BowID, level = bow->Level] {
                                 return take(CRankUpBowReq{id}, Event::ImprovedBow, level);
                             }});
    }
    // At equal prices the order of finding stays, with lures before bows.
    std::ranges::stable_sort(found, {}, &Improvement::price);
    return found;
}

bool SteadyPlayer::improveSomething() {
    const auto choices = improvements();
    // Looking at the cheapest is enough: when the coins do not cover it, they cover none of the
    // others.
    return !choices.empty() && choices[0].price <= account.State.Money.Coin && choices[0].buy();
}

std::optional<int32_t> SteadyPlayer::nextPrice() {
    const auto choices = improvements();
    return choices.empty() ? std::nullopt : std::optional(choices[0].price);
}

// The strongest bow of each country, and the best lure of the newest ground.
void SteadyPlayer::equipBest() {
    const CReferenceManager& tables = CReferenceManager::Instance();
    for (const CRefCountry& country : tables.GetRefCountrys()) {
        // Bows of other countries and those at level 0 count as 0, so any usable bow with some
        // damage beats them.
        const auto strength = [&](const auto& bow) {
            const bool isUsable = bow->Level > 0 && tables.FindRefBow(bow->BowID)->CountryID == country.CountryID;
            return isUsable ? bow->StatInfo->MaxDamage : 0;
        };
        const CBowInfo& best = **std::ranges::max_element(account.Owned.Bows.BowInfos, {}, strength);
        if (!best.IsAttached) ask(CAttachBowReq{best.BowID});
    }
    // Pairs compare the ground first: a level 1 lure of ground 3 beats a level 9 lure of ground 2.
    const auto value = [&](const auto& lure) {
        const bool isUsable = lure->LureLevel > 0 && lure->StageID <= account.State.Level.MaxUnlockStageID;
        return isUsable ? std::pair(lure->StageID, lure->LureLevel) : std::pair(0, int16_t{0});
    };
    const CAnimalInfo& best = **std::ranges::max_element(account.Owned.Animals.AnimalInfos, {}, value);
    if (!best.IsAttached) ask(CAttachAnimalReq{best.AnimalID});
}

std::string SteadyPlayer::describeEquipment() {
    const int32_t ground = account.State.Level.MaxUnlockStageID;
    const auto bow = makeHunter(makeContext(), ground)->BowInfo;
    std::ostringstream text;
    text << CReferenceManager::Instance().FindRefBow(bow->BowID)->AssetID << " level " << bow->Level << " rank "
         << int{bow->Rank} << " (damage " << bow->StatInfo->MinDamage << " to " << bow->StatInfo->MaxDamage
         << "), lures of each ground";
    for (int32_t stage = 1; stage <= ground; ++stage) {
        text << (stage == 1 ? " " : ", ");
        // Levels of one ground are written without a divider: 3 and 1 on the first ground and 2 on
        // the second give "31, 2".
        for (const auto& lure : account.Owned.Animals.AnimalInfos)
            if (lure->StageID == stage && lure->LureLevel > 0) text << lure->LureLevel;
    }
    return text.str();
}

}  // namespace archery
