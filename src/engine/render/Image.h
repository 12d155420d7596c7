#pragma once

// Pixels in memory, top row first: either red, green, blue and opacity (colours already multiplied
// by the opacity, as blending and shrinking want them), or one byte of coverage.

#include <cstdint>
#include <filesystem>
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

// For pictures of the screen; false (with the reason in the log) when the file cannot be written.
bool writePng(const std::filesystem::path& file, const Image& image);

}  // namespace engine
