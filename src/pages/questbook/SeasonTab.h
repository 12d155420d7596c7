#pragma once

// The quest page's season tab: the tiers of the season's pass, each with a reward for everyone and one for owners of
// the pro pass.

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animation.h"
#include "engine/ui/UILabel.h"
#include "player/quests/QuestPass.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class PanelPopupQuest;

// It works on the page's widgets.
class SeasonTab {
public:
    explicit SeasonTab(PanelPopupQuest& page) : page(page) {}

    void Awake();
    void Open();
    void Refresh(bool isOpen);  // isOpen false: no rewards until the next season

private:
    void SetShotCutTier();
    void MoveShotCut(uint8_t tierID);

    PanelPopupQuest& page;
};

// --- rows ---

// One of a tier's two rewards.
class UIQuestPassRewardInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texReward;
    Ref<UILabel> m_labelCount;
    Ref<Animation> m_aniRewardGet;
    Ref<SceneObject> m_objAbleCollect, m_objCollected, m_objLock;
    FIELDS(UIQuestPassRewardInfo, m_texReward, m_labelCount, m_aniRewardGet, m_objAbleCollect, m_objCollected,
           m_objLock)

    void SetUIData(const CRefQuestPass& tier, bool isFree);

    void awake() override;

private:
    void press();

    uint8_t m_TierID = 0;
    bool m_isFreeReward = true, m_isUnLock = false;
    QuestPass::TierReward m_reward;
    AssetPicture m_icon;
};

class UIQuestPassSlot : public MonoBehaviourObject {
public:
    Ref<UIWidget> m_Widget;
    Ref<UILabel> m_labelTier;
    Ref<UIQuestPassRewardInfo> m_FreeReward, m_ProReward;
    FIELDS(UIQuestPassSlot, m_Widget, m_labelTier, m_FreeReward, m_ProReward)

    uint8_t TierID() const { return m_TierID; }  // 0 before it is filled
    void SetSlotData(const CRefQuestPass& tier);

private:
    uint8_t m_TierID = 0;
};

// A button that scrolls to the next tier with a special reward (CRefQuestPass::IsShortcut).
class UIQuestPassShortCutInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelTierName;
    Ref<UITexture> m_texTierReward;
    FIELDS(UIQuestPassShortCutInfo, m_labelTierName, m_texTierReward)

    uint8_t TierID() const { return m_TierID; }
    void SetSlotData(uint8_t tierID);  // hidden when there is no such tier

private:
    uint8_t m_TierID = 0;
    AssetPicture m_icon;
};

}  // namespace archery
