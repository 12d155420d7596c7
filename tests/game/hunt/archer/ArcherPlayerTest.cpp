/*
 * Tests the archer from the equipment to the shot: damage, the visible bow and arrow, drawing and
 * reloading, turning and stepping aside. archer() makes a loaded archer through PlayerManager; the
 * test then sets shot steps or gives turns and moves, lets frames pass and compares angles and
 * places. The damage test needs no figure and uses a bare component with equipment alone. The shot
 * steps build on one another, since the magazine and the pose carry over from step to step.
 */
#include "engine/object/Layers.h"
#include "game/hunt/HuntFixture.h"
#include "hunt/archer/ArcherPlayer.h"
#include "hunt/shots/PlayerManager.h"
#include "player/account/CharacterEquipment.h"

using namespace archery;

namespace {

class Archer : public HuntTest {
protected:
    using EquipTypes = CommonDefine::EquipTypes;
    using ShotSteps = CommonDefine::ShotSteps;
    static constexpr int Short = 101, Compound = 104;

    // The least and the greatest damage are equal, so the results can be compared with exact
    // numbers.
    static std::shared_ptr<BaseEquipment> bow(int id, int damage = 100) {
        auto made = std::make_shared<BowEquipment>();
        made->Init(std::make_shared<CBowInfo>(CBowInfo{.BowID = id,
                                                       .Level = 1,
                                                       .Rank = 1,
                                                       .IsAttached = true,
                                                       .StatInfo = std::make_shared<CBowInfo::CStatInfo>(
                                                           CBowInfo::CStatInfo{.MinDamage = damage,
                                                                               .MaxDamage = damage,
                                                                               .Range = 50,
                                                                               .DamageReducedOutOfRange = 0.5f,
                                                                               .DamageMultiplierHeartShot = 1.4f})}));
        return made;
    }
    static EquipMap equipment(int bowID) {
        auto hunter = std::make_shared<CharacterEquipment>();
        hunter->Init(std::make_shared<CCharacterInfo>(CCharacterInfo{.CharID = 1, .IsAttached = true}));
        return {{EquipTypes::Character, {hunter}}, {EquipTypes::Bow, {bow(bowID)}}};
    }
    // Creates an archer who is equipped while inactive, as in the game.
    ArcherPlayer& archer(int bowID = Short) {
        // Removes the archer of an earlier call, so a test can ask for a new one with another bow.
        PlayerManager::Instance()->ClearMyCharacter();
        ArcherPlayer* const made = PlayerManager::Instance()->CreatePlayer();
        made->Init({}, equipment(bowID));
        made->Load(false);
        made->InitData(nullptr, true, true);
        world.frame(0.01);
        return *made;
    }
    // The figure must be the first child of the shape parent. Column 3 of the node matrix is the
    // place of the hand within the model, which is then turned into a place in the world.
    static Vec3 hand(const ArcherPlayer& who) {
        const auto* const view = who.m_trShapeParent->child(0)->getComponent<ModelView>();
        return view->object().transformPoint(
            Vec3(view->nodeMatrices()[static_cast<size_t>(view->model->findNode("hand_right"))][3]));
    }
    // Shot also needs PlayAnimationShot(), which uses up an arrow of the magazine.
    void step(ArcherPlayer& who, ShotSteps next, double seconds) {
        who.SetShotStep(next, true);
        if (next == ShotSteps::Shot) who.PlayAnimationShot();
        run(seconds);
    }
};

TEST_F(Archer, AHitsDamageFollowsZoneRangeAndBoosters) {
    auto& who = *SceneObject::create("archer")->addComponent<ArcherPlayer>();
    EXPECT_EQ(who.GetDamage(9, 10, true), 0) << "no bow";
    EXPECT_EQ(who.GetRange(), 0);

    constexpr int Body = 1, Heart = 9;
    // Each call equips a new bow with this base damage, so the cases do not affect one another.
    const auto damage = [&](int base, int hit, float distance, bool isPerfect) {
        who.SetEquipment({{EquipTypes::Bow, {bow(Short, base)}}});
        return who.GetDamage(hit, distance, isPerfect);
    };
    EXPECT_EQ(damage(100, 0, 10, true), 0);
    EXPECT_EQ(damage(100, -1, 10, true), 0);
    EXPECT_EQ(damage(100, Body, 10, false), 100);
    EXPECT_EQ(damage(100, Heart, 10, true), 250);
    EXPECT_EQ(damage(100, Heart, 50, true), 250) << "exactly at the range";
    // Just beyond the range of 50 the factor 0.5 applies: 250 becomes 125.
    EXPECT_EQ(damage(100, Heart, 50.1f, true), 125);
    // 25 * 0.5 = 12.5, which gives 13.
    EXPECT_EQ(damage(25, Body, 60, false), 13) << "halves are rounded up";

    auto mastery = std::make_shared<BowMasteryEquipment>();
    mastery->Init(std::make_shared<CBowMasteryInfo>(
        CBowMasteryInfo{.CountryID = round().CurrCountryID(), .Level = 1, .DamageMultiplierBowMastery = 0.2f}));
    // A mastery of another country. Its factor of 3 must not count, even though it comes first in
    // the list.
    auto elsewhere = std::make_shared<BowMasteryEquipment>();
    elsewhere->Init(
        std::make_shared<CBowMasteryInfo>(CBowMasteryInfo{.CountryID = 7, .DamageMultiplierBowMastery = 3}));
    auto booster = std::make_shared<ConsumEquipment>();
    booster->EffectType = EConsumableItemEffectType::BaseDamageIncrese;
    booster->OriEffectValue = 3000;
    who.SetEquipment({{EquipTypes::Bow, {bow(Short)}},
                      {EquipTypes::BowMastery, {elsewhere, mastery}},
                      {EquipTypes::ConsumItem, {booster}}});
    EXPECT_EQ(who.GetDamage(Body, 10, false), 150);
    // Beyond the range 150 becomes 75, and a fifth of that is 15.
    EXPECT_EQ(who.GetPredictionDamage(), 15) << "a fifth of the damage beyond the range";
}

TEST_F(Archer, ShowsTheEquippedBowAndArrow) {
    ArcherPlayer& who = archer();
    SceneObject* const arrow = who.GetTransformArrow();
    ASSERT_TRUE(arrow && arrow->activeInHierarchy());
    EXPECT_EQ(who.ArrowAssetID(), "BowShort_arrow");
    // The bow is two levels above its arrow. It is kept here to see later whether it has been
    // replaced.
    SceneObject* const bow = arrow->parent()->parent();
    // Parts below the arrow may have other layers; the arrow itself is checked after this.
    who.object().eachInTree([&](const SceneObject& part) {
        EXPECT_TRUE(layerName(part.layer()) == "Player" || part.isBelow(arrow)) << part.name;
    });
    EXPECT_EQ(layerName(arrow->layer()), "Player");

    who.LobbyLoad(equipment(Short));
    EXPECT_EQ(who.GetTransformArrow(), arrow) << "the same bow stays";
    EXPECT_FALSE(arrow->activeSelf());
    // Unlike a plain pointer, the Ref turns false once its object is destroyed, which is checked
    // after the next frame.
    const Ref<SceneObject> former = bow;
    who.LoadEquipShape(*Archer::bow(Compound));
    world.frame(0.01);
    EXPECT_FALSE(former);
    EXPECT_EQ(who.ArrowAssetID(), "BowCompound_arrow");

    who.ClearCharacter(true);
    EXPECT_EQ(who.m_trShapeParent->childCount(), 0);
    EXPECT_FALSE(who.GetTransformArrow());
    who.SetShotStep(ShotSteps::Ready, true);  // no figure that could draw the bow: nothing happens
    run(1);
}

TEST_F(Archer, DrawsShootsAndReloads) {
    for (const int bowID : {Short, Compound}) {
        ArcherPlayer& who = archer(bowID);
        int released = 0;
        // The listener refers to a local counter, so EventManager::Clear() has to remove it before
        // this round of the loop ends.
        const std::function<void(ShotSteps, bool)> count = [&](ShotSteps next, bool) {
            released += next == ShotSteps::ArrowFly;
        };
        EventManager::SetEvent_ShotStep(count, true);
        SceneObject& arrow = *who.GetTransformArrow();
        step(who, ShotSteps::Ready, 1.2);
        EXPECT_LT(glm::distance(arrow.position(), hand(who)), 0.12f) << "the hand holds the string";
        EXPECT_GT(glm::dot(arrow.forward(), Vec3(0, 0, 1)), 0.97f);
        EXPECT_EQ(released, 0);

        step(who, ShotSteps::Shot, 0.3);
        // The test has not set ArrowFly yet, so this event comes from the archer during the shot.
        EXPECT_EQ(released, 1);
        EXPECT_GT(glm::distance(arrow.position(), hand(who)), 0.3f) << "the hand has let go of the string";
        EXPECT_TRUE(who.IsReload()) << "the bow started with a full magazine";
        step(who, ShotSteps::ArrowFly, 0.3);
        EXPECT_FALSE(arrow.activeSelf());

        while (who.IsReload()) who.PlayAnimationShot();
        // Shooting until IsReload() is false empties the magazine. That alone starts no reloading;
        // the step back to None does.
        EXPECT_FALSE(who.IsReloading());
        who.SetShotStep(ShotSteps::None, true);
        EXPECT_TRUE(who.IsReloading()) << "reloading starts at once";
        // Reloading takes more than 0.5 and at most 1.5 seconds.
        run(0.5);
        EXPECT_TRUE(who.IsReloading());
        run(1);
        EXPECT_FALSE(who.IsReloading());
        EXPECT_TRUE(arrow.activeSelf());

        // The magazine is full now: after a shot there is another arrow to draw.
        step(who, ShotSteps::Shot, 0.3);
        EXPECT_TRUE(who.IsReload());
        // The same step as above, but with arrows left it must not start to reload.
        who.SetShotStep(ShotSteps::None, true);
        EXPECT_FALSE(who.IsReloading());
        EventManager::Clear();
    }
}

TEST_F(Archer, TurnsWithinItsLimits) {
    ArcherPlayer& who = archer();
    const auto yaw = [&] { return who.GetCharacterEulerY(); };
    EXPECT_FALSE(who.IsRotateEnd());
    who.YRotatePlayer(20, false);
    run(2);
    EXPECT_NEAR(yaw(), 20, 0.1f);
    EXPECT_NEAR(toEuler(who.GetCharacterRotY()).y, 20, 0.1f);
    // With true, the angle counts from the current one: 20 - 45 = -25, which is 335 as a yaw.
    // After 0.1 seconds the turn is still on its way there.
    who.YRotatePlayer(-45, true);
    run(0.1);
    who.YRotatePlayer(0, true);  // stops the turn
    const float stopped = yaw();
    EXPECT_GT(std::abs(stopped - 335), 5);
    run(1);
    EXPECT_EQ(yaw(), stopped);
    // Twenty calls push to one side, but the yaw ends 30 degrees from the middle. To the left, -30
    // reads as 330.
    for (const float direction : {-1.0f, 1.0f}) {
        for (int i = 0; i < 20; ++i) {
            who.SetAutoFindAnimal(direction * 30);
            run(0.2);
        }
        EXPECT_NEAR(yaw(), direction < 0 ? 330 : 30, 0.1f);
        EXPECT_TRUE(who.IsRotateEnd());
    }
}

TEST_F(Archer, StepsAsideOnTheGroundAsFarAsThePlaceAllows) {
    round().LoadMainMap(1);
    ASSERT_TRUE(waitUntilLoaded());
    ArcherPlayer& who = archer();
    // The place from which the steps are limited is known only once the ground is loaded, hence a
    // second InitData() with the start of the round.
    who.InitData(round().GetStartTransform(), true, true);
    const Vec3 start = round().GetStartPos();
    // The range is centred on the start, so half of it lies on each side.
    const float reach = round().GetMoveAbleX() / 2;
    ASSERT_GT(reach, 0);
    // The part of the way along the archer's right: positive to the right, negative to the left.
    const auto aside = [&] { return glm::dot(who.object().position() - start, who.GetCharacterRigth()); };
    // Repeats the same input for 100 frames of 0.05, which is 5 seconds.
    const auto hold = [&](float x) {
        for (int i = 0; i < 100; ++i) {
            who.MovePlayer(x, 0);
            world.frame(0.05);
        }
    };
    hold(10);
    EXPECT_GT(aside(), reach - 0.2f);
    EXPECT_LE(aside(), reach + 1e-3f);
    const Vec3 end = who.object().position();
    hold(-10);
    EXPECT_EQ(who.object().position(), end) << "it moves again only after a stop";
    // A zero input counts as the stop that frees the archer to move back.
    who.MovePlayer(0, 0);
    hold(-10);
    // The other end is at -reach. With a reach of 1, the archer must get below -0.8.
    EXPECT_LT(aside(), 0.2f - reach);
}

}  // namespace
