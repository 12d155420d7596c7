#pragma once

// A picture that can be drawn. Its size is known without a graphics context. Its pixels stay compressed in memory, are
// sent to the graphics card when it is first drawn, and are removed from there when it has not been drawn for a while.
// Only a canvas keeps its pixels uncompressed.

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
    // The game writes pixels to a canvas, the graphics card draws into a target. Both have no mipmaps.
    enum class Use : uint8_t { Picture, Canvas, Target };

    explicit Texture(Image image, TextureWrap wrap = TextureWrap::Clamp, Use use = Use::Picture);
    ~Texture() override;

    // Decodes the picture in the background; the first drawing waits for that. Returns null if the bytes do not begin
    // like a picture. One that is damaged further on is shown as a plain magenta area.
    static TexturePointer decode(std::string bytes, const std::string& name);

    int width() const { return m_width; }
    int height() const { return m_height; }

    // True if the first row of texels is the lowest one, as in everything that the graphics card has drawn.
    bool isBottomUp() const { return m_use == Use::Target; }

    // Only for a canvas.
    void write(int x, int y, const Image& part);
    void growTo(int height);

    void bind(int unit);  // needs a context

    // Called by the main loop once a frame: removes pictures from the graphics card that have not been drawn for
    // `unseenFor`, as many as there is time for. Returns their number.
    static size_t releaseUnseen(std::chrono::seconds unseenFor = std::chrono::seconds(60));

    static const TexturePointer& white();    // one white pixel: plain coloured areas
    static const TexturePointer& missing();  // a magenta checkerboard, to be noticed at once

protected:
    uint32_t glName();

private:
    using Clock = std::chrono::steady_clock;

    void upload();
    static void uploadRows(const Image& from, int first, int end, int level = 0, int top = 0);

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
    int m_uploadedHeight = 0;
    GpuObject m_texture;
    Clock::time_point m_lastDrawn;
};

}  // namespace engine
