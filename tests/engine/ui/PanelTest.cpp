/*
 * Checks what panels gather from the widgets below them: quads and draw calls, which panel a
 * widget belongs to, texts in the chosen language, and a panel built from JSON. Batches are
 * brought up to date by frame(), so a test changes its widgets, runs a frame and only then reads
 * the counts.
 */
#include "engine/localization/Localization.h"
#include "engine/object/ObjectDocument.h"
#include "engine/ui/UIFixture.h"

using namespace engine;

static thread_local size_t s_allocations = 0;  // per thread, as another one decodes the atlas
#ifdef __SANITIZE_ADDRESS__                    // not every compiler comes with the header for it
extern "C" int __sanitizer_install_malloc_and_free_hooks(void (*allocated)(const volatile void*, size_t),
                                                         void (*freed)(const volatile void*));
#endif

namespace {
using PanelTest = UIFixture;
}

TEST_F(PanelTest, PicturesAndTextsShareOneDrawCallAndAStillScreenAllocatesNothing) {
    const auto atlas = resources().load<UIAtlas>("UI/Atlas/Common");
    std::vector<UILabel*> labels;
    for (int i = 0; i < 50; ++i) {
        auto* card = make<UISprite>("card", nullptr, {0, 4.0f * float(i)});
        card->atlas = atlas;
        card->spriteName = "Card";
        labels.push_back(make<UILabel>("label", &card->object()));
        labels.back()->text = "Row";
    }
    auto* panel = rootObject->getComponent<UIPanel>();
    frame();
    frame();
    EXPECT_EQ(panel->batch().callCount(), 1u);
    // Each card has one quad for its picture and three for the letters of "Row".
    EXPECT_EQ(panel->batch().quadCount(), 50u * 4);

#ifdef __SANITIZE_ADDRESS__
    // The hook does nothing but count, as an allocation inside it would call it again. It is
    // installed after the first frames, which may still allocate while everything is being built.
    __sanitizer_install_malloc_and_free_hooks([](const volatile void*, size_t) { ++s_allocations; },
                                              [](const volatile void*) {});
    s_allocations = 0;
    for (int i = 0; i < 5; ++i) frame();
    EXPECT_EQ(s_allocations, 0u);
#endif

    labels[7]->text = "Longer";
    frame();
    // "Longer" has six letters instead of three, hence three more quads.
    EXPECT_EQ(panel->batch().quadCount(), 50u * 4 + 3);
    // The label's parent is its card, so the picture and the six letters vanish together and 49
    // cards of four quads remain.
    labels[7]->object().parent()->setActive(false);
    UIEvents::objectAt({320, 480});  // sorts the widgets before drawing does
    frame();
    EXPECT_EQ(panel->batch().quadCount(), 49u * 4);
}

TEST_F(PanelTest, WidgetsFollowTheirObjectToAnotherPanel) {
    auto* panel = make<UIPanel>("panel");
    auto* holder = SceneObject::create("holder", rootObject);
    auto* widget = makeArea("widget", {0, 0}, {10, 10}, holder);
    EXPECT_EQ(widget->panel(), rootObject->getComponent<UIPanel>());
    holder->setParent(&panel->object());
    frame();
    EXPECT_EQ(widget->panel(), panel);
    EXPECT_EQ(panel->batch().quadCount(), 1u);
    // The former panel has to let go of the widget, or it would be drawn twice.
    EXPECT_EQ(rootObject->getComponent<UIPanel>()->batch().quadCount(), 0u);
    auto* inner = holder->addComponent<UIPanel>();
    // No frame has run since the panel was added, so the widget must find its nearest panel right
    // away.
    EXPECT_EQ(widget->panel(), inner) << "a panel that is added later takes over the widgets below it";
}

TEST_F(PanelTest, LabelsAreTranslatedAndShowMarkupAsPlainText) {
    Localization::Instance().import("test", "Key,English,German\nHi,Hello,Hallo\n");
    auto* greeting = make<UILabel>("greeting");
    greeting->term = "Hi";
    greeting->localize();
    EXPECT_EQ(greeting->text, "Hello");
    // localize() is not called again: the change of language itself must reach labels that have a
    // term.
    Localization::Instance().setLanguage("German");
    EXPECT_EQ(greeting->text, "Hallo");

    auto* name = make<UILabel>("name");
    name->overflow = UILabel::Overflow::ResizeFreely;
    name->text = "[c00000]<b>x";
    // All twelve characters need a glyph. Read as markup, the tags would leave only the "x".
    EXPECT_EQ(name->layout().glyphs.size(), name->text.size());
    EXPECT_GT(name->localRect().width, name->fontSize * 4);
}

TEST_F(PanelTest, ADocumentBuildsAPanelWithItsWidgets) {
    const ObjectDocument document(
        parseJson(R"({"format": 1, "name": "Box", "components": [{"type": "UIPanel", "data": {"depth": 7}}],
        "children": [{"name": "Yes", "components": [
            {"type": "UISprite", "data": {"atlas": "res:UI/Atlas/Common", "spriteName": "ButtonPrimary", "type": "Sliced",
                                          "width": 200, "height": 76, "bottomAnchor": {"to": "Screen", "absolute": 20}}},
            {"type": "UICollider"}, {"type": "UIButton", "data": {"disabledSprite": "ButtonOff"}}]}]})"),
        "Box");
    // The count is shared by all documents, so only a change from here on says something about
    // this one.
    const int problems = ObjectDocument::problemCount();
    SceneObject* box = document.build(rootObject);
    box->setActive(true);
    frame();
    EXPECT_EQ(ObjectDocument::problemCount(), problems);
    // The screen's bottom is at -480, the anchor adds 20, and half the height of 76 is 38.
    EXPECT_EQ(box->find("Yes")->position().y, -480 + 20 + 38);
    // A sliced sprite is drawn as three by three quads, and the collider and the button add none.
    EXPECT_EQ(box->getComponent<UIPanel>()->batch().quadCount(), 9u);
}
