#pragma once

// Parts that all screens of an event campaign share.

#include <functional>

#include "engine/object/Routine.h"
#include "engine/ui/UILabel.h"
#include "player/quests/EventQuestData.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

// Shows the campaign's remaining time, updated every second. At the end it shows "--:--:--" and calls onOver.
Routine ShowRemainTime(Ref<UILabel> label, std::shared_ptr<EventQuestData> data, std::function<void()> onOver = {});

void ShowBanner(AssetPicture& picture, const Ref<UITexture>& widget, const CRefEventQuestCampaign& campaign,
                bool isSmall);

}  // namespace archery
