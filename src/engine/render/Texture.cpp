/*
 * Brings pixels to the graphics card when they are first needed and takes pictures off it again.
 * decode measures a file at once and unpacks it on a worker thread; the first bind waits for that
 * result and uploads it. s_uploaded lists the pictures on the card, from which releaseUnseen drops
 * those not bound lately; their packed pixels remain, so a later bind uploads them again. A canvas
 * instead collects the range of rows that write changed and sends just these. The list has no
 * lock, so binding, releasing and destroying drawn textures belong on one thread.
 */
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <boost/asio/packaged_task.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/thread_pool.hpp>
#include <cstring>
#include <thread>

#include "engine/base/Singleton.h"
#include "engine/render/QuadBatch.h"

namespace engine {

static const AssetKind<Texture> s_textures({".png", ".jpg"}, &Texture::decode, &Texture::missing);

namespace {

Image checkerboard(int side, Color light, Color dark) {
    Image image(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            // The squares are 16 pixels wide: at (20, 5) the sum is 1 + 0, which is odd, so the
            // pixel is dark.
            const uint32_t pixel = premultiplied((x / 16 + y / 16) % 2 ? dark : light);
            std::memcpy(image.at(x, y), &pixel, sizeof(pixel));
        }
    return image;
}

// These textures outlive any window. As canvases they keep their pixels for the next one.
struct StandIns {
    TexturePointer white = std::make_shared<Texture>(checkerboard(1, {}, {}), TextureWrap::Clamp, Texture::Use::Canvas);
    TexturePointer missing = std::make_shared<Texture>(checkerboard(64, {1, 0, 1, 1}, {0.15f, 0, 0.15f, 1}),
                                                       TextureWrap::Clamp, Texture::Use::Canvas);
};

Image magentaImage(int width, int height) {
    Image image(width, height);
    // Of the four bytes of a pixel, only green is 0, which gives an opaque magenta.
    for (size_t i = 0; i < image.pixels.size(); ++i) image.pixels[i] = i % 4 == 1 ? 0 : 255;
    return image;
}

GpuObject makeTexture() {
    GLuint name = 0;
    glGenTextures(1, &name);
    return {name, [](uint32_t texture) { glDeleteTextures(1, &texture); }};
}

}  // namespace

const TexturePointer& Texture::white() {
    return Singleton<StandIns>::Instance().white;
}
const TexturePointer& Texture::missing() {
    return Singleton<StandIns>::Instance().missing;
}

// Pictures on the graphics card that may be removed from there.
static std::vector<Texture*> s_uploaded;

Texture::Texture(Image image, TextureWrap wrap, Use use)
    : m_width(image.width), m_height(image.height), m_channels(image.channels), m_wrap(wrap), m_use(use) {
    if (use == Use::Picture)
        m_packed = PackedImage(std::move(image));
    else
        m_image = std::move(image);
}

Texture::~Texture() {
    // Textures that were never drawn are not listed, and may be destroyed on any thread.
    if (m_lastDrawn != Clock::time_point()) std::erase(s_uploaded, this);
}

TexturePointer Texture::decode(std::string bytes, const std::string& name) {
    auto measured = Image::measure(bytes, name);
    if (!measured) return nullptr;
    // Copied before the image is moved away, because the task needs the size if decoding fails.
    const int width = measured->width, height = measured->height;
    auto texture = std::make_shared<Texture>(std::move(*measured));
    // The capture copies `name`, since the caller's string may be gone when the task runs.
    std::packaged_task<PackedImage()> task([=, waiting = std::move(bytes)]() mutable {
        const std::string file = std::move(waiting);  // freed when this call ends, not only with the future
        auto decoded = Image::decode(file, name);
        return PackedImage(decoded ? std::move(*decoded) : magentaImage(width, height));
    });
    // A page may need twenty pictures at once: starting a thread for each would hold up the frame that opens the page.
    static boost::asio::thread_pool decoders(std::max(std::thread::hardware_concurrency() / 2, 1u));
    texture->m_decoding = boost::asio::post(decoders, std::move(task));
    return texture;
}

// Rows are copied as plain bytes, so the part needs the same number of channels as the canvas.
void Texture::write(int x, int y, const Image& part) {
    const size_t rowBytes = size_t(part.width) * part.channels;
    for (int row = 0; row < part.height; ++row) std::memcpy(m_image.at(x, y + row), part.at(0, row), rowBytes);
    // Equal limits mean that nothing waits to be sent; then the 0 in m_firstChangedRow must not
    // count as a minimum. Writing rows 10 to 14 and then 30 to 39 leaves the range [10, 40),
    // including the rows between.
    const bool unchanged = m_firstChangedRow == m_endChangedRow;
    m_firstChangedRow = unchanged ? y : std::min(m_firstChangedRow, y);
    m_endChangedRow = std::max(m_endChangedRow, y + part.height);
}

// Rows lie one after another, so the old ones stay in place. The new height makes the next bind
// upload everything into a new texture, because storage from glTexStorage2D cannot grow.
void Texture::growTo(int height) {
    m_image.pixels.resize(size_t(m_width) * height * m_image.channels);
    m_image.height = m_height = height;
}

void Texture::bind(int unit) {
    m_lastDrawn = Clock::now();
    glActiveTexture(GL_TEXTURE0 + unit);
    const bool isUploaded = m_texture && m_uploadedHeight == m_height;
    if (isUploaded)
        glBindTexture(GL_TEXTURE_2D, m_texture.name());
    else
        upload();
    // A fresh upload has already sent all rows of a canvas.
    if (isUploaded && m_firstChangedRow != m_endChangedRow) uploadRows(m_image, m_firstChangedRow, m_endChangedRow);
    m_firstChangedRow = m_endChangedRow = 0;
}

size_t Texture::releaseUnseen(std::chrono::seconds unseenFor) {
    // The time is limited, because removing a hundred pictures at once would delay the frame.
    const auto start = Clock::now(), end = start + std::chrono::milliseconds(4);
    return std::erase_if(s_uploaded, [=](Texture* shown) {
        // Once the time is up, the remaining pictures stay listed for the next call.
        if (shown->m_lastDrawn >= start - unseenFor || Clock::now() > end) return false;
        shown->m_texture = {};
        return true;
    });
}

uint32_t Texture::glName() {
    // Binding makes sure that the texture exists. It also replaces what was bound to unit 0 and
    // counts as drawing.
    bind(0);
    return m_texture.name();
}

void Texture::upload() {
    // The future is valid only until its first get(). After a release, m_packed already holds the
    // picture. This must come before the storage is made, which needs the number of levels.
    if (m_decoding.valid()) m_packed = m_decoding.get();
    m_texture = makeTexture();
    m_uploadedHeight = m_height;
    glBindTexture(GL_TEXTURE_2D, m_texture.name());
    const bool isPicture = m_use == Use::Picture;
    glTexStorage2D(GL_TEXTURE_2D, isPicture ? m_packed.levels() : 1, m_channels == 1 ? GL_R8 : GL_RGBA8, m_width,
                   m_height);
    const GLint wrap = m_wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, isPicture ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    // A target gets storage but no pixels.
    if (m_use == Use::Canvas) uploadRows(m_image, 0, m_height);
    if (!isPicture) return;
    m_packed.unpack([](int level, int row, const Image& strip) { uploadRows(strip, 0, strip.height, level, row); });
    // It is still listed if it was on the card in an earlier context.
    if (std::ranges::find(s_uploaded, this) == s_uploaded.end()) s_uploaded.push_back(this);
}

void Texture::uploadRows(const Image& from, int first, int end, int level, int top) {
    // Rows follow each other without padding. By default OpenGL expects each to start at a
    // multiple of four bytes and would read a one-channel row of 5 pixels as 8 bytes.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, level, 0, top + first, from.width, end - first,
                    from.channels == 1 ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, from.at(0, first));
}

}  // namespace engine
