#include "engine/render/Image.h"

#include <png.h>
#include <turbojpeg.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace engine {

// Pictures may come from strangers: nothing is made room for before its size has been looked at.
static Image ofSize(int64_t width, int64_t height, bool isOnlyMeasured) {
    if (width < 1 || height < 1 || width > Image::MaxSide || height > Image::MaxSide)
        throw std::runtime_error("it is too large or empty");
    const int columns = static_cast<int>(width), rows = static_cast<int>(height);
    if (!isOnlyMeasured) return {columns, rows};
    Image image;
    image.width = columns;
    image.height = rows;
    return image;
}

static Image readPng(std::string_view bytes, bool isOnlyMeasured) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, decltype(&png_image_free)> freed(&png, &png_image_free);
    const auto require = [&](int isDone) {
        if (!isDone) throw std::runtime_error(png.message);
    };
    require(png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()));
    Image image = ofSize(png.width, png.height, isOnlyMeasured);
    if (isOnlyMeasured) return image;
    png.format = PNG_FORMAT_RGBA;
    require(png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr));
    return image;
}

static Image readJpeg(std::string_view bytes, bool isOnlyMeasured) {
    const std::unique_ptr<void, decltype(&tjDestroy)> jpeg(tjInitDecompress(), &tjDestroy);
    const auto require = [&](int failure) {  // after a warning there is a picture all the same
        if (failure && tjGetErrorCode(jpeg.get()) != TJERR_WARNING)
            throw std::runtime_error(tjGetErrorStr2(jpeg.get()));
    };
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, sampling = 0, colours = 0;
    require(tjDecompressHeader3(jpeg.get(), data, bytes.size(), &width, &height, &sampling, &colours));
    Image image = ofSize(width, height, isOnlyMeasured);
    if (isOnlyMeasured) return image;
    require(tjDecompress2(jpeg.get(), data, bytes.size(), image.pixels.data(), width, 0, height, TJPF_RGBA,
                          TJFLAG_LIMITSCANS));
    return image;
}

static std::optional<Image> read(std::string_view bytes, std::string_view name, bool isOnlyMeasured) {
    try {
        return (bytes.starts_with("\x89PNG") ? readPng : readJpeg)(bytes, isOnlyMeasured);
    } catch (const std::runtime_error& error) {
        log::warning("picture ", name, " cannot be read: ", error.what());
        return std::nullopt;
    }
}

std::optional<Image> Image::measure(std::string_view bytes, std::string_view name) {
    return read(bytes, name, true);
}

std::optional<Image> Image::decode(std::string_view bytes, std::string_view name) {
    std::optional<Image> image = read(bytes, name, false);
    if (!image) return image;
    for (size_t i = 0; i < image->pixels.size(); i += 4) {
        const int opacity = image->pixels[i + 3];
        if (opacity == 255) continue;
        for (size_t part = i; part < i + 3; ++part)
            image->pixels[part] = static_cast<uint8_t>((image->pixels[part] * opacity + 127) / 255);
    }
    return image;
}

bool writePng(const std::filesystem::path& file, const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.width);
    png.height = static_cast<png_uint_32>(image.height);
    png.format = image.channels == 1 ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA;
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(png);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&png, bytes.data(), &size, 0, image.pixels.data(), 0, nullptr)) {
        log::error("the picture ", file.string(), " cannot be written: ", png.message);
        return false;
    }
    bytes.resize(size);
    return writeFile(file, bytes);
}

}  // namespace engine
