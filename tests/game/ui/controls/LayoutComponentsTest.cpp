/*
 * Checks components that fit lists, sprites and scales to the shape of the screen, that pass
 * animated numbers on to a sprite, or that arrange a table. Several are created by their
 * registered names and get their values through named fields, as the two helpers of the fixture
 * do. Most checks follow a frame, in which the components act.
 */
#include "engine/ui/UIFixture.h"
#include "engine/ui/UIGrid.h"
#include "ui/controls/LayoutComponents.h"
#include "ui/lists/CustomUITable.h"

using namespace archery;

namespace {
struct LayoutComponentsTest : UIFixture {
    static Component* add(SceneObject& object, std::string_view type) {
        return object.addComponent(*componentRegistry().find(type));
    }
    // part picks one number out of a field with several, such as a for the alpha of a colour. It
    // stays empty for a single number, and a switch is turned on with 1.
    static void setNumber(Component* component, std::string_view field, float value, std::string_view part = "") {
        component->type()->field(field)->setNumber(*component, part, value);
    }
};
}  // namespace

TEST_F(LayoutComponentsTest, FitTheScreensShape) {
    struct Case {
        Vec2 screen;
        float clipHeight, gridY, spriteHeight, grown, shrunk;
    };
    // At a width of 640 the first screen is 960 high, and nothing changes. The second is 1280
    // high: the clip area gains 320, the grid moves by half of that, 160, and the scale is 1280 /
    // 960 = 4/3. The third is only 853.3 high, so the clip area loses 106.7 and the grid 53.3.
    // Sprite heights are cut to whole numbers: 100 x 8/9 = 88.9 becomes 88.
    for (const Case& c : {Case{{1080, 1620}, 500, 0, 100, 1, 1}, Case{{1080, 2160}, 820, 160, 133, 4 / 3.0f, 1},
                          Case{{1536, 2048}, 500 - 960 / 9.0f, -480 / 9.0f, 88, 1, 8 / 9.0f}}) {
        UIRoot::setScreenSize(c.screen);
        auto* panel = make<UIPanel>("list");
        panel->isClipped = true;
        panel->clipRegion = {0, 7, 300, 500};
        auto* grid = make<UIGrid>("grid", &panel->object());
        // Added after the grid, since it takes effect at once, without a frame, and has to move
        // the grid too.
        add(panel->object(), "ClipPanelResizer");
        EXPECT_NEAR(panel->clipRegion.w, c.clipHeight, 0.01f);
        EXPECT_EQ(panel->clipRegion.y, 7);
        EXPECT_NEAR(grid->object().localPosition().y, c.gridY, 0.01f);

        auto* sprite = make<UISprite>("sprite");
        add(sprite->object(), "SpriteResizer");
        EXPECT_EQ(sprite->height, c.spriteHeight);

        Component* grows = add(make<UISprite>("up")->object(), "AutoResizer");
        setNumber(grows, "isSizeUp", 1);
        Component* shrinks = add(make<UISprite>("down")->object(), "AutoResizer");
        setNumber(shrinks, "isSizeDown", 1);
        frame();
        frame();
        EXPECT_FLOAT_EQ(grows->object().localScale().x, c.grown);
        EXPECT_FLOAT_EQ(shrinks->object().localScale().x, c.shrunk);
        panel->object().destroyNow();
    }
}

TEST_F(LayoutComponentsTest, AnimationClipsCanChangeColourAndFillAmount) {
    auto* sprite = make<UISprite>("bar");
    // The simple sprite must keep its full amount of 1; only the filled one takes over 0.25.
    for (const auto type : {UIBasicSprite::Type::Simple, UIBasicSprite::Type::Filled}) {
        sprite->type = type;
        Component* amount = add(sprite->object(), "FilledSpriteFillAmountAnimation");
        setNumber(amount, "fillAmount", 0.25f);
        frame();
        EXPECT_EQ(sprite->fillAmount, type == UIBasicSprite::Type::Filled ? 0.25f : 1);
    }
    Component* colour = add(sprite->object(), "WidgetColorAnimation");
    setNumber(colour, "color", 0.5f, "a");
    frame();
    EXPECT_EQ(sprite->color.a, 0.5f);
}

TEST_F(LayoutComponentsTest, TheTableArrangesTouchableChildrenOnlyOnRequest) {
    auto* table = make<CustomUITable>("table");
    table->columns = 3;
    SceneObject* line = SceneObject::create("line", &table->object());
    line->setLocalPosition({5, 6, 0});
    for (int i = 0; i < 7; ++i) makeArea("cell", {0, 0}, {10, 10}, &table->object());
    frame();
    // Child 0 is the line, which has no touch area and keeps its place, so this is the seventh
    // cell. With three in a row it opens the third: its middle is at x = 5 and, below two rows of
    // 10, at y = -(20 + 5) = -25.
    SceneObject* last = table->object().child(7);
    EXPECT_EQ(last->localPosition(), Vec3(0));
    table->setRepositionNow(true);
    frame();
    EXPECT_EQ(last->localPosition(), Vec3(5, -25, 0)) << "alone in the third row";
    EXPECT_EQ(line->localPosition(), Vec3(5, 6, 0));
}
