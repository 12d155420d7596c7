#pragma once

#include <cstdint>
#include <functional>

#include "net/game/ProtocolEnums.h"
#include "ui/panels/NoticeAnswer.h"

namespace archery {

// The one rule for everything that costs coins or cash: who has enough buys, anybody else is told so, and
// `afterNotice` follows their OK. The server takes the money.
void PayOrNotice(ECostType type, int32_t price, const std::function<void()>& buy, NoticeAnswer afterNotice = {});

}  // namespace archery
