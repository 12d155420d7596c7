/*
 * Builds the list of limited offers and fills each one with its price, image, contents and
 * remaining time. The section filters the products of its chunks, sorts them together and takes
 * one pooled offer for each. An offer keeps a pointer to its product row, which the later time
 * updates and the image callback read, so the row must outlive its use there.
 */
#include "pages/shop/OffersTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/ShopTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/shop/PanelPopupShopItemInfo.h"
#include "pages/shop/ShopItem.h"
#include "player/account/AccountManager.h"
#include "player/account/ShopManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectShopOffer);
REGISTER_COMPONENT(UIObjectSection_Offer);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

// --- an offer ---

static int32_t leftCount(const CRefShopProduct& product) {
    // With a limit of 3 and 1 purchase made, 2 are left. Means something only for products with a
    // limit; a PurchaseableCount of 0 stands for none.
    return product.PurchaseableCount - AccountManager::Instance().GetLimitedPurchaseCount(product.ID);
}

bool UIObjectShopOffer::IsValid(const CRefShopProduct& product) {
    const bool isLeft = product.PurchaseableCount == 0 || leftCount(product) > 0;
    return isLeft && UIUtility::CheckTimeNow(product.SalesStartTime, product.SalesEndTime) == 0;
}

void UIObjectShopOffer::SetData(const CRefShopProduct& product) {
    // Set before the image is requested and the time is shown, as both use it.
    m_info = &product;
    SafeText(labelName, Localize(product.Name));
    if (scriptBtn)
        scriptBtn->SetCostButton(&product, [row = &product](ECostType, int) { ShopManager::PurchaseProduct(*row); });
    SafeText(labelRemainCount,
             product.PurchaseableCount > 0 ? LocalizeFormat("Shop_LeftCount", leftCount(product)) : "");
    ShowDiscount(objSaleRoot, labelSale, product.DiscountRate);
    // The image may arrive after this offer has been given another product. Comparing the name
    // with the current AssetID keeps a late image from replacing the right one.
    ResourceManager::GetOfferImage(product.AssetID, {this, "image", [this](bool, const auto& name, const auto& image) {
                                                         if (image && texImage && name == m_info->AssetID)
                                                             texImage->mainTexture = image.template as<Texture>();
                                                     }});
    showContents(product);
    ShowTime();
}

void UIObjectShopOffer::showContents(const CRefShopProduct& product) {
    const bool isPackage = static_cast<EItemType>(product.ItemType) == EItemType::Package;
    // Anything but a package has no list of contents, and its detail slots are all hidden.
    const auto* items = isPackage ? CReferenceManager::Instance().FindRefShopPackageItem(product.ItemID) : nullptr;
    while (m_icons.size() < scriptDetailItems.size()) m_icons.push_back(std::make_unique<AssetPicture>());
    // Goes over the slots, not the items: with 5 slots and 3 items the last two are hidden, and
    // items beyond the last slot are not shown.
    for (size_t i = 0; i < scriptDetailItems.size(); ++i) {
        const DetailItem& slot = scriptDetailItems[i];
        const auto* item = items && i < items->size() ? (*items)[i] : nullptr;
        SafeSetActive(slot.objRoot, item != nullptr);
        if (!item) continue;
        const auto type = static_cast<EItemType>(item->ItemType);
        RewardManager::ShowIcon(*m_icons[i], slot.texIcon, type, item->ItemID);
        SafeTextFormat(slot.labelCount, "x{0}", item->ItemAmount);
        SafeSetClickEvent(slot.objRoot, [=] { PanelPopupShopItemInfo::Show(type, item->ItemID, item->ItemAmount); });
    }
    // Comes last, when it is settled which slots are visible.
    if (grid) grid->Reposition();
}

void UIObjectShopOffer::ShowTime() {
    if (!m_info) return;
    constexpr int MaxDaysShown = 90;
    const TimeSpan remaining = UIUtility::TimeUntil(m_info->SalesEndTime);
    // An offer with 89 days left shows its time; from 90 days on it is hidden.
    SafeSetActive(objTime, remaining.days() < MaxDaysShown);
    SafeText(labelTime, UIUtility::GetTimeString(remaining));
}

// --- all offers ---

bool UIObjectSection_Offer::Activate(const ShopChunks& chunks) {
    // The template serves only as the model for the pooled offers and is not shown itself.
    SafeSetActive(scriptOfferItem, false);
    std::vector<const CRefShopProduct*> valid;
    for (const ShopChunk& chunk : chunks)
        std::ranges::copy_if(chunk.products, std::back_inserter(valid),
                             [](const auto* product) { return UIObjectShopOffer::IsValid(*product); });
    // Sorts across sections. The sort is stable, so products with equal ViewOrder keep their table
    // order: 2, 1, 2 becomes 1 followed by both 2s as they were.
    std::ranges::stable_sort(valid, {}, &CRefShopProduct::ViewOrder);
    // Clears the previous list first, or a shorter new one would leave old offers visible.
    m_offers.HideAll();
    for (const CRefShopProduct* product : valid)
        if (auto* offer = m_offers.Next(scriptOfferItem, transRoot)) offer->SetData(*product);
    if (grid) grid->Reposition();
    return !valid.empty();
}

void UIObjectSection_Offer::ShowTime() {
    for (const auto& offer : m_offers.Shown()) offer->ShowTime();
}

}  // namespace archery
