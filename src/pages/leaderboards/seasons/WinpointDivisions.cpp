/*
 * Draws single divisions and the list of them all. ShowDivisions() installs the callback from
 * FillDivisions() and resets the list, which then has UpdateData() fill each row. MoveTexture()
 * shifts the player's picture out of its row, and the next UpdateData() puts it back. The list
 * relies on division IDs running from 1 to the number of divisions without gaps.
 */
#include "pages/leaderboards/seasons/WinpointDivisions.h"

#include "assets/ResourceManager.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/RankingTables.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIWinpointDivisionInfo);
REGISTER_COMPONENT(UISlotWinpointDivision);

using namespace GameObjectUtility;

const CRefWinPointDivision* UIWinpointDivisionInfo::SetDivisionInfo(int32_t divisionID) {
    const CRefWinPointDivision* row = CReferenceManager::Instance().FindRefWinPointDivision(divisionID);
    if (!row) return nullptr;
    SafeText(m_labelDivisionName, LocalizeUtility::Localize(row->DivisionName));
    if (m_texDivision)
        m_texDivision->mainTexture = ResourceManager::GetRankingWinpointDivisionIcon(row->DivisionEmblemAssetID);
    return row;
}

// --- a row ---

void UISlotWinpointDivision::awake() {
    // Remembers the picture's place before MoveTexture() can change it; UpdateData() returns to
    // it.
    if (m_texMe) m_texOriPos = m_texMe->object().localPosition();
}

void UISlotWinpointDivision::UpdateData(int32_t divisionID, int32_t myDivisionID) {
    const CRefWinPointDivision* row = SetDivisionInfo(divisionID);
    // For an unknown division the row keeps its former content, including the ID that DivisonID()
    // reports.
    if (!row) return;
    m_DivisonID = divisionID;
    const bool isMine = divisionID == myDivisionID;
    SafeSetActive(m_objMe, isMine);
    SafeSetActive(m_objOther, !isMine);
    // Rows are reused, and an earlier MoveTexture() may have left the picture at the height of
    // another row.
    if (m_texMe) m_texMe->object().setLocalPosition(m_texOriPos);
    m_picture.ShowMine(m_texMe);
    const bool hasBenefit = row->DivisionBonusValue > 0;
    SafeSetActive(m_objBenefit, hasBenefit);
    SafeSetActive(m_objNone, !hasBenefit);
    SafeText(m_labelBenefit, "+" + UIUtility::GetPercent(row->DivisionBonusValue));
    SafeSetActive(m_objArrow, divisionID > 1);
}

Routine UISlotWinpointDivision::MoveTexture(Ref<UISlotWinpointDivision> to, float delayTime, float time) {
    co_await seconds(delayTime);
    if (!m_texMe || !to || !to->m_texMe) co_return;
    // World positions are used because the two pictures sit in different rows, whose local
    // coordinates cannot be compared. Only the height changes: from 100 to 300, t = 0.25 gives
    // 150.
    const Vec3 start = m_texMe->object().position();
    const float end = to->m_texMe->object().position().y;
    Routine movement = UIUtility::EachFrame(time, [=, this](float t) {
        m_texMe->object().setPosition({start.x, std::lerp(start.y, end, t), start.z});
    });
    co_await std::move(movement);
}

// --- all of them ---

static int32_t divisionCount() {
    return static_cast<int32_t>(CReferenceManager::Instance().GetRefWinPointDivisions().size());
}

void FillDivisions(const Ref<CustomUIWrapContent>& list, int32_t myDivisionID) {
    if (!list) return;
    // The division is captured by value, so a change of division needs a new callback. Index 0 is
    // the top row: with 10 divisions it shows 10, and index 9 shows 1.
    list->onInitializeItem = [=](SceneObject* go, int, int index) {
        auto* slot = go->getComponent<UISlotWinpointDivision>();
        if (slot) slot->UpdateData(divisionCount() - index, myDivisionID);
    };
}

void ShowDivisions(const Ref<CustomUIWrapContent>& list, int32_t myDivisionID, std::function<void()> onSettled) {
    FillDivisions(list, myDivisionID);
    // With 10 divisions and the player in 4, the centred index is 6, whose row shows 10 - 6 = 4. A
    // player without a division counts as being in 1, the bottom row; with 0 the index would lie
    // past the end.
    const int32_t count = divisionCount();
    if (list)
        list->ResetContents(count, count - std::max(myDivisionID, 1), WrapContentMoveTypes::Center,
                            std::move(onSettled));
}

}  // namespace archery
