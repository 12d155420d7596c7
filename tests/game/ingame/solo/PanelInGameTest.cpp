/*
 * Drives the hunt's main panel through its stages: boosters, radar, aiming, warning and result.
 * Most tests call open(), which sets up the herd, the archer with the boosters and the camera
 * before it plays the panel, and then let time run and read which parts are active. The last two
 * tests build the animal finder and the direction arrow on their own and need no hunt. Touches,
 * radar clicks and calls to the managers stand in for the player and the game.
 */
#include "core/Utility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/CReferenceManager.h"
#include "engine/ui/UIEventListener.h"
#include "game/hunt/animals/HerdFixture.h"
#include "game/ingame/display/PictureMiddle.h"
#include "hunt/camera/CameraManager.h"
#include "ingame/solo/PanelInGame.h"
#include "ui/texts/LocalizeUtility.h"

using namespace archery;

class PanelInGameTest : public HerdTest {
protected:
    using EquipTypes = CommonDefine::EquipTypes;
    static constexpr int32_t Map = 3, Heat = 6, Breath = 7;  // boosters

    static PlayerManager& player() { return *PlayerManager::Instance(); }

    // A hunt whose archer carries these boosters; the camera looks over the archer's shoulder.
    void open(const std::vector<int32_t>& boosters, const std::vector<int>& kinds = {Deer, Rabbit, Deer}) {
        for (const char* texts : {"hunt", "tables"})
            Localization::Instance().import(
                texts, *readFile(fs::path(SOURCE_DIR) / "content/terms" / (std::string(texts) + ".csv")));
        begin(1, kinds);
        EquipList items;
        for (const int32_t id : boosters) {
            const auto item = std::make_shared<ConsumEquipment>();
            // Toggled on, so that the booster takes part in this hunt.
            item->Init(std::make_shared<CConsumableItemInfo>(
                CConsumableItemInfo{.ItemID = id, .ItemAmount = 5, .ToggleOn = true}));
            items.push_back(item);
        }
        // The boosters reach the player with this registration. It precedes the lines below, which
        // place the character at the round's start and hang the camera on it.
        player().RegisterPlayer({.PID = 1}, {{EquipTypes::ConsumItem, items}});
        player().m_MyCharacter->InitData(round().GetStartTransform(), true, true);
        player().InitEvent();
        // As a child of the character's shape parent, the camera moves and turns along with it.
        SceneObject* eye = SceneObject::create("eye", player().m_MyCharacter->m_trShapeParent.get());
        CameraManager::Instance()->m_Camera = eye->addComponent<Camera>();
        // The panel is played last, when the herd, boosters and camera it works with are in place.
        panel = PrefabManager::panel<PanelInGame>();
        UIPopupPanelManager::Play(panel);
    }
    bool isActive() const { return panel->m_btnTrigger->activeSelf(); }  // reacts to touches
    const std::string& shown(const Ref<UILabel>& label) const { return label->text; }

    // Stays null until open() has run, so isActive() must not be called before that.
    PanelInGame* panel = nullptr;
};

TEST_F(PanelInGameTest, WithoutBoostersTheHuntBeginsAtOnce) {
    open({});
    EXPECT_TRUE(isActive());
    EXPECT_FALSE(panel->m_objBooster->activeSelf());
    EXPECT_FALSE(panel->m_btnRader->activeSelf());
    EXPECT_FALSE(panel->m_btnGiveup->activeSelf());
    panel->SetVisibleGiveUp(true);
    EXPECT_FALSE(panel->m_btnGiveup->activeSelf()) << "beginners cannot give up";
    // The text depends on the hunt at the moment of the call: nothing has been hit here, while the
    // same call after the hit below praises the hunt.
    panel->SetResultMode();
    EXPECT_EQ(shown(panel->m_labelResult), "IT GOT AWAY");
    animals[0]->OnHit(false, false, 1000, animals[0]->object().position(), {0, 0, 1});
    panel->SetResultMode();
    EXPECT_EQ(shown(panel->m_labelResult), "FLAWLESS HUNT");

    // The same panel object serves the next hunt. Playing it again must hide the old result, and
    // with the later tutorial step giving up is allowed.
    panel->OutNow();
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Championship2, false);
    UIPopupPanelManager::Play(panel);
    EXPECT_FALSE(panel->m_objResult->activeSelf());
    panel->SetVisibleGiveUp(true);
    EXPECT_TRUE(panel->m_btnGiveup->activeSelf());
}

TEST_F(PanelInGameTest, BoostersComeFirstThenTheRadarThenTheHunt) {
    open({Map, Heat, Breath});
    // A slot without a booster has the item ID 0 and must stay hidden.
    for (const auto& item : panel->m_listCounsumItems)
        EXPECT_EQ(item->activeSelf(), item->ConsumItemID() != 0) << enumName(item->EffectType());
    // Map was passed first but sits in the third slot, so the slots do not follow the order in
    // which the boosters are given.
    EXPECT_EQ(panel->m_listCounsumItems[2]->ConsumItemID(), Map);
    // Both effects are already on while the radar's button is still hidden.
    EXPECT_TRUE(player().IsSlowItemUse());
    EXPECT_TRUE(player().IsXRayItemUse());
    EXPECT_FALSE(panel->m_btnRader->activeSelf());
    ASSERT_TRUE(runUntil(3, [&] { return panel->m_btnRader->activeSelf(); }));
    EXPECT_TRUE(panel->m_objSearch->activeSelf());
    // The radar's search comes before the hunt, and touches are ignored until it is over.
    EXPECT_FALSE(isActive());
    ASSERT_TRUE(runUntil(3, [&] { return isActive(); }));

    // The radar's button goes through the three animals one after the other.
    const auto next = [&] {
        UIEventListener::get(*panel->m_btnRader).clicked(panel->m_btnRader.get());
        return shown(panel->m_labelFindAnimalName);
    };
    const std::string deer = LocalizeUtility::Localize(animals[0]->AnimalName());
    const std::string rabbit = LocalizeUtility::Localize(animals[1]->AnimalName());
    // If both names were equal, the sequence below would prove nothing.
    EXPECT_NE(deer, rabbit);
    // With two deer and one rabbit, three clicks make a full round and the fourth is back at the
    // rabbit. The round starts at the rabbit, not at the first animal of the list.
    EXPECT_EQ(next(), rabbit);
    EXPECT_FALSE(panel->m_objSearch->activeSelf());
    EXPECT_EQ(next(), deer);
    EXPECT_EQ(next(), deer);
    EXPECT_EQ(next(), rabbit);
}

TEST_F(PanelInGameTest, TheArcherTurnsToTheRadarsAnimal) {
    open({Map}, {Deer});
    ASSERT_TRUE(runUntil(3, [&] { return isActive(); }));
    const ArcherPlayer& archer = *player().m_MyCharacter;
    // Both directions lose their height, so only the turn around the vertical axis is measured.
    const auto bearing = [&] {
        const Vec3 way = animals[0]->object().position() - archer.object().position();
        return Utility::CalculateAngle(archer.GetCharacterForward() * Vec3(1, 0, 1), way * Vec3(1, 0, 1));
    };
    const Vec3 ahead = archer.GetCharacterForward(), right = archer.GetCharacterRigth();
    // 0.36 to the right for each 1 ahead is an angle of atan(0.36), about 19.8 degrees, which the
    // check below accepts as 20.
    animals[0]->object().setPosition(archer.object().position() + (ahead + right * 0.36f) * 20.0f);
    animals[0]->SetSlow(0);  // stands where it is
    ASSERT_NEAR(bearing(), 20, 1);
    std::vector<float> steps;
    EventManager::SetEvent_MoveAnimationPlayer([&](float step) { steps.push_back(step); }, true);
    UIEventListener::get(*panel->m_btnRader).clicked(panel->m_btnRader.get());
    // Waits for the camera to finish the turn, at most 15 seconds.
    runUntil(15, [&] { return !CameraManager::Instance()->IsImmediatelyZoomOutView; });
    // The angle may come out just below 360. The remainder folds it around zero, so that 359.5
    // becomes -0.5 and passes.
    EXPECT_NEAR(std::remainder(bearing(), 360), 0, 1);
    // The listener is told 3 first, 1 at some time during the turn and 0 at the end.
    EXPECT_EQ(steps.front(), 3);
    EXPECT_TRUE(std::ranges::count(steps, 1));
    EXPECT_EQ(steps.back(), 0);

    // The automatic turn ends when the player turns the archer.
    animals[0]->object().setPosition(archer.object().position() - right * 5.0f + ahead * 20.0f);
    UIEventListener::get(*panel->m_btnRader).clicked(panel->m_btnRader.get());
    panel->SetCameraRot(true);
    const size_t count = steps.size();
    panel->SetCameraRot(false);
    run(0.2);
    // One more step may arrive to end the movement, but a turn that went on would report more.
    EXPECT_LE(steps.size(), count + 1);
}

TEST_F(PanelInGameTest, TheRadarPredictsTheLowestScore) {
    open({Map}, {Deer});
    // Group 3 is left out on purpose: the prediction must also cope with a group that is not in
    // the table.
    CReferenceManager::Instance().RegistRefAnimalWeightGroup(
        {{.GroupID = 1, .WeightMin = 2000}, {.GroupID = 2, .WeightMin = 0}});
    // A copy, so that the changes below do not touch the animal's own table row.
    CRefAnimal row = *animals[0]->RefAnimal();
    row.BaseScore = 100;
    row.ScoreAdditionRatioWeight = 5000;
    row.ScoreAdditionRatioFurRank = 2000;
    const CSpawnedAnimalInfo info{.SpawnID = 1, .HP = 100, .Weight = 3000, .FurRank = 3};
    const auto predicted = [&](int32_t weights) {
        row.WeightGroupID = weights;
        animals[0]->SetSpawnData(&row, Vec3(0), &info);
        return PanelInGame::PredictedScore(*animals[0]);
    };
    EXPECT_EQ(predicted(1), 101) << "0.6 for the fur, 0.75 for the weight";
    // Groups 2 and 3 offer no minimum weight to compare the 3000 with, so there is no prediction
    // instead of a wrong number.
    EXPECT_EQ(predicted(2), std::nullopt) << "no animal weighs nothing";
    EXPECT_EQ(predicted(3), std::nullopt);
    player().ClearMyCharacter();
    // Group 1 gave 101 above. Without the archer even that is gone.
    EXPECT_EQ(predicted(1), std::nullopt);
}

TEST_F(PanelInGameTest, TheMiddleOfTheScreenStaysFreeForTheAnimals) {
    // Past the beginners' steps, so that the button for giving up can take its place on the screen
    // as well.
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Championship2, false);
    open({1, 2, Map, 4, 5, Heat, Breath});
    ASSERT_TRUE(runUntil(5, [&] { return isActive(); }));
    panel->SetVisibleGiveUp(true);
    panel->TimeOutWarning();
    manager().GameEndExcape(true);
    // The warning appears with a delay, so the layout is measured only after that.
    run(1.5);
    ASSERT_TRUE(panel->m_objWarning->activeInHierarchy());
    UIEventListener::get(*panel->m_btnRader).clicked(panel->m_btnRader.get());
    expectFreeMiddle(*panel, [&] { run(0.1); });

    panel->m_objTutorial->setActive(true);
    input.injectTouch(1, TouchPhase::Began, {320, 700});
    run(0.1);
    ASSERT_TRUE(panel->m_objAim->activeInHierarchy());
    EXPECT_FALSE(panel->m_btnGiveup->activeInHierarchy()) << "the cancel button takes its place";
    expectFreeMiddle(
        *panel, [&] { run(0.1); },
        [&] {
            EXPECT_TRUE(panel->m_objTutorialNoti->activeInHierarchy());
            // Five marks are all a finder holds, so each side is measured at its fullest.
            for (const auto& finder : {panel->m_AnimalFindL, panel->m_AnimalFindR}) finder->SetVisibleCount(5);
        });

    // Aiming and the end of a hunt hide parts of the panel. Playing it again must bring them back.
    panel->OutNow();
    UIPopupPanelManager::Play(panel);
    for (const SceneObject* part : {&panel->m_gridConsumItem->object(), panel->m_objCameraRotClickArea.get()})
        EXPECT_TRUE(part->activeSelf()) << part->name << " is back in the next hunt";
    panel->SetResultMode();
    expectFreeMiddle(*panel, [&] { run(0.5); });
}

TEST_F(PanelInGameTest, BeginnersAreRemindedToDrawTheBow) {
    open({});
    panel->m_objTutorial->setActive(true);
    // Each call also lets 0.1 seconds pass, so the panel can react to what was done just before
    // it.
    const auto isReminded = [&] {
        run(0.1);
        return panel->m_objTutorialDraw->activeInHierarchy();
    };
    EXPECT_TRUE(isReminded());
    input.injectTouch(1, TouchPhase::Began, {320, 700});
    EXPECT_FALSE(isReminded()) << "another notice is shown instead";
    EXPECT_TRUE(panel->m_objTutorialNoti->activeInHierarchy());
    // The draw is cancelled while the finger is still down, and lifting it must not bring the
    // reminder back at once.
    panel->SetShotReadyCancel();
    input.injectTouch(1, TouchPhase::Ended, {320, 700});
    EXPECT_FALSE(isReminded());
    // The reminder returns only after the player has been idle for a while.
    run(8);
    EXPECT_TRUE(isReminded());
    // The reminder is showing at this point, so it is the end of the game that takes it away.
    player().m_isServerGameEnd = true;
    EXPECT_FALSE(isReminded());
}

TEST_F(PanelInGameTest, TheWarningCountsDownWhileTheAnimalsFlee) {
    open({});
    EXPECT_FALSE(panel->m_objWarning->activeInHierarchy());
    panel->TimeOutWarning();
    run(0.2);
    EXPECT_FALSE(panel->m_objWarning->activeInHierarchy()) << "the hit of the arrow is seen first";
    run(1.5);
    EXPECT_TRUE(panel->m_objWarning->activeInHierarchy());
    EXPECT_FALSE(panel->m_sprSecondTimeOut->object().activeSelf()) << "the animals do not flee yet";
    manager().GameEndExcape(true);
    // A tenth of a second may cost less than 5% of the gauge, which holds for a steady countdown
    // of more than 2 seconds.
    run(0.1);
    EXPECT_TRUE(panel->m_sprSecondTimeOut->object().activeSelf());
    EXPECT_GT(panel->m_sprSecondTimeOut->fillAmount, 0.95f);
    run(round().TimeOutDuration() / 2);
    EXPECT_NEAR(panel->m_sprSecondTimeOut->fillAmount, 0.5f, 0.1f);
    // Together with the 0.1 seconds above, slightly more than the whole duration has passed. The
    // gauge must stop at exactly 0 and not fall below it.
    run(round().TimeOutDuration() / 2);
    EXPECT_EQ(panel->m_sprSecondTimeOut->fillAmount, 0);
    player().OnLastShot();
    EXPECT_FALSE(panel->m_objWarning->activeInHierarchy());
    EXPECT_FALSE(panel->m_sprSecondTimeOut->object().activeSelf());
}

TEST_F(PanelInGameTest, FindersShowOneMarkForEachAnimal) {
    auto* finder = Utility::InstantiatePanel("UI/Hunt/Finder", nullptr, Vec3(0))->getComponent<UIAnimalFind>();
    const auto marks = [&] {
        return std::ranges::count_if(finder->m_listDirection,
                                     [](const auto& mark) { return mark->activeInHierarchy(); });
    };
    // The counts grow, shrink, repeat and grow again, so surplus marks must be hidden and used
    // again later. The list therefore still has 5 entries after the final 4.
    for (const int count : {1, 5, 2, 2, 4}) {
        finder->SetVisibleCount(count);
        EXPECT_EQ(marks(), count);
    }
    EXPECT_EQ(finder->m_listDirection.size(), 5);
    finder->SetActive(false);
    EXPECT_EQ(marks(), 0);
    // The same count as before the hiding: a finder that skipped unchanged counts would show
    // nothing here.
    finder->SetVisibleCount(4);
    EXPECT_EQ(marks(), 4) << "hiding the finder resets its count";
}

TEST_F(PanelInGameTest, TheBeginnersArrowPointsFromTheAimToTheAnimal) {
    auto* arrow = SceneObject::create("arrow")->addComponent<UIAnimalFindDir>();
    arrow->m_trDirection = SceneObject::create("shape", &arrow->object());
    // The arrow keeps a radius of 50 in the animal's direction, even if the animal is only 10 or
    // 30 away. Angles run counterclockwise from the right: up is 90, left 180 and down 270.
    const std::tuple<Vec3, Vec3, float> cases[] = {
        {{0, 30, 0}, {0, 50, 0}, 90}, {{0, -30, 0}, {0, -50, 0}, 270}, {{-10, 0, 0}, {-50, 0, 0}, 180}};
    for (const auto& [animal, place, angle] : cases) {
        arrow->SetAnimalPos(animal);
        EXPECT_TRUE(arrow->activeSelf());
        EXPECT_EQ(arrow->m_trDirection->localPosition(), place);
        EXPECT_NEAR(arrow->m_trDirection->localEulerAngles().z, angle, 0.01);
    }
    // An animal right at the aim gives no direction to point in.
    arrow->SetAnimalPos(Vec3(0));
    EXPECT_FALSE(arrow->activeSelf());

    arrow->m_Gap = 30;
    // With the gap, the arrow ends 30 before the animal but never further out than 50: 200 is
    // capped at 50, and 70 - 30 gives 40. At 50 only 20 would be left, which is too little, so the
    // arrow is hidden.
    for (const auto& [animal, radius] : {std::pair(200.f, 50.f), {70.f, 40.f}, {50.f, 0.f}}) {
        arrow->SetAnimalPos({animal, 0, 0});
        EXPECT_EQ(arrow->activeSelf(), radius > 0);
        if (radius > 0) EXPECT_EQ(arrow->m_trDirection->localPosition().x, radius) << "never on the animal";
    }
}
