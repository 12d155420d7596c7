#pragma once

// Loads a picture that the design tables name, and shows it in a widget. A stand-in may be shown until it has loaded.
// If several pictures are requested, only the last one is shown.
//
//     AssetPicture m_icon;
//     m_icon.Show(m_texAnimal, row.IconID, ResourceManager::GetAnimalIcon);

#include "assets/ResourceManager.h"
#include "engine/ui/UITexture.h"

namespace archery {

class AssetPicture : private Tracked {
public:
    using Source = std::function<void(const std::string& name, const delegateAssetLoading& callback)>;

    // Without a name the picture stays as it is.
    void Show(const Ref<UITexture>& widget, const std::string& name, const Source& source);
    void Forget() { m_name.clear(); }  // ignores pictures that are still loading

private:
    std::string m_name;
};

}  // namespace archery
