#include <algorithm>

#include "server/Rules.h"

namespace archery {

// Names are counted as the client counts them, in UTF-16 units. Nothing for malformed text or for
// characters that would disturb a line of text.
static std::optional<int32_t> lengthOfName(std::string_view name) {
    int32_t length = 0;
    for (size_t i = 0; i < name.size();) {
        const auto lead = static_cast<unsigned char>(name[i]);
        const size_t size = lead < 0x80 ? 1 : lead >= 0xC2 && lead < 0xE0 ? 2 : (lead & 0xF0) == 0xE0 ? 3 : 4;
        if (lead < 0x20 || lead == 0x7F || (lead >= 0x80 && lead < 0xC2) || lead > 0xF4 || i + size > name.size())
            return std::nullopt;
        for (size_t k = 1; k < size; ++k)
            if ((name[i + k] & 0xC0) != 0x80) return std::nullopt;
        length += size == 4 ? 2 : 1;
        i += size;
    }
    return length;
}

CChangeNickNameAck answer(Visit& visit, const CChangeNickNameReq& request) {
    static constexpr TimeSpan BetweenChanges = TimeSpan::seconds(86'400);
    CNotifyNickNameInfo& nickName = visit.account.State.NickName;
    const auto config = [&](std::string_view name, int32_t fallback) {
        const CRefCommonConfig* row = visit.tables.FindRefCommonConfig(name);
        return configNumber(row ? &row->Value : nullptr, fallback);
    };
    const auto length = lengthOfName(request.NickName);
    require(length.has_value(), EErrorCode::INVALID);
    require(*length >= config("PlayerName_WordLimitMin", 2), EErrorCode::PROFILE_NICK_NAME_IS_TOO_SHORT);
    require(*length <= config("PlayerName_WordLimitMax", 12), EErrorCode::PROFILE_NICK_NAME_IS_TOO_LONG);
    require(request.NickName.find_first_not_of(' ') != std::string::npos, EErrorCode::INVALID);
    require(request.NickName != nickName.NickName, EErrorCode::PROFILE_NICK_NAME_IS_SAME);
    require(!nickName.ChangeableTime || hasCome(*nickName.ChangeableTime, visit.now),
            EErrorCode::PROFILE_REMAIN_NICK_NAME_CHANGEABLE_TIME);
    if (nickName.ChangedCnt > 0)  // the first one is free
        pay(visit, ECostType::Cash,
            config("PlayerName_Change_CostStart", 100) +
                int64_t{config("PlayerName_Change_CostIncrement", 50)} * (nickName.ChangedCnt - 1));
    nickName = {request.NickName, nickName.ChangedCnt + 1, visit.now + BetweenChanges};
    return {EErrorCode::SUCCESS, request.NickName};
}

CChangePushConfigAck answer(Visit& visit, const CChangePushConfigReq& request) {
    EPushConfigLevel& level = visit.account.State.Push.PushConfigLevel;
    if (request.PushConfigLevel > EPushConfigLevel::PushOff) return {EErrorCode::INVALID, level};
    level = request.PushConfigLevel;
    return {EErrorCode::SUCCESS, level};
}

// Clients report step None when they log out: a finished tutorial stays finished.
void answer(Visit& visit, const CNotifyCompletedTutorialInfo& report) {
    ETutorialStep& step = visit.account.State.Tutorial.TutorialStep;
    step = std::max(step, report.TutorialStep);
}

}  // namespace archery
