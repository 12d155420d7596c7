/*
 * Selects the boosters that are switched on for a mode, uses them up and adds up their effects.
 * activeBoosters() returns item ids, not items, so the same list can go to consumeBoosters() and
 * still give its bonus through boosterBonus() when the last item is gone.
 */
#include "server/Boosters.h"

#include "data/tables/PlayerTables.h"
#include "net/game/QuestInfos.h"
#include "server/Conditions.h"
#include "server/Rules.h"

namespace archery {

bool isBoosterFor(const CRefGameItem& row, EGameMode mode) {
    const auto modes = parseEnums<EGameMode>(row.UsableGameMode);
    return row.Type == static_cast<int32_t>(EConsumableItemType::Booster) && std::ranges::count(modes, mode) > 0;
}

std::vector<int32_t> activeBoosters(const Context& context, EGameMode mode) {
    std::vector<int32_t> boosters;
    for (const auto& item : context.account.Owned.Items.ConsumableItemInfos)
        if (const CRefGameItem* row = context.tables.FindRefGameItem(item->ItemID);
            row && item->ToggleOn && item->ItemAmount > 0 && isBoosterFor(*row, mode))
            boosters.push_back(item->ItemID);
    return boosters;
}

void consumeBoosters(Context& context, const std::vector<int32_t>& boosters) {
    for (const auto& item : context.account.Owned.Items.ConsumableItemInfos) {
        // The list may be older than the amounts, so the amount is checked again; otherwise it
        // could fall below zero.
        if (item->ItemAmount <= 0 || std::ranges::count(boosters, item->ItemID) == 0) continue;
        --item->ItemAmount;
        countForQuests(context, EGeneralQuestConditionType::BoosterItemUse);
    }
}

void switchOffUsedUp(Context& context) {
    for (const auto& item : context.account.Owned.Items.ConsumableItemInfos)
        if (item->ItemAmount <= 0) item->ToggleOn = false;
}

float boosterBonus(const CReferenceManager& tables, const std::vector<int32_t>& boosters,
                   EConsumableItemEffectType effect) {
    // Ids without a table row or with another effect add nothing. EffectValues of 500 and 1'000
    // give 0.15; an id listed twice counts twice.
    float sum = 0;
    for (const int32_t id : boosters)
        if (const CRefGameItem* row = tables.FindRefGameItem(id);
            row && row->EffectType == static_cast<int32_t>(effect))
            sum += static_cast<float>(row->EffectValue) / 10'000;
    return sum;
}

}  // namespace archery
