#include "engine/ui/UIButton.h"
#include "engine/ui/UIEventListener.h"
#include "engine/ui/UIFixture.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScrollBar.h"

using namespace engine;

namespace {

struct TouchTest : UIFixture {
    std::string story;

    void listen(UIWidget* area) {
        SceneObject& object = area->object();
        auto& listener = UIEventListener::get(object);
        listener.clicked.add(nullptr, [&](SceneObject* o) { story += o->name + " "; });
        listener.pressed.add(nullptr,
                             [&](SceneObject* o, bool isPressed) { story += o->name + (isPressed ? "+ " : "- "); });
        listener.doubleClicked.add(nullptr, [&](SceneObject* o) { story += o->name + o->name + " "; });
    }
};

}  // namespace

TEST_F(TouchTest, ReachesTheTopmostAreaByPanelAndWidgetDepth) {
    struct Case {
        const char* expected;
        int panelA, panelB, widgetA, widgetB;
    };
    for (const Case& c : {Case{"b", 0, 0, 0, 0}, Case{"a", 0, 0, 1, 0}, Case{"a", 5, 3, 0, 9}, Case{"b", 3, 5, 9, 0}}) {
        UIPanel* panels[] = {make<UIPanel>("A"), make<UIPanel>("B")};
        panels[0]->depth = c.panelA;
        panels[1]->depth = c.panelB;
        const bool isSamePanel = c.panelA == c.panelB;
        UITexture* a = makeArea("a", {0, 0}, {100, 100}, &panels[0]->object());
        UITexture* b = makeArea("b", {0, 0}, {100, 100}, &panels[isSamePanel ? 0 : 1]->object());
        a->depth = c.widgetA;
        b->depth = c.widgetB;
        frame();
        const SceneObject* hit = UIEvents::objectAt({320, 480});
        ASSERT_TRUE(hit);
        EXPECT_EQ(hit->name, c.expected);
        for (UIPanel* panel : panels) panel->object().destroyNow();
    }
    EXPECT_EQ(UIEvents::objectAt({320, 480}), nullptr);
}

TEST_F(TouchTest, ReleasesGoToThePressedAreaAndGlobalTapsComeFirst) {
    listen(makeArea("a", {-100, 0}, {100, 100}));
    listen(makeArea("b", {100, 0}, {100, 100}));
    UIEvents::Instance().onTap.add(nullptr, [&](SceneObject* o) { story += o ? "tap:" + o->name + " " : "tap "; });

    tap({-100, 0});
    EXPECT_EQ(std::exchange(story, ""), "a+ a- tap:a a ");
    frame(1);
    drag({-100, 0}, {100, 0});
    EXPECT_EQ(std::exchange(story, ""), "a+ a- ") << "released over another area";
    tap({0, 300});
    EXPECT_EQ(std::exchange(story, ""), "tap ");
    tap({100, 0});
    tap({100, 0});
    EXPECT_EQ(std::exchange(story, ""), "b+ b- tap:b b b+ b- tap:b b bb ");

    touch(TouchPhase::Began, {100, 0});
    touch(TouchPhase::Canceled, {100, 0});
    frame();
    EXPECT_EQ(std::exchange(story, ""), "b+ b- ");
}

TEST_F(TouchTest, TapsCountOnAreasThatMoveAwayUnlessTheyGetCovered) {
    SceneObject& card = makeArea("card", {0, 0}, {100, 100})->object();
    listen(card.getComponent<UITexture>());
    makeArea("cover", {200, 0}, {100, 100})->depth = 1;
    for (const float place : {-200.0f, 200.0f}) {
        card.setLocalPosition({0, 0, 0});
        frame();
        touch(TouchPhase::Began, {40, 0});
        card.setLocalPosition({place, 0, 0});
        frame();
        touch(TouchPhase::Ended, {40, 0});
    }
    EXPECT_EQ(story, "card+ card- card card+ card- ");
}

TEST_F(TouchTest, AreasAreToldWhenAFingerIsDraggedOverThem) {
    UITexture* a = makeArea("a", {-100, 0}, {100, 100});
    UIEventListener::get(a->object()).dragged.add(nullptr, [&](SceneObject*, Vec2 way) {
        story += std::to_string(int(way.x)) + " ";
    });
    UITexture* b = makeArea("b", {100, 0}, {100, 100});
    UIEventListener::get(b->object()).draggedOver.add(nullptr, [&](SceneObject* o) { story += o->name + " "; });
    touch(TouchPhase::Began, {-100, 0});
    for (const float x : {-99.0f, 100.0f, 110.0f, 0.0f, 100.0f}) touch(TouchPhase::Moved, {x, 0});
    EXPECT_EQ(story, "1 199 b 10 -110 100 b ");
}

TEST_F(TouchTest, ListenersMayThrowBeReplacedAndDestroyTheirObject) {
    Ref<SceneObject> object = &makeArea("a", {0, 0}, {100, 100})->object();
    auto& listener = UIEventListener::get(*object);
    listener.setClick([&](SceneObject*) { story += "old "; });
    listener.setClick([&](SceneObject* clicked) {
        story += "new ";
        clicked->destroyNow();
        throw std::runtime_error("after all");
    });
    tap({0, 0});
    tap({0, 0});
    EXPECT_EQ(story, "new ");
    EXPECT_FALSE(object);
}

TEST_F(TouchTest, ButtonReactsToAPressAndIgnoresTouchesWhileDisabled) {
    UITexture* area = makeArea("a", {0, 0}, {100, 100});
    listen(area);
    auto* button = area->object().addComponent<UIButton>();
    touch(TouchPhase::Began, {0, 0});
    for (int i = 0; i < 10; ++i) frame();
    EXPECT_FLOAT_EQ(area->object().localScale().x, button->pressedScale);
    EXPECT_EQ(area->tint, button->pressedColor);
    touch(TouchPhase::Ended, {0, 0});
    for (int i = 0; i < 10; ++i) frame();
    EXPECT_FLOAT_EQ(area->object().localScale().x, 1);
    EXPECT_EQ(area->tint, Color());

    story.clear();
    button->isUsable = false;
    tap({0, 0});
    EXPECT_EQ(story, "");
    EXPECT_EQ(area->tint, button->disabledColor);
    button->isUsable = true;
    frame();
    EXPECT_EQ(area->tint, Color());
}

TEST_F(TouchTest, SliderFollowsTheFinger) {
    UITexture* track = makeArea("track", {0, 0}, {200, 20});
    auto* slider = track->object().addComponent<UISlider>();
    slider->foreground = track;
    int changes = 0;
    slider->onChange.add(nullptr, [&](float) { ++changes; });
    tap({-50, 0});
    EXPECT_FLOAT_EQ(slider->value(), 0.25f);
    drag({-50, 0}, {500, 0});
    EXPECT_FLOAT_EQ(slider->value(), 1);
    EXPECT_FLOAT_EQ(track->drawnPart.width, 1);
    changes = 0;
    slider->setValue(0.5f, false);
    slider->setValue(std::nanf(""), false);
    EXPECT_EQ(slider->value(), 0);
    EXPECT_EQ(changes, 0);
}

TEST_F(TouchTest, InputTakesTypedTextUpToItsLimit) {
    UITexture* field = makeArea("field", {0, 0}, {200, 40});
    auto* label = make<UILabel>("label", &field->object());
    label->width = 180;
    label->pivot = UIPivot::Left;
    label->object().setLocalPosition({-90, 0, 0});
    auto* name = field->object().addComponent<UIInput>();
    name->label = label;
    name->defaultText = "Name";
    name->characterLimit = 5;
    int submits = 0;
    name->onSubmit.add(nullptr, [&] { ++submits; });
    frame();
    EXPECT_EQ(label->text, "Name");

    input.injectText("lost");
    frame();
    tap({0, 0});
    EXPECT_TRUE(UIEvents::Instance().isTyping());
    const auto type = [&](std::string text, std::vector<Key> keys = {}) {
        input.injectText(std::move(text));
        frame();
        for (Key key : keys) {
            input.injectKey(key);
            frame();
        }
    };
    type("h\u00E9llo world");
    EXPECT_EQ(name->value(), "h\u00E9llo");
    type("", {Key::Home, Key::Right, Key::Delete, Key::End, Key::Backspace});
    EXPECT_EQ(name->value(), "hll");
    type("", {Key::Left});
    type("a\n", {Key::Enter});
    EXPECT_EQ(name->value(), "hla l");
    EXPECT_EQ(submits, 1);
    name->setSelection(0, 4);
    type("X");
    EXPECT_EQ(name->value(), "Xl");

    name->isPassword = true;
    frame();
    EXPECT_EQ(label->text, "**");
    name->characterLimit = 0;
    name->setValue(std::string(100, 'w'));
    name->setSelection(100, 100);
    EXPECT_LE(label->caretAt(label->text.size()), 180) << "the caret stays inside";
    tap({-89, 0});
    EXPECT_GT(name->selectionEnd(), 50u) << "a tap on the first visible letter";
    name->setSelection(0, 100);
    input.injectText("a");
    input.injectComposition("b");
    frame();
    EXPECT_EQ(label->text, "*b");
    tap({0, 300});
    EXPECT_FALSE(name->isSelected());
}
