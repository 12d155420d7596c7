// Requests about the player's nickname, notifications and tutorial step.

#include <algorithm>

#include "data/tables/PlayerTables.h"
#include "engine/base/Utf8.h"
#include "server/Rules.h"

namespace archery {

CChangeNickNameAck answer(Context& context, const CChangeNickNameReq& request) {
    static constexpr TimeSpan BetweenChanges = TimeSpan::seconds(86'400);
    CNotifyNickNameInfo& nickName = context.account.State.NickName;
    const auto config = [&](std::string_view name, int32_t fallback) {
        const CRefCommonConfig* row = context.tables.FindRefCommonConfig(name);
        return configNumber(row ? &row->Value : nullptr, fallback);
    };
    const auto length = static_cast<int32_t>(utf8::utf16Length(request.NickName));
    require(length >= config("PlayerName_WordLimitMin", 2), EErrorCode::PROFILE_NICK_NAME_IS_TOO_SHORT);
    require(length <= config("PlayerName_WordLimitMax", 12), EErrorCode::PROFILE_NICK_NAME_IS_TOO_LONG);
    require(utf8::isReadable(request.NickName), EErrorCode::INVALID);  // others have to tell players apart
    require(request.NickName != nickName.NickName, EErrorCode::PROFILE_NICK_NAME_IS_SAME);
    require(!nickName.ChangeableTime || hasPassed(*nickName.ChangeableTime, context.now),
            EErrorCode::PROFILE_REMAIN_NICK_NAME_CHANGEABLE_TIME);
    if (nickName.ChangedCnt > 0)  // the first one is free
        pay(context, ECostType::Cash,
            config("PlayerName_Change_CostStart", 100) +
                int64_t{config("PlayerName_Change_CostIncrement", 50)} * (nickName.ChangedCnt - 1));
    nickName = {request.NickName, nickName.ChangedCnt + 1, context.now + BetweenChanges};
    return {EErrorCode::SUCCESS, request.NickName};
}

CChangePushConfigAck answer(Context& context, const CChangePushConfigReq& request) {
    EPushConfigLevel& level = context.account.State.Push.PushConfigLevel;
    if (request.PushConfigLevel > EPushConfigLevel::PushOff) return {EErrorCode::INVALID, level};
    level = request.PushConfigLevel;
    return {EErrorCode::SUCCESS, level};
}

// The step never goes back, as clients report step None when they log out. After the first hunt, the tutorial teaches
// how to change lures, and gives the player a second one for that.
void answer(Context& context, const CNotifyCompletedTutorialInfo& report) {
    ETutorialStep& step = context.account.State.Tutorial.TutorialStep;
    step = std::max(step, report.TutorialStep);
    if (step < ETutorialStep::SoloMode || step >= ETutorialStep::LureChange) return;
    const CRefFTUEConfig* second = context.tables.FindRefFTUEConfig("1stChampionship_Example2AnimalID");
    giveLure(context, configNumber(second ? &second->value : nullptr, 0));
}

}  // namespace archery
