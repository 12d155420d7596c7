#pragma once

// Base class of the lobby's two top bars: the data about the player and the buttons that both bars show.

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UITexture.h"
#include "pages/profile/PhotoManager.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class TopInfoPanel : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnProfile, m_btnSetting, m_btnRewardBox;
    Ref<UITexture> m_texPlayer;
    Ref<UILabel> m_labelCoin, m_labelCash, m_labelRewardCount, m_labelLevel, m_labelExp;
    Ref<UIProgressBar> m_pbLevelExp;
    FIELDS_DERIVED(TopInfoPanel, UIPopupPanel, m_btnProfile, m_btnSetting, m_btnRewardBox, m_texPlayer, m_labelCoin,
                   m_labelCash, m_labelRewardCount, m_labelLevel, m_labelExp, m_pbLevelExp)

    inline static std::function<void()> PlayPopupRewardBox = [] {};  // set by the lobby

    void awake() override;

protected:
    // Experience needed from this level to the next one; 0 at the last level.
    static int32_t ExpSpan(int32_t level);

    virtual bool IsTopButtonClickAble() const { return true; }
    virtual void RefreshLevel(bool isSeen) = 0;  // isSeen false: the new level has yet to be shown

    void RefreshPlayerInfo();
    void SetLevel(int32_t level);
    void SetExp(double exp, int32_t expMax);  // expMax 0: the bar is full
    virtual void RefreshRewardCount();

private:
    void RefreshCost();

    ProfilePicture m_picture;
};

}  // namespace archery
