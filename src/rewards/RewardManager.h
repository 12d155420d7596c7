#pragma once

// What a reward, given as its kind and id, is called and looks like.

#include "assets/ResourceManager.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

class RewardManager {
public:
    struct RewardItemInfo {
        std::string Name;  // a term
        std::string AssetID;
        std::string Desc;  // translated
        int32_t Grade = 1;
    };
    // Empty for a row that is missing, and for kinds that are not shown as items.
    static RewardItemInfo GetRewardItemInfo(EItemType type, int32_t id);

    // Some kinds have no icon: then nothing is answered.
    static void GetRewardIcon(EItemType type, const std::string& assetID, const delegateAssetLoading& callback);
};

}  // namespace archery
