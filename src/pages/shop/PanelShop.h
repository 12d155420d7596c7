#pragma once

// The shop: one scrolling list of sections. Tabs scroll to their section, and follow when the player scrolls.

#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITable.h"
#include "pages/frame/SubPage.h"
#include "pages/shop/ShopSection.h"
#include "ui/controls/UIObjectToggle.h"

namespace archery {

class PanelShop : public SubPage {
public:
    NESTED_ENUM(TabType, int32_t, None = -1, ProPass, Offer, Cards, Chests, Goods, Max)
    struct TabData {
        TabType type = TabType::None;
        Ref<UIObjectShopSection> scriptSection;
        FIELDS(TabData, type, scriptSection)
    };
    Ref<UIObjectToggleController> scriptToggleCtrler;
    Ref<UIScrollView> scroll;
    Ref<UITable> table;
    std::vector<TabData> tabData;
    FIELDS_DERIVED(PanelShop, SubPage, scriptToggleCtrler, scroll, table, tabData)

    using ShopSectionType = CommonDefine::ShopSectionType;
    static void PlayPopupShop();
    // Opens the shop from anywhere in the lobby: at one of its tabs, or at one group of the goods.
    static void Show(TabType type, ShopSectionType sectionType = ShopSectionType::None);
    static void Show(ECostType type);  // at the coins or the cash

    PopupTopInfoState State() const override { return PopupTopInfoState::Shop; }
    Back OnBack(bool) override { return Back::Home; }
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnUpdate() override;

private:
    void LoadData();
    std::map<TabType, ShopChunks> catalogue() const;
    void SetToggle(TabType type, bool isInstant);
    // The ids of the products that are on sale now, and a 0 while the pro pass is not for sale.
    static std::vector<int32_t> onSale();
    Routine everySecond();
    void OnPurchaseProduct(int32_t productID);

    TabType m_tabType = TabType::Offer;
    ShopSectionType m_targetSectionType = ShopSectionType::None;  // scrolled to until the player chooses a tab
    std::vector<int32_t> m_onSale;
};

}  // namespace archery
