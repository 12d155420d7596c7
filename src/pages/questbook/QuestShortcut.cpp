/*
 * Turns what a quest asks for into a destination and takes the player there. One Of reads the
 * quest's lists of animals, rarities and stages, the other maps a general condition through
 * ordered ranges of its enum. Execute asks IsOpen first and then branches on Type. The helpers for
 * lures and bows try the most specific target and fall back to a broader page; an ID or rarity of
 * 0 names no particular one.
 */
#include "pages/questbook/QuestShortcut.h"

#include "core/SharedRandom.h"
#include "data/tables/AnimalTables.h"
#include "data/views/DataManager.h"
#include "hunt/round/RoundManager.h"
#include "net/game/QuestInfos.h"
#include "pages/animalbook/PanelAnimalBook.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/gear/PanelEquip.h"
#include "pages/leaderboards/seasons/PanelPopupRankingChampionShip.h"
#include "player/account/AccountManager.h"

namespace archery {

// Only the first entry of each list is used, and an animal outranks a rarity. Animals {12, 15}
// with stages {3} give ItemID 12, Rarity 0 and StageID 3. Modes other than Duel lead to the lures.
QuestShortcut QuestShortcut::Of(const QuestConditions& conditions) {
    QuestShortcut shortcut{conditions.Mode == EGameMode::Duel ? UIShortcutType::Duel : UIShortcutType::AnimalLure};
    if (!conditions.AnimalIDs.empty())
        shortcut.ItemID = conditions.AnimalIDs.front();
    else if (!conditions.AnimalRarities.empty())
        shortcut.Rarity = static_cast<uint8_t>(conditions.AnimalRarities.front());
    if (!conditions.StageIDs.empty()) shortcut.StageID = conditions.StageIDs.front();
    return shortcut;
}

QuestShortcut QuestShortcut::Of(EGeneralQuestConditionType condition) {
    using enum EGeneralQuestConditionType;
    struct Range {
        EGeneralQuestConditionType last;
        UIShortcutType type;
    };
    // Each entry covers the conditions after the previous entry's last one, up to and including
    // its own. The first match wins, so the entries must stay in the enum's order, and a new
    // condition takes the type of the range it falls into.
    static constexpr Range Ranges[] = {{None, UIShortcutType::None},
                                       {ChooseLegendaryTargetAnimalAndWin, UIShortcutType::Duel},
                                       {VictoryChestOpen, UIShortcutType::MainLobby},
                                       {LegendaryBowCardGet, UIShortcutType::ShopCuration},
                                       {LegendaryAnimalCardGet, UIShortcutType::ShopChest},
                                       {LegendaryBowUpgrade, UIShortcutType::BowUpgrade},
                                       {LegendaryAnimalUpgrade, UIShortcutType::AnimalLureUpgrade},
                                       {AdrenalinInGameItemUse, UIShortcutType::MainLobby},
                                       {AdrenalinInGameItemGet, UIShortcutType::ShopGoods},
                                       {ChampionshipRankingSeasonFinalRankOrHigher, UIShortcutType::Champion}};
    for (const Range& range : Ranges) {
        if (condition > range.last) continue;
        // Of the conditions for bow upgrades, the first is for any rarity, the next ones for one rarity each; the same
        // for lure upgrades.
        const int first = range.type == UIShortcutType::BowUpgrade          ? static_cast<int>(BowUpgrade)
                          : range.type == UIShortcutType::AnimalLureUpgrade ? static_cast<int>(AnimalUpgrade)
                                                                            : static_cast<int>(condition);
        // BowUpgrade itself gives 0, any rarity, and the condition two places after it gives 2.
        // For the other types first equals the condition, so the rarity is 0.
        return {.Type = range.type, .Rarity = static_cast<uint8_t>(static_cast<int>(condition) - first)};
    }
    // A condition beyond the last range gives type None, which IsOpen refuses.
    return {};
}

// Shortcuts into the shop are never open, since the shop's tab is locked.
bool QuestShortcut::IsOpen() const {
    const AccountManager& account = AccountManager::Instance();
    switch (Type) {
        case UIShortcutType::None:
        case UIShortcutType::ShopCuration:
        case UIShortcutType::ShopChest:
        case UIShortcutType::ShopGoods:
            return false;
        case UIShortcutType::Duel:
            // A duel quest that names no stage has StageID 0, so the stage comparison does not
            // hold it back.
            return account.IsUnlockDuel() && StageID <= account.MaxUnlockStageID();
        default:
            return true;
    }
}

// --- opening the pages ---

// Prefers an animal that the player has a lure for.
static const CRefAnimal* animalOf(int32_t stageID, uint8_t rarity) {
    const auto animals = DataManager::Instance().GetAnimalRefStageRarity(stageID, rarity);
    for (const CRefAnimal* animal : animals)
        if (AccountManager::Instance().GetAnimalLureEquipItem(animal->AnimalID)) return animal;
    // Without a lure for any of them the first animal is taken. Null means that no animal matches,
    // and openBook then does nothing.
    return animals.empty() ? nullptr : animals.front();
}

static void openBook(const CRefAnimal* animal) {
    // The book opens at the animal's own lure stage, which need not be the stage that the quest
    // named.
    if (animal) PanelAnimalBook::PlayPopupAnimalBook(animal->LureStage, animal->AnimalID);
}

static void openLure(const QuestShortcut& shortcut) {
    // The order is animal, rarity, stage, then the player's current stage. An animal ID that isn't
    // found opens nothing, since the later steps are not tried after it.
    if (shortcut.ItemID > 0) return openBook(DataManager::Instance().GetAnimalRef(shortcut.ItemID));
    if (shortcut.Rarity > 0) return openBook(animalOf(shortcut.StageID, shortcut.Rarity));
    const int32_t stage = shortcut.StageID > 0 ? shortcut.StageID : AccountManager::Instance().CurrStageID();
    if (stage > 0) PanelAnimalBook::PlayPopupAnimalBook(stage, 0);
}

// Opens the player's lure that can be upgraded now, else one that is below its highest level. Without such a lure,
// opens a random animal of that rarity, preferably one that lives on the current stage. If the quest names no rarity,
// the animal book opens as usual.
static void openLureUpgrade(uint8_t rarity) {
    const AccountManager& account = AccountManager::Instance();
    if (const auto lure = account.GetAnimalLureUpgradeAbleItem(rarity)) return openBook(lure->RefData);
    auto animals = DataManager::Instance().GetAnimalRefStageRarity(account.CurrStageID(), rarity);
    // Runs only if the current stage has no such animal, and stops at the first stage that has
    // one.
    for (int stage = 1; animals.empty() && stage <= CommonDefine::MaxStageCount; ++stage)
        animals = DataManager::Instance().GetAnimalRefStageRarity(stage, rarity);
    // An empty shortcut skips the animal and rarity steps and leads to the current stage's page.
    if (animals.empty()) return openLure({});
    // The list is not empty here. The upper bound is one past the last index, so it must be
    // exclusive.
    openBook(animals[Utility::RandomRange(0, static_cast<int>(animals.size()))]);
}

// With no bow to upgrade, the equipment page opens without moving to a particular bow.
static void openBowUpgrade(uint8_t rarity) {
    const auto bow = AccountManager::Instance().GetBowUpgradeAbleItem(rarity);
    if (bow)
        PanelEquip::PlayPopupEquipItemMoveUIBow(bow->CountryID(), bow->ItemID);
    else
        PanelEquip::PlayPopupEquipItem();
}

void QuestShortcut::Execute() const {
    // Checked here as well as by the quest row, because the row sets its button when it is filled
    // and the player may press it much later.
    if (!IsOpen()) return;
    switch (Type) {
        case UIShortcutType::AnimalLure:
            return openLure(*this);
        case UIShortcutType::AnimalLureUpgrade:
            return openLureUpgrade(Rarity);
        case UIShortcutType::BowUpgrade:
            return openBowUpgrade(Rarity);
        case UIShortcutType::Duel:
            RoundManager::Instance()->StartInGameReady(EGameMode::Duel, StageID);
            return;
        case UIShortcutType::MainLobby:
            return PanelPopupMainTopInfo::MoveMainPanel(CommonDefine::MainStateTypes::Main);
        case UIShortcutType::Champion:
            return PanelPopupRankingChampionShip::PlayPopupRankingChampionship();
        // Only None and the shop types are left, and IsOpen has already turned them away.
        default:
            return;
    }
}

}  // namespace archery
