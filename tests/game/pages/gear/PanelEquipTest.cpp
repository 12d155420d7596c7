/*
 * Exercises the equipment page for bows, hunters and costumes against small tables built for the
 * purpose. The fixture registers the tables, reloads the data made from them and then gives the
 * account its possessions; tests tap tabs, rows and buttons and play the server's part with
 * answer(). Two states are compared throughout: what the account owns and has attached, and what
 * the displayed hunter carries, which worn() reads. A purchase or change counts only after a
 * successful answer, and the account's records are set before that answer is delivered.
 */
#include <gmock/gmock.h>

#include "backdrop/CostumeManager.h"
#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/gear/PanelEquip.h"

using namespace archery;
using EquipTypes = CommonDefine::EquipTypes;

namespace {

constexpr uint8_t Coin = static_cast<uint8_t>(ECostType::Coin);
constexpr uint8_t Always = static_cast<uint8_t>(CommonDefine::SalePolicy::Always);

// Two countries; a hunter with two costumes, and one who is for sale and has none.
class Equip : public GearTest {
protected:
    Equip() {
        Localization::Instance().import("names", "Key,English\nOak,Oak\nYew,Yew\nElm,Elm\nAnn,Ann\nBob,Bob\n");
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefCountry({{.CountryID = 1, .BowMasteryID = 5, .DefaultBowID = 101},
                                 {.CountryID = 2, .BowMasteryID = 5, .DefaultBowID = 201}});
        std::vector<CRefBow> bows{smallTables::bow(101, 1, 1), smallTables::bow(102, 1, 2),
                                  smallTables::bow(201, 2, 2)};
        bows[0].Name = "Oak";
        bows[1].Name = "Yew";
        bows[2].Name = "Elm";
        tables.RegistRefBow(bows);
        tables.RegistRefCharacter({{.CharacterID = 1, .OrderID = 1, .Name = "Ann", .Rarity = 1},
                                   {.CharacterID = 2,
                                    .OrderID = 2,
                                    .Name = "Bob",
                                    .Rarity = 2,
                                    .CostType = Coin,
                                    .CostAmount = 500,
                                    .SalePolicy = Always}});
        tables.RegistRefCostume({{.CostumeID = 11, .CompatibleCharacterID = 1, .OrderID = 1},
                                 {.CostumeID = 12,
                                  .CompatibleCharacterID = 1,
                                  .OrderID = 2,
                                  .CostType = Coin,
                                  .CostAmount = 300,
                                  .SalePolicy = Always}});
        // Must follow the registrations: data loaded earlier would not know these bows, hunters
        // and costumes. The account is filled last, since its records refer to their IDs.
        DataManager::Instance().Clear();
        DataManager::Instance().Load();
        ownBows(102);
        account().SetCharacterInfos(
            records<CCharacterInfo>({{.CharID = 1, .AttachedCostumeID = 11, .IsAttached = true}}));
        account().SetCostumeInfos(records<CCostumeInfo>({{.CostumeID = 11, .IsAttached = true}}));
    }

    // Gives the player bows 101 and 102, with one of them attached. Bow 201 stays out, so it can
    // serve as the bow that is not owned.
    static void ownBows(int32_t used) {
        account().SetBowInfos(records<CBowInfo>({{.BowID = 101, .Level = 1, .Rank = 1, .IsAttached = used == 101},
                                                 {.BowID = 102, .Level = 1, .Rank = 1, .IsAttached = used == 102}}));
    }
    void open() {
        PanelEquip::PlayPopupEquipItem();
        run(1);
    }
    void show(PanelEquip::EquipStateType state) {
        // The toggles are listed in the order of the enum, so the state's value is the index of
        // its tab.
        tap(&page->m_ToggleController->ListToggles()[static_cast<size_t>(state)]->object());
        run(0.5);
    }
    template <class Slot>
    void choose(const Ref<CustomUIWrapContent>& list, size_t index) {
        // Picks a row by its position in the list, not by its ID; at() reports a missing row
        // instead of reading past the end.
        tap(&list->object().getComponentsInChildren<Slot>(false).at(index)->object());
        run(0.5);
    }
    // Reads the displayed hunter, so a costume that is merely tried on appears here, too.
    static int32_t worn(EquipTypes type) { return CostumeManager::Instance()->GetEquippedItem(type, 0); }

    PanelEquip* page = PrefabManager::panel<PanelEquip>();
};

}  // namespace

TEST_F(Equip, ThePageOpensAtTheBowInUseOrTheOneAskedFor) {
    open();
    EXPECT_EQ(page->m_labelName->text, "Yew");
    // The bow shown is already in use, so there is nothing to equip.
    EXPECT_FALSE(isOn(page->m_btnEquip));
    show(PanelEquip::EquipStateType::Character);
    EXPECT_EQ(page->m_labelName->text, "Ann");

    PanelEquip::PlayPopupEquipItemMoveUIBow(2, 201);
    run(1);
    EXPECT_EQ(page->m_labelName->text, "Elm");
    EXPECT_FALSE(isOn(page->m_btnUpgrade)) << "the player does not have it";
    // Back in the first country the page selects 102, the bow in use, and not simply the first
    // row, which is 101.
    choose<UISlotCountryInfo>(page->m_wrapCountry, 0);
    EXPECT_EQ(page->m_labelName->text, "Yew") << "the other bow is not from here";
}

TEST_F(Equip, AChosenBowIsInUseOnceTheServerAgrees) {
    open();
    choose<UISlotBowInfo>(page->m_wrapBow, 0);
    EXPECT_EQ(page->m_labelName->text, "Oak");
    tap(page->m_btnEquip.get());
    EXPECT_TRUE(isRequestPending());
    // A refusal brings up a notice and changes nothing: the button still offers the bow and the
    // hunter keeps 102.
    answer(server().AttachBowAckEvent, {EErrorCode::INVALID, 101});
    confirmNotice();
    EXPECT_TRUE(isOn(page->m_btnEquip));
    EXPECT_EQ(worn(EquipTypes::Bow), 102);

    // The answer carries just a result and an ID, so the account has to show 101 as attached
    // before the page reacts to it.
    ownBows(101);
    answer(server().AttachBowAckEvent, {EErrorCode::SUCCESS, 101});
    EXPECT_FALSE(isOn(page->m_btnEquip));
    EXPECT_EQ(worn(EquipTypes::Bow), 101) << "the displayed hunter carries it, too";
}

TEST_F(Equip, CardsFromAGiftReachTheOpenPage) {
    open();
    // No answer from the server follows here: the change of the account alone has to refresh the
    // row of bow 102, the second in the list.
    account().SetBowInfos(
        records<CBowInfo>({{.BowID = 102, .Level = 1, .Rank = 1, .IsAttached = true, .CardAmount = 7}}));
    const auto rows = page->m_wrapBow->object().getComponentsInChildren<UISlotBowInfo>(false);
    EXPECT_THAT(rows.at(1)->m_labelCardAmount->text, testing::StartsWith("7"));
}

TEST_F(Equip, AHunterFromAGiftIsNoLongerForSale) {
    open();
    show(PanelEquip::EquipStateType::Character);
    choose<UISlotCharacterInfo>(page->m_wrapCharacter, 1);
    EXPECT_TRUE(isOn(page->m_btnCharacterBuy));
    // The second hunter is now owned but not attached, so after the gift's answer the button to
    // buy gives way to the one to equip.
    account().SetCharacterInfos(records<CCharacterInfo>({{.CharID = 1, .IsAttached = true}, {.CharID = 2}}));
    answer(server().RecvGiftAckEvent, {EErrorCode::SUCCESS, 1});
    EXPECT_FALSE(isOn(page->m_btnCharacterBuy));
    EXPECT_TRUE(isOn(page->m_btnCharacterEquip));
}

TEST_F(Equip, ABowIsNewUntilItIsChosen) {
    // Set before opening, because the page begins with bow 102 selected and must leave the mark on
    // 101 alone.
    account().GetBowEquipment(101)->IsNew = true;
    open();
    // Fetches the row anew at each call, so it reads the list as it is after a selection has
    // changed it.
    const auto isNew = [&] {
        return isOn(page->m_wrapBow->object().getComponentsInChildren<UISlotBowInfo>(false).at(0)->m_objNew);
    };
    EXPECT_TRUE(isNew());
    choose<UISlotBowInfo>(page->m_wrapBow, 0);
    choose<UISlotBowInfo>(page->m_wrapBow, 1);
    EXPECT_FALSE(isNew());
}

TEST_F(Equip, WhatIsTriedOnIsNotWorn) {
    // Exactly the price of costume 12, so the purchase gets as far as the server and its refusal
    // can be tested.
    account().SetMoneyInfo({.Coin = 300});
    open();
    show(PanelEquip::EquipStateType::Character);
    tap(page->m_btnChangeCoustum.get());
    run(0.5);
    EXPECT_TRUE(isOn(page->m_btnCostumeEquipped));
    // The selection runs in a circle: one step left of costume 11, the first, is costume 12, the
    // last.
    tap(page->m_btnCostimeLeft.get());
    EXPECT_EQ(worn(EquipTypes::Costume), 12) << "the last one is beside the first";
    EXPECT_EQ(page->m_btnCostumeBuy->m_labelCost->text, "300");
    tap(&page->m_btnCostumeBuy->object());
    EXPECT_TRUE(isRequestPending());
    answer(server().PurchaseCostumeAckEvent, {EErrorCode::INVALID, 12});
    confirmNotice();
    EXPECT_TRUE(isOn(page->m_btnCostumeBuy));
    EXPECT_EQ(account().Coin(), 300);

    pressBack();
    EXPECT_TRUE(isOn(page->m_btnChangeCoustum)) << "back to the hunters";
    // Leaving the costumes takes the unbought 12 off again and puts the attached 11 back on the
    // displayed hunter.
    EXPECT_EQ(worn(EquipTypes::Costume), 11) << "it does not come with the hunter";
    page->OutNow();
    EXPECT_TRUE(account().GetCostumeEquipItem(11)->IsAttach);
    open();
    EXPECT_EQ(worn(EquipTypes::Costume), 11);
}

TEST_F(Equip, AnotherHuntersCostumeIsNotForSale) {
    // Enough for the costume at 300, but one short of the hunter at 500.
    account().SetMoneyInfo({.Coin = 499});
    open();
    show(PanelEquip::EquipStateType::Character);
    tap(page->m_btnChangeCoustum.get());
    run(0.5);
    // Selects costume 12 of the first hunter, whose price and name must not linger when another
    // hunter is chosen.
    tap(page->m_btnCostumeRight.get());
    EXPECT_TRUE(isOn(page->m_btnCostumeBuy));
    show(PanelEquip::EquipStateType::Character);
    choose<UISlotCharacterInfo>(page->m_wrapCharacter, 1);
    EXPECT_EQ(page->m_labelName->text, "Bob");
    EXPECT_EQ(page->m_btnCharacterBuy->m_labelCost->text, "500");
    tap(&page->m_btnCharacterBuy->object());
    // The page compares coins and price itself, so a notice appears and no request is sent.
    EXPECT_FALSE(isRequestPending()) << "one coin is missing";
    confirmNotice();
    tap(page->m_btnChangeCoustum.get());
    run(0.5);
    // The second hunter has no costumes, so the button and the name left from costume 12 must both
    // be cleared.
    EXPECT_FALSE(isOn(page->m_btnCostumeBuy));
    EXPECT_EQ(page->m_labelCostumeName->text, "");
}
