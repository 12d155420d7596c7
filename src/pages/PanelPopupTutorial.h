#pragma once

// Coach marks: the screen darkens, one control stays bright and usable, an arrow points at it and a hint says
// why. The screens decide which step comes when; here it is only shown. It keeps no progress.

#include <functional>

#include "core/CommonDefine.h"
#include "ui/UIPopupPanel.h"

namespace archery {

class PanelPopupTutorial : public UIPopupPanel {
public:
    using TutorialStep = CommonDefine::TutorialStep;
    using Action = std::function<void()>;

    static void PlayTutorial();  // only darkens
    // The callback is run by a tap beside the target. Set acts only while the overlay is shown.
    static void PlayTutorialTarget(SceneObject* target, TutorialStep step, Action callback = {});
    static void SetTutorialTarget(SceneObject* target, TutorialStep step, Action callback = {});
    static void HideTutorial();
};

}  // namespace archery
