#pragma once

// The boosters and the radar in the displays of solo hunt and duel. The strip of boosters appears first, then the radar
// if the player has one, and only then are touches handled. The radar shows one animal at a time: a tap on the radar
// shows the next animal and turns the archer to it; otherwise it shows the animal in the aim.

#include <optional>
#include <set>

#include "engine/ui/UIGrid.h"
#include "engine/ui/UITexture.h"
#include "ingame/display/PanelIngameAim.h"
#include "pages/cards/UIConsumItemInfo.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UIStarPoint.h"

namespace archery {

class PanelIngameRadar : public PanelIngameAim {
public:
    // --- set in the template ---
    Ref<Animation> m_aniRader;
    Ref<SceneObject> m_btnRader;
    Ref<SceneObject> m_objSearch, m_objFindAnimal;  // the radar without an animal; with one
    Ref<UITexture> m_texFindAnimal;
    Ref<UILabel> m_labelFindAnimalScore, m_labelFindAnimalName, m_labelFindAnimalWeight;
    Ref<UIStarPoint> m_spFindAnimalFur;
    Ref<SceneObject> m_objBooster;
    Ref<Animation> m_aniBooster;
    Ref<UIGrid> m_gridConsumItem;
    std::vector<Ref<UIConsumItemInfo>> m_listCounsumItems;  // one for each effect
    FIELDS_DERIVED(PanelIngameRadar, PanelIngameAim, m_aniRader, m_btnRader, m_objSearch, m_objFindAnimal,
                   m_texFindAnimal, m_labelFindAnimalScore, m_labelFindAnimalName, m_labelFindAnimalWeight,
                   m_spFindAnimalFur, m_objBooster, m_aniBooster, m_gridConsumItem, m_listCounsumItems)

    // The least score for killing this animal; nullopt without an archer or a valid row in the design tables.
    static std::optional<int> PredictedScore(const Animal& animal);

    void OnAwake() override;
    void SetCameraRot(bool isPressed) override;
    void SetPointMoveTime() override;
    bool CheckAnimalInAim() override;
    void SetShotStep(ShotSteps step, bool isEvent) override;

protected:
    void useBoosters(const std::set<EConsumableItemEffectType>& effects);     // for the hunt that begins now
    void SetVisibleBooster(bool isVisible, bool isRader, bool isActiveGame);  // isActiveGame: then enables touches
    virtual void SetFindAnimalInfo(Animal* animal, bool isMoveAim);
    void StopRaderAnimalCoroutine();

private:
    void OnClickRader();
    void SetVisibleBtnRader(bool isVisible);
    float CheckFindAnimal() const;  // degrees from the camera's view to the radar's animal; right is positive
    Routine showControls(bool isRader);
    Routine turnToAnimal();

    Ref<Animal> m_CurrFindAnimal;
    int m_IndexFindAnimal = 0;
    AssetPicture m_animalIcon;
    RoutineSlot m_RaderAnimalCoroutine, m_RaderAppearAniCoroutine, m_BoosterAppearAniCoroutine;
};

}  // namespace archery
