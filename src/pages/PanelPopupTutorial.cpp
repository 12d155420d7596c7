/*
 * Each call returns at once without any effect, and the callbacks passed in are not run.
 */
#include "pages/PanelPopupTutorial.h"

namespace archery {

void PanelPopupTutorial::PlayTutorial() {}
void PanelPopupTutorial::PlayTutorialTarget(SceneObject*, TutorialStep, Action) {}
void PanelPopupTutorial::SetTutorialTarget(SceneObject*, TutorialStep, Action) {}
void PanelPopupTutorial::HideTutorial() {}

}  // namespace archery
