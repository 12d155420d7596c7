#pragma once

// A stage in a list. A locked stage shows the player level that unlocks it.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

struct CRefStage;

class UISlotStageInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelStageName;
    Ref<UITexture> m_texStage, m_texCountry;
    Ref<SceneObject> m_objSelect, m_objLock;
    Ref<UILabel> m_labelLock;
    FIELDS(UISlotStageInfo, m_labelStageName, m_texStage, m_texCountry, m_objSelect, m_objLock, m_labelLock)

    void UpdateData(const CRefStage& stage, bool isSelect);

private:
    AssetPicture m_icon;
};

// In the animal book, the slot also shows the number of new and upgradable lures.
class PanelAnimalBookStageSlot : public UISlotStageInfo {
public:
    Ref<SceneObject> m_objNewMark;
    Ref<UILabel> m_labelNew;
    FIELDS_DERIVED(PanelAnimalBookStageSlot, UISlotStageInfo, m_objNewMark, m_labelNew)

    void UpdateData(const CRefStage& stage, bool isSelect);
};

}  // namespace archery
