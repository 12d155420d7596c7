#pragma once

// Shows one texture of a bundle in a widget: nothing until it has arrived, and nothing if it does not exist.

#include "assets/AssetCallbacks.h"
#include "engine/ui/UITexture.h"

namespace archery {

class AssetLoaderImage : public Component {
public:
    Ref<UITexture> texTarget;  // the one on the same object, unless stated
    FIELDS(AssetLoaderImage, texTarget)

    void awake() override;
    // `makepixel` sizes the widget like the texture.
    void SetUIImageNoDefault(const std::string& name, int save_type, bool load_first, bool makepixel);
    void Clear(bool clear_target);

private:
    void OnResCallbackImg(bool is_default, const std::string& fullname, TexturePointer tex);

    std::string m_filename;
    bool m_isMakePixel = false;
};

}  // namespace archery
