#pragma once

// The home page's tile for a running event campaign: picture, name, remaining time, and the number of quests that have
// earned points since the player last opened the campaign.

#include <functional>

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "player/quests/EventQuestData.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UIObjectSimpleEventQuestInfo : public MonoBehaviourObject {
public:
    using Callback = std::function<void(const EventQuestData&)>;

    Ref<UILabel> labelTitle, labelRemainTime;
    Ref<SceneObject> objRootBadge;
    Ref<UILabel> labelBadge;
    Ref<UITexture> texIcon;
    FIELDS(UIObjectSimpleEventQuestInfo, labelTitle, labelRemainTime, objRootBadge, labelBadge, texIcon)

    std::function<void()> OnOver;  // the campaign has ended

    void SetCallback(Callback callback) { m_callback = std::move(callback); }  // for taps
    void SetData(const std::shared_ptr<EventQuestData>& data);  // unknown to the design tables: nothing changes
    void Clear();                                               // hides the tile
    void Refresh();

    void awake() override;
    void onEnable() override;

private:
    std::shared_ptr<EventQuestData> m_questData;
    Callback m_callback;
    RoutineSlot m_remainTime;
    AssetPicture m_icon;
};

}  // namespace archery
