// Draws widgets off-screen and looks at the pixels.

#include <cstdlib>

#include "engine/app/Window.h"
#include "engine/ui/UIFixture.h"

using namespace engine;

namespace {

struct WidgetDrawingTest : UIFixture {
    Window window{{.title = "test", .size = {640, 960}, .isOffscreen = true}};
    QuadRenderer renderer;

    Image draw() {
        frame();
        frame();
        window.clear(0.06f, 0.16f, 0.145f);
        renderer.begin(window.pixelSize());
        root->draw(renderer);
        renderer.end();
        const Image picture = window.capture();
        if (const char* folder = std::getenv("TEST_PICTURES"))
            writePng(std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + ".png",
                     picture);
        return picture;
    }
    UISprite* sprite(const std::string& name, Vec2 at, Vec2 size,
                     UIBasicSprite::Type type = UIBasicSprite::Type::Sliced, SceneObject* parent = nullptr) {
        auto* made = make<UISprite>(name, parent, at);
        made->atlas = resources().load<UIAtlas>("UI/Atlas/Common");
        made->spriteName = name;
        made->type = type;
        made->width = size.x;
        made->height = size.y;
        return made;
    }
    UILabel* label(const std::string& text, Vec2 at, Vec2 size, float fontSize = 24, const char* font = "Font/Text",
                   SceneObject* parent = nullptr) {
        auto* made = make<UILabel>(text, parent, at);
        made->text = text;
        made->font = resources().load<Font>(font);
        made->fontSize = fontSize;
        made->width = size.x;
        made->height = size.y;
        return made;
    }
};

}  // namespace

TEST_F(WidgetDrawingTest, Popup) {
    sprite("Shadow", {0, 0}, {560, 460});
    sprite("Popup", {0, 0}, {520, 420});
    label("Leave the hunt?", {0, 172}, {400, 40}, 36, "Font/Title")->color = {1, 0.761f, 0.294f, 1};
    label(
        "The deer is close. If you leave now, you keep your arrows but lose the reward of this round. 지금 "
        "나가시겠습니까?",
        {0, 40}, {460, 140});
    sprite("ButtonSecondary", {-120, -140}, {210, 76});
    label("Leave", {-120, -136}, {190, 40}, 30, "Font/TextBold");
    sprite("ButtonPrimary", {120, -140}, {210, 76});
    label("Stay", {120, -136}, {190, 40}, 30, "Font/TextBold")->color = {0.169f, 0.114f, 0.055f, 1};
    sprite("ButtonClose", {252, 202}, {56, 56}, UIBasicSprite::Type::Simple);
    sprite("BarTrack", {0, 300}, {400, 28});
    sprite("BarFill", {-96, 300}, {200, 20});
    auto* count = label("120 / 240", {0, 300}, {200, 24}, 17, "Font/TextBold");
    count->effect = UILabel::Effect::Outline;
    count->effectDistance = {2, 2};
    for (int i = 0; i < 6; ++i) {
        auto* icon =
            sprite("IconBow", {-250 + i * 100, -300}, {20.0f + 8 * i, 20.0f + 8 * i}, UIBasicSprite::Type::Filled);
        icon->fillDirection = UIBasicSprite::FillDirection::Radial360;
        icon->fillAmount = (i + 1) / 6.0f;
        label("Size " + std::to_string(12 + i * 4), {-250 + i * 100, -350}, {100, 40}, 12 + i * 4)->overflow =
            UILabel::Overflow::ResizeFreely;
    }
    draw();
}
