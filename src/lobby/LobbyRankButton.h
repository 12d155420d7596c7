#pragma once

// The home page's button for a ranking. Its badge appears when the player's score has risen since they last opened the
// ranking; for the championship, also while the player has no score.

#include "engine/object/SceneObject.h"
#include "engine/ui/UILabel.h"
#include "net/game/RankingInfos.h"

namespace archery {

using namespace engine;

class LobbyRankButton {
public:
    struct Parts {
        Ref<SceneObject> button;
        Ref<SceneObject> off;  // lies over the button between two seasons
        Ref<SceneObject> badge;
        Ref<UILabel> rank;
    };

    LobbyRankButton(ERankingType type, std::string_view storedName);
    void SetParts(Parts parts) { m_parts = std::move(parts); }

    void SetVisible(bool isVisible);
    void RefreshSeason();
    void RefreshRank();
    void SetSeen();

private:
    void showRank(int32_t rank);

    ERankingType m_type;
    std::string m_seasonKey, m_scoreKey;  // in the settings
    Parts m_parts;
    int32_t m_score = 0;
};

}  // namespace archery
