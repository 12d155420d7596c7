// Draws widgets off-screen and looks at the pixels.

#include <cstdlib>

#include "engine/app/Window.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/RenderTexture.h"
#include "engine/ui/UIFixture.h"

using namespace engine;

namespace {

struct WidgetDrawingTest : UIFixture {
    Window window{{.title = "test", .size = {640, 960}, .isOffscreen = true}};
    QuadRenderer renderer;

    Image draw() {
        world.frame(1 / 60.0);
        window.clear(0, 0, 0);
        renderer.begin(window.screen());
        root->draw(renderer);
        renderer.end();
        const Image picture = window.capture();
        if (const char* folder = std::getenv("TEST_PICTURES"))
            writePng(std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + ".png",
                     picture);
        return picture;
    }
    UITexture* makeColoured(const Color& color, Vec2 position, Vec2 size, SceneObject* parent = nullptr) {
        UITexture* area = makeArea("area", position, size, parent);
        area->color = color;
        return area;
    }
    UILabel* makeText(const std::string& words, Vec2 position, SceneObject* parent = nullptr) {
        auto* label = make<UILabel>(words, parent, position);
        label->overflow = UILabel::Overflow::ResizeFreely;
        label->text = words;
        label->fontSize = 40;
        return label;
    }
    UISprite* makeSprite(const std::string& name, Vec2 position, Vec2 size) {
        auto* sprite = make<UISprite>(name, nullptr, position);
        sprite->atlas = resources().load<UIAtlas>("UI/Atlas/Common");
        sprite->spriteName = name;
        sprite->width = size.x;
        sprite->height = size.y;
        return sprite;
    }
};

// x and y are units from the middle of the screen.
std::array<int, 3> colourAt(const Image& picture, int x, int y) {
    const uint8_t* pixel = picture.at(320 + x, 479 - y);
    return {pixel[0], pixel[1], pixel[2]};
}
constexpr std::array<int, 3> Black{0, 0, 0}, Red{255, 0, 0}, Green{0, 255, 0}, Blue{0, 0, 255}, DimGreen{0, 128, 0};

}  // namespace

TEST_F(WidgetDrawingTest, LayersClipsAndFadesPanels) {
    makeColoured({1, 0, 0, 1}, {0, 0}, {200, 200});
    makeColoured({0, 0, 1, 1}, {60, 0}, {100, 100})->depth = -1;
    auto* list = make<UIPanel>("list");
    list->depth = 1;
    list->isClipped = true;
    list->clipRegion = {0, 0, 100, 50};
    makeColoured({0, 1, 0, 1}, {0, 0}, {400, 400}, &list->object());
    Image picture = draw();
    EXPECT_EQ(colourAt(picture, 0, 0), Green);
    EXPECT_EQ(colourAt(picture, 48, 23), Green);
    EXPECT_EQ(colourAt(picture, 52, 0), Red);
    EXPECT_EQ(colourAt(picture, 0, 27), Red);
    EXPECT_EQ(colourAt(picture, 105, 0), Blue) << "beside the red area";
    EXPECT_EQ(colourAt(picture, 150, 0), Black);

    list->object().setLocalPosition({200, 0, 0});
    list->setClipOffset({0, -100});
    list->alpha = 0.5f;
    picture = draw();
    EXPECT_EQ(colourAt(picture, 200, -100), DimGreen);
    EXPECT_EQ(colourAt(picture, 200, 0), Black);
}

TEST_F(WidgetDrawingTest, SlicedSpritesKeepTheirCornersAndFilledOnesTheirShape) {
    makeSprite("ButtonPrimary", {0, 200}, {120, 76})->type = UIBasicSprite::Type::Sliced;
    makeSprite("ButtonPrimary", {0, 100}, {400, 76})->type = UIBasicSprite::Type::Sliced;
    UISprite* disc = makeSprite("Disc", {0, -100}, {100, 100});
    disc->type = UIBasicSprite::Type::Filled;
    disc->fillDirection = UIBasicSprite::FillDirection::Radial360;
    disc->fillAmount = 0.75f;
    const Image picture = draw();
    for (int y = -37; y < 38; y += 5)
        for (int x = 0; x < 20; ++x)
            EXPECT_EQ(colourAt(picture, x - 60, 200 + y), colourAt(picture, x - 200, 100 + y)) << x << ", " << y;
    EXPECT_NE(colourAt(picture, 20, -80), Black);
    EXPECT_NE(colourAt(picture, 20, -120), Black);
    EXPECT_NE(colourAt(picture, -20, -120), Black);
    EXPECT_EQ(colourAt(picture, -20, -80), Black) << "the upper left quarter is not filled";
}

TEST_F(WidgetDrawingTest, RenderTexturesAreShownUpright) {
    const auto portrait = std::make_shared<RenderTexture>(64, 32);
    QuadBatch batch;
    const uint32_t red = premultiplied({1, 0, 0, 1});  // the upper right quarter
    batch.add(Texture::white(),
              std::array<QuadVertex, 4>{
                  {{{0, 0}, {0, 0}, red}, {{0, 1}, {0, 1}, red}, {{1, 1}, {1, 1}, red}, {{1, 0}, {1, 0}, red}}});
    portrait->draw([&] {
        renderer.begin({0, 0, 64, 32});
        renderer.draw(batch, Mat4(1));
        renderer.end();
    });
    UITexture* shown = makeArea("portrait", {0, 0}, {200, 200});
    shown->mainTexture = portrait;
    const Image picture = draw();
    EXPECT_EQ(colourAt(picture, 50, 50), Red);
    EXPECT_EQ(colourAt(picture, 50, -50), Black);
    EXPECT_EQ(colourAt(picture, -50, 50), Black);
}

TEST_F(WidgetDrawingTest, ATextureOfAnotherSizeAtTheSameAddressIsShownInFull) {
    std::optional<Texture> place(Image(8, 1, 4));
    UITexture* shown = makeArea("portrait", {0, 0}, {200, 200});
    shown->mainTexture = TexturePointer(TexturePointer(), &*place);
    draw();
    shown->object().setActive(false);
    draw();
    Image halves(2, 1, 4);
    halves.pixels = {255, 0, 0, 255, 0, 0, 0, 255};
    place.emplace(halves);
    shown->object().setActive(true);
    const Image picture = draw();
    EXPECT_EQ(colourAt(picture, -60, 0), Red);
    EXPECT_EQ(colourAt(picture, 60, 0), Black);
}

TEST(WindowTest, AWideWindowShowsAPortraitScreenInItsMiddle) {
    Window window({.title = "test", .size = {1000, 400}, .isOffscreen = true});
    EXPECT_EQ(window.screen(), (Rect{350, 0, 300, 400}));
    QuadRenderer renderer;
    QuadBatch batch;
    const uint32_t white = premultiplied({});
    batch.add(
        Texture::white(),
        std::array<QuadVertex, 4>{
            {{{-1, -1}, {0, 0}, white}, {{-1, 1}, {0, 1}, white}, {{1, 1}, {1, 1}, white}, {{1, -1}, {1, 0}, white}}});
    window.clear(0, 0, 0);
    renderer.begin(window.screen());
    renderer.draw(batch, Mat4(1), {.min = {10, 0}, .max = {290, 400}});
    renderer.end();
    const Image picture = window.capture();
    EXPECT_EQ(picture.width, 300);
    EXPECT_EQ(picture.at(9, 200)[0], 0);
    EXPECT_EQ(picture.at(10, 200)[0], 255);
    EXPECT_EQ(picture.at(289, 200)[0], 255);
    EXPECT_EQ(picture.at(290, 200)[0], 0);
}

TEST_F(WidgetDrawingTest, TextsSurviveAFullAtlas) {
    UILabel* hidden = makeText("Give up", {0, 100});
    makeText("Upgrade", {0, 0});
    const Image both = draw();
    hidden->object().setActive(false);
    const Image one = draw();
    auto* above = make<UIPanel>("above");  // drawn last, when the others have their glyphs
    above->depth = 1;
    UILabel* greedy = makeText("overflowing", {0, 2000}, &above->object());
    greedy->fontSize = 200;
    const GlyphAtlas& glyphs = GlyphAtlas::Instance();
    const uint32_t generation = glyphs.generation();
    Image last = one;
    for (; glyphs.generation() == generation && greedy->fontSize < 400; ++greedy->fontSize) last = draw();
    ASSERT_NE(glyphs.generation(), generation);
    EXPECT_TRUE(last.pixels == one.pixels) << "the text must be whole even in the frame in which the atlas was full";
    hidden->object().setActive(true);
    EXPECT_TRUE(draw().pixels == both.pixels);
}

TEST_F(WidgetDrawingTest, GlyphsAreRenderedAgainOnlyWhenATextStopsScaling) {
    UILabel* text = makeText("Give up", {0, 0});
    const auto glyphHeight = [&] {
        const auto vertices = text->panel()->batch().vertices();
        return vertices[2].texel.y - vertices[0].texel.y;
    };
    const Image resting = draw();
    const float height = glyphHeight();
    for (const float scale : {0.8f, 0.97f, 1.3f}) {
        text->object().setLocalScale(Vec3(scale));
        frame();
        EXPECT_EQ(glyphHeight(), height) << scale;
    }
    frame();
    EXPECT_GT(glyphHeight(), height * 1.2f) << "a text at rest must get glyphs of its exact size";
    text->object().setLocalScale(Vec3(1));
    frame();
    EXPECT_TRUE(draw().pixels == resting.pixels);
}

TEST_F(WidgetDrawingTest, TextIsLegibleWhileItsPanelGrows) {
    auto* panel = make<UIPanel>("growing");
    UILabel* text = makeText("x 200", {0, 0}, &panel->object());
    const auto glyphHeight = [&] {
        const auto vertices = text->panel()->batch().vertices();
        return vertices[2].texel.y - vertices[0].texel.y;
    };
    for (const float scale : {0.01f, 0.3f, 0.7f, 0.9f}) {
        panel->object().setLocalScale(Vec3(scale));
        frame();
    }
    const float whileGrowing = glyphHeight();
    frame();
    frame();
    EXPECT_GT(whileGrowing, glyphHeight() / 2);
}
