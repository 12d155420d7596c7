#include "engine/render/Image.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"

#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 4096
#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace engine {

static_assert(STBI_MAX_DIMENSIONS == Image::MaxSide);

// The decoder takes an int; no picture within MaxSide comes near this size.
static constexpr size_t MaxBytes = 256u << 20;

static std::nullopt_t cannotRead(std::string_view name) {
    const char* reason = stbi_failure_reason();
    log::warning("picture ", name, " cannot be read: ", reason ? reason : "too large");
    return std::nullopt;
}

std::optional<Image> Image::measure(std::string_view bytes, std::string_view name) {
    Image image;
    int channelsInFile = 0;
    const auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
    const bool isPicture =
        bytes.size() < MaxBytes &&
        stbi_info_from_memory(data, static_cast<int>(bytes.size()), &image.width, &image.height, &channelsInFile);
    if (!isPicture || image.width > MaxSide || image.height > MaxSide) return cannotRead(name);
    return image;
}

std::optional<Image> Image::decode(std::string_view bytes, std::string_view name) {
    int width = 0, height = 0, channelsInFile = 0;
    const auto* data = reinterpret_cast<const stbi_uc*>(bytes.data());
    stbi_uc* decoded = bytes.size() < MaxBytes ? stbi_load_from_memory(data, static_cast<int>(bytes.size()), &width,
                                                                       &height, &channelsInFile, 4)
                                               : nullptr;
    if (!decoded) return cannotRead(name);
    Image image;
    image.width = width;
    image.height = height;
    image.pixels.assign(decoded, decoded + size_t(width) * height * 4);
    stbi_image_free(decoded);

    for (size_t i = 0; i < image.pixels.size(); i += 4) {
        const int opacity = image.pixels[i + 3];
        if (opacity == 255) continue;
        for (size_t part = i; part < i + 3; ++part)
            image.pixels[part] = static_cast<uint8_t>((image.pixels[part] * opacity + 127) / 255);
    }
    return image;
}

bool writePng(const std::filesystem::path& file, const Image& image) {
    std::string bytes;
    const auto append = [](void* out, void* data, int size) {
        static_cast<std::string*>(out)->append(static_cast<const char*>(data), size);
    };
    stbi_write_png_to_func(append, &bytes, image.width, image.height, image.channels, image.pixels.data(),
                           image.width * image.channels);
    return writeFile(file, bytes);
}

}  // namespace engine
