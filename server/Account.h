#pragma once

// Everything the server knows of one player, stored as the notices that tell the client about it. A login sends all of
// them; later, the server sends each notice that differs from the one it sent last.

#include <algorithm>
#include <map>
#include <optional>

#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"

namespace archery {

struct Belongings {
    CNotifyBowInfos Bows;
    CNotifyCharacterInfos Characters;
    CNotifyCostumeInfos Costumes;
    CNotifyAnimalInfos Animals;
    CNotifyConsumableItemInfos Items;
    FIELDS(Belongings, Bows, Characters, Costumes, Animals, Items)
};

struct Progress {
    CNotifyTutorialStepInfo Tutorial;
    CNotifyMoneyInfo Money;
    CNotifyExpInfo Level;
    CNotifyNickNameInfo NickName;
    CNotifyProfileRankingCareersInfo Careers;
    CNotifyDuelMatchRecordInfo Duels;
    CNotifyVictoryChestInfos VictoryChests;
    CNotifyDuelChestInfo DuelChest;
    CNotifyGiftInfos Gifts;
    CNotifyDailyQuestInfos DailyQuests;
    CNotifyDailyGiftInfos DailyGifts;
    CNotifyQuestPassTierInfos QuestPass;
    CNotifyCardCurationProductInfos CardOffers;
    CNotifyPurchasedLimitedProductInfos LimitedProducts;
    CNotifyPushConfigInfo Push;
    CNotifyInterlockedPlatformInfos Platforms;
    FIELDS(Progress, Tutorial, Money, Level, NickName, Careers, Duels, VictoryChests, DuelChest, Gifts, DailyQuests,
           DailyGifts, QuestPass, CardOffers, LimitedProducts, Push, Platforms)
};

// An event campaign that the player takes part in, or has taken part in.
struct Campaign {
    CEventQuestCampaignInfo Info;
    CNotifyEventQuestInfos Quests;
    CNotifyEventMilestoneTierInfos Tiers;  // rewards already taken
    bool IsClosed = false;                 // its ranking has been settled
    int64_t RankingGift = 0;               // id of the gift with the ranking's reward; 0: none

    DateTime end() const { return Info.EndTime.value_or(DateTime{}); }
    bool isRunning(DateTime now) const { return Info.RegistrationTime <= now && now < end(); }
    FIELDS(Campaign, Info, Quests, Tiers, IsClosed, RankingGift)
};

// A player's results in one ranking season.
struct SeasonRecord {
    int32_t Number = 0;
    uint8_t ChampionshipDivision = 1;
    uint8_t WinPointDivision = 0;
    int32_t WinPoint = 0;
    std::map<std::string, int32_t> AnimalScores;  // best score for each animal, by its id
    bool IsClosed = false;
    int64_t ChampionshipGift = 0;  // ids of the gifts with the rankings' rewards; 0: none
    int64_t WinPointGift = 0;
    FIELDS(SeasonRecord, Number, ChampionshipDivision, WinPointDivision, WinPoint, AnimalScores, IsClosed,
           ChampionshipGift, WinPointGift)
};

// How many hunts and duels have paid coins today.
struct DayRecord {
    DateTime End;
    uint8_t PaidHunts = 0;
    uint8_t PaidDuels = 0;
    FIELDS(DayRecord, End, PaidHunts, PaidDuels)
};

// The player's records of other days, seasons and events than the current ones. The machine's clock may be wrong for a
// while, for instance after an empty battery. So the server uses the records for the time that the clock
// shows, and keeps the others here.
struct OtherTimes {
    std::vector<CNotifyDailyQuestInfos> Quests;
    std::vector<CNotifyDailyGiftInfos> Gifts;
    std::vector<CNotifyQuestPassTierInfos> Passes;
    std::vector<SeasonRecord> Seasons;
    std::vector<Campaign> Campaigns;
    FIELDS(OtherTimes, Quests, Gifts, Passes, Seasons, Campaigns)
};

template <class Record>
void addToHistory(std::vector<Record>& others, Record record) {
    static constexpr size_t Most = 6;  // enough: once six other records have followed, a record's time has passed
    others.push_back(std::move(record));
    if (others.size() > Most) others.erase(others.begin());
}

// Makes the record of `now` the current one and moves the former to `others`. False when there was no record of `now`:
// then `current` is empty.
template <class Record, class Time>
bool switchRecord(Record& current, std::vector<Record>& others, Time Record::*time, std::type_identity_t<Time> now) {
    if (current.*time == now) return true;
    const auto known = std::ranges::find(others, now, time);
    const bool isKnown = known != others.end();
    Record next = isKnown ? std::move(*known) : Record{};
    if (isKnown) others.erase(known);
    if (current.*time != Time{}) addToHistory(others, std::move(current));
    current = std::move(next);
    return isKnown;
}

struct Account {
    int64_t PID = 0;
    std::vector<std::string> AccessKeyHashes;
    std::string CountryCode;
    Belongings Owned;
    Progress State;
    std::vector<Campaign> Campaigns;
    SeasonRecord Season;
    OtherTimes Others;
    uint8_t WinPointDivision = 1;  // of the next season that the player enters
    int64_t LastGift = 0;
    std::vector<CNotifyRankingPrevSeasonResultInfo> Results;  // the last result of each ranking
    std::optional<CNotifyFieldEndInfo> DuelEnd;               // the last duel's result, until the client has it
    DayRecord Today;
    bool HasLessonChest = false;  // the tutorial's chest has been given
    FIELDS(Account, PID, AccessKeyHashes, CountryCode, Owned, State, Campaigns, Season, Others, WinPointDivision,
           LastGift, Results, DuelEnd, Today, HasLessonChest)
};

// The player's part in an event campaign; null when they have none.
template <class Owner>
auto* findCampaign(Owner& account, int32_t id) {
    for (auto& campaign : account.Campaigns)
        if (campaign.Info.CampaignID == id) return &campaign;
    return decltype(account.Campaigns.data()){};
}

// The entry of a record list with this id; null when there is none.
template <class Record, class Id>
Record* findRecord(const std::vector<std::shared_ptr<Record>>& list, Id Record::*member, std::type_identity_t<Id> id) {
    for (const auto& record : list)
        if (record && (*record).*member == id) return record.get();
    return nullptr;
}

}  // namespace archery
