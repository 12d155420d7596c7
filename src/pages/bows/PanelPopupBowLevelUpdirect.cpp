/*
 * Presents a bow's upgrade after the account already holds the new level. SetBowLevelInfo first
 * draws the state before the upgrade, with the former level, cards and stats. Once the page comes
 * in, playUpgrade moves the display on to the level reached. m_step carries the data between the
 * two, so it must be set before the page opens.
 */
#include "pages/bows/PanelPopupBowLevelUpdirect.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupBowLevelUpdirect);

using namespace GameObjectUtility;

void PanelPopupBowLevelUpdirect::PlayPopupBowLevelUpDirect(int32_t bowID, UIPopupLevel level) {
    auto* page = PrefabManager::panel<PanelPopupBowLevelUpdirect>();
    if (page && page->SetBowLevelInfo(bowID)) page->Open({.IsTopButtonClickAble = false, .level = level});
}

void PanelPopupBowLevelUpdirect::awake() {
    SafeSetClickEvent(m_btnOk, [this] { OnBackButton(); });
}

bool PanelPopupBowLevelUpdirect::SetBowLevelInfo(int32_t bowID) {
    const auto own = AccountManager::Instance().GetBowEquipment(bowID);
    if (!own || !own->RefData) return false;
    const CRefBow& bow = *own->RefData;
    m_step = StepOf(bow, own->Level(), own->Amount);
    // Without a former step there is no upgrade to present, and the page stays closed.
    if (!m_step.Current || !m_step.Former) return false;
    ShowBow(bow, own->Rank());
    if (m_BowLevelInfo)
        m_BowLevelInfo->SetBowUpgradeInfo(*m_step.Former, m_step.Current,
                                          DataManager::Instance().GetBowRankGroupRef(bow.RankGroupID, own->Rank()),
                                          nullptr, bow.Zoom);
    // m_step.Level is the level reached: after an upgrade from 4 to 5 this shows 4, and the label
    // for 5 stays empty until the callback in playUpgrade fills it.
    SafeText(m_labelLevel, std::to_string(m_step.Level - 1));
    SafeText(m_labelNextLevel, "");
    // The former cards are measured against the amount of the level reached, not against that of
    // the level after it.
    const int32_t used = m_step.Current->CardAmount;
    ShowCards(m_labelLevelCount, m_pbLevel, m_step.FormerCards(), used);
    return true;
}

void PanelPopupBowLevelUpdirect::OnIn(bool) {
    AudioManager::Instance()->PlaySound(CommonDefine::UISoundType::UpgradeSuccess, false);
    startRoutine(playUpgrade());
}

Routine PanelPopupBowLevelUpdirect::playUpgrade() {
    constexpr float Pause = 0.2f, Growth = 0.5f;
    const auto* animation = object().getComponent<Animation>();
    const float length = animation && animation->clip ? animation->clip->length : 0;
    // Passes the clip's length less the pause: 1.5 seconds give 1.3. A missing clip, or one
    // shorter than 0.2 seconds, gives 0 instead of a negative time. The callback swaps the old
    // level for the new one.
    startRoutine(PlayCards(m_labelLevelCount, m_pbLevel, m_step, std::max(length - Pause, 0.0f), Pause, [this] {
        SafeText(m_labelLevel, "");
        SafeText(m_labelNextLevel, std::to_string(m_step.Level));
    }));
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    // The stats wait for the page's own animation, while the cards run in a separate routine that
    // is not awaited here.
    if (m_BowLevelInfo) m_BowLevelInfo->StartUpgrade(Growth);
}

}  // namespace archery
