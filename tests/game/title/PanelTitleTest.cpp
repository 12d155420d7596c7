/*
 * Puts a title panel together by hand and taps its touch area in two states, expecting isStart to
 * follow only in the state Complete.
 */
#include "engine/ui/UICollider.h"
#include "game/ui/InterfaceFixture.h"
#include "title/PanelTitle.h"

using namespace archery;

TEST_F(InterfaceTest, ATouchStartsTheGameOnceAllIsReady) {
    SceneObject* object = SceneObject::create("Title", &factory->UI2DCamera->object());
    object->setActive(false);
    object->addComponent<UIPanel>();
    PanelTitle* title = object->addComponent<PanelTitle>();
    title->m_btnTouchStart = SceneObject::create("Touch", object);
    title->m_btnTouchStart->addComponent<UICollider>()->size = {640, 1280};
    UIPopupPanelManager::Play(title);
    // The state that must refuse the tap comes first, because isStart might stay set after the
    // other one.
    for (const bool isReady : {false, true}) {
        title->PlayState(isReady ? TitleState::Complete : TitleState::GameServerLogin);
        world.frame(0.01);
        tap(title->m_btnTouchStart.get());
        EXPECT_EQ(title->isStart, isReady);
    }
}
