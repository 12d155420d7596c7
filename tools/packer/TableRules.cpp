/*
 * Checks what a single row cannot show: that tables agree with each other and with the term
 * sheets. The constant lists at the top state which columns hold keys, terms or divisors, and
 * Checker walks them and adds rules of its own for stages, chests, events and levels. readTerms
 * has to run first, because its result is an input of checkTables. The checks only read the tables
 * and append to the shared Errors list, so their order decides nothing but the order of the
 * messages. A table that is absent counts as one without rows.
 */
#include "TableRules.h"

#include <algorithm>
#include <limits>
#include <span>

#include "data/tables/TableParser.h"
#include "engine/base/Log.h"
#include "engine/localization/TermSheet.h"
#include "net/game/ItemInfos.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/QuestInfos.h"

namespace archery {

namespace {

// With Always, a 0 is looked up like any other number and fails unless the target has a row with
// key 0.
enum Need { Always, OrZero };  // OrZero: 0 stands for no reference

// Each value of `column` must be the key of a row in the table `target`.
struct Reference {
    // The target's key column is not named, because expectKey takes the first column of its
    // schema. In a grouped table that column repeats, and one row with the number is enough.
    std::string_view table, column, target;
    Need need = Always;
};
// Names here are plain text that the compiler cannot check. A misspelt `table` has no rows and so
// checks nothing, a misspelt `column` makes text() throw once the table has rows, and `target`
// must be known to findTableSchema, since expectKey dereferences its result.
constexpr Reference References[] = {
    {"RefCountry", "BowMasteryID", "RefBowMasteryGroup"},
    {"RefCountry", "DefaultBowID", "RefBow"},
    {"RefStage", "CountryID", "RefCountry"},
    {"RefStage", "DefaultAnimalGroupID", "RefDefaultAnimalGroup"},
    {"RefMode", "StageID", "RefStage"},
    {"RefMode", "SpawnID", "RefSpawnNormal", OrZero},
    {"RefSpawnNormal", "AnimalCountGroupID", "RefAnimalCountGroup"},
    {"RefSpawnNormal", "AnimalSpawnGroupID", "RefAnimalSpawnGroup"},
    {"RefAnimalSpawnGroup", "AnimalID", "RefAnimal"},
    {"RefAnimal", "LureStage", "RefStage"},
    {"RefAnimal", "LureLevelGroupID", "RefAnimalLureLevelGroup"},
    {"RefAnimal", "ScoreStarRatingGroupID", "RefAnimalScoreStarRatingGroup"},
    {"RefAnimal", "WeightGroupID", "RefAnimalWeightGroup"},
    {"RefAnimal", "FurRankGroupIfNoLureID", "RefAnimalFurRankGroup", OrZero},
    {"RefAnimalLureLevelGroup", "FurRankGroupID", "RefAnimalFurRankGroup", OrZero},
    {"RefDefaultAnimalGroup", "AnimalID", "RefAnimal"},
    {"RefBow", "CountryID", "RefCountry"},
    {"RefBow", "LevelGroupID", "RefBowLevelGroup"},
    {"RefBow", "RankGroupID", "RefBowRankGroup"},
    {"RefBowCardCountryGroup", "Country", "RefCountry"},
    {"RefCostume", "CompatibleCharacterID", "RefCharacter"},
    {"RefUserLevel", "UserLevelUpRewardGroup", "RefUserLevelUpRewardGroup", OrZero},
    {"RefChest", "VariationPerStageGroupID", "RefVariationPerStageGroup"},
    {"RefChest", "VictoryChestGrade", "RefVictoryChest", OrZero},
    {"RefVictoryChestOrder", "StageID", "RefStage"},
    {"RefVictoryChestOrder", "VictoryChestGrade", "RefVictoryChest"},
    {"RefVariationPerStageGroup", "MaxUnlockedStage", "RefStage", OrZero},
    {"RefVariationPerStageGroup", "LureCardStageGroupID", "RefLureCardStageGroup", OrZero},
    {"RefVariationPerStageGroup", "LureCardAmountGroupID", "RefLureCardAmountGroup", OrZero},
    {"RefVariationPerStageGroup", "BowCardCountryGroupID", "RefBowCardCountryGroup", OrZero},
    {"RefVariationPerStageGroup", "BowCardAmountGroupID", "RefBowCardAmountGroup", OrZero},
    {"RefVariationPerStageGroup", "CoinGroupID", "RefCoinGroup", OrZero},
    {"RefVariationPerStageGroup", "CashGroupID", "RefCashGroup", OrZero},
    {"RefVariationPerStageGroup", "LicenseTokenGroupID", "RefLicenseTokenGroup", OrZero},
    {"RefVariationPerStageGroup", "ItemGroupID", "RefItemGroup", OrZero},
    {"RefLureCardStageGroup", "Stage", "RefStage"},
    {"RefItemGroup", "ItemID", "RefGameItem"},
    {"RefHuntCoinReward", "StageID", "RefStage"},
    {"RefQuestCampaignAllot", "CampaignID", "RefQuestCampaign"},
    {"RefEventQuestCampaign", "EventQuestGroup", "RefEventQuestGroup"},
    {"RefEventQuestCampaign", "EventQuestPointReward", "RefEventQuestPointReward"},
    {"RefEventQuestCampaign", "EventQuestRankingReward", "RefEventQuestRankingReward", OrZero},
    {"RefEventQuestCampaign", "EventQuestRankingDivision", "RefEventQuestRankingDivision", OrZero},
    {"RefEventQuestPointReward", "RewardGroupID", "RefEventQuestPointRewardGroup"},
    {"RefEventQuestRankingReward", "RewardGroupID", "RefEventQuestRankingRewardGroup", OrZero},
    {"RefWinPointReward", "ID", "RefWinPointDivision"},
    {"RefChampionshipReward", "ID", "RefChampionshipDivision"},
    {"RefShopProduct", "SectionID", "RefShopSection"},
    {"RefShopSection", "ActiveStageID", "RefStage", OrZero},
    {"RefDuelStageGroup", "Stage", "RefStage"},
    {"RefMatchGroup", "MatchID1", "RefMatch"},
    {"RefMatchGroup", "MatchID2", "RefMatch", OrZero},
    {"RefMatch", "AITypeNormal", "RefAIType"},
    {"RefMatch", "AITypeLosingStreak1", "RefAIType"},
    {"RefMatch", "AITypeLosingStreak2", "RefAIType"},
    {"RefMatch", "AITypeDailyFirstLogin", "RefAIType"},
    {"RefAIType", "AIKillTypeGroup", "RefAIKillTypeGroup"},
};

// These columns hold lists of keys.
constexpr Reference ListReferences[] = {
    {"RefKillQuest", "StageID", "RefStage"},
    {"RefKillQuest", "AnimalID", "RefAnimal"},
    {"RefScoreQuest", "StageID", "RefStage"},
    {"RefScoreQuest", "AnimalID", "RefAnimal"},
    {"RefHighscoreQuest", "StageID", "RefStage"},
    {"RefHighscoreQuest", "AnimalID", "RefAnimal"},
    {"RefStackQuest", "StageID", "RefStage"},
    {"RefStackQuest", "AnimalID", "RefAnimal"},
    {"RefBowRankUpKillMission", "StageID", "RefStage"},
    {"RefBowRankUpKillMission", "AnimalID", "RefAnimal"},
    {"RefBowRankUpScoreMission", "StageID", "RefStage"},
    {"RefBowRankUpScoreMission", "AnimalID", "RefAnimal"},
    {"RefGeneralQuest", "StageID", "RefStage"},
};

// References whose table depends on the row: another column, the kind, selects it.
struct KindTarget {
    // Held as int so that one struct serves several enums.
    int kind;
    std::string_view target;  // empty when the kind needs no key
};
// A kind that is absent from this list is reported as unknown. One with an empty target is
// accepted whatever its key is: a Coin row passes with any RewardKey, while a BowCard row with key
// 7 needs row 7 in RefBow.
constexpr KindTarget Items[] = {
    {int(EItemType::Coin), ""},
    {int(EItemType::Cash), ""},
    {int(EItemType::BowCard), "RefBow"},
    {int(EItemType::AnimalCard), "RefAnimal"},
    {int(EItemType::ConsumableItem), "RefGameItem"},
    {int(EItemType::Chest), "RefChest"},
    {int(EItemType::Package), "RefShopPackageItem"},
    {int(EItemType::ProPass), ""},
    {int(EItemType::Character), "RefCharacter"},
    {int(EItemType::Costume), "RefCostume"},
};
constexpr KindTarget Missions[] = {
    {int(EBowRankUpMissionType::Kill), "RefBowRankUpKillMission"},
    {int(EBowRankUpMissionType::Score), "RefBowRankUpScoreMission"},
};
// The order matters: RefQuestCampaign takes only the first three entries below, so Kill, Score and
// General must stay in front. HighScore and Stack are accepted for RefEventQuestGroup alone.
constexpr KindTarget Quests[] = {
    {int(EEventQuestType::Kill), "RefKillQuest"},       {int(EEventQuestType::Score), "RefScoreQuest"},
    {int(EEventQuestType::General), "RefGeneralQuest"}, {int(EEventQuestType::HighScore), "RefHighscoreQuest"},
    {int(EEventQuestType::Stack), "RefStackQuest"},
};
// `targets` only points at one of the arrays above, which lets lists of different lengths share
// this type.
struct KindReference {
    std::string_view table, kindColumn, keyColumn;
    std::span<const KindTarget> targets;
    Need need = Always;
};
// OrZero applies to the kind here, not to the key. A row with kind 0 is left alone, but once a
// kind is set its key must exist, and a key of 0 is then looked up too.
constexpr KindReference KindReferences[] = {
    {"RefUserLevelUpRewardGroup", "RewardType", "RewardKey", Items},
    {"RefDailyGift", "RewardType", "RewardKey", Items},
    {"RefKillQuest", "RewardType", "RewardKey", Items, OrZero},
    {"RefScoreQuest", "RewardType", "RewardKey", Items, OrZero},
    {"RefGeneralQuest", "RewardType", "RewardKey", Items, OrZero},
    {"RefQuestPass", "FreeRewardType", "FreeRewardKey", Items, OrZero},
    {"RefQuestPass", "ProRewardType", "ProRewardKey", Items, OrZero},
    {"RefQuestPassRewardSubstitute", "OriginalRewardType", "OriginalRewardKey", Items},
    {"RefQuestPassRewardSubstitute", "SubstituteRewardType", "SubstituteRewardKey", Items},
    {"RefEventQuestPointRewardGroup", "RewardType", "RewardKey", Items},
    {"RefEventQuestRankingRewardGroup", "RewardType", "RewardKey", Items},
    {"RefWinPointReward", "RewardType", "RewardKey", Items},
    {"RefChampionshipReward", "RewardType", "RewardKey", Items},
    {"RefShopProduct", "ItemType", "ItemID", Items},
    {"RefShopPackageItem", "ItemType", "ItemID", Items},
    {"RefBowRankGroup", "RankUpMissionType1", "RankUpMissionID1", Missions, OrZero},
    {"RefBowRankGroup", "RankUpMissionType2", "RankUpMissionID2", Missions, OrZero},
    {"RefBowRankGroup", "RankUpMissionType3", "RankUpMissionID3", Missions, OrZero},
    {"RefBowRankGroup", "RankUpMissionType4", "RankUpMissionID4", Missions, OrZero},
    {"RefBowRankGroup", "RankUpMissionType5", "RankUpMissionID5", Missions, OrZero},
    {"RefQuestCampaign", "QuestType", "QuestID", std::span(Quests).first(3)},
    {"RefEventQuestGroup", "QuestType", "QuestID", Quests},
};

// For the settings lists the second name is not a column but the name of a setting, which is
// compared with the first cell of each row.
struct TableColumnName {
    std::string_view table, column;
};
// Each row needs a term in these columns. An empty cell is not excused: it is looked up like any
// other key.
constexpr TableColumnName Terms[] = {
    {"RefCountry", "CountryName"},
    {"RefStage", "StageName"},
    {"RefAnimal", "Name"},
    {"RefAnimal", "Desc"},
    {"RefBow", "Name"},
    {"RefBow", "Desc"},
    {"RefBowRankUpKillMission", "RankUpMissionName"},
    {"RefBowRankUpScoreMission", "RankUpMissionName"},
    {"RefCharacter", "Name"},
    {"RefCharacter", "Desc"},
    {"RefCostume", "Name"},
    {"RefCostume", "Desc"},
    {"RefGameItem", "Name"},
    {"RefGameItem", "Desc"},
    {"RefChest", "Name"},
    {"RefRewardBox", "RewardTitleKey"},
    {"RefRewardBox", "RewardDescKey"},
    {"RefKillQuest", "QuestName"},
    {"RefScoreQuest", "QuestName"},
    {"RefGeneralQuest", "QuestName"},
    {"RefGeneralQuest", "QuestDesc"},
    {"RefEventQuestCampaign", "Name"},
    {"RefWinPointDivision", "DivisionName"},
    {"RefShopSection", "Name"},
    {"RefShopProduct", "Name"},
    {"RefShopProduct", "DescKey"},
    {"RefPushInfo", "PushTitleKey"},
    {"RefPushInfo", "PushMsgKey"},
};
// Settings whose value is a term key, or the key of a row.
constexpr TableColumnName TermSettings[] = {
    {"RefQuestConfig", "QuestPass_SeasonName"},
    {"RefShopConfig", "CoinDescriptionI2LocKey"},
    {"RefShopConfig", "CashDescriptionI2LocKey"},
    {"RefShopConfig", "ProPassDescriptionI2LocKey"},
};
// `column` holds the name of a setting here, and the key stands in the second cell of that
// setting's row. A setting that has no row is not reported.
constexpr Reference SettingReferences[] = {
    {"RefFTUEConfig", "ChestTutorial_ChestID", "RefChest"},
    {"RefDuelConfig", "DuelChest_ChestID", "RefChest"},
    {"RefFTUEConfig", "1stChampionship_Example1AnimalID", "RefAnimal", OrZero},
    {"RefFTUEConfig", "1stChampionship_Example2AnimalID", "RefAnimal", OrZero},
};

// The game divides by these.
constexpr TableColumnName Divisors[] = {
    {"RefBow", "Zoom"},
    {"RefBow", "MagazineCnt"},
    {"RefVictoryChest", "OpenTimeSec"},
    {"RefAnimalWeightGroup", "WeightMin"},
    {"RefBowRankUpKillMission", "KillCountGoal"},
    {"RefBowRankUpScoreMission", "KillCountGoal"},
};

// Keeps references to the tables, terms and errors, so all three must outlive it. Each public
// method is one independent group of checks.
class Checker {
public:
    Checker(const TableContent& tables, const TermKeys& terms, Errors& errors)
        : m_tables(tables), m_terms(terms), m_errors(errors) {}

    // Four passes, one for each way a key can be stored: a plain number, a list of numbers, a
    // number whose table depends on a kind, and the value of a named setting.
    void checkReferences() {
        for (const Reference& reference : References)
            for (const ContentRow& row : rows(reference.table))
                expectKey(row, reference.column, reference.target, row.text(reference.column), reference.need);
        for (const Reference& reference : ListReferences)
            for (const ContentRow& row : rows(reference.table)) checkList(row, reference);
        for (const KindReference& reference : KindReferences)
            for (const ContentRow& row : rows(reference.table)) checkKind(row, reference);
        // Settings tables are rows of name and value, so the row is picked by its first cell and
        // the message names the value's column.
        for (const Reference& reference : SettingReferences)
            for (const ContentRow& row : rows(reference.table))
                if (row.cells[0] == reference.column)
                    expectKey(row, row.schema->columns[1].name, reference.target, row.cells[1], reference.need);
    }

    void checkTerms() {
        for (const auto& [table, column] : Terms)
            for (const ContentRow& row : rows(table)) expectTerm(row, column, row.text(column));
        for (const auto& [table, name] : TermSettings)
            for (const ContentRow& row : rows(table))
                if (row.cells[0] == name) expectTerm(row, row.schema->columns[1].name, row.cells[1]);
    }

    // The number must be positive, not merely different from 0, so negative values are reported as
    // well.
    void checkDivisors() {
        for (const auto& [table, column] : Divisors)
            for (const ContentRow& row : rows(table))
                if (row.number(column) <= 0) addError(row, column, "must be above 0");
    }

    void checkStagesAndAnimals() {
        // A stage needs a RefMode row for Solo and one for Duel, and at least one animal whose
        // LureStage it is. Each gap is a message of its own, so a stage with nothing set up gets
        // three.
        for (const ContentRow& stage : rows("RefStage")) {
            for (const EGameMode mode : {EGameMode::Solo, EGameMode::Duel})
                if (!find("RefMode", {{"StageID", stage.number("StageID")}, {"ModeID", int(mode)}}))
                    addError(stage, "StageID", log::join("RefMode has no row for ", enumName(mode)));
            if (!find("RefAnimal", {{"LureStage", stage.number("StageID")}}))
                addError(stage, "StageID", "no row of RefAnimal has this LureStage");
        }
        for (const ContentRow& animal : rows("RefAnimal"))
            if (!find("RefAnimalSpawnGroup", {{"AnimalID", animal.number("AnimalID")}}))
                addError(animal, "AnimalID", "RefAnimalSpawnGroup has no row for this animal, so it never appears");
        // readTableContent leaves out tables without rows, so an absent file and an empty one both
        // end here. There is no row to give a place, hence the direct push_back.
        if (rows("RefVariationPerStageGroup").empty())
            m_errors.push_back(
                "RefVariationPerStageGroup must have rows: otherwise the game does not sort chest contents");
    }

    // The rarities of the cards in a chest must exist among the animals and bows of the stages that its players have.
    void checkChests() {
        for (const ContentRow& contents : rows("RefVariationPerStageGroup")) {
            const int stage = contents.number("MaxUnlockedStage");
            // With MaxUnlockedStage 3, animals of the stages up to 3 count as unlocked. With 0 the
            // limit becomes the largest int, so the comparisons below let all stages through.
            const int newest = stage > 0 ? stage : std::numeric_limits<int>::max();  // 0: the same for all players
            checkCards(contents, "LureCardAmountGroupID", "RefLureCardAmountGroup", "RefAnimal",
                       [=](const ContentRow& animal) { return animal.number("LureStage") <= newest; });
            // A bow has no stage of its own. It counts as unlocked when at least one stage up to
            // `newest` lies in the bow's country.
            checkCards(contents, "BowCardAmountGroupID", "RefBowCardAmountGroup", "RefBow", [&](const ContentRow& bow) {
                return std::ranges::any_of(rows("RefStage"), [&](const ContentRow& stage) {
                    return stage.number("StageID") <= newest && stage.number("CountryID") == bow.number("CountryID");
                });
            });
        }
    }

    // An event cannot have two quests with the same number, even of different kinds: the game stores by this number
    // alone what the player has seen.
    void checkEvents() {
        // find returns the first row with this group and number, so a row that gets back another
        // address is a repeat. Of three equal rows the second and third are reported, the first is
        // not. Comparing addresses works because rows() hands out the stored vector, not a copy.
        for (const ContentRow& row : rows("RefEventQuestGroup"))
            if (find("RefEventQuestGroup", {{"GroupID", row.number("GroupID")}, {"QuestID", row.number("QuestID")}}) !=
                &row)
                addError(row, "QuestID", "another quest of this event has the same number");
    }

    void checkSupportedKinds() {
        for (const ContentRow& quest : rows("RefGeneralQuest")) {
            const int condition = quest.number("Condition");
            // The condition is compared with the list of those the server counts, so a new
            // condition passes here once it is added to CountedConditions.
            if (std::ranges::none_of(CountedConditions, [&](const auto counted) { return int(counted) == condition; }))
                addError(quest, "Condition", log::join("the server does not count ", condition));
        }
        for (const ContentRow& item : rows("RefGameItem")) {
            const int effect = item.number("EffectType");
            // The number of enum members is the upper bound and 0 is refused: with five members, 1
            // to 4 pass. This fits an enum whose values run from 0 without gaps. std::ssize keeps
            // the comparison signed.
            if (effect < 1 || effect >= std::ssize(enumMembersOf<EConsumableItemEffectType>()))
                addError(item, "EffectType", log::join("there is no kind ", effect));
        }
    }

    // Tables of steps must count 1, 2, 3 in file order, and thresholds must rise from row to row.
    // Bows and animals are checked against the groups they point to, so a group shared by two bows
    // is checked for both.
    void checkLevels() {
        for (const ContentRow& bow : rows("RefBow")) {
            checkLevelGroup(bow, "MaxLevel", "RefBowLevelGroup", "LevelGroupID", "Level");
            checkLevelGroup(bow, "MaxRank", "RefBowRankGroup", "RankGroupID", "Rank");
            checkBowTimes(bow);
        }
        for (const ContentRow& animal : rows("RefAnimal"))
            checkLevelGroup(animal, "LureMaxLevel", "RefAnimalLureLevelGroup", "LureLevelGroupID", "Level");
        for (const std::string_view table : {"RefWinPointDivision", "RefQuestPass", "RefUserLevel"}) {
            // The count starts again for each table, and the first key must be 1. It stops at the
            // first mismatch, as the rows after a gap would be off too: in 1, 2, 4, 5 the row with
            // 4 is told it must be 3.
            int expected = 0;
            for (const ContentRow& row : rows(table))
                if (row.number(row.schema->columns[0].name) != ++expected)
                    return addError(row, row.schema->columns[0].name,
                                    log::join("must be ", expected, ": 1, 2, 3 without gaps"));
        }
        checkAscending("RefAnimalScoreStarRatingGroup", "ScoreMin");
        checkAscending("RefUserLevel", "TotalEXP");
    }

private:
    // An unknown or absent table gives an empty vector, so loops over it do nothing and lookups in
    // it fail. That vector is static because the result is a reference that must stay valid after
    // the return.
    const std::vector<ContentRow>& rows(std::string_view table) const {
        static const std::vector<ContentRow> none;
        for (const auto& [name, content] : m_tables)
            if (name == table) return content.rows;
        return none;
    }

    // Gives the first row, in file order, in which all the given columns have the given values, or
    // null. Values are compared as numbers, so a cell "07" matches 7. The pointer leads into
    // m_tables and lives as long as the tables do.
    const ContentRow* find(std::string_view table,
                           std::initializer_list<std::pair<std::string_view, int>> values) const {
        for (const ContentRow& row : rows(table))
            if (std::all_of(values.begin(), values.end(),
                            [&](const auto& value) { return row.number(value.first) == value.second; }))
                return &row;
        return nullptr;
    }

    void addError(const ContentRow& row, std::string_view column, std::string_view reason) {
        // The namespace is needed, because inside the class the plain name means this method and
        // would hide the free function.
        archery::addError(m_errors, row, column, reason);
    }

    // Takes the key as text, because list items and setting values reach it as pieces of text
    // columns, which the schema's check does not read as numbers. Text that is no number is
    // reported with the parser's own words and not looked up.
    void expectKey(const ContentRow& row, std::string_view column, std::string_view target, std::string_view key,
                   Need need) {
        int32_t number = 0;
        try {
            readField(key, number);
        } catch (const FieldError& error) {
            return addError(row, column, error.what());
        }
        // This comes after the parsing, so an optional key may be 0 but still not a word.
        if (number == 0 && need == OrZero) return;
        if (!find(target, {{findTableSchema(target)->columns[0].name, number}}))
            addError(row, column, log::join(target, " has no ", number));
    }

    // An empty list is valid. Items equal to 0 are passed over: in "3,0,9" only 3 and 9 are looked
    // up, and each missing one gives its own message under the list's column.
    void checkList(const ContentRow& row, const Reference& reference) {
        const std::string& list = row.text(reference.column);
        if (list.empty()) return;
        for (Pieces keys(list, ","); const auto key = keys.next();)
            expectKey(row, reference.column, reference.target, *key, OrZero);
    }

    // Picks the target table by the row's kind, then hands the key to expectKey. A RewardType of
    // BowCard with RewardKey 12 ends as a search for 12 in RefBow.
    void checkKind(const ContentRow& row, const KindReference& reference) {
        const int kind = row.number(reference.kindColumn);
        if (kind == 0 && reference.need == OrZero) return;
        const auto found = std::find_if(reference.targets.begin(), reference.targets.end(),
                                        [&](const KindTarget& target) { return target.kind == kind; });
        // The message names the kind's column, since without a known kind there is no table to
        // look the key up in.
        if (found == reference.targets.end())
            return addError(row, reference.kindColumn, log::join("there is no kind ", kind));
        if (!found->target.empty())
            expectKey(row, reference.keyColumn, found->target, row.text(reference.keyColumn), Always);
    }

    void expectTerm(const ContentRow& row, std::string_view column, const std::string& key) {
        if (!m_terms.contains(key)) addError(row, column, "no term sheet has the key \"" + key + '"');
    }

    // Each rarity in the group that `contents` points to needs at least one row of `things` that
    // has it and that isFound accepts. If a group gives rarities 1 and 4 and the only animals of
    // rarity 4 belong to stage 5, a chest limited to stage 2 is reported for 4. The error is
    // placed at the chest contents, because the same group can be right for a later stage. A group
    // number without rows gives no message here.
    template <class IsFound>
    void checkCards(const ContentRow& contents, std::string_view column, std::string_view amounts,
                    std::string_view things, IsFound isFound) {
        for (const ContentRow& amount : rows(amounts)) {
            const int rarity = amount.number("Rarity");
            if (amount.number("GroupID") == contents.number(column) &&
                std::ranges::none_of(rows(things), [&](const ContentRow& thing) {
                    return thing.number("Rarity") == rarity && isFound(thing);
                }))
                addError(contents, column,
                         log::join("has cards of rarity ", rarity, ", but no unlocked row of ", things, " has it"));
        }
    }

    // The group has one row for each step from 1 to the highest, in this order, and none beyond.
    void checkLevelGroup(const ContentRow& owner, std::string_view highest, std::string_view table,
                         std::string_view groupColumn, std::string_view stepColumn) {
        // Rows of the table are tested in file order, and those of other groups may stand between
        // them.
        const int group = owner.number(groupColumn);
        // Grows only for rows of this group, because && skips the increment for the others. Levels
        // 1, 2, 4 stop at the third row with "must be 3". After a full pass it holds the last
        // step, or 0 if the group has no rows.
        int step = 0;
        for (const ContentRow& row : rows(table))
            if (row.number("GroupID") == group && row.number(stepColumn) != ++step)
                return addError(row, stepColumn, log::join("must be ", step, ": 1, 2, 3 without gaps"));
        // Catches a group that is too short as well as one that is too long: rows 1 to 3 under a
        // MaxLevel of 5 or of 2 both give "ends at 3".
        if (step != owner.number(highest))
            addError(owner, highest, log::join("group ", group, " of ", table, " ends at ", step));
    }

    // Ranks shorten the times of the levels, but never to nothing.
    void checkBowTimes(const ContentRow& bow) {
        // A std::string and not a view, so that "Added" + column can build the name of the rank's
        // column.
        for (const std::string column : {"DrawTime", "ReloadTime"}) {
            // Pairs each level of the bow with each of its ranks, as a bow may have them in any
            // combination. A DrawTime of 800 with an AddedDrawTime of -300 leaves 500 and passes;
            // -800 leaves 0 and is reported at the rank, whose row holds the reduction. The first
            // bad pair ends the check for this bow.
            for (const ContentRow& level : rows("RefBowLevelGroup"))
                for (const ContentRow& rank : rows("RefBowRankGroup"))
                    if (level.number("GroupID") == bow.number("LevelGroupID") &&
                        rank.number("GroupID") == bow.number("RankGroupID") &&
                        level.number(column) + rank.number("Added" + column) <= 0)
                        return addError(rank, "Added" + column,
                                        "makes the time 0 or less at level " + level.text("Level"));
        }
    }

    // The column's values must ascend; in a table with groups, within each group.
    void checkAscending(std::string_view table, std::string_view column) {
        // Null until the first row has been seen, so that row has nothing to be compared with.
        const ContentRow* before = nullptr;
        for (const ContentRow& row : rows(table)) {
            // A unique table is one sequence from top to bottom. In a grouped one the first cell
            // is the group, and a change of it starts a new sequence, so the rows of a group must
            // stand together to be compared.
            const bool isSameGroup = before && (row.schema->isUnique || row.cells[0] == before->cells[0]);
            // Equal values are refused too: 0, 100, 100 is reported at the third row.
            if (isSameGroup && row.number(column) <= before->number(column))
                addError(row, column, "must be above the value in the row before");
            // Moves on even after an error, so each row is measured against its direct neighbour:
            // 5, 3, 4 is reported at 3 only.
            before = &row;
        }
    }

    const TableContent& m_tables;
    const TermKeys& m_terms;
    Errors& m_errors;
};

}  // namespace

// Gathers the keys of all sheets in one collection, so it does not matter which sheet holds a
// term. Texts are not looked at, only keys.
TermKeys readTerms(const fs::path& folder) {
    TermKeys keys;
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() != ".csv") continue;
        try {
            for (const auto& [key, texts] : TermSheet::parse(readFile(entry.path()).value_or("")).terms)
                keys.insert(key);
        } catch (const TermSheetError& error) {
            // A broken sheet ends the reading instead of joining the Errors list. Going on without
            // its keys would make checkTerms report terms that the sheet does hold. The path is
            // added so that the message tells which sheet it was.
            throw std::runtime_error(entry.path().string() + ", " + error.what());
        }
    }
    return keys;
}

// Expects tables from readTableContent: their number columns have already been parsed once, which
// is why the checks call number() without catching errors.
void checkTables(const TableContent& tables, const TermKeys& terms, Errors& errors) {
    Checker checker(tables, terms, errors);
    checker.checkReferences();
    checker.checkTerms();
    checker.checkDivisors();
    checker.checkStagesAndAnimals();
    checker.checkChests();
    checker.checkEvents();
    checker.checkSupportedKinds();
    checker.checkLevels();
}

}  // namespace archery
