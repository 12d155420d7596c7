#pragma once

// A picture that can be drawn. It knows its size without a graphics context and goes to the
// graphics card when it is first drawn. A texture that is written to later keeps its pixels in
// memory; all others give them up once the card has them.

#include <future>
#include <string>

#include "engine/base/Enum.h"
#include "engine/object/Resources.h"
#include "engine/render/Graphics.h"
#include "engine/render/Image.h"

namespace engine {

ENUM(TextureWrap, uint8_t, Clamp, Repeat)

class Texture;
using TexturePointer = std::shared_ptr<Texture>;

class Texture : public Asset {
public:
    // A canvas is written to, a target is drawn into; both have no smaller copies.
    enum class Use : uint8_t { Picture, Canvas, Target };

    explicit Texture(Image image, TextureWrap wrap = TextureWrap::Clamp, Use use = Use::Picture);

    // Decodes the picture in the background; whoever draws it first waits for that. None when the bytes
    // do not begin like a picture; one that breaks off later is drawn in a colour that nobody can overlook.
    static TexturePointer decode(std::string bytes, const std::string& name);

    int width() const { return m_width; }
    int height() const { return m_height; }

    // Its first row of texels is the lowest one, as it is with everything that the graphics card draws.
    bool isBottomUp() const { return m_use == Use::Target; }

    // Only for a canvas.
    void write(int x, int y, const Image& part);
    void growTo(int height);

    void bind(int unit);  // needs a context

    static const TexturePointer& white();    // one white pixel: plain coloured areas
    static const TexturePointer& missing();  // a chequered board that nobody can overlook

protected:
    uint32_t nameOnCard();

private:
    void takeDecoded();
    void upload();
    void sendRows(int first, int end) const;

    Image m_image;
    std::future<std::optional<Image>> m_decoding;
    int m_width;
    int m_height;
    TextureWrap m_wrap;
    Use m_use;
    int m_firstChangedRow = 0;
    int m_endChangedRow = 0;
    int m_heightOnCard = 0;
    GpuObject m_texture;
};

}  // namespace engine
