// Checks whether a virtual display shows a picture in its middle. The comparison is coarse, because small things may
// have moved since the picture was taken.
//
//   screen_shows SCREEN PICTURE    SCREEN is the file in which Xvfb -fbdir keeps the display's content

#include <cmath>
#include <cstdio>

#include "engine/base/Files.h"
#include "engine/base/Math.h"
#include "engine/render/Image.h"

using namespace engine;

// Reads an X window dump: big-endian numbers of four bytes, then a name, the colour table and the pixels.
static Image readScreen(std::string_view dump) {
    enum { HeaderSize, Width = 4, Height, BytesPerLine = 12, Colours = 19 };
    const auto byte = [&](size_t at) { return static_cast<uint8_t>(dump.at(at)); };
    const auto number = [&](size_t index) {
        size_t value = 0;
        for (size_t i = 0; i < 4; ++i) value = value << 8 | byte(index * 4 + i);
        return value;
    };
    constexpr size_t ColourSize = 12;
    const size_t pixels = number(HeaderSize) + number(Colours) * ColourSize, line = number(BytesPerLine);
    Image screen(static_cast<int>(number(Width)), static_cast<int>(number(Height)));
    for (int y = 0; y < screen.height; ++y)
        for (int x = 0; x < screen.width; ++x)
            for (size_t channel = 0; channel < 3; ++channel)  // blue comes first
                screen.at(x, y)[channel] = byte(pixels + size_t(y) * line + size_t(x) * 4 + 2 - channel);
    return screen;
}

static Vec3 colourOf(const Image& image, int left, int top, int size) {
    Vec3 sum(0);
    for (int y = top; y < top + size; ++y)
        for (int x = left; x < left + size; ++x) {
            const uint8_t* pixel = image.at(x, y);
            sum += Vec3(pixel[0], pixel[1], pixel[2]);
        }
    return sum / (255.0f * static_cast<float>(size * size));
}

int main(int count, char** arguments) {
    constexpr int Cell = 20;
    constexpr float MaxColourDistance = 0.1f, MaxDifferentShare = 0.15f;
    if (count != 3) return 2;
    const auto dump = readFile(arguments[1]), png = readFile(arguments[2]);
    const auto picture = png ? Image::decode(*png, arguments[2]) : std::nullopt;
    if (!dump || !picture) return 2;
    const Image screen = readScreen(*dump);
    const int left = (screen.width - picture->width) / 2, top = (screen.height - picture->height) / 2;
    if (left < 0 || top < 0) return 2;
    int cells = 0, different = 0;
    for (int y = 0; y + Cell <= picture->height; y += Cell)
        for (int x = 0; x + Cell <= picture->width; x += Cell, ++cells)
            if (glm::distance(colourOf(screen, left + x, top + y, Cell), colourOf(*picture, x, y, Cell)) >
                MaxColourDistance)
                ++different;
    const float share = static_cast<float>(different) / static_cast<float>(std::max(cells, 1));
    std::printf("%.0f %% of the screen differs from %s\n", 100 * share, arguments[2]);
    return share <= MaxDifferentShare ? 0 : 1;
}
