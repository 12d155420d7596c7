/*
 * Runs the title screen's widgets, while its owner decides which step is shown through PlayState
 * and SetTitleProgress. The flag isStart tells the owner that the title may be left; the button or
 * a one-second wait sets it. OnOut takes the pictures off their widgets and notes their names, and
 * OnIn loads them again.
 */
#include "title/PanelTitle.h"

#include "assets/ResourceManager.h"
#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIRoot.h"
#include "title/ExceptionHandler.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelTitle).operation("PlayTitleSound", &PanelTitle::PlayTitleSound);

void PanelTitle::awake() {
    // The first access brings up the handler, whose OnAwake installs the exception listener.
    ExceptionHandler::Instance();
    GameObjectUtility::SafeSetClickEvent(m_btnTouchStart, [this] { isStart = true; });
}

void PanelTitle::OnIn(bool) {
    isStart = false;
    GameObjectUtility::SafeSetActive(m_btnTouchStart, false);
    // A wait left from an earlier showing would otherwise set isStart again.
    m_wait.clear();
    // The exchange empties the list, so each picture is restored once; a widget destroyed in the
    // meantime is skipped.
    for (const auto& [widget, picture] : std::exchange(m_pictures, {}))
        if (widget) widget->mainTexture = ResourceManager::Load(picture, false).as<Texture>();
    // Comes after the restoring, which may have brought back the logo of the earlier language.
    const bool isChinese = Localization::Instance().language() == "Chinese";
    const char* logo = isChinese ? "DefaultObject/TitleLogo/Title_SC" : "DefaultObject/TitleLogo/TitleDefault";
    if (uiTextureLogo) uiTextureLogo->mainTexture = ResourceManager::Load(logo, false).as<Texture>();
}

// Unloads the title's pictures: they are several screens large and only needed for seconds.
void PanelTitle::OnOut() {
    for (UITexture* widget : object().getComponentsInChildren<UITexture>())
        if (const auto picture = std::exchange(widget->mainTexture, nullptr))
            m_pictures.emplace_back(widget, picture->name);
}

// On a short screen the logo is smaller, so that all of it is seen.
void PanelTitle::OnUpdate() {
    constexpr float FullHeight = 380, Margin = 20;
    if (!uiTextureLogo || !uiTextureLogo->mainTexture) return;
    const Texture& logo = *uiTextureLogo->mainTexture;
    // The vertical position is measured from the middle of the screen. With a height of 720 and
    // the logo at 100, the room is 360 - 100 - 20 = 240, so the logo gets that height instead of
    // 380.
    const float room = UIRoot::size().y / 2 - uiTextureLogo->object().localPosition().y - Margin;
    uiTextureLogo->height = std::min(FullHeight, room);
    uiTextureLogo->width = uiTextureLogo->height * static_cast<float>(logo.width()) / static_cast<float>(logo.height());
}

void PanelTitle::PlayState(TitleState state) {
    if (state == TitleState::None || state == TitleState::TitleIntro)
        GameObjectUtility::SafeSetActive(m_objLoading, true);
    // If loading outlasts the second, the title is left without a touch; the button matters only
    // when Complete comes sooner.
    if (state == TitleState::CheckAssetLoadState) m_wait.play(this, waitBeforeStart());
    if (state == TitleState::Complete) GameObjectUtility::SafeSetActive(m_btnTouchStart, true);
    GameObjectUtility::SafeText(m_labelState, LocalizeUtility::Localize("Title_State_" + enumName(state)));
}

// Keeps the title visible for at least a second, even when the hunting ground loads at once.
Routine PanelTitle::waitBeforeStart() {
    co_await seconds(1);
    isStart = true;
}

void PanelTitle::SetTitleProgress(float progress) {
    if (!m_LoadingResource) return;
    SceneObject& bar = m_LoadingResource->object();
    // Reads the active state before the next line changes it: a bar that was hidden starts empty
    // and fills from the following call on.
    m_LoadingResource->drawnPart.width = bar.activeSelf() ? progress : 0;
    bar.setActive(progress < 1);
}

void PanelTitle::PlayTitleSound() {
    AudioManager::Instance()->PlayAudioClip(m_TitleSound, AudioType::Effect);
}

}  // namespace archery
