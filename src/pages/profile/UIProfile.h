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

    void InitInfo();  // nobody is known yet
    // The level as a bare number, or in words.
    void SetPlayerInfo(const ArcherPlayer::Profile& player, bool isTextLevel = false);
    // Without a number of its own, the trophies that the archer came with.
    void SetPlayerInfo(const ArcherPlayer* player, std::optional<int32_t> trophy = {});

private:
    ProfilePicture m_picture;
};

}  // namespace archery
