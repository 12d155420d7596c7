#pragma once

// The divisions of the league, alone and as a list with the highest on top. Several pages show them.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "pages/profile/PhotoManager.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

struct CRefWinPointDivision;

class UIWinpointDivisionInfo : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelDivisionName;
    Ref<UITexture> m_texDivision;
    FIELDS(UIWinpointDivisionInfo, m_labelDivisionName, m_texDivision)

    const CRefWinPointDivision* SetDivisionInfo(int32_t divisionID);  // answers its row; null: nothing has changed
};

class UISlotWinpointDivision : public UIWinpointDivisionInfo {
public:
    Ref<SceneObject> m_objBenefit;  // more cards in chests
    Ref<UILabel> m_labelBenefit;
    Ref<SceneObject> m_objNone, m_objMe;
    Ref<UITexture> m_texMe;
    Ref<SceneObject> m_objOther, m_objArrow;
    FIELDS_DERIVED(UISlotWinpointDivision, UIWinpointDivisionInfo, m_objBenefit, m_labelBenefit, m_objNone, m_objMe,
                   m_texMe, m_objOther, m_objArrow)

    int32_t DivisonID() const { return m_DivisonID; }
    void UpdateData(int32_t divisionID, int32_t myDivisionID);
    // The player's picture goes to another division's row.
    Routine MoveTexture(Ref<UISlotWinpointDivision> to, float delayTime, float time);

    void awake() override;

private:
    int32_t m_DivisonID = 0;
    Vec3 m_texOriPos{0};
    ProfilePicture m_picture;
};

// Fills the rows of the list of all divisions; then it has to be shown.
void FillDivisions(const Ref<CustomUIWrapContent>& list, int32_t myDivisionID);
// With the player's own in the middle.
void ShowDivisions(const Ref<CustomUIWrapContent>& list, int32_t myDivisionID, std::function<void()> onSettled = {});

}  // namespace archery
