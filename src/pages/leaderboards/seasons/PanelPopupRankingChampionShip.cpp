/*
 * Runs the championship's page on top of SeasonRankingPage, which calls the overridden hooks for
 * the view, the head, the time and the players. A tutorial is woven into it: OnIn decides whether
 * one is due, ShowHead starts it once there is data, and taps and the back button move it on
 * through NextTutorial(). m_TutorialStep says which of the two tutorials runs and m_lesson how far
 * it has come. A local setting remembers whether the rewards were opened, to switch off the effect
 * on their button.
 */
#include "pages/leaderboards/seasons/PanelPopupRankingChampionShip.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/RankingTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/animalbook/PanelAnimalBook.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "platform/LocalData.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupRankingChampionShip);

using namespace GameObjectUtility;
using Mark = CommonDefine::TutorialStep;

// The stored value is 0 until the rewards are first opened, then 1.
static constexpr auto Playerprefs_RankRewardCheck = "Playerprefs_RankRewardCheck";

void PanelPopupRankingChampionShip::PlayPopupRankingChampionship() {
    if (auto* page = PrefabManager::panel<PanelPopupRankingChampionShip>()) page->Open();
}

void PanelPopupRankingChampionShip::awake() {
    SeasonRankingPage::awake();
    SafeSetClickEvent(m_objTutorialStep1, [this] { NextTutorial(); });
    SafeSetClickEvent(m_objBtnTutorialStep1, [this] { NextTutorial(); });
    if (!m_ChampionShipInfo) return;
    // The slots report the animal tapped through OnTap. They are connected once here and keep
    // their handler when ShowHead changes their animals.
    for (const auto& slot : m_ChampionShipInfo->m_listRankAnimalInfo)
        if (slot) slot->OnTap = [this](int32_t animalID) { OnTapAnimal(animalID); };
}

void PanelPopupRankingChampionShip::OnIn(bool isFirstCall) {
    // The lesson is set and the old animals are cleared before the base class runs. If that shows
    // data at once, ShowHead finds the right lesson and its content isn't wiped afterwards.
    StartTutorial();
    if (m_ChampionShipInfo) m_ChampionShipInfo->SetDivisionData({}, nullptr);  // empty until the data arrives
    SeasonRankingPage::OnIn(isFirstCall);
}

// --- what is shown ---

SeasonRankingPage::View PanelPopupRankingChampionShip::viewOf(const CRankingSeasonInfo& season,
                                                              const League* league) const {
    const auto* division =
        league ? CReferenceManager::Instance().FindRefChampionshipDivision(league->DivisionID) : nullptr;
    // Without a league the entry counts as closed and the season isn't checked. A league with an
    // unknown division uses an offset of 0 minutes.
    const bool isClosed = !league || isEntryClosed(season, division ? division->EndLeagueCreationOffsetMinute : 0);
    return isClosed ? View::EntryClosed : View::Players;
}

void PanelPopupRankingChampionShip::ShowHead(const CRankingSeasonInfo&, const League& league) {
    if (m_ChampionShipInfo)
        m_ChampionShipInfo->SetDivisionData(league.TargetAnimalIDs,
                                            RankingManager::Instance()->GetMyRankingInfo({Type()}));
    SafeSetActive(m_objRankRewardsEffect, playerSettings().getInt(Playerprefs_RankRewardCheck) == 0);
    // The tutorial waits for this point because it points at animals, whose slots are filled just
    // above. Later calls don't advance it, as the lesson is no longer Waiting.
    if (m_lesson == Lesson::Waiting) NextTutorial();
}

void PanelPopupRankingChampionShip::ShowSeasonTime(const CRankingSeasonInfo& season) {
    if (!m_ChampionShipInfo) return;
    SafeSetActive(m_ChampionShipInfo->m_objTime, season.State == ERankingSeasonState::Running);
    SafeText(m_ChampionShipInfo->m_labelTime,
             LocalizeUtility::LocalizeFormat("Common_TimeEndsIn",
                                             UIUtility::GetTimeString(UIUtility::TimeUntil(season.EndTime))));
}

void PanelPopupRankingChampionShip::ShowPlayers(const League& league) {
    // The namespace is needed because the member function of the same name hides the free one. The
    // division is passed along because each row's reward depends on it.
    archery::ShowPlayers<UISlotRankPlayerInfo>({m_wrapRankPlayers, m_objMy, m_SlotMy}, league.RankingRecordInfos,
                                               [division = league.DivisionID](auto& row, const auto& record) {
                                                   row.SetRankChampionshipInfo(division, record);
                                               });
}

void PanelPopupRankingChampionShip::OnClickRewards() {
    playerSettings().setInt(Playerprefs_RankRewardCheck, 1);
    SafeSetActive(m_objRankRewardsEffect, false);
    SeasonRankingPage::OnClickRewards();
}

void PanelPopupRankingChampionShip::OnTapAnimal(int32_t animalID) {
    const AccountManager& account = AccountManager::Instance();
    // Read before NextTutorial(), which can record a tutorial step, so the answer is the one that
    // held when the player tapped.
    const bool isBeginner = account.ValidCheckTutorial(ETutorialStep::LureChange, false);
    if (m_lesson != Lesson::None) NextTutorial();
    if (!isBeginner) PanelAnimalBook::PlayPopupAnimalBook(0, animalID);
}

// --- tutorial ---

SubPage::Back PanelPopupRankingChampionShip::OnBack(bool isOnlyPage) {
    const bool isBusy = m_lesson != Lesson::None && m_lesson != Lesson::BackButton;
    if (isBusy) NextTutorial();
    const bool isOver = !isBusy || m_lesson == Lesson::None;  // NextTutorial() may have ended it
    return isOver ? SeasonRankingPage::OnBack(isOnlyPage) : Back::Stay;
}

void PanelPopupRankingChampionShip::StartTutorial() {
    AccountManager& account = AccountManager::Instance();
    SafeSetActive(m_objTutorialStep1, false);
    m_TutorialStep = ETutorialStep::None;
    // The last match wins, so Championship goes before Championship2 if both are due.
    for (const ETutorialStep step : {ETutorialStep::Championship2, ETutorialStep::Championship})
        if (account.ValidCheckTutorial(step, false)) m_TutorialStep = step;
    m_lesson = m_TutorialStep == ETutorialStep::None ? Lesson::None : Lesson::Waiting;
    // The first tutorial is recorded as soon as the page opens, the second only when it ends in
    // continueSecondVisit().
    if (m_TutorialStep == ETutorialStep::Championship) account.SetTutorialStep(m_TutorialStep, true);
}

// Moves the first tutorial one lesson on: Waiting, Rules, Animal, BackButton, None. The lesson is
// changed before anything is shown, so that a callback from there continues with the next one.
void PanelPopupRankingChampionShip::NextTutorial() {
    if (m_TutorialStep == ETutorialStep::Championship2) return continueSecondVisit();
    switch (m_lesson) {
        case Lesson::Waiting:
            m_lesson = Lesson::Rules;
            SafeSetActive(m_objTutorialStep1, true);
            return startRoutine(TutorialContinueCoroutine());
        case Lesson::Rules:
            m_lesson = Lesson::Animal;
            SafeSetActive(m_objTutorialStep1, false);
            UIPopupPanelManager::Instance()->StayDark();
            // If no slot shows the configured animal, the lesson is skipped and the case below
            // goes straight on to the back button.
            if (pointAtAnimal("1stChampionship_Example1AnimalID", Mark::ChampionshipAnimal)) return;
            [[fallthrough]];
        case Lesson::Animal:
            m_lesson = Lesson::BackButton;
            return PrefabManager::panel<PanelPopupMainTopInfo>()->SetTutorialBackButton();
        default:
            m_lesson = Lesson::None;
    }
}

// On the player's second visit, the tutorial only points at another animal.
void PanelPopupRankingChampionShip::continueSecondVisit() {
    // The first call finds Waiting and points at the animal. The next finds OtherAnimal, so
    // isFirst is false and the tutorial is recorded and closed. If the animal has no slot, both
    // happen in the first call.
    const bool isFirst = std::exchange(m_lesson, Lesson::OtherAnimal) == Lesson::Waiting;
    if (isFirst && pointAtAnimal("1stChampionship_Example2AnimalID", Mark::ChampionshipAnimal2)) return;
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Championship2, true);
    PanelPopupTutorial::HideTutorial();
    m_lesson = Lesson::None;
}

// Returns false if no slot shows the animal. Nothing is displayed then, and the caller has to move
// on by itself, since no callback will come.
bool PanelPopupRankingChampionShip::pointAtAnimal(std::string_view configured, Mark mark) {
    const auto animal = DataManager::Instance().GetTutorialConfig<int32_t>(configured);
    UIRankAnimalInfo* slot = m_ChampionShipInfo ? m_ChampionShipInfo->GetRankAnimalInfo(animal) : nullptr;
    if (slot) PanelPopupTutorial::PlayTutorialTarget(&slot->object(), mark, [this] { NextTutorial(); });
    return slot != nullptr;
}

// Holds the button back for one second after the rules appear.
Routine PanelPopupRankingChampionShip::TutorialContinueCoroutine() {
    SafeSetActive(m_objBtnTutorialStep1, false);
    co_await seconds(1);
    SafeSetActive(m_objBtnTutorialStep1, true);
}

}  // namespace archery
