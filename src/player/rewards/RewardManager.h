#pragma once

// The names and icons of rewards, by type and ID, and the player's gift box.

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "net/game/RewardInfos.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class RewardManager : public Singleton<RewardManager>, private Tracked {
public:
    RewardManager();

    struct RewardItemInfo {
        std::string Name;  // a term: the key of a translated text
        std::string AssetID;
        std::string Desc;  // translated
        int32_t Grade = 1;
    };
    // Empty for a row that is missing, and for kinds that are not shown as items.
    static RewardItemInfo GetRewardItemInfo(EItemType type, int32_t id);

    // Does not call the callback for types without an icon.
    static void GetRewardIcon(EItemType type, const std::string& assetID, const delegateAssetLoading& callback);
    static AssetPicture::Source IconSource(EItemType type);
    static void ShowIcon(AssetPicture& picture, const Ref<UITexture>& widget, EItemType type, int32_t id);

    // --- the gift box: sorted by expiry time; gifts that never expire come last, by type ---
    using Gifts = std::vector<std::shared_ptr<CGiftInfo>>;
    void AddRewardBoxItem(const Gifts& notice);  // the first notice is complete, later ones contain only changes
    void ValidCheckGiftInfo();                   // removes expired gifts
    const Gifts& ListGiftBoxInfo() const { return m_listGiftBoxInfo; }
    const CGiftInfo* GetGiftInfo(int index) const;        // null if there is none at `index`
    const CGiftInfo* FindGiftInfo(EGiftType type) const;  // the first of its kind
    void Clear();

    Signal<> RefreshRewardBox;
    Signal<const CGiftInfo&> OnGiftTaken;

private:
    void RemoveGiftInfo(int64_t giftID);

    Gifts m_listGiftBoxInfo;
};

}  // namespace archery
