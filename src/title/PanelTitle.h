#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITexture.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

ENUM(TitleState, int, None = -1, TitleIntro = 0, ServerSelect, ResouceServerCheck, ForceUpdateApp, RecommendUpdateApp,
     FacebookInit, GoogelePlayGameInit, GameServerLogin, CheckAssetLoadState, Complete)

// The title screen: logo, what is going on, the patch's progress, and the touch that starts the game.
class PanelTitle : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnTouchStart;
    std::shared_ptr<AudioClip> m_TitleSound;
    Ref<UISprite> m_LoadingResource;
    Ref<SceneObject> m_objLoading;
    Ref<UITexture> uiTextureLogo;
    Ref<UILabel> m_labelState;
    FIELDS_DERIVED(PanelTitle, UIPopupPanel, m_btnTouchStart, m_TitleSound, m_LoadingResource, m_objLoading,
                   uiTextureLogo, m_labelState)

    void PlayState(TitleState state);
    void SetTitleProgress(float progress);  // at 1 the bar goes
    void PlayTitleSound();                  // called by the intro's animation

    bool isStart = false;  // the player may go on

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnUpdate() override;

private:
    Routine waitBeforeStart();
    RoutineSlot m_wait;
    std::vector<std::pair<Ref<UITexture>, std::string>> m_pictures;  // put away while the title is closed
};

}  // namespace archery
