#pragma once

// A chest's picture and the line of text below it. An empty string hides its widget.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UIChestInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texChest;
    Ref<UILabel> m_labelChestName;
    FIELDS(UIChestInfo, m_texChest, m_labelChestName)

    void SetChestInfo(const std::string& assetID, const std::string& name);
    void SetChestIcon(const std::string& assetID);
    void SetChestName(const std::string& name);
    void SetScaleTexture(float scale);

private:
    AssetPicture m_icon;
};

}  // namespace archery
