#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITexture.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

ENUM(TitleState, int, None = -1, TitleIntro = 0, ServerSelect, ResouceServerCheck, ForceUpdateApp, RecommendUpdateApp,
     FacebookInit, GoogelePlayGameInit, GameServerLogin, CheckAssetLoadState, Complete)

// The title screen: logo, current loading step, progress bar, and the button that starts the game.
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
    void SetTitleProgress(float progress);  // 1 hides the bar
    void PlayTitleSound();                  // called by the intro's animation

    bool isStart = false;  // the title may be left as soon as loading is complete

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnUpdate() override;

private:
    Routine waitBeforeStart();
    RoutineSlot m_wait;
    std::vector<std::pair<Ref<UITexture>, std::string>> m_pictures;  // unloaded while the title is closed
};

}  // namespace archery
