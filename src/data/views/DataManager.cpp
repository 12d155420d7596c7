/*
 * Builds sorted and grouped lists of pointers to the rows of the table store, and answers lookups
 * from these lists or from the store itself. Load() runs the steps in a fixed order: read the
 * tables, build the lists, sort some groups inside the store, then copy config values into
 * CommonDefine. The lists point into the store, so they are rebuilt whenever a load succeeds.
 * Clear() resets only the loaded flag and the static quest condition lists, which makes the next
 * Load() do the work again.
 */
#include "data/views/DataManager.h"

#include <algorithm>
#include <span>
#include <tuple>

#include "core/CommonDefine.h"
#include "core/Session.h"
#include "data/tables/AllTables.h"
#include "data/tables/CReferenceManager.h"
#include "engine/base/Log.h"

namespace archery {

namespace {

template <class Row>
using Rows = DataManager::Rows<Row>;

const CReferenceManager& store() {
    return CReferenceManager::Instance();
}

// All rows of a table, ascending by one or more columns. Equal rows keep the order of the table.
template <class Table, class Row, class... Columns>
Rows<Row> sorted(const Table& table, Columns Row::*... columns) {
    Rows<Row> rows;
    for (const Row& row : table) rows.push_back(&row);
    std::stable_sort(rows.begin(), rows.end(),
                     [&](const Row* a, const Row* b) { return std::tie(a->*columns...) < std::tie(b->*columns...); });
    return rows;
}

template <class Row, class Column>
void sortBy(Rows<Row>& rows, Column Row::*column) {
    std::stable_sort(rows.begin(), rows.end(), [&](const Row* a, const Row* b) { return a->*column < b->*column; });
}

// The rows of a table, grouped by one column; each group is sorted by another.
template <class Table, class Row>
OrderedMap<int, Rows<Row>> grouped(const Table& table, int32_t Row::*group, int32_t Row::*order) {
    OrderedMap<int, Rows<Row>> groups;
    // A group comes into being with its first row, so no group in the result is empty. Callers
    // rely on this when they clamp an index to the size of a group.
    for (const Row& row : table) groups[row.*group].push_back(&row);
    for (auto& [key, rows] : groups) sortBy(rows, order);
    return groups;
}

// Searches from the front, so the first of several equal values wins. The -1 for a missing value
// fits at(), which turns it into null.
template <class Row, class Column>
int indexOf(const Rows<Row>& rows, Column Row::*column, int value) {
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const Row* row) { return row->*column == value; });
    return found == rows.end() ? -1 : static_cast<int>(found - rows.begin());
}

template <class Row>
const Row* at(const Rows<Row>& rows, int index) {
    return index >= 0 && index < static_cast<int>(rows.size()) ? rows[index] : nullptr;
}

template <class Row, class Column>
const Row* firstWhere(const Rows<Row>& rows, Column Row::*column, int value) {
    return at(rows, indexOf(rows, column, value));
}
// Accepts the null that the store returns for an unknown group, so that callers can pass a store
// lookup straight in.
template <class Row, class Column>
const Row* firstWhere(const Rows<Row>* rows, Column Row::*column, int value) {
    return rows ? firstWhere(*rows, column, value) : nullptr;
}

// Both ends of a band are included: a band from 4 to 10 covers ranks 4 and 10. When bands overlap,
// the first in the list wins.
template <class Row>
const Row* firstForRank(const Rows<Row>* rows, int rank) {
    if (rows)
        for (const Row* row : *rows)
            if (row->RankStart <= rank && rank <= row->RankEnd) return row;
    return nullptr;
}

// Reads only the two ends of the list, so the list must have rows and be ascending by this column
// for the results to be the minimum and maximum. A null list sets both to 0.
template <class Row>
void firstAndLast(const Rows<Row>* rows, int32_t Row::*column, int& min, int& max) {
    min = rows ? rows->front()->*column : 0;
    max = rows ? rows->back()->*column : 0;
}

// The list of one group, or null.
template <class Row>
const Rows<Row>* listOf(const OrderedMap<int, Rows<Row>>& groups, int key) {
    return groups.find(key);
}
template <class Row>
int countOf(const Rows<Row>* rows) {
    return rows ? static_cast<int>(rows->size()) : 0;
}

template <class Value>
void readNumbers(std::vector<Value>* values, std::string_view text) {
    if (!values) return;
    // The old content goes before the text is looked at, so an empty text leaves an empty list and
    // not the conditions of an earlier quest.
    values->clear();
    if (text.empty()) return;
    // A piece that converts to 0 is left out, and ToType() also gives 0 for a piece it can't read.
    // The text "2,0,5" therefore gives 2 and 5.
    for (Pieces pieces(text, ","); const auto piece = pieces.next();)
        if (const int number = DataManager::ToType<int32_t>(*piece)) values->push_back(static_cast<Value>(number));
}

}  // namespace

DataManager::DataManager() {
    // After a logout the loaded flag is down, so the next Load() asks for the archive again
    // instead of returning at once.
    Session::OnLogout.add(this, [this] { Clear(); });
}

// Only stores the reader and the password. Tables that are already loaded stay in use until
// Clear() or ReloadReferenceData() lets Load() run again.
void DataManager::SetArchive(std::function<std::optional<std::string>()> read, std::string password) {
    m_readArchive = std::move(read);
    m_password = std::move(password);
}

bool DataManager::Load() {
    if (m_isLoadTable) return true;
    if (!loadTables()) return false;
    // The views need the new rows, and LoadData() looks up its values in the new config tables, so
    // both must follow loadTables(). The flag is set last: a failed load leaves it down.
    buildViews();
    sortGroups();
    LoadData();
    m_isLoadTable = true;
    return true;
}

// Leaves the views and the tables in place, so lookups keep answering from the old rows until the
// next Load() replaces them.
void DataManager::Clear() {
    m_isLoadTable = false;
    s_listAnimalRarities.clear();
    s_listAnimalIDs.clear();
    s_listStageIDs.clear();
    s_listShotTypes.clear();
}

bool DataManager::ReloadReferenceData() {
    // Without this, Load() would see the flag and return true without reading anything. The signal
    // is raised only after the views are complete, so its receivers can use the lookups of this
    // class.
    Clear();
    if (!Load()) return false;
    onTablesReloaded();
    return true;
}

// Without an archive, the table store keeps its current tables.
bool DataManager::loadTables() {
    // A reader that was never set and a reader that returns nothing are treated alike. Both count
    // as success, and Load() goes on to build the views from the tables that the store has.
    const auto archive = m_readArchive ? m_readArchive() : std::nullopt;
    if (!archive) return true;
    try {
        return CReferenceManager::Instance().Load(*archive, m_password);
    } catch (const TableError& error) {
        log::error("The design tables are not usable: ", error.what());
        return false;
    }
}

void DataManager::buildViews() {
    m_listCountry = sorted(store().GetRefCountrys(), &CRefCountry::CountryID);
    // Country comes first, so the stages of one country lie together and an index into this list
    // runs on across the countries.
    m_listStage = sorted(store().GetRefStages(), &CRefStage::CountryID, &CRefStage::StageID);
    m_dicStageAnimalInfos = grouped(store().GetRefAnimals(), &CRefAnimal::LureStage, &CRefAnimal::OrderID);
    m_dicBowInfos = grouped(store().GetRefBows(), &CRefBow::CountryID, &CRefBow::OrderID);
    m_listConsumItems = sorted(store().GetRefGameItems(), &CRefGameItem::OrderID);
    m_listCharacters = sorted(store().GetRefCharacters(), &CRefCharacter::OrderID);
    m_dicCostumes = grouped(store().GetRefCostumes(), &CRefCostume::CompatibleCharacterID, &CRefCostume::OrderID);

    m_listQuestPass = sorted(store().GetRefQuestPasss(), &CRefQuestPass::ID);
    // The lists above are replaced by assignment, but this one and the substitutes below are
    // filled row by row. Without clearing them, a reload would keep entries of the old tables,
    // including pointers to old rows.
    m_listQuestPassShortCut.clear();
    for (const CRefQuestPass& tier : store().GetRefQuestPasss())
        if (tier.IsShortcut) m_listQuestPassShortCut.push_back(tier.ID);
    m_dicQuestPassRewardSubstitute.clear();
    // The key is the pair of reward type and reward key. If two rows share it, the later one
    // replaces the earlier one.
    for (const CRefQuestPassRewardSubstitute& row : store().GetRefQuestPassRewardSubstitutes())
        m_dicQuestPassRewardSubstitute[{static_cast<EItemType>(row.OriginalRewardType), row.OriginalRewardKey}] = &row;
}

// Sorts these lists in the table store itself, so that all its users get them sorted.
void DataManager::sortGroups() {
    const auto sortAll = [](auto& table, auto column) {
        for (auto& [key, rows] : table) sortBy(rows, column);
    };
    // When the store has no variation rows, none of these six tables is sorted and their groups
    // keep the order of the store.
    if (!store().GetRefVariationPerStageGroups().empty()) {
        sortAll(store().GetRefVariationPerStageGroups(), &CRefVariationPerStageGroup::MaxUnlockedStage);
        sortAll(store().GetRefCoinGroups(), &CRefCoinGroup::CoinAmount);
        sortAll(store().GetRefCashGroups(), &CRefCashGroup::CashAmount);
        sortAll(store().GetRefItemGroups(), &CRefItemGroup::ItemID);
        sortAll(store().GetRefLureCardAmountGroups(), &CRefLureCardAmountGroup::Rarity);
        sortAll(store().GetRefBowCardAmountGroups(), &CRefBowCardAmountGroup::Rarity);
    }
    sortAll(store().GetRefAnimalWeightGroups(), &CRefAnimalWeightGroup::WeightMin);
    // GetNextTierReward() stops at the first tier above the current one, so it needs the tiers in
    // ascending order.
    sortAll(store().GetRefEventQuestPointRewards(), &CRefEventQuestPointReward::TierID);
}

// Replaces the built-in values of CommonDefine. A value that is missing or not above 0 changes nothing.
void DataManager::LoadData() {
    const auto take = [](auto& target, auto value) {
        if (value > 0) target = value;
    };
    // Set without the check for values above 0, so it always equals the number of rows in the
    // stage table, even when that is 0.
    CommonDefine::MaxStageCount = static_cast<int32_t>(store().GetRefStages().size());

    take(CommonDefine::StatMaxDamage, GetBowConfig<float>("StatGraph_Max_Damage"));
    take(CommonDefine::StatMaxRange, GetBowConfig<float>("StatGraph_Max_Range"));
    take(CommonDefine::StatMaxHeartShot, GetBowConfig<float>("StatGraph_Max_HeartShot"));
    take(CommonDefine::StatMaxLungShot, GetBowConfig<float>("StatGraph_Max_LungShot"));
    take(CommonDefine::StatMaxHeadShot, GetBowConfig<float>("StatGraph_Max_HeadShot"));
    take(CommonDefine::StatMaxDrawSpeed, GetBowConfig<float>("StatGraph_Max_DrawSpeed"));
    take(CommonDefine::StatMaxReloadSpeed, GetBowConfig<float>("StatGraph_Max_ReloadSpeed"));
    take(CommonDefine::StatMaxAccuracy, GetBowConfig<float>("StatGraph_Max_Accuracy"));
    take(CommonDefine::StatMaxZoom, GetBowConfig<float>("StatGraph_Max_Zoom"));
    // The table holds these two factors in ten-thousandths: 15000 becomes 1.5. A missing key gives
    // 0, which stays 0 after the division, so take() leaves the built-in value alone.
    take(CommonDefine::DamageMultiplierPerfect, GetBowConfig<float>("DamageMultiplierPerfect") / 10000);
    take(CommonDefine::DamageScoreModifier, GetCommonConfig<float>("DamageScoreModifier") / 10000);
    take(CommonDefine::FirstIdleIgnoreTime, GetCommonConfig<float>("FirstIdleIgnoreTime"));

    take(CommonDefine::TutorialVictoryChestID, GetTutorialConfig<int32_t>("ChestTutorial_ChestID"));
    take(CommonDefine::TutorialVictoryChestSec, GetTutorialConfig<int32_t>("ChestTutorial_OpenTimeSec"));
    take(CommonDefine::VictoryChestReductionRatio,
         GetTutorialConfig<float>("Chest_ExceptionVictoryChests_Waiting_Reduction_Ratio"));

    // 0 is a valid value for these two: duels for everybody, badges for nobody.
    if (store().FindRefCommonConfig("UnlockDuelUserLevel"))
        CommonDefine::UnlockDuelUserLevel = GetCommonConfig<int32_t>("UnlockDuelUserLevel");
    CommonDefine::HighFrequencyLevelUpNotification = GetCommonConfig<int32_t>("HighFrequencyLevelUpNotification");
}

// --- countries and stages ---

const CRefCountry* DataManager::GetCountryRef(int id) const {
    return firstWhere(m_listCountry, &CRefCountry::CountryID, id);
}
const CRefCountry* DataManager::GetCountryIndex(int index) const {
    return at(m_listCountry, index);
}
int DataManager::GetCountryIndexNumber(int id) const {
    return indexOf(m_listCountry, &CRefCountry::CountryID, id);
}
int DataManager::GetCountryCount() const {
    return countOf(&m_listCountry);
}
// Searches the stages of all countries by StageID alone. The position in the list is not the ID:
// GetStageRefIndex() takes the position.
const CRefStage* DataManager::GetStageRef(int stageID) const {
    return firstWhere(m_listStage, &CRefStage::StageID, stageID);
}
const CRefStage* DataManager::GetStageRefIndex(int index) const {
    return at(m_listStage, index);
}

// The store groups the modes by stage, so the stage picks the group and the mode picks the row in
// it. An unknown stage and a mode that the stage lacks both give null.
const CRefMode* DataManager::GetStageInfo(int stageID, EGameMode mode) const {
    return firstWhere(store().FindRefMode(stageID), &CRefMode::ModeID, static_cast<int>(mode));
}

// --- animals and their lures ---

const CRefAnimal* DataManager::GetAnimalRef(int animalID) const {
    return store().FindRefAnimal(animalID);
}

int DataManager::GatAnimalStage(int animalID) const {
    const CRefAnimal* animal = GetAnimalRef(animalID);
    return animal ? animal->LureStage : 0;
}

int DataManager::GetStageAnimalCount(int stageID) const {
    return countOf(listOf(m_dicStageAnimalInfos, stageID));
}

int DataManager::GetStageAnimalIndex(int stageID, int animalID) const {
    const auto* animals = listOf(m_dicStageAnimalInfos, stageID);
    return animals ? indexOf(*animals, &CRefAnimal::AnimalID, animalID) : 0;
}

const CRefAnimal* DataManager::GetAnimalRefStageIndex(int stageID, int index) const {
    const auto* animals = listOf(m_dicStageAnimalInfos, stageID);
    // The clamp needs at least one animal, which holds because grouped() makes no empty groups. In
    // a stage with three animals, index 7 gives the last one and -1 the first.
    return animals ? (*animals)[std::clamp(index, 0, countOf(animals) - 1)] : nullptr;
}

// For a stage without animals, the animals of all stages are searched.
Rows<CRefAnimal> DataManager::GetAnimalRefStageRarity(int stageID, uint8_t rarity) const {
    if (rarity == 0) return {};
    Rows<CRefAnimal> found;
    const bool isEverywhere = !m_dicStageAnimalInfos.contains(stageID);
    for (const auto& [stage, animals] : m_dicStageAnimalInfos) {
        // Only a stage without a group widens the search. A stage that has animals, but none of
        // this rarity, gives an empty result.
        if (!isEverywhere && stage != stageID) continue;
        std::copy_if(animals.begin(), animals.end(), std::back_inserter(found),
                     [&](const CRefAnimal* animal) { return animal->Rarity == rarity; });
    }
    return found;
}

const CRefAnimalLureLevelGroup* DataManager::GetAnimalLureLevelRef(int groupID, int level) const {
    return firstWhere(store().FindRefAnimalLureLevelGroup(groupID), &CRefAnimalLureLevelGroup::Level, level);
}

// Takes the level of the last row and doesn't search for the highest. This relies on the order of
// the group in the store, because sortGroups() doesn't sort this table.
int DataManager::GetAnimalLureMaxLevel(int groupID) const {
    const auto* levels = store().FindRefAnimalLureLevelGroup(groupID);
    return levels ? levels->back()->Level : 0;
}

// A score between two bands or above the last one keeps the stars of the band below it.
int DataManager::GetScroeStarCount(int scoreGroupID, int score) const {
    const auto* bands = store().FindRefAnimalScoreStarRatingGroup(scoreGroupID);
    if (!bands || score <= 0) return 0;
    // The bands must be in ascending order, since each band below the score overwrites the stars
    // of the one before. With 1 star for 1 to 100 and 2 stars for 201 to 300, a score of 150 gives
    // 1 and 350 gives 2. A score below the first band gives 0.
    int stars = 0;
    for (const CRefAnimalScoreStarRatingGroup* band : *bands) {
        if (band->ScoreMin <= score && score <= band->ScoreMax) return band->StarRating;
        if (band->ScoreMax < score) stars = band->StarRating;
    }
    return stars;
}

// --- bows ---

const CRefBow* DataManager::GetBowRef(int bowID) const {
    return store().FindRefBow(bowID);
}

const CRefBow* DataManager::GetBowRefIndex(int countryID, int index) const {
    const auto* bows = listOf(m_dicBowInfos, countryID);
    return bows ? at(*bows, index) : nullptr;
}

// The index counts in the order of OrderID within the country, the same order that
// GetBowRefIndex() uses, so the result for a listed bow can be passed back to it.
int DataManager::GetBowIndexNumber(int countryID, int bowID) const {
    const auto* bows = listOf(m_dicBowInfos, countryID);
    return bows ? indexOf(*bows, &CRefBow::BowID, bowID) : 0;
}

int DataManager::GetBowCount(int countryID) const {
    return countOf(listOf(m_dicBowInfos, countryID));
}

const CRefBowLevelGroup* DataManager::GetBowLevelGroupRef(int groupID, int level) const {
    return firstWhere(store().FindRefBowLevelGroup(groupID), &CRefBowLevelGroup::Level, level);
}
const CRefBowRankGroup* DataManager::GetBowRankGroupRef(int groupID, int rank) const {
    return firstWhere(store().FindRefBowRankGroup(groupID), &CRefBowRankGroup::Rank, rank);
}
const CRefBowMasteryGroup* DataManager::GetBowMasteryLevelGroupRef(int groupID, int level) const {
    return firstWhere(store().FindRefBowMasteryGroup(groupID), &CRefBowMasteryGroup::Level, level);
}

// --- characters and costumes ---

const CRefCharacter* DataManager::GetCharacterRef(int id) const {
    return firstWhere(m_listCharacters, &CRefCharacter::CharacterID, id);
}
const CRefCharacter* DataManager::GetCharacterIndex(int index) const {
    return at(m_listCharacters, index);
}
int DataManager::GetCharacterListIndex(int id) const {
    return indexOf(m_listCharacters, &CRefCharacter::CharacterID, id);
}
int DataManager::GetCharacterCount() const {
    return countOf(&m_listCharacters);
}
const CRefCostume* DataManager::GetCostumeRef(int id) const {
    return store().FindRefCostume(id);
}

// Returns -1 both for a character without costumes and for a costume that isn't in the list,
// unlike the bow and animal versions, which return 0 when the whole group is missing.
int DataManager::GetCostumeIndex(int characterID, int costumeID) const {
    const auto* costumes = listOf(m_dicCostumes, characterID);
    return costumes ? indexOf(*costumes, &CRefCostume::CostumeID, costumeID) : -1;
}

// The reverse of GetCostumeIndex(). An unknown character or an index outside the list gives 0, so
// passing on a -1 from there is allowed.
int DataManager::GetCostumeIndexToID(int characterID, int index) const {
    const auto* costumes = listOf(m_dicCostumes, characterID);
    const CRefCostume* costume = costumes ? at(*costumes, index) : nullptr;
    return costume ? costume->CostumeID : 0;
}

int DataManager::GetCostumeCount(int characterID) const {
    return countOf(listOf(m_dicCostumes, characterID));
}

// --- items and chests ---

const CRefGameItem* DataManager::GetConsumItemRef(int id) const {
    return firstWhere(m_listConsumItems, &CRefGameItem::ID, id);
}

// Filters the sorted item list, so the boosters keep the order of OrderID. The result is a new
// list of pointers to the store's rows.
Rows<CRefGameItem> DataManager::GetConsumBoosterItemList() const {
    Rows<CRefGameItem> boosters;
    std::copy_if(m_listConsumItems.begin(), m_listConsumItems.end(), std::back_inserter(boosters),
                 [](const CRefGameItem* item) { return item->Type == static_cast<int>(EConsumableItemType::Booster); });
    return boosters;
}

// An ID of 0 or below stands for no chest and gives null without a lookup. The victory chests and
// the chest groups below follow the same rule.
const CRefChest* DataManager::GetChestRef(int chestID) const {
    return chestID > 0 ? store().FindRefChest(chestID) : nullptr;
}
const CRefVictoryChest* DataManager::GetVictoryChestRef(int victoryID) const {
    return victoryID > 0 ? store().FindRefVictoryChest(victoryID) : nullptr;
}

// Returns the row for this stage or for all stages (0), which comes first. Without either, returns the last row.
const CRefVariationPerStageGroup* DataManager::GetVariationPerStageGroupRef(int groupID, int unlockStage) const {
    const auto* rows = groupID > 0 ? store().FindRefVariationPerStageGroup(groupID) : nullptr;
    if (!rows) return nullptr;
    // With rows for stages 3, 5 and 8, stage 5 gets its own row and stage 4 gets the row for 8. A
    // row for all stages sorts to the front and so hides every other row of the group.
    for (const CRefVariationPerStageGroup* row : *rows)
        if (row->MaxUnlockedStage == 0 || row->MaxUnlockedStage == unlockStage) return row;
    return rows->back();
}

// Both outputs are always written. A group sorted as 50, 80, 120 gives 50 and 120, and a group
// that doesn't exist gives 0 and 0.
void DataManager::GetChestCoinGroup(int groupID, int& min, int& max) const {
    firstAndLast(groupID > 0 ? store().FindRefCoinGroup(groupID) : nullptr, &CRefCoinGroup::CoinAmount, min, max);
}
void DataManager::GetChestCashGroup(int groupID, int& min, int& max) const {
    firstAndLast(groupID > 0 ? store().FindRefCashGroup(groupID) : nullptr, &CRefCashGroup::CashAmount, min, max);
}

// --- rankings ---

const CRefWinPointReward* DataManager::GetWinpointRewardRef(int divisionID, int rank) const {
    return firstForRank(store().FindRefWinPointReward(divisionID), rank);
}
const CRefChampionshipReward* DataManager::GetChampionshipRewardRef(int divisionID, int rank) const {
    return firstForRank(store().FindRefChampionshipReward(divisionID), rank);
}

// --- quest pass ---

const CRefQuestPass* DataManager::GetQuestPassRef(uint8_t id) const {
    return firstWhere(m_listQuestPass, &CRefQuestPass::ID, id);
}
const CRefQuestPass* DataManager::GetQuestPassRefIndex(int index) const {
    return at(m_listQuestPass, index);
}
int DataManager::GetQuestPassCount() const {
    return countOf(&m_listQuestPass);
}
// The list is ascending by ID, so the last row has the highest one. 0 means that there are no
// tiers.
uint8_t DataManager::GetQuestPassLastTierID() const {
    return m_listQuestPass.empty() ? 0 : m_listQuestPass.back()->ID;
}

int DataManager::GetQuestPassRewardCount(uint8_t tierID, bool isPro) const {
    // The tier ID is used as a number of tiers, and first() must not be asked for more than the
    // list holds. A number beyond the end gives 0, not the total.
    if (tierID > m_listQuestPass.size()) return 0;
    int count = 0;
    // A reward type of 0 means that the tier has no reward on that track. Three tiers with free
    // rewards, two of them also with a pro reward, count 5 for a pro player and 3 for others.
    for (const CRefQuestPass* tier : std::span(m_listQuestPass).first(tierID))
        count += (tier->FreeRewardType != 0) + (isPro && tier->ProRewardType != 0);
    return count;
}

// Goes through the shortcuts in table order and returns the first one above the given ID. With
// shortcuts 5, 10 and 20, the ID 10 gives 20, and 20 gives 0 because none is left.
uint8_t DataManager::GetQuestPassShortcut(uint8_t lastViewID) const {
    for (const uint8_t id : m_listQuestPassShortCut)
        if (id > lastViewID) return id;
    return 0;
}

const CRefQuestPassRewardSubstitute* DataManager::GetQuestPassSubstitute(EItemType itemType, int itemID) const {
    // Only characters and costumes can be substituted. Rows for other item types are stored in the
    // map but are not returned here.
    if (itemType != EItemType::Character && itemType != EItemType::Costume) return nullptr;
    const auto* found = m_dicQuestPassRewardSubstitute.find({itemType, itemID});
    return found ? *found : nullptr;
}

// --- event quests ---

const Rows<CRefEventQuestPointReward>* DataManager::GetEventQuestPointRewardList(int campaignID) const {
    // A campaign doesn't hold its tiers itself but names a reward list by key. An unknown campaign
    // and a key without rows both give null.
    const CRefEventQuestCampaign* campaign = store().FindRefEventQuestCampaign(campaignID);
    return campaign ? store().FindRefEventQuestPointReward(campaign->EventQuestPointReward) : nullptr;
}

bool DataManager::GetNextTierReward(int campaignID, uint8_t currentTier, int& totalPoint,
                                    const CRefEventQuestPointReward*& nextReward) const {
    // Set before the first return, so the caller never sees old values, even when the result is
    // false.
    totalPoint = 0;
    nextReward = nullptr;
    const auto* tiers = GetEventQuestPointRewardList(campaignID);
    if (!tiers) return false;
    // If tiers 1, 2 and 3 require 10, 20 and 30 points, current tier 2 gives a total of 30 and
    // tier 3 as the next. Current tier 0 gives 0 and tier 1, and current tier 3 gives 60 and null.
    for (const CRefEventQuestPointReward* tier : *tiers) {
        if (tier->TierID > currentTier) {
            nextReward = tier;
            break;
        }
        totalPoint += tier->EventQuestPointRequired;
    }
    return true;
}

// Goes from the campaign to its tier and from there to the reward group. If any of these steps
// finds nothing, the result is null.
const Rows<CRefEventQuestPointRewardGroup>* DataManager::GetEventQuestPointRewardGroup(int campaignID,
                                                                                       uint8_t tierID) const {
    const auto* tier = firstWhere(GetEventQuestPointRewardList(campaignID), &CRefEventQuestPointReward::TierID, tierID);
    return tier ? store().FindRefEventQuestPointRewardGroup(tier->RewardGroupID) : nullptr;
}

const Rows<CRefEventQuestRankingRewardGroup>* DataManager::GetEventQuestRankingRewardGroup(int campaignID,
                                                                                           int rank) const {
    const CRefEventQuestCampaign* campaign = store().FindRefEventQuestCampaign(campaignID);
    if (!campaign) return nullptr;
    // The campaign names a list of rank bands, and the band that contains the rank names the
    // reward group. A group ID of 0 means a place without rewards and is not looked up.
    const auto* place = firstForRank(store().FindRefEventQuestRankingReward(campaign->EventQuestRankingReward), rank);
    return place && place->RewardGroupID != 0 ? store().FindRefEventQuestRankingRewardGroup(place->RewardGroupID)
                                              : nullptr;
}

// Each text fills its own list, independent of the others. A list that is passed in loses its old
// content even if its text is empty.
void DataManager::GetEventQuestStaticsLists(std::vector<EAnimalRarity>* rarities, std::vector<int>* animalIDs,
                                            std::vector<int>* stageIDs, std::vector<EShotType>* shots,
                                            std::string_view rarityText, std::string_view animalText,
                                            std::string_view stageText, std::string_view shotText) {
    readNumbers(rarities, rarityText);
    readNumbers(animalIDs, animalText);
    readNumbers(stageIDs, stageText);
    readNumbers(shots, shotText);
}

// --- shop ---

const CRefShopProduct* DataManager::GetShopProductRef(int shopID) const {
    return store().FindRefShopProduct(shopID);
}

// Keeps the order of the product table. Without a match the list is empty.
Rows<CRefShopProduct> DataManager::GetShopProductRef(EItemType itemType) const {
    Rows<CRefShopProduct> products;
    for (const CRefShopProduct& product : store().GetRefShopProducts())
        if (product.ItemType == static_cast<int>(itemType)) products.push_back(&product);
    return products;
}

const CRefShopSection* DataManager::GetSectionInfo(uint8_t sectionType) const {
    for (const CRefShopSection& section : store().GetRefShopSections())
        if (section.SectionType == sectionType) return &section;
    return nullptr;
}

// A null section is not valid, so the result of GetSectionInfo() can be passed in unchecked. Both
// limits are inclusive: a section for stage 5 opens once stage 5 is unlocked, and it is still
// valid at the exact end time.
bool DataManager::IsValidSection(const CRefShopSection* section, int maxUnlockStageID, DateTime serverTime) const {
    return section && section->OnOff && maxUnlockStageID >= section->ActiveStageID &&
           serverTime <= section->SalesEndTime;
}

// --- values of the config tables ---

const TableText* DataManager::find(Settings table, std::string_view key) {
    // Gives the address of the text inside the row, not a copy. The config tables have different
    // row types, and this brings them all to one result, with null for a missing key.
    const auto textOf = [](const auto* row, auto column) { return row ? &(row->*column) : nullptr; };
    switch (table) {
        case Settings::Common:
            return textOf(store().FindRefCommonConfig(key), &CRefCommonConfig::Value);
        case Settings::Bow:
            return textOf(store().FindRefBowConfig(key), &CRefBowConfig::value);
        case Settings::Duel:
            return textOf(store().FindRefDuelConfig(key), &CRefDuelConfig::Value);
        case Settings::Quest:
            return textOf(store().FindRefQuestConfig(key), &CRefQuestConfig::value);
        case Settings::Ranking:
            return textOf(store().FindRefRankingConfig(key), &CRefRankingConfig::value);
        case Settings::Shop:
            return textOf(store().FindRefShopConfig(key), &CRefShopConfig::Value);
        case Settings::Tutorial:
            return textOf(store().FindRefFTUEConfig(key), &CRefFTUEConfig::value);
    }
    return nullptr;
}

}  // namespace archery
