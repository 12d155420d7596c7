#pragma once

// The pages that the lobby leads to. Whatever has yet to be built tells the player so, and the tutorial does not
// lead there.

#include <cstdint>

#include "net/game/ProtocolEnums.h"

namespace archery::LobbyPages {

bool IsThere(ETutorialStep step);  // the page to which the tutorial leads then

void PlayPopupRankingAnimal();
void PlayPopupRankingChampionship();
void PlayPopupRankingWinpoint();
void PlayPopupQuest(bool isQuest);  // else the quest pass
void PlayPopupEventQuest();         // all campaigns
void PlayPopupEventQuest(int32_t campaignID, bool isDirect);

}  // namespace archery::LobbyPages
