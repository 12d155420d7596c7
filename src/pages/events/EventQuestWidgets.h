#pragma once

// What all screens of an event campaign show alike.

#include <functional>

#include "engine/object/Routine.h"
#include "engine/ui/UILabel.h"
#include "player/quests/EventQuestData.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

// What time a campaign has left, until there is none: then "--:--:--", and whoever lists it is told.
Routine ShowRemainTime(Ref<UILabel> label, std::shared_ptr<EventQuestData> data, std::function<void()> onOver = {});

void ShowBanner(AssetPicture& picture, const Ref<UITexture>& widget, const CRefEventQuestCampaign& campaign,
                bool isSmall);

}  // namespace archery
