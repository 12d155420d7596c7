#pragma once

// A widget's picture that is named by the design tables. It may come late, or a stand-in before it; of several
// that were asked for only the last one is shown.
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
    void Forget() { m_name.clear(); }  // whatever is still on its way

private:
    std::string m_name;
};

}  // namespace archery
