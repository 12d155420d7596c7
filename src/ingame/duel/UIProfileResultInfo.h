#pragma once

// A player's card after a duel, with the score.

#include "net/game/FieldInfos.h"
#include "pages/profile/UIProfile.h"

namespace archery {

class UIProfileResultInfo : public UIProfile {
public:
    Ref<UILabel> m_labelScore;
    FIELDS_DERIVED(UIProfileResultInfo, UIProfile, m_labelScore)

    using UIProfile::SetPlayerInfo;
    void SetPlayerInfo(const CFieldResultInfo* result, const ArcherPlayer* player);
};

}  // namespace archery
