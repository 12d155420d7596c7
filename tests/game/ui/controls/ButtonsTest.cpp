/*
 * Tests small controls found on panels: a buy button with sale period and discount, a hint with
 * its bubble, a text field, and a component that passes touches on as messages. The first two are
 * built from their real templates by make, the others are added to plain objects. Results are read
 * from what is visible, from callbacks and from a listener that writes down what it is told.
 */
#include "core/Utility.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIEventListener.h"
#include "game/ui/InterfaceFixture.h"
#include "ui/controls/BubbleTail.h"
#include "ui/controls/ButtonComponents.h"
#include "ui/controls/UIBuyButton.h"
#include "ui/controls/UICustomInput.h"
#include "ui/controls/UIToolTipButton.h"

using namespace archery;
using SalePolicy = CommonDefine::SalePolicy;

namespace {

class ButtonsTest : public InterfaceTest {
protected:
    ButtonsTest() {
        Localization::Instance().import("lobby", *readFile(fs::path(SOURCE_DIR) / "content/terms/lobby.csv"));
    }

    template <class T>
    T* make(const char* path) {
        SceneObject* object = Utility::InstantiatePanel(path, factory->m_tfParent.get(), Vec3(0));
        // Switched on here, whatever state the template was saved in.
        object->setActive(true);
        return object->getComponent<T>();
    }
};

// Writes + for true and - for false, so that a test sees both the number and the order of the
// calls.
class Listener : public Component {
public:
    void Hear(bool flag) { heard += flag ? "+" : "-"; }
    std::string heard;
};
// Messages name their function by text, so the method must be registered under the name that the
// test gives to the forwarder.
REGISTER_COMPONENT(Listener).operation("Hear", &Listener::Hear);

}  // namespace

TEST_F(ButtonsTest, TheBuyButtonShowsAndChargesTheCurrentPrice) {
    auto* button = make<UIBuyButton>("UI/Common/BuyButton");
    std::string charged;
    const auto charge = [&](ECostType type, int cost) {
        charged = (type == ECostType::Cash ? "cash " : "coin ") + std::to_string(cost);
    };
    // Far enough from the present that the result does not depend on the day of the test.
    constexpr const char *Past = "2001-01-01 00:00:00", *Future = "2901-01-01 00:00:00";
    struct Case {
        SalePolicy sale;
        const char *saleStart, *saleEnd;
        int cost, rate;
        SalePolicy discount;
        const char *shown, *charged;
    };
    // A rate counts only with a discount policy, so 1250 stays whole, and a rate of 0 shows no
    // discount. 250 less 15% is 212.5, shown and charged as 213. At 100% the button says Free and
    // still calls back, with a cost of 0. A start that is no date has the same effect as a period
    // that is over: nothing is for sale and a click charges nothing.
    for (const Case& c : {
             Case{SalePolicy::Always, "", "", 1250, 15, SalePolicy::None, "1,250", "cash 1250"},
             Case{SalePolicy::Always, "", "", 250, 15, SalePolicy::Always, "213 -15% 250", "cash 213"},
             Case{SalePolicy::Always, "", "", 250, 100, SalePolicy::Always, "Free -100% 250", "cash 0"},
             Case{SalePolicy::Always, "", "", 250, 0, SalePolicy::Always, "250", "cash 250"},
             Case{SalePolicy::SpecificPeriod, Past, Future, 9, 0, SalePolicy::None, "9", "cash 9"},
             Case{SalePolicy::SpecificPeriod, Past, Past, 9, 0, SalePolicy::None, "not for sale", ""},
             Case{SalePolicy::SpecificPeriod, "soon", "", 9, 0, SalePolicy::None, "not for sale", ""},
             Case{SalePolicy::NotSale, "", "", 9, 0, SalePolicy::None, "not for sale", ""},
         }) {
        // Emptied in each round, or a click that charges nothing would seem to repeat the previous
        // charge.
        charged.clear();
        button->SetBuyButton({ECostType::Cash, c.cost, c.sale, c.saleStart, c.saleEnd, c.discount, c.rate, "", ""},
                             charge);
        std::string shown;
        for (const auto& label :
             {button->m_labelFree, button->m_labelCost, button->m_labelSalePer, button->m_labelSaleOriCost})
            if (label->object().activeInHierarchy()) shown += (shown.empty() ? "" : " ") + label->text;
        if (button->m_objBuyNot->activeInHierarchy()) shown += "not for sale";
        EXPECT_EQ(shown, c.shown);
        UIEventListener::get(button->object()).clicked(&button->object());
        EXPECT_EQ(charged, c.charged) << c.shown;
    }
}

TEST_F(ButtonsTest, ABubbleStaysOnTheScreenAndPointsAtItsTarget) {
    auto* hint = make<UIToolTipButton>("UI/Common/TooltipButton");
    const SceneObject& tail = hint->object().getComponentsInChildren<BubbleTail>(true)[0]->object();
    SceneObject* target = SceneObject::create("Target", factory->m_tfParent.get());
    // The bubble is 356 wide on a screen of 640, so its middle has 142 to either side. Targets at
    // -270 and 260 lie beyond that: the bubble has to stop while its tail goes on to the target.
    for (const float x : {-270.0f, 260.0f, 0.0f}) {
        target->setLocalPosition({x, 0, 0});
        BubbleTail::Point(hint->object(), *target);
        EXPECT_NEAR(tail.position().x, target->position().x, 0.1f);
        EXPECT_LT(std::abs(tail.parent()->position().x), (640 - 356) / 2);
    }
}

TEST_F(ButtonsTest, HintsFadeOutAfterAFixedTime) {
    auto* hint = make<UIToolTipButton>("UI/Common/TooltipButton");
    hint->object().setActive(false);
    hint->OnActive("Locked", "");
    EXPECT_TRUE(hint->m_TargerLabel->object().activeInHierarchy());
    run(1.5);
    // An empty text keeps the old one but starts the time again. The checks below fall 1.5, 2.3
    // and 2.7 s after this call, when the hint is opaque, fading and gone. Counted from the first
    // call, it would already have vanished at the first of them.
    hint->OnActive("", "");
    run(1.5);
    EXPECT_EQ(hint->m_TargerLabel->text, "Locked");
    EXPECT_EQ(hint->m_TargerLabel->tint.a, 1) << "its time began anew";
    run(0.8);
    EXPECT_LT(hint->m_TargerLabel->tint.a, 0.9f);
    run(0.4);
    EXPECT_FALSE(hint->activeSelf());

    hint->OnActive("", "");
    factory->m_tfParent->setActive(false);
    factory->m_tfParent->setActive(true);
    run(3);
    EXPECT_FALSE(hint->activeSelf()) << "the hint does not stay when its page closes meanwhile";
}

TEST_F(ButtonsTest, SelectingTypedTextClearsIt) {
    SceneObject* field = SceneObject::create("field", factory->m_tfParent.get());
    auto* typed = field->addComponent<UICustomInput>();
    typed->label = SceneObject::create("text", field)->addComponent<UILabel>();
    int changes = 0, submits = 0;
    typed->onChange.add(nullptr, [&] { ++changes; });
    typed->onSubmit.add(nullptr, [&] { ++submits; });
    // The field is selected first, because typed text goes to the selected field.
    typed->setSelected(true);
    EXPECT_EQ(changes, 1) << "selecting the field calls onChange, too";
    input.injectText("Robin");
    run(0.05);
    EXPECT_EQ(typed->value(), "Robin");
    // Selecting a part of the text is enough to clear all of it, and this counts as one submit.
    typed->setSelection(1, 3);
    EXPECT_EQ(typed->value(), "");
    EXPECT_EQ(submits, 1);
}

TEST_F(ButtonsTest, TouchesAreForwardedAsMessages) {
    SceneObject* parent = SceneObject::create("parent", factory->m_tfParent.get());
    std::vector<Listener*> listeners;
    for (SceneObject* object : {parent, SceneObject::create("on", parent), SceneObject::create("off", parent)}) {
        const auto* type = componentRegistry().find("Listener");
        listeners.push_back(static_cast<Listener*>(object->addComponent(*type)));
    }
    parent->find("off")->setActive(false);
    auto* forwarder = SceneObject::create("button", factory->m_tfParent.get())->addComponent<UICustomButtonMessage>();
    forwarder->target = parent;
    forwarder->functionPressName = "Hear";
    // Children are not included yet, so only the parent hears the press. The release also reaches
    // the active child, while the inactive one hears neither.
    forwarder->onPress(true);
    forwarder->includeChildren = true;
    forwarder->onPress(false);
    forwarder->onClick();  // no function is named for clicks
    EXPECT_EQ(listeners[0]->heard, "+-");
    EXPECT_EQ(listeners[1]->heard, "-");
    EXPECT_EQ(listeners[2]->heard, "");
}
