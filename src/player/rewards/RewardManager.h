#pragma once

// What a reward, given as its kind and id, is called and looks like; and the gifts that wait for the player.

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "net/game/RewardInfos.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class RewardManager : public Singleton<RewardManager>, private Tracked {
public:
    RewardManager();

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
    static AssetPicture::Source IconSource(EItemType type);
    static void ShowIcon(AssetPicture& picture, const Ref<UITexture>& widget, EItemType type, int32_t id);

    // --- the gift box: what expires first comes first, then by kind ---
    using Gifts = std::vector<std::shared_ptr<CGiftInfo>>;
    void AddRewardBoxItem(const Gifts& notice);  // the first one is complete, later ones hold what has changed
    void ValidCheckGiftInfo();                   // forgets what has expired
    const Gifts& ListGiftBoxInfo() const { return m_listGiftBoxInfo; }
    const CGiftInfo* GetGiftInfo(int index) const;        // null when there are not so many
    const CGiftInfo* FindGiftInfo(EGiftType type) const;  // the first of its kind
    void Clear();

    Signal<> RefreshRewardBox;
    Signal<const CGiftInfo&> OnGiftTaken;

private:
    void RemoveGiftInfo(int64_t giftID);

    Gifts m_listGiftBoxInfo;
};

}  // namespace archery
