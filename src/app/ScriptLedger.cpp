/*
 * Checks the game's state about its player against the JSON file that the local server keeps for
 * that player. The file is parsed once per call and wrapped in a collector, which the compare
 * functions then fill one after another: belongings, progress, quests and chests, and last the top
 * bar. Both sides of a comparison become JSON text, and unequal texts add one line to the result.
 * The top bar is the exception: its labels are held against the game's own numbers instead of the
 * file.
 */
#include "app/ScriptLedger.h"

#include <algorithm>

#include "engine/base/Json.h"
#include "engine/object/World.h"
#include "lobby/PanelMainTopInfo.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"

namespace archery {

namespace {

// Reads the server's file about one player, as the same records that the game receives, and collects the differences.
class Comparison {
public:
    explicit Comparison(const json::value& account) : m_account(account) {}

    template <class Record>
    Record readRecord(const char* part, const char* notice) const {
        Record record;
        fromJson(m_account.at(part).at(notice), record);
        return record;
    }

    // With 120 here and 150 there, the name "coins" gives "coins: 120, the server has 150".
    // ScriptWatch uses this whole line as the key under which it measures how long a difference
    // lasts, so equal values must always give equal text, and a changed number starts a new wait.
    void compare(const std::string& name, const json::value& ours, const json::value& theirs) {
        const std::string here = json::serialize(ours), there = json::serialize(theirs);
        if (here != there) differences.push_back(name + ": " + here + ", the server has " + there);
    }

    // Compares every record of the server's list with the game's own, which `ours` finds by its key.
    template <class Record, class Key>
    void compareEach(const std::string& name, const std::vector<std::shared_ptr<Record>>& theirs, Key Record::*key,
                     const std::function<const Record*(Key)>& ours) {
        for (const auto& record : theirs) {
            const Record* own = ours((*record).*key);
            // A record that the game lacks becomes JSON null, so it is reported as a difference
            // instead of being dereferenced.
            compare(name + " " + std::to_string((*record).*key), own ? toJson(*own) : json::value(), toJson(*record));
        }
    }

    std::vector<std::string> differences;

private:
    // Only a reference: the parsed file must outlive this object.
    const json::value& m_account;
};

// Returns a function that finds a record of the list by its key.
template <class Record, class Key>
auto finderIn(const std::vector<std::shared_ptr<Record>>& list, Key Record::*key) {
    // The list is captured by reference, so the returned function must not be used after the list
    // is gone. Empty entries of the list are skipped.
    return [&list, key](Key wanted) -> const Record* {
        const auto found = std::ranges::find_if(list, [&](const auto& one) { return one && (*one).*key == wanted; });
        return found == list.end() ? nullptr : found->get();
    };
}

// Returns the number that a label shows, without the separators of long numbers.
int64_t numberIn(const Ref<UILabel>& label) {
    std::string digits;
    // The text "12,345" gives 12345; a missing label or a text without digits gives 0. The cast is
    // needed because isdigit is undefined for negative values, which the bytes of non-ASCII
    // characters can have.
    for (const char each : label ? label->text : "")
        if (std::isdigit(static_cast<unsigned char>(each))) digits += each;
    return std::strtoll(digits.c_str(), nullptr, 10);
}

void compareOwned(Comparison& all, const AccountManager& account) {
    all.compareEach<CBowInfo, int32_t>("bow", all.readRecord<CNotifyBowInfos>("Owned", "Bows").BowInfos,
                                       &CBowInfo::BowID, [&](int32_t id) {
                                           const auto bow = account.GetBowEquipment(id);
                                           return bow ? bow->BowInfo.get() : nullptr;
                                       });
    all.compareEach<CAnimalInfo, int32_t>("lure", all.readRecord<CNotifyAnimalInfos>("Owned", "Animals").AnimalInfos,
                                          &CAnimalInfo::AnimalID, [&](int32_t id) {
                                              const auto lure = account.GetAnimalLureEquipItem(id);
                                              return lure ? lure->AnimalLureInfo.get() : nullptr;
                                          });
    // The loop refers to a data member of the temporary record, which keeps the whole record alive
    // until the loop ends.
    for (const auto& item : all.readRecord<CNotifyConsumableItemInfos>("Owned", "Items").ConsumableItemInfos) {
        const auto own = account.GetConsumeItem(item->ItemID);
        // An item that the game does not hold counts as 0, so it agrees with an amount of 0 in the
        // file.
        all.compare("booster " + std::to_string(item->ItemID), own ? own->Amount : 0, item->ItemAmount);
    }
}

void compareProgress(Comparison& all, const AccountManager& account) {
    const auto money = all.readRecord<CNotifyMoneyInfo>("State", "Money");
    const auto level = all.readRecord<CNotifyExpInfo>("State", "Level");
    all.compare("coins", account.Coin(), money.Coin);
    all.compare("gems", account.Cash(), money.Cash);
    // The braces make a JSON array of both numbers, so a change in either gives one line, such as
    // "level: [4,120], the server has [4,135]".
    all.compare("level", {account.Level(), account.Exp()}, {level.Level, level.Exp});
    all.compare("ground", account.MaxUnlockStageID(), level.MaxUnlockStageID);
    all.compare("trophies", account.Trophy(), all.readRecord<CNotifyDuelMatchRecordInfo>("State", "Duels").Trophy);
}

void compareQuestsAndChests(Comparison& all, QuestManager& quests, ChestManager& chests) {
    // Skipped while the game has no daily quests. The braces around the finder keep it out of
    // template deduction: the types follow from the list and the key alone, and the lambda is then
    // converted to std::function.
    if (const auto* today = quests.DailyQuestInfo())
        all.compareEach("quest", all.readRecord<CNotifyDailyQuestInfos>("State", "DailyQuests").DailyQuestInfos,
                        &CDailyQuestInfo::Slot, {finderIn(today->DailyQuestInfos, &CDailyQuestInfo::Slot)});
    if (const auto* gifts = quests.DailyGiftInfo())
        all.compareEach("gift", all.readRecord<CNotifyDailyGiftInfos>("State", "DailyGifts").DailyGiftInfos,
                        &CDailyGiftInfo::Slot, {finderIn(gifts->DailyGiftInfos, &CDailyGiftInfo::Slot)});
    const auto pass = all.readRecord<CNotifyQuestPassTierInfos>("State", "QuestPass");
    all.compare("pass", {quests.QuestPassUnlockTierID(), quests.QuestPassPoint()},
                {pass.UnlockTierID, pass.QuestPoint});
    // The lambda stands here without braces, so the template arguments must be spelled out.
    all.compareEach<CVictoryChestInfo, uint8_t>(
        "chest", all.readRecord<CNotifyVictoryChestInfos>("State", "VictoryChests").VictoryChestInfos,
        &CVictoryChestInfo::Slot, [&](uint8_t slot) {
            const auto chest = chests.GetSlotVictoryChestInfo(slot);
            return chest ? chest->ChestInfo.get() : nullptr;
        });
    if (const auto* chest = chests.DuelChestInfo())
        all.compare("duel chest", toJson(*chest),
                    toJson(all.readRecord<CNotifyDuelChestInfo>("State", "DuelChest").DuelChestInfo));
}

// The bar differs for a moment while it counts up to new numbers.
void compareTopBar(Comparison& all, const AccountManager& account) {
    const auto* bar = world().findComponent<PanelMainTopInfo>();
    if (!bar || !bar->object().activeInHierarchy()) return;
    // Here the label takes the game's place in the message and the account's number the server's
    // place.
    all.compare("coins shown", numberIn(bar->m_labelCoin), account.Coin());
    all.compare("gems shown", numberIn(bar->m_labelCash), account.Cash());
    all.compare("level shown", numberIn(bar->m_labelLevel), account.Level());
}

}  // namespace

std::vector<std::string> ScriptLedger::differences() const {
    const AccountManager& account = AccountManager::Instance();
    if (!account.IsLoggedIn()) return {};
    // Read anew at each call, to see what the server has saved since; player 42 has the file
    // "42.json".
    const auto text = readFile(m_players / (std::to_string(account.PID()) + ".json"));
    // Without a file there is nothing to compare, so this is the only line returned.
    if (!text) return {"the server does not know the player"};
    const json::value file = parseJson(*text);
    Comparison all(file);
    compareOwned(all, account);
    compareProgress(all, account);
    compareQuestsAndChests(all, *QuestManager::Instance(), *ChestManager::Instance());
    compareTopBar(all, account);
    return all.differences;
}

}  // namespace archery
