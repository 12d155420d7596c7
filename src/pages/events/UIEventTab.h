#pragma once

// A tab of an event campaign's page. Each has its file: RewardsTab, QuestsTab and RankingTab.

#include "core/MonoBehaviourObject.h"
#include "player/quests/EventQuestData.h"

namespace archery {

class UIEventTab : public MonoBehaviourObject {
public:
    virtual void Show(const std::shared_ptr<EventQuestData>& data) = 0;
};

}  // namespace archery
