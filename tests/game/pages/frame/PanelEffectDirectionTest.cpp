/*
 * Checks the easing curves and the rewards that fly across an open page. The fixture puts a page
 * with a panel at depth 3 under the UI camera, and fly() hands the overlay one target per
 * requested type plus a callback that counts arrivals. The tests then advance time around the 0.5
 * second flight and compare positions, visibility and that count.
 */
#include "game/ui/InterfaceFixture.h"
#include "pages/frame/PanelEffectDirection.h"

using namespace archery;
using Type = CommonDefine::EffectDirectionType;

TEST(EaseType, EveryMotionGetsFromItsStartToItsEnd) {
    for (const EnumMember& type : enumMembersOf<EaseType>()) {
        SCOPED_TRACE(type.name);
        EXPECT_NEAR(ease(static_cast<EaseType>(type.value), 0), 0, 0.001);
        EXPECT_NEAR(ease(static_cast<EaseType>(type.value), 1), 1, 0.001);
    }
    // Matching ends alone would let a wrong curve pass, so these sample the inside: EaseOutCubic
    // at 0.5 is 1 - 0.5^3 = 0.875. The back and elastic samples lie outside 0 to 1 because those
    // curves overshoot.
    const struct {
        EaseType type;
        float t, value;
    } cases[] = {
        {EaseType::EaseOutCubic, 0.5f, 0.875f},     {EaseType::EaseInOutQuad, 0.25f, 0.125f},
        {EaseType::EaseOutInQuart, 0.5f, 0.5f},     {EaseType::EaseInSine, 0.5f, 0.2929f},
        {EaseType::EaseInCirc, 0.6f, 0.2f},         {EaseType::EaseOutExpo, 0.5f, 0.96875f},
        {EaseType::EaseInBack, 0.5f, -0.0877f},     {EaseType::EaseOutBounce, 0.5f, 0.7656f},
        {EaseType::EaseOutElastic, 0.15f, 1.3536f},
    };
    for (const auto& [type, t, value] : cases) EXPECT_NEAR(ease(type, t), value, 0.001) << static_cast<int>(type);
}

namespace {

class EffectDirection : public InterfaceTest {
protected:
    EffectDirection() {
        page = SceneObject::create("Page", &factory->UI2DCamera->object());
        page->addComponent<UIPanel>()->depth = 3;
        page->addComponent<UIPopupPanel>();
    }
    void fly(std::vector<Type> types) {
        std::vector<EffectDirectionTargetInfo> infos;
        for (const Type type : types) infos.push_back({type, {-0.4f, 0.2f, 0}, {0.3f, 0.9f, 0}});
        ShowExpEffectDirection(
            page, infos, [this] { ++arrived; }, 0.5f);
    }

    PanelEffectDirection* overlay = PrefabManager::panel<PanelEffectDirection>();
    SceneObject* page;
    int arrived = 0;
};

}  // namespace

TEST_F(EffectDirection, RewardsFlyOverThePageAndShowWhereTheyArrive) {
    fly({Type::Exp, Type::VictroyChest});
    EXPECT_GT(overlay->CalculatePanelDepth(), 3);
    const auto& effect = overlay->m_listEffectDirections.front();
    const SceneObject& chest = *overlay->m_listEffectDirections.back().EffectMove;
    run(0.25);
    EXPECT_TRUE(chest.activeInHierarchy());
    // Half the flight is over. x eases out, -0.4 + 0.7 * 0.875 = 0.2125, while y moves evenly, 0.2
    // + 0.7 * 0.5 = 0.55, so the path is bent.
    EXPECT_NEAR(effect.EffectMove->position().x, -0.4f + 0.7f * 0.875f, 0.001);
    EXPECT_NEAR(effect.EffectMove->position().y, 0.55f, 0.001);
    EXPECT_EQ(arrived, 0);
    run(0.4);
    // One call reports one arrival, however many rewards it sent.
    EXPECT_EQ(arrived, 1);
    EXPECT_FALSE(chest.activeSelf());
    EXPECT_TRUE(effect.EffectEnd->activeSelf());
    run(1);
    EXPECT_EQ(arrived, 1);
    EXPECT_FALSE(overlay->activeSelf());
}

TEST_F(EffectDirection, OnlyTheLatestEffectOfAnOpenPageReportsItsArrival) {
    fly({Type::Exp});
    run(0.2);
    fly({Type::DuelChest});
    run(0.7);
    // By now both flights would have ended, so a count of 1 means the second call dropped the
    // first callback.
    EXPECT_EQ(arrived, 1);

    fly({Type::Exp});
    run(0.2);
    // Hiding the page in mid-flight cancels the report, and the count stays at 1.
    page->setActive(false);
    run(0.7);
    EXPECT_EQ(arrived, 1);
    EXPECT_FALSE(overlay->activeSelf());
}
