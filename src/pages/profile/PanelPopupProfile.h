#pragma once

// The player's profile page: name, achievements, and the animal of their best hunt on the lobby's animal stand.

#include "engine/base/Signal.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITable.h"
#include "pages/profile/UIProfileBestScoreAnimal.h"
#include "pages/profile/UIProfileCareer.h"
#include "pages/profile/UIProfileDetail.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupProfile : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnBack;
    Ref<UIScrollView> m_scvProfile;
    Ref<UITable> m_tableProfile;
    Ref<UIProfileDetail> m_Detail;
    Ref<UIProfileCareer> m_Career;
    Ref<UIProfileBestScoreAnimal> m_BestScorAnimal;
    FIELDS_DERIVED(PanelPopupProfile, UIPopupPanel, m_btnBack, m_scvProfile, m_tableProfile, m_Detail, m_Career,
                   m_BestScorAnimal)

    static void PlayPopupPlayerProfile();  // unless it is open
    static void RefreshPlayerProfile(bool isCloseChange);
    // Raised when the profile has removed its animal from the stand: a page below can show its own animal there again.
    inline static Signal<> OnStandFree;

    void RefreshNickName();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override { OutNow(); }

private:
    RoutineSlot m_layout;
};

}  // namespace archery
