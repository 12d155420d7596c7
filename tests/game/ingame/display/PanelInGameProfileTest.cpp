/*
 * Checks the marks that the hunt's page puts on animals, with their health bars, hit animations
 * and clues, and the banner that names a killing shot. A test first calls begin for a herd, then
 * open to show the page before it, and then hit to wound an animal. A hit is told to the herd's
 * manager and to the player manager, and the page reacts to both. Marks belong to the page and
 * change their target: they become free when an animal dies or the page closes, and are then taken
 * again.
 */
#include "backdrop/LobbyManager.h"
#include "game/hunt/animals/HerdFixture.h"
#include "hunt/camera/CameraManager.h"
#include "ingame/display/PanelInGameProfile.h"
#include "ui/texts/LocalizeUtility.h"

using namespace archery;

namespace {

class PanelInGameProfileTest : public HerdTest {
protected:
    PanelInGameProfileTest() {
        camera = SceneObject::create("Eye")->addComponent<Camera>();
        LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::InGame, false);
        page = PrefabManager::panel<PanelInGameProfile>();
    }
    // Needs a herd, since the camera is placed by the head of the first animal.
    void open() {
        UIPopupPanelManager::Play(page);
        // The camera is far enough from the herd to see all of it.
        camera->object().setPosition(animals[0]->HeadPos() - Vec3(0, 0, 20));
        run(0.1);
    }
    // Searches inactive marks as well, because a mark may be hidden and still belong to an animal.
    // An empty reference gives null, even if a free mark has no target either.
    PanelInGameProfileObject* markOf(const Ref<Animal>& animal) {
        for (auto* mark : page->object().getComponentsInChildren<PanelInGameProfileObject>(true))
            if (animal && mark->Target() == animal.get()) return mark;
        return nullptr;
    }
    // The page holds one object of this type more than it has marks in use or free, so it is taken
    // off: three animals mean four objects.
    size_t marks() { return page->object().getComponentsInChildren<PanelInGameProfileObject>(true).size() - 1; }
    void hit(const Ref<Animal>& animal, int parts, bool isCritical, int damage) {
        manager().OnHit(animal.get(), parts, isCritical, damage, animal->HeadPos(), {0, 0, 1});
        PlayerManager::Instance()->OnDamage(animal.get(), parts, isCritical);
    }

    Camera* camera;
    PanelInGameProfile* page;
};

}  // namespace

TEST_F(PanelInGameProfileTest, EveryAnimalHasOneMarkThatShowsItsHits) {
    begin(1, {Deer, Rabbit});
    open();
    EXPECT_TRUE(markOf(animals[0]) && markOf(animals[1])) << "the animals were there before the page opened";
    // The herd is replaced while the page is open. The marks of the old animals must go to the new
    // ones, or the count below would be above three.
    manager().ClearInGame();
    run(0.1);
    spawn({Deer, Rabbit, Bear});
    const auto deer = animals[0];
    ASSERT_TRUE(markOf(deer) && markOf(animals[1]));
    EXPECT_EQ(marks(), animals.size());

    PanelInGameProfileObject* mark = markOf(deer);
    EXPECT_FALSE(mark->m_HP->object().activeSelf());
    hit(deer, 1, false, 40);
    EXPECT_TRUE(mark->m_DamageHit->isPlaying());
    EXPECT_TRUE(mark->m_HP->object().activeSelf());
    run(0.1);
    // 40 of 100 points are gone, so the bar stands at 0.6.
    EXPECT_NEAR(mark->m_HP->value(), 0.6f, 0.01f);
    hit(deer, 1, true, 10);
    // The critical hit replaces the animation of the normal one, although that one has run for
    // just 0.1 seconds.
    EXPECT_FALSE(mark->m_DamageHit->isPlaying());
    EXPECT_TRUE(mark->m_DamageCritical->isPlaying());
    EXPECT_EQ(mark->m_labelClue->text, LocalizeUtility::Localize("Hunt_ClueHeart"));
    run(2);
    EXPECT_FALSE(mark->m_DamageCritical->object().activeSelf());
    EXPECT_FALSE(mark->m_HP->object().activeSelf());

    // After 40 and 10 this leaves 1 point of 100. The bar shows more than its true 0.01, so that
    // the animal does not look dead.
    hit(deer, 9, true, 49);
    run(0.1);
    EXPECT_GT(mark->m_HP->value(), 0.1f) << "the last of its health can be seen";
    EXPECT_EQ(mark->m_labelClue->text, LocalizeUtility::Localize("Hunt_ClueAgain"));
    run(2);

    const auto bars = [&] {
        return std::pair(mark->m_HP->object().activeSelf(), markOf(animals[1])->m_HP->object().activeSelf());
    };
    page->SetVisibleHP(true);
    EXPECT_EQ(bars(), std::pair(true, false)) << "the other one is not hurt";
    page->SetVisibleHPAimTarget(animals[1].get(), false);
    EXPECT_EQ(bars(), std::pair(true, false));
    // Hiding the bar works by target: the same call for the unhurt animal has changed nothing, for
    // the deer it takes the bar away.
    page->SetVisibleHPAimTarget(deer.get(), false);
    EXPECT_EQ(bars(), std::pair(false, false));

    page->SetDetect(deer.get());
    EXPECT_TRUE(mark->m_TargetNotice->isPlaying());
    EXPECT_FALSE(mark->m_HP->object().activeSelf());
    run(2);

    const size_t all = marks();
    // The animal vanishes without being killed, so its mark cannot wait for a death to become
    // free.
    animals[1]->object().destroy();
    run(0.1);
    page->OutNow();
    EXPECT_FALSE(markOf(deer));
    open();
    EXPECT_TRUE(markOf(deer));
    // One animal fewer is there, yet the number of objects is the same: marks are kept when the
    // page closes and not created anew.
    EXPECT_EQ(marks(), all) << "free marks are taken again";
}

TEST_F(PanelInGameProfileTest, ABannerNamesTheKillingShot) {
    begin(1, {Deer, Deer, Deer, Deer});
    open();
    struct Case {
        int parts;
        Ref<SceneObject> shown;
        bool isCritical;
    };
    const Case cases[] = {{9, page->m_HeartShot, false},
                          {34, page->m_HeadShot, true},
                          {4, page->m_BodyShot, false},
                          {17, page->m_LungShot, true}};
    for (size_t i = 0; i < std::size(cases); ++i) {
        SCOPED_TRACE(cases[i].parts);
        const Ref<Animal> victim = animals[i];
        // The damage of 1000 is far above the deer's health, so one hit kills.
        hit(victim, cases[i].parts, cases[i].isCritical, 1000);
        EXPECT_TRUE(page->m_aniShotResult->isPlaying());
        // One of the four pictures is shown at a time, so the one of the previous victim has to be
        // switched off.
        for (const auto& part : {page->m_HeartShot, page->m_LungShot, page->m_HeadShot, page->m_BodyShot})
            EXPECT_EQ(part->activeSelf(), part == cases[i].shown);
        EXPECT_EQ(page->m_Critical->activeSelf(), cases[i].isCritical);
        run(0.1);
        EXPECT_FALSE(markOf(victim)) << "the mark of a dead animal is free";
    }
    EXPECT_TRUE(page->m_aniShotResult->isPlaying());
    run(4);
    EXPECT_FALSE(page->m_aniShotResult->object().activeSelf());
}

TEST_F(PanelInGameProfileTest, MarksGrowWithTheZoomAndOverAFallingAnimal) {
    begin(1, {Deer});
    open();
    animals[0]->SetActive(true);
    struct Case {
        float view, distance;
        bool isLastShot;
        float scale;
    };
    // Without a last shot the scale follows the view in a straight line, 1/80 per degree around
    // 60: a view of 80 gives 1 - 20/80 = 0.75. With the last shot a near animal gets a larger
    // mark, while at 120 the scale is back at the 0.75 of the zoom.
    for (const Case& c : {Case{60, 20, false, 1}, Case{80, 20, false, 0.75f}, Case{40, 20, false, 1.25f},
                          Case{80, 20, true, 1.15f}, Case{80, 5, true, 1.2f}, Case{80, 120, true, 0.75f}}) {
        SCOPED_TRACE(c.distance);
        camera->fieldOfView = c.view;
        PlayerManager::Instance()->m_isLastShot = c.isLastShot;
        camera->object().setPosition(animals[0]->object().position() - Vec3(0, 0, c.distance));
        PanelInGameProfileObject* mark = markOf(animals[0]);
        ASSERT_TRUE(mark);
        // Called by hand so that the new camera values take effect without a frame in which the
        // animal could move.
        mark->overlayUpdate();
        EXPECT_NEAR(mark->object().localScale().x, c.scale, 0.001f);
    }

    // The camera keeps its direction and is now past the animal. A projection would mirror such a
    // point back onto the screen, so the mark has to be moved out of it.
    camera->object().setPosition(animals[0]->HeadPos() + Vec3(0, 0, 20));
    markOf(animals[0])->overlayUpdate();
    const Vec2 pixel = UIRoot::current()->screenPoint(markOf(animals[0])->object().position());
    EXPECT_GT(pixel.x, UIRoot::screenSize().x) << "nothing is seen of an animal behind the camera";
}
