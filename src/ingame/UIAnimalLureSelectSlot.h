#pragma once

// The card of a lure in a duel: the animal, the lure's level and its cards for the next one, and marks for the
// chosen, the winning and the locked one. A tap reports the animal.

#include <functional>

#include "assets/ResourceManager.h"
#include "core/MonoBehaviourObject.h"
#include "data/account/AnimalLureEquipment.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIPanel.h"
#include "engine/ui/UIProgressBar.h"
#include "engine/ui/UITexture.h"
#include "hunt/RoundScores.h"

namespace archery {

class UIAnimalLureSelectSlot : public MonoBehaviourObject {
public:
    using TapCallback = std::function<void(int32_t animalID, bool isLock)>;

    Ref<UILabel> m_labelName;
    Ref<UITexture> m_texAnimal, m_texBackRarity;
    Ref<UILabel> m_labelLevel, m_labelLevelCount;
    Ref<UIProgressBar> m_GaugeLevel;
    Ref<SceneObject> m_objLevelUp;
    Ref<UILabel> m_labelClass;
    Ref<SceneObject> m_objSelect, m_objLock, m_objWinning;
    Ref<UIGrid> m_gridChallangeInfo;
    Ref<SceneObject> m_objChampionshipIcon, m_objEventQuestIcon;
    FIELDS(UIAnimalLureSelectSlot, m_labelName, m_texAnimal, m_texBackRarity, m_labelLevel, m_labelLevelCount,
           m_GaugeLevel, m_objLevelUp, m_labelClass, m_objSelect, m_objLock, m_objWinning, m_gridChallangeInfo,
           m_objChampionshipIcon, m_objEventQuestIcon)

    // Without a lure, or an animal that the design tables know, the card is locked and ignores taps.
    void SetAnimalInfo(const SelectAnimalLureInfo* info, TapCallback callback);  // with the player's lure of it
    void SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure, TapCallback callback);

    void SetSelect(bool isSelect, bool isCollider);
    void SetCollider(bool enable);  // whether it can be tapped
    void SetVisibleWinning(bool isVisible);
    void RefreshChallangeInfo(bool isChampionship, bool isEventQuest);

    // The card's place among the panels of its page, counted as in the layout.
    int OriPanelDepth() const { return m_oriPanelDepth; }
    void SetPanelDepth(int depth);
    void ResetPanelDepth() { SetPanelDepth(m_oriPanelDepth); }

    int32_t ItemID() const { return m_ItemID; }  // of the animal; 0: none
    bool IsLock() const { return m_isLock; }
    bool IsUpgradeAble() const { return m_isUpgradeAble; }

    void awake() override;

private:
    void SetAnimalInfo(const CRefAnimal& row, int32_t level, int32_t amount);
    void reset();
    void setLevel(const CRefAnimal& row, int32_t level, int32_t amount);
    void OnCompleteIcon(bool isDefault, const std::string& name, AssetEnum type, const AssetObject& icon);

    int32_t m_ItemID = 0;
    bool m_isLock = true, m_isUpgradeAble = false;
    TapCallback m_Callback;
    std::string m_AssetID;  // of the picture asked for
    Ref<UIPanel> m_Panel;
    int m_oriPanelDepth = 0, m_panelDepth = 0;
};

}  // namespace archery
