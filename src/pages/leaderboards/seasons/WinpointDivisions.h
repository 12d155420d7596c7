#pragma once

// Widgets that several pages use for the league's divisions: a single division, and the list of all divisions with the
// highest on top.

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

    const CRefWinPointDivision* SetDivisionInfo(int32_t divisionID);  // returns its row; null: unknown, nothing changed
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
    // Moves the player's picture to the row of another division.
    Routine MoveTexture(Ref<UISlotWinpointDivision> to, float delayTime, float time);

    void awake() override;

private:
    int32_t m_DivisonID = 0;
    Vec3 m_texOriPos{0};
    ProfilePicture m_picture;
};

// Sets how the list fills its rows with the divisions. The list still has to be refreshed afterwards.
void FillDivisions(const Ref<CustomUIWrapContent>& list, int32_t myDivisionID);
// Shows the list with the player's own division in the middle.
void ShowDivisions(const Ref<CustomUIWrapContent>& list, int32_t myDivisionID, std::function<void()> onSettled = {});

}  // namespace archery
