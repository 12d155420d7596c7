#pragma once

// Shows a mark over every animal, and the banner that names the killing shot. Lies under the display of a hunt. While
// this panel is open, it subscribes to the events for new animals and for hits.

#include "ingame/display/PanelInGameProfileObject.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelInGameProfile : public UIPopupPanel {
public:
    Ref<Transform> m_Parent;
    Ref<SceneObject> m_objBase;  // template of the marks
    Ref<Animation> m_aniShotResult;
    Ref<SceneObject> m_HeartShot, m_LungShot, m_HeadShot, m_BodyShot;
    Ref<SceneObject> m_Critical;
    FIELDS_DERIVED(PanelInGameProfile, UIPopupPanel, m_Parent, m_objBase, m_aniShotResult, m_HeartShot, m_LungShot,
                   m_HeadShot, m_BodyShot, m_Critical)

    void SetAnimal(Animal* animal);
    void SetDamage(Animal* animal, int32_t hitType, bool isCritical);  // call it after the damage is applied
    void SetDetect(Animal* animal);
    void SetVisibleHP(bool isVisible);  // of all wounded animals
    void SetVisibleHPAimTarget(Animal* animal, bool isVisible);
    bool IsKillShown() const { return m_aniShotResult && m_aniShotResult->object().activeSelf(); }

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    PanelInGameProfileObject* find(const Animal* animal) const;
    PanelInGameProfileObject* freeObject();
    void clearObjects();
    void showKill(int32_t hitType, bool isCritical);
    Routine playShotResult();

    std::vector<Ref<PanelInGameProfileObject>> m_listObjects;
    RoutineSlot m_AnimaitonCoroutine;  // plays the banner
};

}  // namespace archery
