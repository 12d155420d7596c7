/*
 * Turns PNG and JPEG bytes into premultiplied pixels, shrinks and packs them, and writes PNGs.
 * measure() and decode() share read(), which chooses a reader by the first bytes and turns its
 * exceptions into a logged warning and an empty result. Both readers get the size from the header
 * and pass it through ofSize() before they decode a pixel. PackedImage builds its smaller copies
 * with halved() and stores strips, which unpack() hands out in the order in which they were
 * packed.
 */
#include "engine/render/Image.h"

#include <lz4.h>
#include <png.h>
#include <turbojpeg.h>

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/Log.h"

namespace engine {

// Pictures may come from untrusted sources: their size is checked before any memory is allocated.
static Image ofSize(int64_t width, int64_t height, bool isOnlyMeasured) {
    // The sides are compared as 64-bit numbers because a PNG states them as unsigned 32-bit ones,
    // which could turn negative as int. After this check the largest RGBA picture takes 4096 *
    // 4096 * 4 bytes, 64 MiB, so sizes in bytes fit into an int.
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
    // Releases libpng's reading state on every way out: after a measurement, which stops at the
    // header, and when ofSize() or require() throws.
    const std::unique_ptr<png_image, decltype(&png_image_free)> freed(&png, &png_image_free);
    const auto require = [&](int isDone) {
        if (!isDone) throw std::runtime_error(png.message);
    };
    require(png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()));
    Image image = ofSize(png.width, png.height, isOnlyMeasured);
    if (isOnlyMeasured) return image;
    png.format = PNG_FORMAT_RGBA;
    // A row stride of 0 means rows without gaps, which is how Image stores them.
    require(png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr));
    return image;
}

static Image readJpeg(std::string_view bytes, bool isOnlyMeasured) {
    const std::unique_ptr<void, decltype(&tjDestroy)> jpeg(tjInitDecompress(), &tjDestroy);
    const auto require = [&](int failure) {  // a warning is no failure: there is a picture
        if (failure && tjGetErrorCode(jpeg.get()) != TJERR_WARNING)
            throw std::runtime_error(tjGetErrorStr2(jpeg.get()));
    };
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int width = 0, height = 0, sampling = 0, colours = 0;
    require(tjDecompressHeader3(jpeg.get(), data, bytes.size(), &width, &height, &sampling, &colours));
    Image image = ofSize(width, height, isOnlyMeasured);
    if (isOnlyMeasured) return image;
    // The pitch of 0 stands for rows without gaps. TJFLAG_LIMITSCANS makes a progressive JPEG with
    // an excessive number of scans fail, since a small file could otherwise keep the decoder busy
    // for very long.
    require(tjDecompress2(jpeg.get(), data, bytes.size(), image.pixels.data(), width, 0, height, TJPF_RGBA,
                          TJFLAG_LIMITSCANS));
    return image;
}

static std::optional<Image> read(std::string_view bytes, std::string_view name, bool isOnlyMeasured) {
    try {
        // Whatever lacks the PNG signature goes to the JPEG reader, so an unknown format is
        // reported with that reader's error. Only std::runtime_error is caught; a failed
        // allocation passes on to the caller.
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
    // Multiplies the colours by the opacity, rounded to the nearest step: 200 at opacity 128 gives
    // (25600 + 127) / 255 = 100. Opaque pixels would not change and are skipped, which covers
    // every pixel of a JPEG.
    for (size_t i = 0; i < image->pixels.size(); i += 4) {
        const int opacity = image->pixels[i + 3];
        if (opacity == 255) continue;
        for (size_t part = i; part < i + 3; ++part)
            image->pixels[part] = static_cast<uint8_t>((image->pixels[part] * opacity + 127) / 255);
    }
    return image;
}

Image halved(const Image& image) {
    Image half(std::max(image.width / 2, 1), std::max(image.height / 2, 1), image.channels);
    for (int y = 0; y < half.height; ++y) {
        const int top = y * image.height / half.height, bottom = std::min(top + 1, image.height - 1);
        for (int x = 0; x < half.width; ++x) {
            // With an odd width the samples are spread over the row: for 5 columns, the 2 new ones
            // start at 0 and 2, and column 4 is left out. With a width of 1, left and right are
            // the same column, so a narrow picture can still shrink in the other direction. Rows
            // work likewise.
            const int left = x * image.width / half.width, right = std::min(left + 1, image.width - 1);
            const uint8_t *a = image.at(left, top), *b = image.at(right, top), *c = image.at(left, bottom),
                          *d = image.at(right, bottom);
            uint8_t* mixed = half.at(x, y);
            for (int i = 0; i < image.channels; ++i)
                mixed[i] = static_cast<uint8_t>((a[i] + b[i] + c[i] + d[i] + 2) / 4);
        }
    }
    return half;
}

PackedImage::PackedImage(Image image) {
    constexpr int StripSize = 256 << 10;
    std::vector<char> room;
    // Each round packs one level and then replaces the image by its half. After the level of 1 x 1
    // the image becomes empty, which ends the loop. An image without pixels yields no strips, and
    // levels() is then 0.
    for (int level = 0; !image.pixels.empty(); ++level) {
        // A strip holds as many whole rows as fit into 256 KiB, but at least one. An RGBA picture
        // 4096 wide has rows of 16384 bytes and gets 16 of them per strip.
        const int rowSize = image.width * image.channels, most = std::max(StripSize / rowSize, 1);
        for (int row = 0; row < image.height; row += most) {
            const int height = std::min(most, image.height - row), size = height * rowSize;
            room.resize(static_cast<size_t>(LZ4_compressBound(size)));
            const int packed = LZ4_compress_default(reinterpret_cast<const char*>(image.at(0, row)), room.data(), size,
                                                    static_cast<int>(room.size()));
            // The buffer has room for the worst case and is reused; the strip copies only the
            // bytes that were really packed.
            m_strips.push_back(
                {level, row, image.width, height, image.channels, {room.begin(), room.begin() + packed}});
        }
        image = image.width * image.height > 1 ? halved(image) : Image();
    }
}

void PackedImage::unpack(const std::function<void(int level, int row, const Image& strip)>& take) const {
    // One buffer serves all strips, so the image given to `take` is valid only during that call
    // and is overwritten by the next strip.
    Image rows;
    for (const Strip& strip : m_strips) {
        rows.width = strip.width;
        rows.height = strip.height;
        rows.channels = strip.channels;
        rows.pixels.resize(size_t(strip.width) * strip.height * strip.channels);
        LZ4_decompress_safe(strip.bytes.data(), reinterpret_cast<char*>(rows.pixels.data()),
                            static_cast<int>(strip.bytes.size()), static_cast<int>(rows.pixels.size()));
        take(strip.level, strip.row, rows);
    }
}

bool writePng(const std::filesystem::path& file, const Image& image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(image.width);
    png.height = static_cast<png_uint_32>(image.height);
    png.format = image.channels == 1 ? PNG_FORMAT_GRAY : PNG_FORMAT_RGBA;
    // This is an upper limit for the file's size, so a single write is enough. The call then puts
    // the true length into `size`, and the string is cut to it.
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
