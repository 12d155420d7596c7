/*
 * Describes a single shop item in a popup, in two forms: a product that can be bought here, or a
 * mere item, such as one from an offer's package, without a buy button. Both public Show overloads
 * collect the texts and the icon's name, then meet in the private show, which fills the panel and
 * opens it. The product pointer tells the two forms apart.
 */
#include "pages/shop/PanelPopupShopItemInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/RewardTables.h"
#include "data/tables/ShopTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/ShopManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupShopItemInfo);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

void PanelPopupShopItemInfo::Show(const CRefShopProduct& product) {
    // A product row brings its own image, name and description, so the reward tables are not
    // consulted.
    if (auto* panel = PrefabManager::panel<PanelPopupShopItemInfo>())
        panel->show(static_cast<EItemType>(product.ItemType), product.AssetID, Localize(product.Name),
                    Localize(product.DescKey), product.ItemAmount, &product);
}

// Money, chests and the pass have no description of their own.
static std::string description(EItemType type, int32_t id, const std::string& given) {
    const DataManager& data = DataManager::Instance();
    switch (type) {
        case EItemType::Coin:
            // The shop config holds a localization key, not the text itself, hence the two
            // lookups.
            return Localize(data.GetShopConfig<TableText>("CoinDescriptionI2LocKey"));
        case EItemType::Cash:
            return Localize(data.GetShopConfig<TableText>("CashDescriptionI2LocKey"));
        case EItemType::ProPass:
            return Localize(data.GetShopConfig<TableText>("ProPassDescriptionI2LocKey"));
        case EItemType::Chest:
            // A chest is described by its localized name; an unknown ID gives an empty text.
            return data.GetChestRef(id) ? Localize(data.GetChestRef(id)->Name) : std::string();
        default:
            return given;
    }
}

void PanelPopupShopItemInfo::Show(EItemType type, int32_t id, int32_t amount) {
    // A plain item has only a type and an ID; its name, image and default description come from
    // here.
    const RewardManager::RewardItemInfo info = RewardManager::GetRewardItemInfo(type, id);
    if (auto* panel = PrefabManager::panel<PanelPopupShopItemInfo>())
        panel->show(type, info.AssetID, Localize(info.Name), description(type, id, info.Desc), amount, nullptr);
}

void PanelPopupShopItemInfo::show(EItemType type, const std::string& assetID, const std::string& name,
                                  const std::string& desc, int32_t amount, const CRefShopProduct* product) {
    SafeText(labelName, name);
    SafeText(labelDesc, desc);
    SafeTextFormat(labelAmount, "x{0}", amount);
    // The type selects where the icon is loaded from, as asset names alone do not tell.
    m_icon.Show(texImage, assetID, RewardManager::IconSource(type));
    // Set on each call because the same panel may have shown the other form before.
    SafeSetActive(objBtnRoot, product != nullptr);
    if (product && scriptBtn)
        scriptBtn->SetCostButton(product, [this, product](ECostType, int) {
            // Keeps the pointer to the row until the tap, so the row must still exist then.
            ShopManager::PurchaseProduct(*product, {whileOpen(), [this] { Out(); }});
        });
    UIPopupPanelManager::PlayPopup(this);
}

void PanelPopupShopItemInfo::awake() {
    SafeSetClickEvent(btnExit, [this] { OnBackButton(); });
}

void PanelPopupShopItemInfo::OnIn(bool) {
    // Closes only on success; after an error the popup remains and the player can try again.
    CNetworkManager::Instance().PurchaseProductAckEvent.add(whileOpen(), [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) Out();
    });
}

}  // namespace archery
