#pragma once

// Shows the result of a lure's upgrade in two steps: the lure's new level, then the experience that the player gains.

#include "pages/cards/UIAnimalInfo.h"
#include "pages/frame/SubPage.h"
#include "pages/lures/UIAnimalLureUpgradeInfo.h"

namespace archery {

class PanelPopupLureUpgradedirect : public SubPage {
public:
    std::shared_ptr<AnimationClip> m_clipUpgrade, m_clipExp;  // one for each step
    Ref<UIAnimalInfo> m_AnimalLureInfo;
    Ref<UILabel> m_labelNextLevel, m_lableExp;
    Ref<UITexture> m_texExp;  // from here the experience flies into the top bar
    std::vector<Ref<UIAnimalLureUpgradeInfo>> m_listUpgradeInfo;
    Ref<SceneObject> m_btnLureOk, m_btnExpOk;
    FIELDS_DERIVED(PanelPopupLureUpgradedirect, SubPage, m_clipUpgrade, m_clipExp, m_AnimalLureInfo, m_labelNextLevel,
                   m_lableExp, m_texExp, m_listUpgradeInfo, m_btnLureOk, m_btnExpOk)

    static void PlayPopupAnimalLureLevelUpDirect(int32_t animalID, UIPopupLevel level);

    PopupTopInfoState State() const override { return PopupTopInfoState::AnimalLureUpgradeDirection; }
    Back OnBack(bool isOnlyPage) override;
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnStartExpEffect();  // called by m_clipExp

private:
    enum class LureUpgradeStep { Lure, Exp };

    bool SetAnimalLureInfo(int32_t animalID);
    void NextStep(LureUpgradeStep step);
    void SetUpgradeDirect(float progress);
    Routine playUpgrade();

    LureUpgradeStep m_Step = LureUpgradeStep::Lure;
    LureStep m_now;
};

}  // namespace archery
