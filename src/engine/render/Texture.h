#pragma once

// A picture that can be drawn. It knows its size without a graphics context, waits packed in memory, goes
// to the graphics card with the first frame that shows it and leaves that again when nobody has seen it
// for a while. Only a texture that is written to keeps its pixels at hand.

#include <chrono>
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
    ~Texture() override;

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

    // For the main loop, once a frame: the pictures that were last drawn longer ago leave the card, or as many as
    // there is time for. Answers how many.
    static size_t releaseUnseen(std::chrono::seconds longer = std::chrono::seconds(60));

    static const TexturePointer& white();    // one white pixel: plain coloured areas
    static const TexturePointer& missing();  // a chequered board that nobody can overlook

protected:
    uint32_t nameOnCard();

private:
    using Clock = std::chrono::steady_clock;

    void upload();
    static void sendRows(const Image& from, int first, int end, int level = 0, int top = 0);

    Image m_image;         // of a canvas
    PackedImage m_packed;  // of a picture
    std::future<PackedImage> m_decoding;
    int m_width;
    int m_height;
    int m_channels;
    TextureWrap m_wrap;
    Use m_use;
    int m_firstChangedRow = 0;
    int m_endChangedRow = 0;
    int m_heightOnCard = 0;
    GpuObject m_texture;
    Clock::time_point m_lastDrawn;
};

}  // namespace engine
