/*
 * Fills the picture and the name of a chest through separate steps, so that derived classes can
 * change the icon, the name or the picture's scale alone.
 */
#include "pages/chests/UIChestInfo.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIChestInfo);

using GameObjectUtility::SafeSetActive;

void UIChestInfo::SetChestInfo(const std::string& assetID, const std::string& name) {
    SetChestIcon(assetID);
    SetChestName(name);
}

void UIChestInfo::SetChestIcon(const std::string& assetID) {
    SafeSetActive(m_texChest, !assetID.empty());
    // Also called with an empty ID, so m_icon hears of the change when the picture is hidden.
    m_icon.Show(m_texChest, assetID, ResourceManager::GetChestIcon);
}

void UIChestInfo::SetChestName(const std::string& name) {
    SafeSetActive(m_labelChestName, !name.empty());
    GameObjectUtility::SafeText(m_labelChestName, name);
}

void UIChestInfo::SetScaleTexture(float scale) {
    if (m_texChest) m_texChest->object().setLocalScale(Vec3(scale));
}

}  // namespace archery
