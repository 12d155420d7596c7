/*
 * Checks single items built from server records and table rows: which rows an item takes, how its
 * stats are worked out and what a second record for the same id changes. make() initialises an
 * item on its own, while CreateEquipItem() searches a list and updates the item found there or
 * adds one. Items keep hold of their table rows, so after the tables are reloaded
 * RefreshEquipmentData() has to bring the living ones up to date.
 */
#include "AccountFixture.h"
#include "core/SharedRandom.h"

using namespace archery;
using EquipTypes = CommonDefine::EquipTypes;

namespace {

class Equipment : public AccountFixture {
protected:
    // The caller names the item type and the braces then build its Record, of which the item gets
    // its own copy.
    template <class Item>
    std::shared_ptr<Item> make(typename Item::Record record) {
        auto item = std::make_shared<Item>();
        item->Init(std::make_shared<typename Item::Record>(record));
        return item;
    }
};

TEST_F(Equipment, BowTakesTheRowsOfItsLevelAndRankWithinTheirLimits) {
    // Level 12 and rank 6 are cut to the bow's limits, giving row 2 even though the table has a
    // level 3. For level and rank 0 there is no row at all, which the checks below express as 0.
    const struct {
        int16_t level;
        uint8_t rank;
        int levelRow, rankRow;
    } cases[] = {{1, 1, 1, 1}, {2, 2, 2, 2}, {12, 6, 2, 2}, {0, 0, 0, 0}};
    for (const auto& [level, rank, levelRow, rankRow] : cases) {
        const auto bow = make<BowEquipment>({.BowID = 101, .Level = level, .Rank = rank});
        EXPECT_EQ(bow->RefLevelGroup ? bow->RefLevelGroup->Level : 0, levelRow) << level;
        EXPECT_EQ(bow->RefRankGroup ? bow->RefRankGroup->Rank : 0, rankRow) << rank;
    }
    EXPECT_TRUE(make<BowEquipment>({.BowID = 101, .Rank = 2})->IsMaxRank());
    EXPECT_FALSE(make<BowEquipment>({.BowID = 101, .Rank = 1})->IsMaxRank());
}

TEST_F(Equipment, BowStatsComeFromTheServerElseTheLevelElseDefaults) {
    const auto bow = make<BowEquipment>({.BowID = 101, .Level = 1});
    // Without server stats the level row decides, in ten-thousandths: 8000 becomes 0.8.
    EXPECT_FLOAT_EQ(bow->DrawTime(), 0.8f);
    EXPECT_FLOAT_EQ(bow->ReloadTime(), 0.7f);
    EXPECT_FLOAT_EQ(bow->Accuracy(), 0.5f);

    // Bow 999 is in no table, so the fixed defaults apply; a factor of 1 leaves damage out of
    // range unreduced.
    const auto unknown = make<BowEquipment>({.BowID = 999, .Level = 1});
    EXPECT_FLOAT_EQ(unknown->DrawTime(), 0.7f);
    EXPECT_FLOAT_EQ(unknown->ReloadTime(), 0.5f);
    EXPECT_FLOAT_EQ(unknown->Accuracy(), 0.25f);
    EXPECT_EQ(unknown->Range(), 0);
    EXPECT_EQ(unknown->DamageReducedOutOfRange(), 1);
    EXPECT_EQ(unknown->GetDamage(), 0);

    // Server stats take precedence over the level row, so the draw time falls from 0.8 to 0.3.
    bow->BowInfo->StatInfo = std::make_shared<CBowInfo::CStatInfo>(CBowInfo::CStatInfo{.Range = 60, .DrawTime = 0.3f});
    EXPECT_FLOAT_EQ(bow->DrawTime(), 0.3f);
    EXPECT_EQ(bow->Range(), 60);
}

TEST_F(Equipment, BowDrawsItsDamageFromTheNumbersSharedInADuel) {
    const auto bow = make<BowEquipment>({.BowID = 101, .Level = 1});
    bow->BowInfo->StatInfo = std::make_shared<CBowInfo::CStatInfo>(CBowInfo::CStatInfo{.MinDamage = 100,
                                                                                       .MaxDamage = 150,
                                                                                       .DamageMultiplierHeadShot = 1,
                                                                                       .DamageMultiplierLungShot = 2,
                                                                                       .DamageMultiplierHeartShot = 3});
    // Each shot takes the next number as ten-thousandths of the span from 100 to 150. Halves go to
    // the even neighbour: 2500 gives 112.5 and so 112, while 7500 gives 137.5 and so 138. Two
    // players with the same numbers need the same rounding.
    Utility::SetRandValueInfo({2500, 7500, 300, 1100, 0, 10000});
    for (const float damage : {112, 138, 102, 106, 100, 150}) EXPECT_EQ(bow->GetDamage(), damage);
    // With the shared numbers gone the result is random, so only its limits can be checked.
    Utility::ClearRandomValue();
    for (int i = 0; i < 50; ++i) {
        const float damage = bow->GetDamage();
        EXPECT_TRUE(damage >= 100 && damage <= 150);
    }

    // Each body part is one bit, so one hit can combine several.
    const int chest = 1, head = 2, leg = 4, heart = 8, lung = 16, brain = 32;
    // The best part hit sets the rate and rates are not added: heart with head gives 3, not 4. The
    // brain counts like the head. In -1 every bit is set, the heart's too, yet the rate must be 0,
    // so it cannot be tested bit by bit alone.
    const struct {
        int hit;
        float rate;
    } cases[] = {{heart | head, 3}, {lung | brain, 2}, {brain, 1}, {head, 1}, {chest | leg, 0}, {0, 0}, {-1, 0}};
    for (const auto& [hit, rate] : cases) EXPECT_EQ(bow->GetBonusDamageRate(hit), rate) << hit;
}

TEST_F(Equipment, LureRemembersTheFormerBestScoreUntilItWasShown) {
    EquipList lures;
    const auto take = [&](int score) {
        return CreateEquipItem<AnimalLureEquipment>(
            lures, std::make_shared<CAnimalInfo>(CAnimalInfo{.AnimalID = 1001, .LureLevel = 1, .BestScore = score}));
    };
    const auto lure = take(100);
    // On its own, a first record is its own former best, so nothing looks like a new record yet.
    EXPECT_EQ(lure->PrevBestScore, 100);
    // The second record must reach the same object, or the remembered 100 would be lost.
    EXPECT_EQ(take(250), lure);
    EXPECT_EQ(lure->PrevBestScore, 100);
    EXPECT_EQ(lure->BestScore(), 250);
    lure->RefreshBestScore();
    EXPECT_EQ(lure->PrevBestScore, 250);

    AnimalLureEquipment preview;
    // Initialised from a table row without a server record: stage and rarity are known, but the
    // item counts as not owned.
    preview.Init(*CReferenceManager::Instance().FindRefAnimal(1002));
    EXPECT_EQ(preview.StageID(), 1);
    EXPECT_EQ(preview.Rarity(), EAnimalRarity::Rare);
    EXPECT_TRUE(preview.IsNotHaveItem());
}

TEST_F(Equipment, ConsumableKnowsWhereItCanBeUsed) {
    const auto item = make<ConsumEquipment>({.ItemID = 1, .ItemAmount = 0, .ToggleOn = true, .EffectValue = 2500});
    // An amount of 0 locks the item, but its switch stays on independently.
    EXPECT_FALSE(item->IsUnLock);
    EXPECT_TRUE(item->IsAttach);
    // The table text "2, 2,x" comes down to a single 2: the repeat and the non-number are dropped.
    EXPECT_EQ(item->ListUsabelGameMode, std::vector<int32_t>{2});
    EXPECT_TRUE(item->IsUsableGameMode(EGameMode::Duel));
    EXPECT_FALSE(item->IsUsableGameMode(EGameMode::Solo));
    EXPECT_FLOAT_EQ(item->EffectValue(), 0.25f) << "the server's value, not the table's";
}

TEST_F(Equipment, RecordsUpdateTheirItemInPlaceOrAddOne) {
    EquipList items;
    const auto bow =
        CreateEquipItem<BowEquipment>(items, std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1}));
    CreateEquipItem<BowEquipment>(items, std::make_shared<CBowInfo>(CBowInfo{.BowID = 102, .Level = 1}));
    // Returning the same pointer matters to holders of the item, who thereby see level 2 as well.
    // Its place in the list is kept too.
    EXPECT_EQ(CreateEquipItem<BowEquipment>(items, std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 2})),
              bow);
    EXPECT_EQ(bow->Level(), 2);
    EXPECT_EQ(items.size(), 2u);
    EXPECT_EQ(items[0], bow);
    // A null record gives null and adds nothing, as the count of 3 below confirms.
    EXPECT_EQ(CreateEquipItem<BowEquipment>(items, nullptr), nullptr);

    // An item of another kind may have the same id.
    CreateEquipItem<CostumeEquipment>(items, std::make_shared<CCostumeInfo>(CCostumeInfo{.CostumeID = 101}));
    EXPECT_EQ(items.size(), 3u);

    // Characters keep their first record.
    EquipList characters;
    const auto character =
        CreateEquipItem<CharacterEquipment>(characters, std::make_shared<CCharacterInfo>(CCharacterInfo{1, 11, false}));
    CreateEquipItem<CharacterEquipment>(characters, std::make_shared<CCharacterInfo>(CCharacterInfo{1, 12, true}));
    // The second record still switches the character on, but its costume 12 is not taken over.
    EXPECT_TRUE(character->IsAttach);
    EXPECT_EQ(character->CharacterInfo->AttachedCostumeID, 11);
}

TEST_F(Equipment, EveryLiveItemTakesTheRowsOfReloadedTables) {
    EquipMap owned;
    CreateEquipItem<BowEquipment>(owned[EquipTypes::Bow],
                                  std::make_shared<CBowInfo>(CBowInfo{.BowID = 101, .Level = 1}));
    // Creates an empty list on purpose; the copy must keep the kind even though it has no items.
    owned[EquipTypes::ConsumItem];
    const EquipMap copies = CopyEquipInfos(owned);
    EXPECT_TRUE(copies.at(EquipTypes::ConsumItem).empty());
    const auto copy = std::dynamic_pointer_cast<BowEquipment>(copies.at(EquipTypes::Bow).at(0));
    ASSERT_TRUE(copy);
    // The items themselves are copied, not just the pointers to them.
    EXPECT_NE(copy, owned[EquipTypes::Bow][0]);
    { make<BowEquipment>({.BowID = 101}); }  // destroyed before the tables are reloaded

    CReferenceManager::Instance().RegistRefBow({{.BowID = 101, .Name = "New", .MaxLevel = 2, .LevelGroupID = 1}});
    // Takes no list, so the class has to know its living items itself. The copy, held by nothing
    // but this test, must be reached, and the bow destroyed above must no longer be.
    BaseEquipment::RefreshEquipmentData();
    EXPECT_EQ(copy->BowName(), "New");
    EXPECT_EQ(copy->RefLevelGroup->Level, 1);
    EXPECT_EQ(std::static_pointer_cast<BowEquipment>(owned[EquipTypes::Bow][0])->BowName(), "New");
}

}  // namespace
