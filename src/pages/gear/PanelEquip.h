#pragma once

#include "pages/gear/EquipHunters.h"
#include "ui/controls/UIObjectToggle.h"

namespace archery {

// The equipment page: bows, mastery, characters and, of a character, the costumes. What it shows in 3D stands in
// the lobby's showcase.
class PanelEquip : public EquipHunters {
public:
    NESTED_ENUM(EquipStateType, int32_t, Bow = 0, BowMastery, Character, Costume)

    // What is there in one state; some of it in others, too.
    struct PanelEquipInfo {
        EquipStateType EquipState = EquipStateType::Bow;
        std::vector<Ref<SceneObject>> ListObjects;
        FIELDS(PanelEquipInfo, EquipState, ListObjects)

        void SetVisible(bool isVisible) const;
    };
    Ref<UIObjectToggleController> m_ToggleController;
    std::vector<PanelEquipInfo> m_listEquipStateInfos;
    FIELDS_DERIVED(PanelEquip, EquipHunters, m_ToggleController, m_listEquipStateInfos)

    static void PlayPopupEquipItem();
    static void PlayPopupEquipItemMoveUIBow(int32_t countryID, int32_t bowID);

    PopupTopInfoState State() const override { return PopupTopInfoState::EquipItem; }
    Back OnBack(bool isOnlyPage) override;
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    void listen(bool isListening);
    void SetEquipState(EquipStateType type);
    void OnToggleClick(EquipStateType type);
    void OpenEquipState(EquipStateType type);
    void CloseEquipState(EquipStateType type);
    void ShowObjects(EquipStateType type);
    void Refresh();
    void turnShowcase(Vec2 movement);

    EquipStateType m_CurrStateType = EquipStateType::Bow;
};

}  // namespace archery
