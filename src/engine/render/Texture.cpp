#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cstring>

#include "engine/base/Singleton.h"
#include "engine/render/QuadBatch.h"

namespace engine {

static const AssetKind<Texture> s_textures({".png", ".jpg"}, &Texture::decode, &Texture::missing);

namespace {

Image board(int side, Color light, Color dark) {
    Image image(side, side);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const uint32_t pixel = premultiplied((x / 16 + y / 16) % 2 ? dark : light);
            std::memcpy(image.at(x, y), &pixel, sizeof(pixel));
        }
    return image;
}

// They outlive any window, and so they keep their pixels.
struct StandIns {
    TexturePointer white = std::make_shared<Texture>(board(1, {}, {}), TextureWrap::Clamp, Texture::Use::Canvas);
    TexturePointer missing = std::make_shared<Texture>(board(64, {1, 0, 1, 1}, {0.15f, 0, 0.15f, 1}),
                                                       TextureWrap::Clamp, Texture::Use::Canvas);
};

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

Texture::Texture(Image image, TextureWrap wrap, Use use)
    : m_image(std::move(image)), m_width(m_image.width), m_height(m_image.height), m_wrap(wrap), m_use(use) {}

TexturePointer Texture::decode(std::string bytes, const std::string& name) {
    auto measured = Image::measure(bytes, name);
    if (!measured) return nullptr;
    auto texture = std::make_shared<Texture>(std::move(*measured));
    texture->m_decoding =
        std::async(std::launch::async, [bytes = std::move(bytes), name] { return Image::decode(bytes, name); });
    return texture;
}

void Texture::takeDecoded() {
    if (!m_decoding.valid()) return;
    auto decoded = m_decoding.get();
    m_image = decoded ? std::move(*decoded) : Image(m_width, m_height);
    if (!decoded)
        for (size_t i = 0; i < m_image.pixels.size(); ++i) m_image.pixels[i] = i % 4 == 1 ? 0 : 255;
}

void Texture::write(int x, int y, const Image& part) {
    const size_t rowBytes = size_t(part.width) * part.channels;
    for (int row = 0; row < part.height; ++row) std::memcpy(m_image.at(x, y + row), part.at(0, row), rowBytes);
    const bool unchanged = m_firstChangedRow == m_endChangedRow;
    m_firstChangedRow = unchanged ? y : std::min(m_firstChangedRow, y);
    m_endChangedRow = std::max(m_endChangedRow, y + part.height);
}

void Texture::growTo(int height) {
    m_image.pixels.resize(size_t(m_width) * height * m_image.channels);
    m_image.height = m_height = height;
}

void Texture::bind(int unit) {
    glActiveTexture(GL_TEXTURE0 + unit);
    const bool isOnCard = m_texture && m_heightOnCard == m_height;
    if (isOnCard)
        glBindTexture(GL_TEXTURE_2D, m_texture.name());
    else
        upload();
    if (isOnCard && m_firstChangedRow != m_endChangedRow) sendRows(m_firstChangedRow, m_endChangedRow);
    m_firstChangedRow = m_endChangedRow = 0;
}

uint32_t Texture::nameOnCard() {
    bind(0);
    return m_texture.name();
}

void Texture::upload() {
    takeDecoded();
    m_texture = makeTexture();
    m_heightOnCard = m_height;
    glBindTexture(GL_TEXTURE_2D, m_texture.name());
    const bool isCoverage = m_image.channels == 1;
    const bool hasSmallerCopies = m_use == Use::Picture;
    int levels = 1;
    if (hasSmallerCopies)
        while ((std::max(m_width, m_height) >> levels) > 0) ++levels;
    glTexStorage2D(GL_TEXTURE_2D, levels, isCoverage ? GL_R8 : GL_RGBA8, m_width, m_height);
    const GLint wrap = m_wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasSmallerCopies ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR);
    if (m_image.pixels.empty()) return;  // its pixels went with an earlier context
    sendRows(0, m_height);
    if (hasSmallerCopies) {
        glGenerateMipmap(GL_TEXTURE_2D);
        m_image.pixels = {};
    }
}

void Texture::sendRows(int first, int end) const {
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, m_width, end - first, m_image.channels == 1 ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, m_image.at(0, first));
}

}  // namespace engine
