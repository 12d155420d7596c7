/*
 * Fills a player's card after a duel; without a result, the base class gets no trophy count and
 * the score label gets an empty text.
 */
#include "ingame/duel/UIProfileResultInfo.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIProfileResultInfo);

void UIProfileResultInfo::SetPlayerInfo(const CFieldResultInfo* result, const ArcherPlayer* player) {
    InitInfo();
    UIProfile::SetPlayerInfo(player, result ? std::optional(result->Trophy) : std::nullopt);
    GameObjectUtility::SafeText(m_labelScore, result ? UIUtility::GetNumberChange(result->Score) : std::string());
}

}  // namespace archery
