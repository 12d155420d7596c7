/*
 * Takes LobbyManager through its game states and checks what the player then sees: which objects
 * are on, which page is current, how the archer and the animals' stand appear. SetGameState opens
 * a page on top of the others, ResetGameState closes one, and LoadingStageWait loads a hunting
 * ground while input is locked. Some effects come only in later frames, so the tests run the world
 * between steps and separate what must hold at once from what must hold after loading or fading.
 */
#include "backdrop/LobbyCamera.h"
#include "backdrop/LobbyManager.h"
#include "backdrop/LobbyPicture.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/CReferenceManager.h"
#include "engine/model/ModelView.h"
#include "engine/object/Layers.h"
#include "engine/physics/Collider.h"
#include "game/hunt/HuntFixture.h"
#include "hunt/shots/PlayerManager.h"
#include "phases/PhaseManager.h"

using namespace archery;
using State = CommonDefine::GameStateTypes;

namespace {

class LobbyManagerTest : public HuntTest {
protected:
    LobbyManagerTest() {
        CommonDefine::Initialize();
        AccountManager::Instance().SetCurrStageID(1);
        lobby = LobbyManager::Instance();
    }

    // Sets up the animals' stand as in the game.
    void putStand() {
        const Ref<SceneObject> original = ResourceManager::Load("Lobby/Stand", true).object;
        ASSERT_TRUE(original);
        SceneObject* stand = SceneObject::instantiate(*original);
        // Off from the start, so that the stand appears only through the InGameResult state, which
        // has it in ListOn.
        stand->setActive(false);
        lobby->m_AnimalBook = stand->getComponent<LobbyAnimalInfo>();
        lobby->m_listGameObjects = {{.StateType = State::InGameResult, .ListOn = {stand}, .ListOff = {}}};
    }

    LobbyManager* lobby;
};

}  // namespace

TEST_F(LobbyManagerTest, EveryStateHasItsObjects) {
    SceneObject* shared = SceneObject::create("Shared");
    SceneObject* own = SceneObject::create("Own");
    SceneObject* never = SceneObject::create("Never");
    // The null entry in the second list must be skipped without harm to the objects beside it.
    lobby->m_listGameObjects = {{.StateType = State::Profile, .ListOn = {shared}, .ListOff = {never}},
                                {.StateType = State::InGameResult, .ListOn = {own, shared, nullptr}, .ListOff = {}}};
    const auto shown = [&] { return std::array{shared->activeSelf(), own->activeSelf(), never->activeSelf()}; };
    lobby->SetGameState(State::Profile, false);
    // Own goes off although Profile does not name it, because another state has it in ListOn.
    EXPECT_EQ(shown(), (std::array{true, false, false}));
    lobby->SetGameState(State::InGameResult, false);
    EXPECT_EQ(shown(), (std::array{true, true, false})) << "an object that several states share stays on";

    own->setActive(false);
    lobby->SetGameState(State::InGameResult, false);
    EXPECT_FALSE(own->activeSelf()) << "setting the current state again changes nothing";
    lobby->SetGameState(State::InGameResult, true);
    EXPECT_TRUE(own->activeSelf());

    lobby->SetGameState(State::None, true);
    lobby->SetGameState(State::Profile, false);
    lobby->ResetGameState(State::Profile);
    EXPECT_EQ(lobby->GameState(), State::Profile) << "there is no page below to go back to";
}

TEST_F(LobbyManagerTest, ClosingPagesInAnyOrderReturnsToTheTopmostOpenOne) {
    const std::vector<State> pages = {State::AnimalBook, State::EquipItem, State::Profile};
    auto closing = pages;
    // next_permutation reports false when it wraps round to the sorted order, so all orders are
    // tried only if pages is listed in ascending enum order. If EquipItem closes first, for
    // example, Profile stays current; closing Profile then returns to AnimalBook, and closing that
    // to MainLobby.
    do {
        lobby->SetGameState(State::MainLobby, false);
        for (const State page : pages) lobby->SetGameState(page, false);
        auto open = pages;
        for (const State page : closing) {
            lobby->ResetGameState(page);
            std::erase(open, page);
            EXPECT_EQ(lobby->GameState(), open.empty() ? State::MainLobby : open.back());
        }
    } while (std::ranges::next_permutation(closing).found);
}

TEST_F(LobbyManagerTest, TheArcherStandsOnTheGroundAsSoonAsItIsThere) {
    AccountManager::Instance().SetCharacterInfos(
        {std::make_shared<CCharacterInfo>(CCharacterInfo{.CharID = 1, .IsAttached = true})});
    lobby->SetGameState(State::MainLobby, false);
    ArcherPlayer* archer = PlayerManager::Instance()->m_MyCharacter.get();
    ASSERT_TRUE(archer);
    EXPECT_FALSE(archer->activeSelf());
    ASSERT_TRUE(playUntil([&] { return archer->activeInHierarchy(); }));
    const auto hand = [&] {
        const auto* figure = archer->m_trShapeParent->child(0)->getComponent<ModelView>();
        // Column 3 of a node's matrix is its translation, here the place of the right hand.
        return Vec3(figure->nodeMatrices()[static_cast<size_t>(figure->model->findNode("hand_right"))][3]);
    };
    const Vec3 firstSeen = hand();
    run(0.1);
    // If the archer were shown before its animation had been applied, the hand would jump from the
    // model's rest pose to the lobby's pose within these frames.
    EXPECT_LT(glm::distance(hand(), firstSeen), 0.05f) << "the first frame already shows the pose of the lobby";
    const Transform& start = *round().GetStartTransform();
    EXPECT_LT(glm::distance(archer->object().position(), start.position()), 0.01f);

    lobby->SetGameState(State::AnimalBook, false);
    EXPECT_TRUE(archer->activeInHierarchy() && round().IsVisibleRoundObject()) << "the page still fades in over them";
    run(0.4);
    EXPECT_FALSE(archer->activeSelf());
    EXPECT_FALSE(round().IsVisibleRoundObject());
    lobby->ResetGameState(State::AnimalBook);
    EXPECT_TRUE(archer->activeSelf()) << "at once: everything is there";
    EXPECT_TRUE(round().IsVisibleRoundObject());

    const auto turnsRound = [&] {
        // Forced, because setting MainLobby again would otherwise change nothing.
        lobby->SetGameState(State::MainLobby, true);
        const SceneObject* figure = archer->m_trShapeParent->child(0);
        return figure->getComponent<Animator>()->GetCurrentStateInfo().IsName("BackTurn");
    };
    PlayerManager::Instance()->InitPlayerPostion();
    // The first call uses up what InitPlayerPostion has prepared, so the second finds no turn to
    // make.
    EXPECT_TRUE(turnsRound()) << "after a hunt, the archer turns to the player";
    EXPECT_FALSE(turnsRound()) << "but not when another page has closed";

    // Another stage needs another ground. Input is locked at once and freed after loading, and by
    // then the phase has become Main.
    AccountManager::Instance().SetCurrStageID(2);
    lobby->LoadingStageWait(CommonDefine::LoadStageWating::DuelResult);
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence());
    ASSERT_TRUE(waitUntilLoaded());
    run(0.1);
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Main);
}

TEST_F(LobbyManagerTest, AGroundThatFailsToLoadDoesNotBlockInput) {
    // Without this bundle the ground cannot load. The input lock has to be lifted all the same, or
    // the player would be stuck; the archer stays hidden and the phase does not become Main.
    fs::remove(ownFiles() / "mapmeadow.ab");
    lobby->LoadingStageWait(CommonDefine::LoadStageWating::DuelResult);
    EXPECT_FALSE(waitUntilLoaded());
    run(1);
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
    EXPECT_FALSE(PlayerManager::Instance()->m_MyCharacter->activeSelf());
    EXPECT_NE(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Main);
}

TEST_F(LobbyManagerTest, ADragTurnsTheArcher) {
    lobby->object().addComponent<LobbyCamera>();
    Camera* camera = SceneObject::create("Eye")->addComponent<Camera>();
    lobby->SetGameState(State::MainLobby, false);
    ASSERT_TRUE(waitUntilLoaded());
    run(0.1);
    SceneObject& archer = PlayerManager::Instance()->m_MyCharacter->object();
    // Four units in front of the archer and looking at it, so that a touch in the middle of the
    // screen lands on it.
    camera->object().setPosition(archer.position() + Vec3(0, 1, 0) + archer.forward() * 4.0f);
    camera->object().lookAt(archer.position() + Vec3(0, 1, 0));

    const Vec2 middle = UIRoot::screenSize() / 2.0f;
    const auto touch = [&](TouchPhase phase, Vec2 place) {
        input.injectTouch(0, phase, place);
        world.frame(0.01);
    };
    // Where a drag begins, the length of its steps in pixels, and how far it turns the archer.
    struct Case {
        Vec2 start;
        std::vector<float> steps;
        float degrees;
    };
    // Small movements add up before a turn begins: 4 pixels give nothing, 4 + 4 do. A step turns
    // by at most 5 degrees, against the drag, so 30 pixels give -5. Once turning, a pixel is a
    // degree: {-30, 3} gives 5 - 3 = 2. The last case starts beside the archer and does nothing.
    for (const auto& [start, steps, degrees] : std::vector<Case>{
             {middle, {4}, 0}, {middle, {30}, -5}, {middle, {4, 4}, -5}, {middle, {-30, 3}, 2}, {{20, 640}, {30}, 0}}) {
        const float before = PlayerManager::Instance()->GetCharacterRotY();
        Vec2 place = start;
        touch(TouchPhase::Began, place);
        for (const float step : steps) touch(TouchPhase::Moved, place += Vec2(step, 0));
        touch(TouchPhase::Ended, place);
        const float turned = PlayerManager::Instance()->GetCharacterRotY() - before;
        // remainder brings the difference into the range -180 to 180, as the angle may wrap
        // between the two readings.
        EXPECT_NEAR(std::remainder(turned, 360.0f), degrees, 0.01f) << start.x << ", " << steps.front();
    }
}

TEST_F(LobbyManagerTest, EveryAnimalFitsOnTheStand) {
    putStand();
    EXPECT_EQ(lobby->GetAnimalPos(LobbyAnimalType::AnimalBook), lobby->m_AnimalBook->m_AnimalPos.get());
    const Camera& camera = *lobby->m_AnimalBook->m_camera;
    EXPECT_TRUE(std::ranges::find(Camera::allByDepth(), &camera) == Camera::allByDepth().end()) << "off until needed";

    // The aspect ratios are about 0.56, 0.75 and 0.43. The limits below are fractions of the
    // picture, so they apply to all three alike.
    for (const Vec2 screen : {Vec2(540, 960), Vec2(720, 960), Vec2(411, 960)}) {
        lobby->SetGameState(State::InGameResult, false);
        UIRoot::setScreenSize(screen);  // the window is resized while the stand is shown
        Camera::s_screenAspect = screen.x / screen.y;
        EXPECT_EQ(lobby->Picture()->width(), screen.x);
        SceneObject* widget = SceneObject::create("picture");
        widget->addComponent<UITexture>();
        widget->addComponent<LobbyPicture>();
        EXPECT_EQ(widget->getComponent<UITexture>()->mainTexture, lobby->Picture()) << "from its first frame";
        widget->destroyNow();
        for (const CRefAnimal& row : CReferenceManager::Instance().GetRefAnimals()) {
            AnimalManager::Instance()->CreateLobbyAnimal(&row, LobbyAnimalType::InGameResult, false);
            const Quat turn = camera.object().localRotation();
            // Compares the ID as well, since the previous animal may still be on the stand while
            // the new one loads.
            const auto shown = [&]() -> Animal* {
                for (Animal* animal : lobby->m_AnimalBook->object().getComponentsInChildren<Animal>())
                    if (animal->activeInHierarchy() && animal->AnimalID() == row.AnimalID) return animal;
                return nullptr;
            };
            ASSERT_TRUE(playUntil(shown)) << row.AnimalID;
            EXPECT_EQ(camera.object().localRotation(), turn) << "the landscape is visible before the animal";
            run(0.2);
            // The bounds start reversed, so that a part within the view replaces both. They cover
            // the positions of the objects in the tree, not the surface of the mesh.
            Vec2 low(1), high(0);
            shown()->object().eachInTree([&](SceneObject& part) {
                const Vec2 place(camera.worldToViewportPoint(part.position()));
                low = glm::min(low, place);
                high = glm::max(high, place);
            });
            const std::string name(row.ArtAssetID);
            EXPECT_GT(low.x, 0.05f) << name;
            EXPECT_LT(high.x, 0.95f) << name;
            EXPECT_GT(low.y, 0.35f) << name << " stands behind the score and coins";
            EXPECT_LT(high.y, 0.8f) << name;
            EXPECT_GT(high.x - low.x, 0.15f) << name << " is too small";
        }
        lobby->SetGameState(State::InGame, false);
        // Leaving the result screen has to remove the last animal's model, so the next screen size
        // starts with an empty stand.
        EXPECT_TRUE(lobby->m_AnimalBook->object().getComponentsInChildren<ModelView>().empty());
    }
    UIRoot::setScreenSize({1024, 1024});
    // On a square screen the 320 by 160 area keeps its 2:1 shape as 0.5 by 0.25 and is centred:
    // 0.25 + 0.5 / 2 = 0.5 and 0.375 + 0.25 / 2 = 0.5.
    EXPECT_EQ(lobby->GetRenderTexture(320, 160), Vec4(0.25f, 0.375f, 0.5f, 0.25f));
}
