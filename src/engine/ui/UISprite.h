#pragma once

// Shows a picture of an atlas by name. An unknown name shows a placeholder picture.

#include "engine/ui/UIAtlas.h"
#include "engine/ui/UIBasicSprite.h"

namespace engine {

class UISprite : public UIBasicSprite {
public:
    std::shared_ptr<UIAtlas> atlas;
    std::string spriteName;
    FIELDS_DERIVED(UISprite, UIBasicSprite, atlas, spriteName)

    void MakePixelPerfect() override;

protected:
    uint64_t appearanceHash() const override { return UIAppearanceHash::of(*this); }
    void fill(UICanvas& canvas) override;
    TexturePointer picture() const override { return data() ? atlas->texture() : Texture::missing(); }
    Source source() const override;
    Rect drawnArea() const override;

private:
    const UISpriteData* data() const { return atlas ? atlas->sprite(spriteName) : nullptr; }

    std::string m_reportedName;
};

}  // namespace engine
