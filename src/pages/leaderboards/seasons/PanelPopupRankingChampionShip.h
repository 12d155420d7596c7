/*
 * Declares the championship's version of a season page: the overrides supply its type, its views
 * and its content, while the base class decides when to ask for them. The private part is a small
 * state machine for the tutorial, driven by taps, by the back button and by the arrival of data.
 */
#pragma once

// The championship's page. Players are ranked by their best hunt of each of a few kinds of animals.

#include "pages/leaderboards/seasons/SeasonRankingPage.h"
#include "pages/leaderboards/seasons/UIRankingChampionShipInfo.h"

namespace archery {

class PanelPopupRankingChampionShip : public SeasonRankingPage {
public:
    Ref<UIRankingChampionShipInfo> m_ChampionShipInfo;
    Ref<SceneObject> m_objRankRewardsEffect;  // until the player has seen the rewards once
    // A tap on either of them moves the tutorial on.
    Ref<SceneObject> m_objTutorialStep1, m_objBtnTutorialStep1;
    FIELDS_DERIVED(PanelPopupRankingChampionShip, SeasonRankingPage, m_ChampionShipInfo, m_objRankRewardsEffect,
                   m_objTutorialStep1, m_objBtnTutorialStep1)

    static void PlayPopupRankingChampionship();

    PopupTopInfoState State() const override { return PopupTopInfoState::RankingChampionship; }
    Back OnBack(bool isOnlyPage) override;
    void awake() override;
    void OnIn(bool isFirstCall) override;

protected:
    ERankingType Type() const override { return ERankingType::Championship; }
    // league may be null, which gives the view for a closed entry.
    View viewOf(const CRankingSeasonInfo& season, const League* league) const override;
    View viewWithoutSeason() const override { return View::EntryClosed; }
    void ShowHead(const CRankingSeasonInfo& season, const League& league) override;
    void ShowSeasonTime(const CRankingSeasonInfo& season) override;
    void ShowPlayers(const League& league) override;
    void OnClickRewards() override;

private:
    void OnTapAnimal(int32_t animalID);

    // --- tutorial, step by step ---
    enum class Lesson { None, Waiting, Rules, Animal, BackButton, OtherAnimal };
    // Must run before data is shown, since ShowHead starts only a tutorial that is Waiting.
    void StartTutorial();
    void NextTutorial();
    void continueSecondVisit();
    // False if the animal has no slot on the page.
    bool pointAtAnimal(std::string_view configured, CommonDefine::TutorialStep mark);
    Routine TutorialContinueCoroutine();

    // Championship, Championship2, or None if no tutorial is due.
    ETutorialStep m_TutorialStep = ETutorialStep::None;
    Lesson m_lesson = Lesson::None;
};

}  // namespace archery
