#pragma once

// Closing a panel without code in the panel: put one of these into its template.

#include "ui/panels/UIPopupPanel.h"

namespace archery {

// Closes its panel, with the outro, when the back key is pressed while that panel has the focus.
class UIPopupPanelOutFromBackButton : public Component {
public:
    Ref<UIPopupPanel> outPopupPanel;
    std::vector<Ref<UIPopupPanel>> outSubPopupPanel;
    float delayTime = 0;
    bool isFirstOut = false;
    FIELDS(UIPopupPanelOutFromBackButton, outPopupPanel, outSubPopupPanel, delayTime, isFirstOut)

    void DoOut();
    void start() override;
    void update() override;

private:
    double m_fOutTime = 0;  // game time at which the close is due; 0: none
};

// Closes its panel at once when its object is clicked, or a while after it was switched on.
class UIPopupPanelOutFromButton : public Component {
public:
    bool bIsDelayAutoOut = false;
    Ref<UIPopupPanel> outPopupPanel;
    std::vector<Ref<UIPopupPanel>> outSubPopupPanel;
    float delayAutoTime = 0;
    float delayTime = 0;
    bool isFirstOut = false;
    FIELDS(UIPopupPanelOutFromButton, bIsDelayAutoOut, outPopupPanel, outSubPopupPanel, delayAutoTime, delayTime,
           isFirstOut)

    void OnClick();
    void DoOut();
    void start() override;
    void onEnable() override;
    void update() override;

private:
    double m_fOutTime = 0;
};

}  // namespace archery
