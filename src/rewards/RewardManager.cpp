/*
 * Finds the name, icon id, description and grade of a reward and loads its icon. The AssetID from
 * GetRewardItemInfo goes to GetRewardIcon together with the same type, since the type decides
 * which loader is used.
 */
#include "rewards/RewardManager.h"

#include "data/views/DataManager.h"
#include "ui/LocalizeUtility.h"

namespace archery {

RewardManager::RewardItemInfo RewardManager::GetRewardItemInfo(EItemType type, int32_t id) {
    const DataManager& data = DataManager::Instance();
    // Generic because bows and animals have different row types with the same field names. The
    // description is translated here, so it must be fetched again after a change of language.
    const auto card = [](const auto* row) -> RewardItemInfo {
        if (!row) return {};
        return {row->Name, row->IconID, LocalizeUtility::Localize(row->Desc), row->Rarity};
    };
    switch (type) {
        case EItemType::Coin:
        case EItemType::Cash: {
            // Currencies need no table row and ignore the id. Coin gives the name Coin and the
            // icon IconCoin, so renaming the enumerator would change both.
            const std::string name(enumName(type));
            return {name, "Icon" + name, "", 1};
        }
        case EItemType::BowCard:
            return card(data.GetBowRef(id));
        case EItemType::AnimalCard:
            return card(data.GetAnimalRef(id));
        case EItemType::ConsumableItem:
            if (const CRefGameItem* row = data.GetConsumItemRef(id))
                return {row->Name, row->AssetID, LocalizeUtility::Localize(row->Desc), 1};
            return {};
        case EItemType::Chest:
            if (const CRefChest* row = data.GetChestRef(id)) return {row->Name, row->IconID, "", 1};
            return {};
        default:
            return {};
    }
}

void RewardManager::GetRewardIcon(EItemType type, const std::string& assetID, const delegateAssetLoading& callback) {
    // Answers an empty id at once as a failure. The empty result for a missing row ends up here
    // when its AssetID is passed on.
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
        default:
            return;
    }
}

}  // namespace archery
