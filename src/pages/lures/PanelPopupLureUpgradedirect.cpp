/*
 * Shows a finished lure upgrade in two steps: first the lure's values grow from the former level
 * to the new one, then the experience gained is shown. The account already holds the new level, so
 * SetAnimalLureInfo() sets the page back to the former one and playUpgrade() animates the
 * difference. The first press of a button after the animation moves on to the experience step, a
 * press after that step's animation closes the page, and OnOut() may open the level-up popup.
 */
#include "pages/lures/PanelPopupLureUpgradedirect.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/levelup/PanelPopupAccountLevelUp.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "ui/controls/Motion.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupLureUpgradedirect)
    .operation("OnStartExpEffect", &PanelPopupLureUpgradedirect::OnStartExpEffect);

using namespace GameObjectUtility;
using UISoundType = CommonDefine::UISoundType;

void PanelPopupLureUpgradedirect::PlayPopupAnimalLureLevelUpDirect(int32_t animalID, UIPopupLevel level) {
    auto* page = PrefabManager::panel<PanelPopupLureUpgradedirect>();
    if (page && page->SetAnimalLureInfo(animalID))
        page->Open({.IsVisibleBack = false, .IsTopButtonClickAble = false, .level = level});
}

void PanelPopupLureUpgradedirect::awake() {
    for (const auto& button : {m_btnLureOk, m_btnExpOk}) SafeSetClickEvent(button, [this] { OnBackButton(); });
}

bool PanelPopupLureUpgradedirect::SetAnimalLureInfo(int32_t animalID) {
    const auto own = AccountManager::Instance().GetAnimalLureEquipItem(animalID);
    if (!own || !own->RefData) return false;
    m_now = StepOf(*own->RefData, own->Level(), own->Amount);
    // Without a former level there is nothing to compare, and the page doesn't open.
    if (!m_now.Current || !m_now.Former) return false;
    SafeText(m_lableExp, "+" + UIUtility::GetNumberChange(m_now.Current->UserEXPGain));
    SafeText(m_labelNextLevel, std::to_string(m_now.Level));
    // For a lure that has just reached level 4, the card still shows 3 while m_labelNextLevel says
    // 4.
    if (m_AnimalLureInfo)
        m_AnimalLureInfo->SetAnimalInfo(own->RefData, m_now.Level - 1, m_now.FormerCards(), own->IsAttach);
    SetUpgradeDirect(0);
    return true;
}

// --- the two steps ---

void PanelPopupLureUpgradedirect::OnIn(bool) {
    InitAnimation(m_clipUpgrade, 0);
    NextStep(LureUpgradeStep::Lure);
    startRoutine(playUpgrade());
}

void PanelPopupLureUpgradedirect::NextStep(LureUpgradeStep step) {
    m_Step = step;
    const bool isLure = step == LureUpgradeStep::Lure;
    PlayAnimation(isLure ? m_clipUpgrade : m_clipExp);
    AudioManager::Instance()->PlaySound(isLure ? UISoundType::UpgradeSuccess : UISoundType::UpgradeXP, false);
}

Routine PanelPopupLureUpgradedirect::playUpgrade() {
    constexpr float Pause = 0.2f, Growth = 0.5f;
    const float length = m_clipUpgrade ? m_clipUpgrade->length : 0;
    // The two times add up to the clip's length: a clip of 1.5 seconds gives 1.3 and 0.2. If it is
    // shorter than the pause, the first time is 0, not negative.
    if (m_AnimalLureInfo) m_AnimalLureInfo->UpgradeDirection(m_now, std::max(length - Pause, 0.0f), Pause);
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    Routine growth = UIUtility::EachFrame(Growth, [this](float progress) { SetUpgradeDirect(progress); });
    co_await std::move(growth);
    // Sets the exact final values, whatever progress the last frame had.
    SetUpgradeDirect(1);
}

void PanelPopupLureUpgradedirect::SetUpgradeDirect(float progress) {
    for (const auto& line : m_listUpgradeInfo)
        if (line) line->SetUpgradeInfo(*m_now.Former, m_now.Current, progress);
}

void PanelPopupLureUpgradedirect::OnStartExpEffect() {
    // Without the picture, the effect starts from the page's own position.
    const Vec3 from = m_texExp ? m_texExp->object().position() : object().position();
    if (auto* bar = PrefabManager::panel<PanelPopupMainTopInfo>()) bar->StartExpEffect(from);
}

PanelPopupLureUpgradedirect::Back PanelPopupLureUpgradedirect::OnBack(bool) {
    // Presses during an animation are ignored, so neither step's clip can be cut short.
    if (IsInOrOutAnimationPlaying()) return Back::Stay;
    if (m_Step == LureUpgradeStep::Exp) return Back::Close;
    NextStep(LureUpgradeStep::Exp);
    return Back::Stay;
}

// A new player level is celebrated at once, but not during a duel: there, the duel's result page does it.
void PanelPopupLureUpgradedirect::OnOut() {
    InitAnimation(m_clipUpgrade, 0);
    AccountManager& account = AccountManager::Instance();
    const bool isDuel = PhaseManager::Instance()->IsInGamePhasePvP(false, false, false);
    // The level-up popup calls RefreshLevel() itself when it closes, after it has read the
    // previous level; here it is called only when that popup isn't opened.
    if (!isDuel && account.IsLevelUp())
        UIPopupPanelManager::PlayPopup(PrefabManager::panel<PanelPopupAccountLevelUp>(), false, UIPopupLevel::Middle);
    else
        account.RefreshLevel();
}

}  // namespace archery
