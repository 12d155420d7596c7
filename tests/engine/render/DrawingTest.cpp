// Draws off-screen and looks at the pixels.

#include <turbojpeg.h>
#include <unistd.h>

#include <cstdlib>
#include <numeric>

#include "engine/app/Window.h"
#include "engine/base/Files.h"
#include "engine/render/Fonts.h"
#include "engine/render/GlyphAtlas.h"
#include "engine/render/QuadRenderer.h"

using namespace engine;

namespace {

constexpr glm::ivec2 FrameSize{200, 300};

struct DrawingTest : testing::Test {
    // Members are built in this order and destroyed in reverse, so the window exists for the whole
    // life of the renderer.
    Window window{{.title = "test", .size = FrameSize, .isOffscreen = true}};
    QuadRenderer renderer;
    QuadBatch batch;
    // From pixels to clip space.
    glm::mat4 toFrame{{2.0f / FrameSize.x, 0, 0, 0}, {0, 2.0f / FrameSize.y, 0, 0}, {0, 0, 1, 0}, {-1, -1, 0, 1}};

    // Fills an area of the frame with the whole texture.
    void add(const TexturePointer& texture, glm::vec2 min, glm::vec2 max, Color colour = {}) {
        // Texture coordinates count in texels and from the top, while the frame counts from the
        // bottom. So the corner with the largest y gets the texture's row 0, and the picture
        // stands upright.
        const glm::vec2 texels(texture->width(), texture->height());
        const uint32_t packed = premultiplied(colour);
        batch.add(texture, std::array<QuadVertex, 4>{{{{min.x, max.y}, {0, 0}, packed},
                                                      {max, {texels.x, 0}, packed},
                                                      {{max.x, min.y}, texels, packed},
                                                      {min, {0, texels.y}, packed}}});
    }

    // The batch is not emptied, so a test can draw the same content again with another clip area
    // or tint.
    Image draw(const ClipArea& clip = {}, const Color& tint = {}) {
        window.clear(0, 0, 0);
        renderer.begin(window.screen());
        renderer.draw(batch, toFrame, clip, tint);
        renderer.end();
        const Image frame = window.capture();
        // If the variable names a folder, each drawing is also saved there under the name of the
        // test. A test that draws twice keeps only its last picture.
        if (const char* folder = std::getenv("TEST_PICTURES"))
            writePng(std::string(folder) + "/" + testing::UnitTest::GetInstance()->current_test_info()->name() + ".png",
                     frame);
        return frame;
    }
};

// x and y count from the bottom left corner, as for everything that is drawn.
void expectColour(const Image& frame, int x, int y, std::array<int, 3> expected) {
    // Row 0 of the image is at the top, so y = 0 is row 299 of a frame with 300 rows.
    const uint8_t* pixel = frame.at(x, frame.height - 1 - y);
    for (int part = 0; part < 3; ++part)
        EXPECT_NEAR(pixel[part], expected[part], 2) << "at " << x << "," << y << ", part " << part;
}

}  // namespace

TEST_F(DrawingTest, BlendsClipsAndFades) {
    add(Texture::white(), {0, 0}, {200, 50}, {1, 0, 0, 1});
    // Half of the blue lies over half of the red below it, which gives 128 for both.
    add(Texture::white(), {0, 0}, {100, 50}, {0, 0, 1, 0.5f});
    Image frame = draw();
    // Both areas use the same white texture and so fit into one call.
    EXPECT_EQ(renderer.drawCalls(), 1);
    expectColour(frame, 150, 25, {255, 0, 0});
    expectColour(frame, 50, 25, {128, 0, 128});
    expectColour(frame, 50, 75, {0, 0, 0});

    // The tint halves the red to 128. The upper limit is exclusive, so row 39 is still drawn and
    // row 40 is not; the soft edge applies only to the left and right.
    frame = draw({.min = {120, 10}, .max = {180, 40}, .fade = {20, 0}}, {1, 1, 1, 0.5f});
    expectColour(frame, 119, 25, {0, 0, 0});
    expectColour(frame, 150, 25, {128, 0, 0});
    expectColour(frame, 150, 39, {128, 0, 0});
    expectColour(frame, 150, 40, {0, 0, 0});
    // The centre of the pixel is 10.5 of 20 pixels inside the area: 0.525 * 128 = 67.
    expectColour(frame, 130, 25, {67, 0, 0});  // half way into the soft edge
}

TEST_F(DrawingTest, PictureIsUprightAndCleanWhenShrunk) {
    // The upper left quarter is red, the upper right one transparent, and in the lower half every other line is white.
    Image image(512, 512);
    for (int y = 0; y < 512; ++y)
        for (int x = 0; x < 512; ++x) {
            const bool isRed = x < 256 && y < 256, isStripe = y >= 256 && y % 2;
            const uint8_t pixel[4] = {uint8_t(isRed || isStripe ? 255 : 0), uint8_t(isStripe ? 255 : 0),
                                      uint8_t(isStripe ? 255 : 0), uint8_t(isRed || isStripe ? 255 : 0)};
            std::copy_n(pixel, 4, image.at(x, y));
        }
    // Eight texels fall on one pixel, so the stripes must be averaged. Picking single rows would
    // give white, black or a pattern instead of grey.
    add(std::make_shared<Texture>(std::move(image)), {0, 0}, {64, 64});
    const Image frame = draw();
    // The red quarter is at the top, which is the upper half of the 64 pixels when counted from
    // the bottom.
    expectColour(frame, 16, 48, {255, 0, 0});
    expectColour(frame, 48, 48, {0, 0, 0});
    for (int x : {5, 20, 40, 60}) expectColour(frame, x, 16, {128, 128, 128});  // an even grey, no pattern
}

TEST_F(DrawingTest, UnseenTexturesLeaveTheGraphicsCardUntilTheyAreDrawnAgain) {
    Image image(300, 401);  // of several strips
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            const std::array<uint8_t, 4> colour{static_cast<uint8_t>(x * 255 / 300), static_cast<uint8_t>(y / 2), 0,
                                                255};
            std::copy(colour.begin(), colour.end(), image.at(x, y));
        }
    add(std::make_shared<Texture>(std::move(image)), {0, 0}, {200, 300});
    const Image before = draw();
    // Pixel 50 lies near column 75 of the 300, where red is 64. Height 280 is row 19 from the top,
    // near row 26 of the texture, which gives about 13 for green.
    expectColour(before, 50, 280, {64, 14, 0});
    expectColour(before, 150, 20, {191, 187, 0});
    EXPECT_EQ(Texture::releaseUnseen(), 0u);  // just seen
    // With no time of grace the texture is released. It counts as one, however many strips it has,
    // and the next call finds nothing more to release.
    EXPECT_EQ(Texture::releaseUnseen(std::chrono::seconds(0)), 1u);
    EXPECT_EQ(Texture::releaseUnseen(std::chrono::seconds(0)), 0u);
    // The texture has to come back from its own data, as the test no longer holds the image.
    EXPECT_EQ(draw().pixels, before.pixels);
}

TEST_F(DrawingTest, TextIsSharpAndSurvivesAFullAtlas) {
    const auto font = latinFont();
    // Small on purpose, so that the sizes written further down overflow it.
    GlyphAtlas atlas(256);
    const auto write = [&](const std::string& text, float size, float x, float y) {
        std::vector<QuadVertex> vertices;
        const TextLayout layout = layoutText(text, {.font = font.get(), .size = size});
        atlas.write(layout, {.origin = {x, y}, .colour = premultiplied(Color())}, vertices);
        batch.addText(atlas.texture(), vertices);
    };
    // A place between pixels is the hard case, as strokes left there would be smeared over two
    // pixels.
    write("HIllH 14 px text", 14, 5.3f, 90.2f);
    write("Deer", 40, 5, 70);
    const Image frame = draw();
    EXPECT_EQ(renderer.drawCalls(), 1);
    // Blurred strokes would leave hardly a pixel fully lit, and many grey ones.
    int lit = 0, grey = 0;
    // The text is white, so the first of the four bytes of each pixel is enough.
    for (size_t i = 0; i < frame.pixels.size(); i += 4) {
        if (frame.pixels[i] > 240)
            ++lit;
        else if (frame.pixels[i] > 15)
            ++grey;
    }
    EXPECT_GT(lit, 500);
    EXPECT_LT(grey, 2 * lit);

    const uint32_t generation = atlas.generation();
    for (int size = 20; size < 80; ++size) write("overflowing", float(size), 0, 0);
    // The generation changes when the atlas had to make room, and vertices written before that can
    // no longer be relied on. Hence the batch is cleared and the word written anew.
    EXPECT_GT(atlas.generation(), generation);
    batch.clear();
    write("Deer", 40, 5, 70);
    const Image again = draw();
    // Compares rows 230 to 279 from the top, heights 69 down to 20, where the large word stands.
    // The small text above is not written again and must stay out of the comparison.
    EXPECT_EQ(std::equal(frame.at(0, 230), frame.at(0, 280), again.at(0, 230)), true);
}

TEST(Image, ReadsJpegAndPngFiles) {
    const std::vector<uint8_t> red{200, 40, 10};
    // With a null pointer the library allocates the buffer itself, so it has to be freed with
    // tjFree, after the bytes were copied.
    unsigned char* file = nullptr;
    unsigned long size = 0;
    const tjhandle writer = tjInitCompress();
    ASSERT_EQ(tjCompress2(writer, red.data(), 1, 0, 1, TJPF_RGB, &file, &size, TJSAMP_444, 95, 0), 0);
    const std::string jpeg(reinterpret_cast<char*>(file), size);
    tjFree(file);
    tjDestroy(writer);
    const auto photo = Image::decode(jpeg, "photo");
    ASSERT_TRUE(photo);
    // JPEG is lossy, so the colour may be slightly off; the missing opacity is filled in as 255.
    for (size_t i = 0; i < red.size(); ++i) EXPECT_NEAR(photo->pixels[i], red[i], 4);
    EXPECT_EQ(photo->pixels[3], 255);

    // The process number keeps tests that run at the same time from using the same file.
    const fs::path png = fs::temp_directory_path() / ("image-" + std::to_string(getpid()) + ".png");
    Image drawn(2, 1);
    drawn.pixels = {200, 100, 50, 51, 1, 2, 3, 255};
    ASSERT_TRUE(writePng(png, drawn));
    const auto again = Image::decode(readFile(png).value(), "drawn");
    // Removed before the check, so that a failure leaves no file behind.
    fs::remove(png);
    ASSERT_TRUE(again);
    // An opacity of 51 is a fifth of 255, so 200, 100 and 50 become 40, 20 and 10. The opaque
    // pixel stays as it is.
    EXPECT_EQ(again->pixels, (std::vector<uint8_t>{40, 20, 10, 51, 1, 2, 3, 255})) << "multiplied by the opacity";
}

TEST(Image, RefusesWhatIsBrokenOrTooLarge) {
    const auto segment = [](char kind, const std::string& content) {
        // The length of a JPEG segment includes its own two bytes and is stored with the high byte
        // first.
        const size_t size = content.size() + 2;
        return std::string{'\xff', kind, static_cast<char>(size >> 8), static_cast<char>(size)} + content;
    };
    // Only the height and the code table vary, so a refusal can be put down to one of them.
    const auto jpeg = [&](const std::string& height, const std::string& codes) {
        return "\xff\xd8" + segment('\xdb', '\0' + std::string(64, '\1')) +
               segment('\xc0', '\x08' + height + std::string("\0\x08\x01\x01\x11\0", 6)) + segment('\xc4', codes) +
               segment('\xda', std::string("\x01\x01\0\0\x3f\0", 6)) + std::string(100, '\x55') + "\xff\xd9";
    };
    // Strings with zero bytes need an explicit length, as a literal would otherwise end at the
    // first zero. The second height is 16 * 256 + 1 = 4097.
    const std::string low("\0\x08", 2), tooHigh("\x10\x01", 2);
    // Sixteen counts of 255 announce 4080 codes, and as many bytes follow, so the table is refused
    // for its size and not for missing data.
    const std::string crowded = '\0' + std::string(16, '\xff') + std::string(16 * 255, '\x07');
    const std::string valid = '\0' + std::string("\x01") + std::string(15, '\0') + "\x01";
    // Shows that the frame around the two variable parts is accepted; otherwise the refusals below
    // would prove nothing.
    EXPECT_TRUE(Image::measure(jpeg(low, valid), "a valid one"));
    for (const auto& [bytes, fault] : {std::pair<std::string, const char*>{"", "empty"},
                                       {"\x89PNG\r\n\x1a\n broken", "broken"},
                                       {jpeg(low, crowded), "more codes than a table has room for"},
                                       {jpeg(tooHigh, valid), "4097 rows"}})
        EXPECT_FALSE(Image::decode(bytes, fault)) << fault;
}
