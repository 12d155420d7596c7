/*
 * Checks the shop page and its popups against small tables of sections and products that the
 * fixture registers before each test. The tests open the page, run simulated time, then read the
 * visible costs or section names, or tap a button and see whether a request is pending. Server
 * answers are raised by hand through answer(), so a test decides when a purchase succeeds or is
 * refused. Tables, money and the offered card belong to shared singletons, so a test that needs
 * other values sets them before it opens the page.
 */
#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/shop/OffersTab.h"
#include "pages/shop/PanelPopupCurationInfo.h"
#include "pages/shop/PanelPopupShopItemInfo.h"
#include "pages/shop/PanelShop.h"
#include "pages/shop/ProPassTab.h"
#include "pages/shop/SuppliesTab.h"
#include "player/quests/QuestManager.h"

using namespace archery;

namespace {

// The latest time there is, so no sale runs out during a test.
const DateTime Ever{DateTime::MaxTicks};

class ShopTest : public GearTest {
protected:
    // Each entry serves a check: product 11 may be bought twice, 13 belongs to another store, and
    // 41 lies in section 4, which needs stage 5. The 100 coins cover the card's price of 50.
    ShopTest() {
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefShopSection(
            {{.ID = 1, .SectionType = 1, .TabGroupID = 1, .SalesEndTime = Ever, .OnOff = true},
             {.ID = 2, .SectionType = 2, .TabGroupID = 2, .SalesEndTime = Ever, .OnOff = true},
             {.ID = 4, .SectionType = 4, .TabGroupID = 4, .SalesEndTime = Ever, .ActiveStageID = 5, .OnOff = true}});
        tables.RegistRefShopProduct(
            {product(11, 1, 1, 2), product(12, 2, 1, 0), product(13, 3, 2, 0), product(41, 1, 1, 0, 4)});
        account().SetMoneyInfo({.Coin = 100});
        offerCard(1001, 50, 600);
    }

    // The cost is ten times the ID, so a cost label tells which product is shown: "110" is product
    // 11. A limit of 0 stands for no limit, as product 12 stays on offer with it.
    static CRefShopProduct product(int32_t id, uint8_t order, uint8_t store, int32_t limit, int32_t section = 1) {
        return {.ID = id,
                .SectionID = section,
                .ViewOrder = order,
                .SalesEndTime = Ever,
                .StoreType = store,
                .CostType = 1,
                .CostAmount = 10 * id,
                .PurchaseableCount = limit,
                .ItemType = 1,
                .ItemAmount = 1};
    }
    // Replaces the offered cards with a single one in slot 1. Negative seconds put the reset time
    // in the past, so the cards are out of date at once.
    static void offerCard(int32_t animal, int32_t cost, double seconds) {
        CCardCurationProductInfo card{.Slot = 1,
                                      .CurationType = ECardCurationType::AnimalCard,
                                      .ItemID = animal,
                                      .CardAmount = 3,
                                      .CostType = ECostType::Coin,
                                      .CostAmount = cost};
        account().UpdateCurationData({.ResetTime = DateTime::utcNow() + TimeSpan::seconds(seconds),
                                      .CardCurationProductInfos = records({card})});
    }
    std::string offers() const {
        std::string costs;
        for (const auto* offer : page->object().getComponentsInChildren<UIObjectShopOffer>())
            costs += offer->scriptBtn->m_labelCost->text + " ";
        return costs;
    }
    // The visible sections from top to bottom.
    std::string sections() const {
        // Sorted by falling height, as a larger y lies higher on the page. Names are appended to
        // the entry, so two sections at exactly the same height would both be listed.
        std::map<float, std::string, std::greater<>> found;
        for (const auto& [type, section] : page->tabData)
            if (section->activeSelf()) found[section->object().position().y] += enumName(type) + " ";
        std::string names;
        for (const auto& [height, name] : found) names += name;
        return names;
    }

    PanelShop* page = PrefabManager::panel<PanelShop>();
};

}  // namespace

TEST_F(ShopTest, ListsWhatThisPlayerCanBuyNow) {
    PanelShop::PlayPopupShop();
    run(1);
    EXPECT_EQ(offers(), "110 120 ") << "the third is sold in another store";
    EXPECT_FALSE(page->tabData[4].scriptSection->activeSelf()) << "not before the fifth stage";
    // Two purchases reach the limit of 2 for product 11. The record is stored before the answer
    // arrives, so it is in place when the page reacts to the purchase.
    account().UpdateLimitedPurchaseRecord(
        records<CPurchasedLimitedProductInfo>({{.ProductID = 11, .PurchasedCnt = 2}}));
    answer(server().PurchaseProductAckEvent, {.ProductID = 11});
    run(0.1);
    EXPECT_EQ(offers(), "120 ") << "the purchase limit is reached";
}

TEST_F(ShopTest, AnExtraTapBuysNothing) {
    // Product 12 costs 120, more than the 100 coins of the fixture.
    account().SetMoneyInfo({.Coin = 1000});
    const CRefShopProduct goods = product(12, 2, 1, 0);
    PanelPopupShopItemInfo::Show(goods);
    run(1);
    SceneObject* buy = &PrefabManager::panel<PanelPopupShopItemInfo>()->scriptBtn->object();
    tap(buy);
    EXPECT_TRUE(isRequestPending());
    answer(server().PurchaseProductAckEvent, {.ProductID = 12});
    // No time is run between the answer and this tap, so it meets a popup that has not finished
    // closing.
    tap(buy);
    EXPECT_FALSE(isRequestPending()) << "while it closes";
}

TEST_F(ShopTest, TheProPassStandsInItsConfiguredPlaceWithItsSeasonsPicture) {
    CReferenceManager& tables = CReferenceManager::Instance();
    tables.RegistRefQuestConfig({{"ProPass_PurchasePopup_AssetName", "SeasonFall"}});
    CNotifyQuestPassSeasonInfo season{.SeasonNum = 1, .State = EQuestPassSeasonState::Running};
    season.ProPassSaleEndTime = Ever;
    QuestManager::Instance()->SetQuestPassSeasonInfo(std::make_shared<CNotifyQuestPassSeasonInfo>(season));
    // Product 11 has view order 1. A pass with order 1 ties with it and still comes first; with
    // order 2 it follows the offers. The cards come last in both cases.
    for (const auto& [order, expected] :
         {std::pair(uint8_t{1}, "ProPass Offer Cards "), {uint8_t{2}, "Offer ProPass Cards "}}) {
        CRefShopProduct pass = product(90, order, 1, 0);
        pass.ItemType = static_cast<uint8_t>(EItemType::ProPass);
        tables.RegistRefShopProduct({product(11, 1, 1, 0), pass});
        PanelShop::PlayPopupShop();
        run(1);
        EXPECT_EQ(sections(), expected);
        // Closing the page lets the next round open it anew with the other order.
        page->OutNow();
    }
    const auto* pass = page->object().getComponentsInChildren<UIObjectSection_ProPass>(true).at(0);
    EXPECT_EQ(pass->scriptOffer->texIcon->mainTexture, ResourceManager::GetQuestIcon("SeasonFall"));
}

TEST_F(ShopTest, ACardThatHasChangedUnderItsPageIsNotBought) {
    PanelShop::PlayPopupShop();
    auto* card = PrefabManager::panel<PanelPopupCurationInfo>();
    const auto buy = [&] {
        PanelPopupCurationInfo::Show(1);
        run(1);
    };
    buy();
    // Puts animal 1002 in slot 1 while the popup still shows 1001. The price stays at 50, so only
    // the animal gives the change away; the tap must send nothing and the popup closes.
    offerCard(1002, 50, 600);
    tap(&card->scriptBtn->object());
    EXPECT_FALSE(isRequestPending());
    run(1);
    EXPECT_FALSE(card->activeSelf());

    // Opened again, the popup shows the card that is now in the slot, and the same tap does send a
    // request.
    buy();
    tap(&card->scriptBtn->object());
    EXPECT_TRUE(isRequestPending());
    answer(server().PurchaseCardCurationProductAckEvent, {.Slot = 1});
    run(1);
    EXPECT_FALSE(card->activeSelf());
}

TEST_F(ShopTest, ARefusedRequestForNewCardsIsNotRepeatedAtOnce) {
    // The reset time has already passed, so the page asks for new cards by itself.
    offerCard(1001, 50, -1);
    PanelShop::PlayPopupShop();
    int requests = 0;
    // The pause between requests counts by the server's clock, which is the real one: in this simulated minute only the
    // first request may come.
    for (int i = 0; i < 60; ++i) {
        run(1);
        if (!isRequestPending()) continue;
        ++requests;
        // Without an answer the first request would stay pending and be counted again each second.
        // The refusal also leaves the cards out of date, so the page still has a reason to ask.
        answer(server().ResetCardCurationAckEvent, {.ErrorCode = EErrorCode::SHOP_CAN_NOT_RESET_CARD_CURATION});
    }
    EXPECT_EQ(requests, 1);
}

TEST_F(ShopTest, OpensAtTheCoinsOrTheCashOnRequest) {
    CReferenceManager& tables = CReferenceManager::Instance();
    std::vector<CRefShopSection> sections;
    std::vector<CRefShopProduct> products;
    // The offers get tab group 1 and the three groups of goods share tab group 4, so a request for
    // coins or cash has to find its place within one tab.
    for (const auto type :
         {EShopSectionType::Offer, EShopSectionType::ConsumableItem, EShopSectionType::Coin, EShopSectionType::Cash}) {
        const auto number = static_cast<uint8_t>(type);
        sections.push_back({.ID = number,
                            .SectionType = number,
                            .ViewOrder = number,
                            .TabGroupID = type == EShopSectionType::Offer ? 1 : 4,
                            .SalesEndTime = Ever,
                            .OnOff = true});
        // Nine products in each section make the page long enough to scroll a group to the upper
        // edge. IDs run from number * 10 to number * 10 + 8, so sections do not share any.
        for (int i = 0; i < 9; ++i) products.push_back(product(number * 10 + i, 1, 1, 0, number));
    }
    tables.RegistRefShopSection(sections);
    tables.RegistRefShopProduct(products);
    // Replaces the switch of the main panel with one that just opens the shop. The hook is static,
    // so the former one is put back at the end for later tests.
    const auto former = std::exchange(PanelPopupMainTopInfo::MoveMainPanel,
                                      [](CommonDefine::MainStateTypes) { PanelShop::PlayPopupShop(); });
    // The group of products at the upper edge of the view, or close to it.
    const auto first = [&] {
        run(1);
        const auto* goods = page->object().getComponentsInChildren<UIObjectSection_Goods>().front();
        const float top = page->scroll->view().max.y;
        for (const auto type : {EShopSectionType::ConsumableItem, EShopSectionType::Cash, EShopSectionType::Coin}) {
            const auto* group = goods->GetGoodsTransform(static_cast<CommonDefine::ShopSectionType>(type));
            // The group's position is converted to the scroll's own coordinates, in which top is
            // given. Less than 20 units apart counts as being at the edge; None means that no
            // group is that close.
            if (std::abs(page->scroll->object().inverseTransformPoint(group->position()).y - top) < 20) return type;
        }
        return EShopSectionType::None;
    };
    // A cost type without a place in the shop must not even open the page.
    PanelShop::Show(ECostType::None);
    EXPECT_FALSE(page->activeSelf());
    PanelShop::Show(ECostType::Cash);
    EXPECT_EQ(first(), EShopSectionType::Cash);
    PanelShop::Show(PanelShop::TabType::Goods);
    EXPECT_EQ(first(), EShopSectionType::ConsumableItem);
    // Closing and opening without a request shows that the earlier one is not remembered: the
    // offers are at the top, so no group of goods is near the edge.
    page->OutNow();
    PanelShop::PlayPopupShop();
    EXPECT_EQ(first(), EShopSectionType::None) << "without a request it opens at the offers";
    PanelPopupMainTopInfo::MoveMainPanel = former;
}
