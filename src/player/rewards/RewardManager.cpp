/*
 * Looks up what a reward is called and how it looks in the design tables, then chooses the icon
 * loader that fits its type; ShowIcon chains the two steps for a widget. The rest keeps the gift
 * box, one list that the network events set up in the constructor fill and shorten. Changes to
 * that list end in RefreshRewardBox, so that views can read it again.
 */
#include "player/rewards/RewardManager.h"

#include <algorithm>

#include "core/Session.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/RewardTables.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

RewardManager::RewardItemInfo RewardManager::GetRewardItemInfo(EItemType type, int32_t id) {
    const DataManager& data = DataManager::Instance();
    // Works for any row type that has these four fields. A null row gives a default
    // RewardItemInfo: empty texts, no asset and grade 1.
    const auto infoOf = [](const auto* row) -> RewardItemInfo {
        if (!row) return {};
        return {row->Name, row->IconID, LocalizeUtility::Localize(row->Desc), row->Rarity};
    };
    switch (type) {
        case EItemType::Coin:
        case EItemType::Cash: {
            // Currencies have no table row here, so `id` is ignored. The enumerator's name is both
            // the term and part of the asset: Coin gives "Coin" and "IconCoin". Renaming an
            // enumerator therefore changes the icon that is looked for.
            const std::string name(enumName(type));
            return {name, "Icon" + name, "", 1};
        }
        case EItemType::BowCard:
            return infoOf(data.GetBowRef(id));
        case EItemType::AnimalCard:
            return infoOf(data.GetAnimalRef(id));
        case EItemType::ConsumableItem:
            // Does not go through infoOf, because the picture is in AssetID instead of IconID and
            // the grade is fixed.
            if (const CRefGameItem* row = data.GetConsumItemRef(id))
                return {row->Name, row->AssetID, LocalizeUtility::Localize(row->Desc), 1};
            return {};
        case EItemType::Chest:
            if (const CRefChest* row = data.GetChestRef(id)) return {row->Name, row->IconID, "", 1};
            return {};
        case EItemType::Character:
            return infoOf(data.GetCharacterRef(id));
        case EItemType::Costume:
            return infoOf(data.GetCostumeRef(id));
        default:
            return {};
    }
}

void RewardManager::GetRewardIcon(EItemType type, const std::string& assetID, const delegateAssetLoading& callback) {
    // Tested before the type, so an empty asset is answered at once with a null picture, even for
    // types that otherwise get no answer.
    if (assetID.empty()) return callback(false, assetID, AssetEnum::None, nullptr);
    switch (type) {
        case EItemType::Coin:
        case EItemType::Cash:
        case EItemType::ConsumableItem:
            return ResourceManager::GetRewardIcon(assetID, callback);
        case EItemType::BowCard:
            return ResourceManager::GetBowIcon(assetID, callback);
        case EItemType::AnimalCard:
            return ResourceManager::GetAnimalIcon(assetID, callback);
        case EItemType::Chest:
            return ResourceManager::GetChestIcon(assetID, callback);
        case EItemType::Character:
        case EItemType::Costume:
            // The picture is returned directly, so the callback runs before this function returns.
            return callback(false, assetID, AssetEnum::None, ResourceManager::GetCharacterIcon(assetID));
        default:
            return;
    }
}

AssetPicture::Source RewardManager::IconSource(EItemType type) {
    // The type is captured by value, so the source stays usable after this call has ended.
    return [type](const std::string& name, const auto& callback) { GetRewardIcon(type, name, callback); };
}

void RewardManager::ShowIcon(AssetPicture& picture, const Ref<UITexture>& widget, EItemType type, int32_t id) {
    const std::string asset = GetRewardItemInfo(type, id).AssetID;
    if (asset.empty() && widget) widget->mainTexture = nullptr;  // or the previous reward's icon would stay
    picture.Show(widget, asset, IconSource(type));
}

// --- the gift box ---

RewardManager::RewardManager() {
    Session::OnLogout.add(this, [this] { Clear(); });
    CNetworkManager& network = CNetworkManager::Instance();
    network.NotifyGiftInfosEvent.add(this, [this](const auto& info) { AddRewardBoxItem(info->GiftInfos); });
    // A gift leaves the box only when the server has confirmed it; after a refusal it stays.
    network.RecvGiftAckEvent.add(this, [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) RemoveGiftInfo(ack->GiftID);
    });
}

void RewardManager::AddRewardBoxItem(const Gifts& notice) {
    for (const auto& gift : notice) {
        if (!gift) continue;
        // A gift with a known ID replaces the old entry, so repeated notices create no duplicates.
        const auto known = std::ranges::find(m_listGiftBoxInfo, gift->GiftID, &CGiftInfo::GiftID);
        if (known == m_listGiftBoxInfo.end())
            m_listGiftBoxInfo.push_back(gift);
        else
            *known = gift;
    }
    // Sorted again after each notice, as a replaced gift may have a new expiry time. A gift
    // without one gets the largest time and comes last, and only there does the type count. Gifts
    // expiring at 12:00 and 10:00 and one without expiry end up as 10:00, 12:00, none. Equal keys
    // keep their order.
    std::ranges::stable_sort(m_listGiftBoxInfo, {}, [](const auto& gift) {
        return std::pair(gift->ExpirationTime.value_or(DateTime{DateTime::MaxTicks}),
                         gift->ExpirationTime ? EGiftType::None : gift->GiftType);
    });
    RefreshRewardBox();
}

void RewardManager::RemoveGiftInfo(int64_t giftID) {
    const auto found = std::ranges::find(m_listGiftBoxInfo, giftID, &CGiftInfo::GiftID);
    if (found == m_listGiftBoxInfo.end()) return;
    // This copy of the pointer keeps the gift alive after the erase, because OnGiftTaken still
    // hands out a reference to it. Its listeners already find the box without the gift.
    const auto gift = *found;
    m_listGiftBoxInfo.erase(found);
    RefreshRewardBox();
    OnGiftTaken(*gift);
}

void RewardManager::ValidCheckGiftInfo() {
    const auto isOver = [](const auto& gift) {
        // A gift without an expiry time never ends; one with exactly zero time left is already
        // over.
        return gift->ExpirationTime && UIUtility::TimeUntil(*gift->ExpirationTime) <= TimeSpan{};
    };
    if (std::erase_if(m_listGiftBoxInfo, isOver) > 0) RefreshRewardBox();
}

// The pointer is borrowed from the list. Do not keep it across a notice, which may replace the
// entry, or across a removal.
const CGiftInfo* RewardManager::GetGiftInfo(int index) const {
    const bool isThere = index >= 0 && static_cast<size_t>(index) < m_listGiftBoxInfo.size();
    return isThere ? m_listGiftBoxInfo[static_cast<size_t>(index)].get() : nullptr;
}

const CGiftInfo* RewardManager::FindGiftInfo(EGiftType type) const {
    // As the list is sorted, this is the gift of that type that expires soonest.
    const auto found = std::ranges::find(m_listGiftBoxInfo, type, &CGiftInfo::GiftType);
    return found == m_listGiftBoxInfo.end() ? nullptr : found->get();
}

void RewardManager::Clear() {
    m_listGiftBoxInfo.clear();
    RefreshRewardBox();
}

}  // namespace archery
