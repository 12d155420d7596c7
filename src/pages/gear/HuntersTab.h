#pragma once

// The gear page's third tab: the hunters that the player can play as, and the bonus of each. The selected hunter is
// shown in the dressing room; only equipping or buying a hunter is sent to the server.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "engine/ui/UITexture.h"
#include "pages/gear/GearTab.h"

namespace archery {

struct CRefCharacter;

class HuntersTab : public GearTab {
public:
    using GearTab::GearTab;

    int32_t Chosen() const { return m_SelectCharacterID; }

    void Awake() override;
    void Open() override;
    void Refresh() override;
    void Turn(float degrees) override;
    void Close() override;
    void Forget() override { m_SelectCharacterID = 0; }

private:
    void SelectCharacterSlot(int32_t characterID);
    void SetCharacterInfo();

    int32_t m_SelectCharacterID = 0;  // 0: none
};

class UISlotCharacterInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texCharacter, m_texBackRarity;
    Ref<UILabel> m_labelName, m_labelRarity;
    Ref<UISprite> m_sprRarity;
    Ref<SceneObject> m_objLock, m_objSelect, m_objEquipped, m_objNew;
    FIELDS(UISlotCharacterInfo, m_texCharacter, m_texBackRarity, m_labelName, m_labelRarity, m_sprRarity, m_objLock,
           m_objSelect, m_objEquipped, m_objNew)

    void UpdateData(const CRefCharacter& character, bool isSelect);
};

}  // namespace archery
