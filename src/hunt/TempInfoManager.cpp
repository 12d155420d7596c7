/*
 * Switches four tuning times between their saved defaults and the equipped bow's values.
 * SetOriData has to run before a bow is applied, as OnAwake does, or Clear would restore the bow's
 * values.
 */
#include "hunt/TempInfoManager.h"

#include "engine/object/ComponentRegistry.h"
#include "player/account/BowEquipment.h"

namespace archery {

REGISTER_COMPONENT(TempInfoManager);

void TempInfoManager::OnAwake() {
    SetOriData();
}

void TempInfoManager::SetOriData() {
    m_OriZoomInMainCamTime = ZoomInMainCamTime;
    m_OriZoomInPlayerCamTime = ZoomInPlayerCamTime;
    m_OriZoomOutTIme = ZoomOutTIme;
    m_OriAimBonusWaitingTime = AimBonusWaitingTime;
}

void TempInfoManager::SetInGameTempInfoData(const BowEquipment* bow) {
    if (!bow) return;
    // Both cameras get the same draw time, so their zooms stay in step.
    ZoomInMainCamTime = ZoomInPlayerCamTime = bow->DrawTime();
    ZoomOutTIme = bow->ReloadTime();
    AimBonusWaitingTime = bow->Accuracy();
}

void TempInfoManager::Clear() {
    ZoomInMainCamTime = m_OriZoomInMainCamTime;
    ZoomInPlayerCamTime = m_OriZoomInPlayerCamTime;
    ZoomOutTIme = m_OriZoomOutTIme;
    AimBonusWaitingTime = m_OriAimBonusWaitingTime;
}

}  // namespace archery
