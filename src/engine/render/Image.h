#pragma once

// Pixels in memory, top row first: either red, green, blue and opacity (colours already multiplied
// by the opacity, as blending and shrinking need them), or one byte of coverage.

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

    // Reads a PNG or JPEG. Returns nothing if the bytes are damaged or a side is longer than MaxSide, and logs the
    // reason with the given name.
    static std::optional<Image> decode(std::string_view bytes, std::string_view name);
    // Only reads the size: the returned image has no pixels.
    static std::optional<Image> measure(std::string_view bytes, std::string_view name);
};

// Half the size; each pixel is mixed from four.
Image halved(const Image& image);

// An image and its mipmaps, compressed in strips of rows. Unpacking takes a few milliseconds, decoding the file again
// up to forty.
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
    std::vector<Strip> m_strips;  // the full size first, then each smaller copy; rows from the top
};

// For screenshots. Returns false and logs the reason if the file cannot be written.
bool writePng(const std::filesystem::path& file, const Image& image);

}  // namespace engine
