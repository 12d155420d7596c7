#pragma once

// Shown before the first login in a country with privacy rules: the player confirms that they have read the privacy
// notice, and says whether they are under 16. Sometimes the server asks only for the age.

#include "engine/base/Signal.h"
#include "engine/http/HttpService.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITable.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupAgreementGDPR : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnStart, m_objOkDisable;
    Ref<SceneObject> m_btnReadNotice, m_objReadNoticeOn, m_btnUnder16, m_objCheckUnder16On;
    Ref<SceneObject> m_originitem;  // template of one paragraph
    Ref<UIScrollView> m_scrollView;
    Ref<UITable> m_table;
    Ref<SceneObject> m_objReadNotice;  // the row that confirms the notice
    Ref<UIGrid> m_gridChekList;
    FIELDS_DERIVED(PanelPopupAgreementGDPR, UIPopupPanel, m_btnStart, m_objOkDisable, m_btnReadNotice,
                   m_objReadNoticeOn, m_btnUnder16, m_objCheckUnder16On, m_originitem, m_scrollView, m_table,
                   m_objReadNotice, m_gridChekList)

    // Call this before the panel is shown. startFunc runs once, when the player taps the start button.
    void Init(bool isOnlyAge, std::function<void()> startFunc);

    void awake() override;
    void OnIn(bool isFirstCall) override;

private:
    void refresh();
    void loadNotice();
    void SetGDPRText(const std::string& text);

    bool m_bReadNotice = false;
    bool m_bUnder16 = false;
    bool m_bOnlyAge = false;
    PendingCall<> m_startFunc;
    HttpJob m_notice;
};

}  // namespace archery
