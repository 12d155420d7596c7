/*
 * Each public function turns the conditions into a fixed list of translated fragments and hands it
 * to assemble, which picks them in the order of a digit pattern. A condition that is not set
 * becomes an empty fragment, and append drops it together with its space, so the builders need no
 * special cases for it. The digits refer to positions in these lists, so moving a fragment inside
 * a list changes what every existing pattern produces. Nothing is kept between calls.
 */
#include "player/quests/QuestDescription.h"

#include <functional>

#include "core/CommonDefine.h"
#include "core/Utility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

// Modes other than Duel and Solo give an empty text, so the sentence then says nothing about the
// mode.
static std::string modeText(EGameMode mode) {
    if (mode == EGameMode::Duel) return Localize("QuestDesc_ModeDuel");
    return mode == EGameMode::Solo ? Localize("QuestDesc_ModeSingle") : std::string();
}

// Appends a word after a space. Conditions that a quest does not have are empty and are skipped.
static void append(std::string& text, const std::string& word) {
    if (!text.empty() && !word.empty()) text += ' ';
    text += word;
}

// Returns "A or B". Items without a name are left out.
template <class Item>
static std::string alternatives(const std::vector<Item>& items, const std::function<std::string(Item)>& nameOf) {
    // "or" is added only once a name is in the text, so an unnamed first item leaves no "or" at
    // the start. Three named items give "A or B or C", without the commas that hits uses.
    std::string text;
    for (const Item item : items) {
        const std::string name = nameOf(item);
        if (name.empty()) continue;
        if (!text.empty()) append(text, Localize("Common_or"));
        append(text, name);
    }
    return text;
}

static std::string rarities(const QuestConditions& conditions) {
    return alternatives<EAnimalRarity>(conditions.AnimalRarities, CommonDefine::GetAnimalRarityName);
}

static std::string animals(const QuestConditions& conditions) {
    // An ID without a row in the table yields an empty name, which alternatives skips.
    return alternatives<int32_t>(conditions.AnimalIDs, [](int32_t id) {
        const CRefAnimal* row = DataManager::Instance().GetAnimalRef(id);
        return row ? Localize(row->Name) : std::string();
    });
}

static std::string stages(const QuestConditions& conditions) {
    const std::string names = alternatives<int32_t>(conditions.StageIDs, [](int32_t id) {
        const CRefStage* row = DataManager::Instance().GetStageRef(id);
        return row ? Localize(row->StageName) : std::string();
    });
    // "in" is written only if at least one stage has a name; otherwise it would stand alone in the
    // sentence.
    std::string text = names.empty() ? names : Localize("Common_in");
    append(text, names);
    return text;
}

// "by A, B or C"
static std::string hits(const QuestConditions& conditions) {
    const auto& types = conditions.KillTypes;
    std::string text = types.empty() ? std::string() : Localize("Common_by");
    for (size_t i = 0; i < types.size(); ++i) {
        const bool isLast = i + 1 == types.size();
        // The comma is added directly, not by append, which would put a space before it. Three
        // types give "by A, B or C", two give "by A or B".
        if (i > 0 && !isLast) text += ',';
        if (i > 0 && isLast) append(text, Localize("Common_or"));
        append(text, Localize(std::string(enumName(types[i]))));
    }
    return text;
}

// Names the animals by their rarity, else by their names, else as any animal.
static std::string target(const QuestConditions& conditions, const std::string& rarityTerm, const std::string& nameTerm,
                          const std::string& anyTerm) {
    // The resulting text is tested, not the list, so a list in which no item has a name falls
    // through to the next case. If both rarities and animals are set, only the rarities are named.
    if (const std::string names = rarities(conditions); !names.empty()) return LocalizeFormat(rarityTerm, names);
    if (const std::string names = animals(conditions); !names.empty()) return LocalizeFormat(nameTerm, names);
    return Localize(anyTerm);
}

static std::string assemble(const std::string& order, const std::vector<std::string>& parts) {
    std::string text;
    // Digits count from 1: in "2134" the '2' takes parts[1]. The test for '1' is needed because
    // '0' would wrap round to a huge index. Characters that match no part are skipped, and a part
    // whose digit is not in the pattern stays out of the sentence.
    for (const char digit : order)
        if (const auto part = static_cast<size_t>(digit - '1'); digit >= '1' && part < parts.size())
            append(text, parts[part]);
    return text;
}

// Singular and plural have separate keys for rarities and for any animal, while named animals
// share one key for both. The count is the first format argument and the names are the second.
static std::string killTarget(const QuestConditions& conditions, int32_t count) {
    const bool isMany = count > 1;
    if (const std::string names = rarities(conditions); !names.empty())
        return LocalizeFormat(isMany ? "QuestDesc_KillRaritys" : "QuestDesc_KillRarity", count, names);
    if (const std::string names = animals(conditions); !names.empty())
        return LocalizeFormat("QuestDesc_KillAnimalName", count, names);
    return LocalizeFormat(isMany ? "QuestDesc_KillAnimals" : "QuestDesc_KillAnimal", count);
}

std::string GetKillDescMake(const QuestConditions& conditions, int32_t killCount, const std::string& order) {
    return assemble(
        order, {modeText(conditions.Mode), killTarget(conditions, killCount), stages(conditions), hits(conditions)});
}

std::string GetHighScoreDescMake(const QuestConditions& conditions, const std::string& order) {
    return assemble(
        order, {modeText(conditions.Mode),
                target(conditions, "QuestDesc_HighScoreRarity", "QuestDesc_HighScoreName", "QuestDesc_HighScoreAll"),
                stages(conditions), hits(conditions)});
}

std::string GetScoreDescMake(const QuestConditions& conditions, int32_t scoreGoal, uint8_t starRatingGoal,
                             int32_t killCount, const std::string& order) {
    // A score above 0 takes precedence, and the star rating is then not mentioned.
    const std::string goal = scoreGoal > 0 ? LocalizeFormat("QuestDesc_ScorePoints", scoreGoal)
                                           : LocalizeFormat("QuestDesc_ScoreStarts", starRatingGoal);
    // The fifth part appears only from two hunts on; with a killCount of 0 or 1 it is empty and
    // append drops it.
    return assemble(
        order, {modeText(conditions.Mode), goal,
                target(conditions, "QuestDesc_FormAnimalRarity", "QuestDesc_FormAnimalName", "QuestDesc_FormAnimalAny"),
                stages(conditions), killCount > 1 ? LocalizeFormat("QuestDesc_ScoreTimes", killCount) : std::string()});
}

std::string GetStackDescMake(const QuestConditions& conditions, int32_t goal, bool isScore, const std::string& order) {
    return assemble(
        order,
        {modeText(conditions.Mode),
         LocalizeFormat(isScore ? "QuestDesc_StackPoints" : "QuestDesc_StackStars", UIUtility::GetNumberChange(goal)),
         target(conditions, "QuestDesc_ForAnimalRarity", "QuestDesc_ForAnimalName", "QuestDesc_ForAnimalAny"),
         stages(conditions)});
}

}  // namespace archery
