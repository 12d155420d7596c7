#pragma once

// Many small pictures in one texture (*.atlas.json):
//   {"format": 1, "texture": "res:UI/Atlas/Common", "scale": 2,
//    "sprites": {"Card": {"rect": [x, y, width, height], "border": [left, right, top, bottom], "padding": [...]}}}
// All measures are in texture pixels, from the top left corner; `scale` pixels make one unit of the interface. The
// border keeps its size when the sprite is stretched. The padding is empty space around the sprite that was left out of
// the texture.

#include <map>
#include <string>

#include "engine/base/Json.h"
#include "engine/object/Resources.h"
#include "engine/render/Texture.h"

namespace engine {

struct UISides {
    float left = 0, right = 0, top = 0, bottom = 0;
};

struct UISpriteData {
    Rect rect;  // in pixels of the texture
    UISides border;
    UISides padding;
};

class UIAtlas : public Asset {
public:
    // Throws JsonError when something is missing or invalid.
    static std::shared_ptr<UIAtlas> read(const json::value& source, const std::string& name);

    const TexturePointer& texture() const { return m_texture; }
    float scale() const { return m_scale; }
    const UISpriteData* sprite(const std::string& name) const;

private:
    TexturePointer m_texture;
    float m_scale = 1;
    std::map<std::string, UISpriteData> m_sprites;
};

}  // namespace engine
