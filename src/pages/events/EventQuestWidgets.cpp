/*
 * Offers a routine that keeps a campaign's remaining time on a label until it runs out, and a
 * function that loads the campaign's icon in one of two sizes.
 */
#include "pages/events/EventQuestWidgets.h"

#include "core/GameObjectUtility.h"
#include "data/tables/EventQuestTables.h"
#include "player/quests/EventQuests.h"
#include "ui/controls/UIUtility.h"

namespace archery {

Routine ShowRemainTime(Ref<UILabel> label, std::shared_ptr<EventQuestData> data, std::function<void()> onOver) {
    // Capturing by reference works across the waits, because data is a parameter of the coroutine
    // and lives as long as its frame.
    const auto time = [&data] { return EventQuests::GetEventQuestRemainTime(*data); };
    for (TimeSpan left = time(); left > TimeSpan{};) {  // zero is also shown for a second
        left = time();
        GameObjectUtility::SafeText(label, UIUtility::GetTimeString(left));
        co_await realSeconds(1);
    }
    GameObjectUtility::SafeText(label, "--:--:--");
    co_await nextFrame();
    if (onOver) onOver();
}

void ShowBanner(AssetPicture& picture, const Ref<UITexture>& widget, const CRefEventQuestCampaign& campaign,
                bool isSmall) {
    picture.Show(widget, campaign.EventIcon, [isSmall](const auto& name, const auto& callback) {
        ResourceManager::GetEventQuestIcon(name, callback, isSmall);
    });
}

}  // namespace archery
