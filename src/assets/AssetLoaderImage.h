#pragma once

// Loads a texture from a bundle and shows it in a widget. The widget is hidden when the texture does not exist.

#include "assets/AssetCallbacks.h"
#include "engine/ui/UITexture.h"

namespace archery {

class AssetLoaderImage : public Component {
public:
    Ref<UITexture> texTarget;  // default: the UITexture of the same object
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
