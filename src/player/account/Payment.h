#pragma once

#include <cstdint>
#include <functional>

#include "net/game/ProtocolEnums.h"
#include "ui/panels/NoticeAnswer.h"

namespace archery {

// For everything that costs coins or cash: calls `buy` if the player has enough. Otherwise shows a notice, and calls
// `afterNotice` when the player confirms it. The server takes the money.
void PayOrNotice(ECostType type, int32_t price, const std::function<void()>& buy, NoticeAnswer afterNotice = {});

}  // namespace archery
