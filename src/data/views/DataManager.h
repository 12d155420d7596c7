#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/tables/TableList.h"
#include "data/tables/TableParser.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

// The game's access to the design tables: rows in the order in which they are shown, grouped by stage, country or
// character, and lookups by level, score or stage. The rows belong to CReferenceManager. A lookup that finds nothing
// returns null. Main thread only.
class DataManager : public Singleton<DataManager>, private Tracked {
public:
    DataManager();

    template <class Row>
    using Rows = std::vector<const Row*>;

    // Sets how Load() reads the table archive: the cached download or the one shipped with the game.
    void SetArchive(std::function<std::optional<std::string>()> read, std::string password);

    // Loads the tables and builds all views; after a success, further calls do nothing until Clear(). Returns false and
    // logs the reason when the archive is bad. The previous tables and views stay then, and the next call tries again.
    bool Load();
    void Clear();
    bool ReloadReferenceData();

    Signal<> onTablesReloaded;  // raised by ReloadReferenceData(): owned items look up their new rows

    // --- countries and stages ---
    const CRefCountry* GetCountryRef(int id) const;
    const CRefCountry* GetCountryIndex(int index) const;
    int GetCountryIndexNumber(int id) const;  // -1 when there is none
    int GetCountryCount() const;
    const CRefStage* GetStageRef(int stageID) const;
    const CRefStage* GetStageRefIndex(int index) const;
    const CRefMode* GetStageInfo(int stageID, EGameMode mode) const;

    // --- animals and their lures ---
    const CRefAnimal* GetAnimalRef(int animalID) const;
    int GatAnimalStage(int animalID) const;
    int GetStageAnimalCount(int stageID) const;
    int GetStageAnimalIndex(int stageID, int animalID) const;                // -1: not there; 0 for an empty stage
    const CRefAnimal* GetAnimalRefStageIndex(int stageID, int index) const;  // clamps the index
    Rows<CRefAnimal> GetAnimalRefStageRarity(int stageID, uint8_t rarity) const;
    const CRefAnimalLureLevelGroup* GetAnimalLureLevelRef(int groupID, int level) const;
    int GetAnimalLureMaxLevel(int groupID) const;
    int GetScroeStarCount(int scoreGroupID, int score) const;

    // --- bows ---
    const CRefBow* GetBowRef(int bowID) const;
    const CRefBow* GetBowRefIndex(int countryID, int index) const;
    int GetBowIndexNumber(int countryID, int bowID) const;  // -1: not there; 0 for a country without bows
    int GetBowCount(int countryID) const;
    const CRefBowLevelGroup* GetBowLevelGroupRef(int groupID, int level) const;
    const CRefBowRankGroup* GetBowRankGroupRef(int groupID, int rank) const;
    const CRefBowMasteryGroup* GetBowMasteryLevelGroupRef(int groupID, int level) const;

    // --- characters and costumes ---
    const CRefCharacter* GetCharacterRef(int id) const;
    const CRefCharacter* GetCharacterIndex(int index) const;
    int GetCharacterListIndex(int id) const;
    int GetCharacterCount() const;
    const Rows<CRefCharacter>& GetCharacterList() const { return m_listCharacters; }
    const CRefCostume* GetCostumeRef(int id) const;
    int GetCostumeIndex(int characterID, int costumeID) const;
    int GetCostumeIndexToID(int characterID, int index) const;
    int GetCostumeCount(int characterID) const;

    // --- items and chests ---
    const CRefGameItem* GetConsumItemRef(int id) const;
    Rows<CRefGameItem> GetConsumBoosterItemList() const;
    const CRefChest* GetChestRef(int chestID) const;
    const CRefVictoryChest* GetVictoryChestRef(int victoryID) const;
    const CRefVariationPerStageGroup* GetVariationPerStageGroupRef(int groupID, int unlockStage) const;
    void GetChestCoinGroup(int groupID, int& min, int& max) const;
    void GetChestCashGroup(int groupID, int& min, int& max) const;

    // --- rankings ---
    const CRefWinPointReward* GetWinpointRewardRef(int divisionID, int rank) const;
    const CRefChampionshipReward* GetChampionshipRewardRef(int divisionID, int rank) const;

    // --- quest pass ---
    const CRefQuestPass* GetQuestPassRef(uint8_t id) const;
    const CRefQuestPass* GetQuestPassRefIndex(int index) const;
    const Rows<CRefQuestPass>& GetQuestPassRefList() const { return m_listQuestPass; }
    int GetQuestPassCount() const;
    uint8_t GetQuestPassLastTierID() const;
    int GetQuestPassRewardCount(uint8_t tierID, bool isPro) const;  // rewards of the first tierID tiers
    uint8_t GetQuestPassShortcut(uint8_t lastViewID) const;
    const CRefQuestPassRewardSubstitute* GetQuestPassSubstitute(EItemType itemType, int itemID) const;

    // --- event quests ---
    const Rows<CRefEventQuestPointReward>* GetEventQuestPointRewardList(int campaignID) const;
    // Gets the total points of the tiers up to `currentTier`, and the tier after it (null when it was the last).
    // Returns false when the campaign has no tiers.
    bool GetNextTierReward(int campaignID, uint8_t currentTier, int& totalPoint,
                           const CRefEventQuestPointReward*& nextReward) const;
    const Rows<CRefEventQuestPointRewardGroup>* GetEventQuestPointRewardGroup(int campaignID, uint8_t tierID) const;
    const Rows<CRefEventQuestRankingRewardGroup>* GetEventQuestRankingRewardGroup(int campaignID, int rank) const;
    // Reads a quest's conditions, such as "2,5", into lists. An empty list sets no condition. Null lists are skipped.
    static void GetEventQuestStaticsLists(std::vector<EAnimalRarity>* rarities, std::vector<int>* animalIDs,
                                          std::vector<int>* stageIDs, std::vector<EShotType>* shots,
                                          std::string_view rarityText, std::string_view animalText,
                                          std::string_view stageText, std::string_view shotText);
    inline static std::vector<EAnimalRarity> s_listAnimalRarities;
    inline static std::vector<int> s_listAnimalIDs;
    inline static std::vector<int> s_listStageIDs;
    inline static std::vector<EShotType> s_listShotTypes;

    // --- shop ---
    const CRefShopProduct* GetShopProductRef(int shopID) const;
    Rows<CRefShopProduct> GetShopProductRef(EItemType itemType) const;
    const CRefShopSection* GetSectionInfo(uint8_t sectionType) const;
    // A section whose sale has yet to begin counts as valid.
    bool IsValidSection(const CRefShopSection* section, int maxUnlockStageID, DateTime serverTime) const;

    // --- values of the config tables: uint8_t, int32_t, float or text ---
    // A missing key and a value of another type give 0 or an absent text.
    template <class T>
    T GetCommonConfig(std::string_view key) const {
        return value<T>(Settings::Common, key);
    }
    template <class T>
    T GetBowConfig(std::string_view key) const {
        return value<T>(Settings::Bow, key);
    }
    template <class T>
    T GetDuelConfig(std::string_view key) const {
        return value<T>(Settings::Duel, key);
    }
    template <class T>
    T GetQuestConfig(std::string_view key) const {
        return value<T>(Settings::Quest, key);
    }
    template <class T>
    T GetRankingConfig(std::string_view key) const {
        return value<T>(Settings::Ranking, key);
    }
    template <class T>
    T GetShopConfig(std::string_view key) const {
        return value<T>(Settings::Shop, key);
    }
    template <class T>
    T GetTutorialConfig(std::string_view key) const {
        return value<T>(Settings::Tutorial, key);
    }

    template <class T>
    static T ToType(std::string_view text) {
        T result{};
        try {
            readField(text, result);
        } catch (const FieldError&) {
            return {};
        }
        return result;
    }

private:
    enum class Settings { Common, Bow, Duel, Quest, Ranking, Shop, Tutorial };
    static const TableText* find(Settings table, std::string_view key);  // null when there is no such key

    template <class T>
    static T value(Settings table, std::string_view key) {
        const TableText* text = find(table, key);
        return text ? ToType<T>(*text) : T{};
    }

    bool loadTables();
    void buildViews();
    void sortGroups();
    void LoadData();

    std::function<std::optional<std::string>()> m_readArchive;
    std::string m_password;
    bool m_isLoadTable = false;

    Rows<CRefCountry> m_listCountry;
    Rows<CRefStage> m_listStage;
    OrderedMap<int, Rows<CRefBow>> m_dicBowInfos;             // by country
    OrderedMap<int, Rows<CRefAnimal>> m_dicStageAnimalInfos;  // by stage
    Rows<CRefGameItem> m_listConsumItems;
    Rows<CRefQuestPass> m_listQuestPass;
    std::vector<uint8_t> m_listQuestPassShortCut;
    OrderedMap<std::pair<EItemType, int>, const CRefQuestPassRewardSubstitute*> m_dicQuestPassRewardSubstitute;
    Rows<CRefCharacter> m_listCharacters;
    OrderedMap<int, Rows<CRefCostume>> m_dicCostumes;  // by character
};

}  // namespace archery
