/*
 * Fills the scrolling shop page and keeps its selected tab and its scroll position in step.
 * catalogue() groups the products to be shown by tab and section, and LoadData() hands each
 * section its share, after a purchase, a text event or a change in what is on sale. m_tabType and
 * m_targetSectionType hold the place to scroll to: Show() sets them before the page opens, and
 * everySecond() scrolls there once it has. SetToggle() leads from a tab to the list, OnUpdate()
 * from the list back to the tab.
 */
#include "pages/shop/PanelShop.h"

#include "data/tables/CReferenceManager.h"
#include "data/tables/ShopTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/shop/SuppliesTab.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/lists/ScrollExtension.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelShop);

using namespace GameObjectUtility;

void PanelShop::PlayPopupShop() {
    if (auto* page = PrefabManager::panel<PanelShop>()) page->Open();
}

// Both targets are stored before the page opens, because the scroll in everySecond() reads them
// later. A page that is already in scrolls at once. TabType::None or a missing panel does nothing.
void PanelShop::Show(TabType type, ShopSectionType sectionType) {
    auto* page = type == TabType::None ? nullptr : PrefabManager::panel<PanelShop>();
    if (!page) return;
    page->m_tabType = type;
    page->m_targetSectionType = sectionType;
    if (page->IsIn())
        page->SetToggle(type, true);
    else
        PanelPopupMainTopInfo::MoveMainPanel(CommonDefine::MainStateTypes::Shop);
}

void PanelShop::Show(ECostType type) {
    if (type == ECostType::Coin) Show(TabType::Goods, ShopSectionType::Coin);
    if (type == ECostType::Cash) Show(TabType::Goods, ShopSectionType::Cash);
}

void PanelShop::awake() {
    if (scriptToggleCtrler)
        scriptToggleCtrler->SetCallback([this](const UIObjectToggle* tab) {
            // The index of a toggle is taken as the TabType value, so the toggles must follow the
            // order of the enum: 0 is ProPass, 1 Offer, 4 Goods.
            const auto type = static_cast<TabType>(tab->ToggleIndex());
            // Must be cleared before SetToggle(), which would otherwise scroll to the old group of
            // goods instead of the chosen tab.
            m_targetSectionType = ShopSectionType::None;
            if (type != m_tabType) SetToggle(type, false);
        });
}

void PanelShop::OnIn(bool) {
    CNetworkManager& network = CNetworkManager::Instance();
    network.PurchaseProductAckEvent.add(whileOpen(), [this](const auto& ack) {
        // A failed purchase changes nothing here, while the two card events below reload without
        // looking at their answer.
        if (ack->ErrorCode == EErrorCode::SUCCESS) OnPurchaseProduct(ack->ProductID);
    });
    network.PurchaseCardCurationProductAckEvent.add(whileOpen(), [this](const auto&) { LoadData(); });
    network.ResetCardCurationAckEvent.add(whileOpen(), [this](const auto&) { LoadData(); });
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { LoadData(); });
    startRoutine(everySecond());
}

void PanelShop::OnOut() {
    // The next opening without Show() starts at the offers again.
    m_tabType = TabType::Offer;
    m_targetSectionType = ShopSectionType::None;
}

void PanelShop::OnPurchaseProduct(int32_t productID) {
    // An unknown product gives type None: no message appears, but the sections are still filled
    // again.
    const CRefShopProduct* product = DataManager::Instance().GetShopProductRef(productID);
    const auto type = product ? static_cast<EItemType>(product->ItemType) : EItemType::None;
    if (type == EItemType::ProPass || type == EItemType::Package)
        UIPopupPanelManager::Instance()->SetAlarm(LocalizeUtility::Localize("PurchaseSuccess"), false);
    LoadData();
}

// --- what is for sale ---

std::map<PanelShop::TabType, ShopChunks> PanelShop::catalogue() const {
    const CReferenceManager& tables = CReferenceManager::Instance();
    const DataManager& data = DataManager::Instance();
    const int32_t stage = AccountManager::Instance().MaxUnlockStageID();
    const DateTime now = CNetworkManager::Instance().ServerTime();
    std::map<TabType, ShopChunks> tabs;
    for (const CRefShopProduct& product : tables.GetRefShopProducts()) {
        const CRefShopSection* section = tables.FindRefShopSection(product.SectionID);
        // StoreType is a set of bits, one or more stores for each product. A product with 3 is
        // kept where the store is 1 or 2 (3 & 2 = 2), and dropped where it is 4 (3 & 4 = 0).
        const bool isHere = (product.StoreType & static_cast<uint8_t>(CommonDefine::StoreType)) != 0;
        if (!isHere || now > product.SalesEndTime || !data.IsValidSection(section, stage, now)) continue;
        const bool isPass = static_cast<EItemType>(product.ItemType) == EItemType::ProPass;
        // A pass goes to its own tab whatever its section says. For the rest, TabGroupID is cast,
        // so the table must use the numbers of TabType. The entry is created with its first
        // product, so a tab without products has none.
        ShopChunks& chunks = tabs[isPass ? TabType::ProPass : static_cast<TabType>(section->TabGroupID)];
        const auto chunk = std::ranges::find(chunks, section, &ShopChunk::section);
        if (chunk == chunks.end())
            chunks.push_back({section, {&product}});
        else
            chunk->products.push_back(&product);
    }
    // The cards of the day are not products in the design tables: they come from the server.
    const CRefShopSection* cards = data.GetSectionInfo(static_cast<uint8_t>(EShopSectionType::CardCuration));
    // This chunk has no products on purpose: its presence alone tells LoadData() to activate the
    // section of cards.
    if (data.IsValidSection(cards, stage, now)) tabs[TabType::Cards] = {{cards, {}}};
    // Stable, so sections with an equal ViewOrder stay in the order in which their products appear
    // in the table.
    for (auto& [tab, chunks] : tabs)
        std::ranges::stable_sort(chunks, {}, [](const ShopChunk& chunk) { return chunk.section->ViewOrder; });
    return tabs;
}

// The pro pass is the first section, unless the ViewOrder of its product says otherwise.
void PanelShop::LoadData() {
    const auto tabs = catalogue();
    const auto pass = tabs.find(TabType::ProPass);
    // An entry for the pass exists only together with a product, so neither front() meets an empty
    // list.
    const bool isPassSecond = pass != tabs.end() && pass->second.front().products.front()->ViewOrder >= 2;
    for (const TabData& tab : tabData) {
        if (!tab.scriptSection) continue;
        const auto found = tabs.find(tab.type);
        tab.scriptSection->SetActive(true);  // so that the widgets inside can arrange themselves
        // Activate() runs only for a tab that has chunks. The section is hidden when there are
        // none or when Activate() returns false.
        tab.scriptSection->SetActive(found != tabs.end() && tab.scriptSection->Activate(found->second));
        // The enum value gives the place: ProPass 0, Offer 1, Cards 2, hence y = 0, -10, -20. A
        // pass with ViewOrder 2 or more gets 1.5, so y = -15 puts it between the offers and the
        // cards.
        const float place =
            tab.type == TabType::ProPass && isPassSecond ? 1.5f : static_cast<float>(static_cast<int32_t>(tab.type));
        SceneObject& section = tab.scriptSection->object();
        section.setLocalPosition({section.localPosition().x, -10 * place, 0});
    }
    if (table) table->Reposition();
    if (scroll) scroll->InvalidateBounds();
}

// --- time and tabs ---

std::vector<int32_t> PanelShop::onSale() {
    std::vector<int32_t> ids;
    for (const CRefShopProduct& product : CReferenceManager::Instance().GetRefShopProducts())
        if (UIUtility::CheckTimeNow(product.SalesStartTime, product.SalesEndTime) == 0) ids.push_back(product.ID);
    // The season has its own end of sale for the pass, so the marker makes the list differ even
    // when no product's times do.
    if (QuestManager::Instance()->IsProPassSaleEnd()) ids.push_back(0);
    return ids;
}

// Updates the open shop within a second when products go on sale or their sale ends.
Routine PanelShop::everySecond() {
    // Taken before the wait, so that a change during the opening is noticed in the first pass of
    // the loop.
    m_onSale = onSale();
    Routine opening = UntilOpen([this] {
        // The table is arranged first, because SetToggle() chooses and scrolls by the positions of
        // the sections.
        if (table) table->Reposition();
        SetToggle(m_tabType, true);  // the player may have chosen another tab already
    });
    co_await std::move(opening);
    for (;; co_await seconds(1)) {
        if (auto now = onSale(); now != m_onSale) {
            m_onSale = std::move(now);
            LoadData();
        }
        for (const TabData& tab : tabData)
            if (tab.scriptSection && tab.scriptSection->activeSelf()) tab.scriptSection->ShowTime();
    }
}

// While the player scrolls, selects the tab of the topmost section that is still in view.
void PanelShop::OnUpdate() {
    // Only a press lets the list choose the tab, so a scroll that SetToggle() started does not
    // change it by itself.
    if (!scroll || !scroll->isPressed()) return;
    const float top = scroll->view().max.y;
    const TabData* first = nullptr;
    for (const TabData& tab : tabData) {
        if (!tab.scriptSection || !tab.scriptSection->activeSelf()) continue;
        const UIBounds bounds = widgetBounds(scroll->object(), tab.scriptSection->object());
        // Seen means that the lower edge is below the top of the view. With top 0, a section from
        // 300 to 50 is past, and of those from 50 to -200 and from -200 to -500 the first wins by
        // its higher upper edge.
        const bool isSeen = bounds.min.y < top;
        if (isSeen && (!first || bounds.max.y > widgetBounds(scroll->object(), first->scriptSection->object()).max.y))
            first = &tab;
    }
    // The pass counts as the tab for offers. When no section qualifies, the current tab stays.
    const TabType type = first && first->type == TabType::ProPass ? TabType::Offer : first ? first->type : m_tabType;
    if (type == m_tabType) return;
    m_tabType = type;
    // Moves the toggle only: SetToggle() would also scroll the list under the player's finger.
    if (scriptToggleCtrler) scriptToggleCtrler->ResetToggle(static_cast<int>(m_tabType), false);
}

void PanelShop::SetToggle(TabType type, bool isInstant) {
    m_tabType = type;
    if (scriptToggleCtrler) scriptToggleCtrler->ResetToggle(static_cast<int>(type), false);
    // The tab for offers also includes the pro pass: it leads to the upper one of the two sections.
    const auto belongs = [type](TabType other) {
        return other == type || (type == TabType::Offer && other == TabType::ProPass);
    };
    const SceneObject* target = nullptr;
    for (const TabData& tab : tabData) {
        if (!belongs(tab.type) || !tab.scriptSection || !tab.scriptSection->activeSelf()) continue;
        const SceneObject& section = tab.scriptSection->object();
        if (!target || section.position().y > target->position().y) target = &section;
    }
    // A shown group of the wanted type takes precedence over the section. If that group is not
    // shown, the section found above remains the target.
    for (const auto* goods : object().getComponentsInChildren<UIObjectSection_Goods>())
        if (const Transform* group = goods->GetGoodsTransform(m_targetSectionType)) target = group;
    if (target) ScrollExtension::SetTop(scroll.get(), target, isInstant);
}

}  // namespace archery
