#pragma once

// The card of a player: picture, name, country, trophies and level. Every part may be missing.

#include <optional>

#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"
#include "hunt/archer/ArcherPlayer.h"
#include "pages/profile/PhotoManager.h"

namespace archery {

class UIProfile : public MonoBehaviourObject {
public:
    Ref<UILabel> m_labelLevel;
    Ref<UITexture> m_texPlayer;
    Ref<UILabel> m_labelName;
    Ref<UITexture> m_texCountry;
    Ref<UILabel> m_labelTrophyCount;
    FIELDS(UIProfile, m_labelLevel, m_texPlayer, m_labelName, m_texCountry, m_labelTrophyCount)

    void InitInfo();  // shows an empty card, without a player
    // isTextLevel: shows the level with its text ("Level 5") instead of the bare number.
    void SetPlayerInfo(const ArcherPlayer::Profile& player, bool isTextLevel = false);
    // Shows `trophy`, if given, instead of the archer's own number of trophies.
    void SetPlayerInfo(const ArcherPlayer* player, std::optional<int32_t> trophy = {});

private:
    ProfilePicture m_picture;
};

}  // namespace archery
