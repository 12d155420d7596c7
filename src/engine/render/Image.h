#pragma once

// Pixels in memory, top row first: either red, green, blue and opacity (colours already multiplied
// by the opacity, as blending and shrinking want them), or one byte of coverage.

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

struct Image {
    static constexpr int MaxSide = 4096;

    int width = 0;
    int height = 0;
    int channels = 4;  // 4 or 1
    std::vector<uint8_t> pixels;

    Image() = default;
    Image(int width, int height, int channels = 4)
        : width(width), height(height), channels(channels), pixels(size_t(width) * height * channels) {}

    uint8_t* at(int x, int y) { return &pixels[(size_t(y) * width + x) * channels]; }
    const uint8_t* at(int x, int y) const { return &pixels[(size_t(y) * width + x) * channels]; }

    // PNG or JPEG. Nothing when the bytes are broken or a side is longer than MaxSide; the reason is
    // in the log under the given name.
    static std::optional<Image> decode(std::string_view bytes, std::string_view name);
    // Only looks at the beginning; the image it gives has no pixels.
    static std::optional<Image> measure(std::string_view bytes, std::string_view name);
};

// Half the size; each pixel is mixed from four.
Image halved(const Image& image);

// A picture as the graphics card takes it, with copies of half the size, a quarter and so on, packed in strips of rows:
// there again within a few milliseconds, where reading its file takes up to forty.
class PackedImage {
public:
    PackedImage() = default;
    explicit PackedImage(Image image);

    int levels() const { return m_strips.empty() ? 0 : m_strips.back().level + 1; }
    void unpack(const std::function<void(int level, int row, const Image& strip)>& take) const;

private:
    struct Strip {
        int level, row, width, height, channels;
        std::vector<char> bytes;
    };
    std::vector<Strip> m_strips;  // the picture itself first, each from the top
};

// For pictures of the screen; false (with the reason in the log) when the file cannot be written.
bool writePng(const std::filesystem::path& file, const Image& image);

}  // namespace engine
