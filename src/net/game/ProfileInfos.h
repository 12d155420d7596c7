/*
 * Plain data records without behaviour of their own, for the login, linked platforms, another
 * player's profile, a ban and the perks of a licence. Each struct repeats its members in FIELDS in
 * the order of their declaration, so a new member has to be added in both places. Parts that may
 * be lacking are a shared_ptr or an optional and start out empty, so readers must test them first;
 * plain numbers and enums start at 0 or None.
 */
#pragma once

// Data of a player's account: login, linked platforms, profile, bans and hunting-licence perks.

#include <memory>
#include <optional>
#include <string>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

using namespace engine;

// An enumerator without a number takes the previous one plus one: in EBanReason, Abuser is 1,
// HackUse 2 and BadManner 3. The numbers themselves are transmitted, so a new value belongs at the
// end; inserted earlier, it would change the meaning of those after it. ETutorialStep::Max takes
// 255, the highest value of a uint8_t; EventQuest is 14, which leaves 15 to 254 for further steps.
ENUM(EPlatformType, uint8_t, None = 0, GooglePlayGames, GameCenter, Facebook)
ENUM(EServerChangeReason, uint8_t, None = 0, GlobalMatching)
ENUM(EBanReason, uint8_t, None = 0, Abuser, HackUse, BadManner, InappropriateProfileImage, InappropriateNickName,
     AccountDeal, Refund, AbnormalAccountCreatedIP)
ENUM(EPushConfigLevel, uint8_t, None = 0, PushOn, NightPushOff, PushOff)
ENUM(EPushConditionType, uint8_t, None = 0, VictoryChestOpenable, VictoryChestUnlockable, DailyGift,
     WinPointRankingSeasonStart, WinPointRankingSeasonDemotionZoneEntry, ChampionshipRankingSeasonStart,
     QuestPassSeasonStart, ClanPassSeasonStart, DuelChest, EventQuestCampaignEnd, Return, ChampionshipRankingSeasonEnd,
     ChampionshipRelegationWarning)
ENUM(ETutorialStep, uint8_t, None = 0, Terms, SoloMode, Championship, LureChange, SoloMode2, Championship2, Quest,
     LureLevelUp, DuelMode, ChestOpen, BoosterItem, DuelModeBoosterItem, DuelModeBoosterItemEnd, EventQuest, Max = 255)
ENUM(ELicensePerkType, uint8_t, None = 0, HuntingCoinIncrease, DuelWinCoinIncrease, AnimalSpawnAdd,
     RarityAnimalWeightIncrease, RarityAnimalFurRankIncrease, RarityAnimalWeightIncItemEffectIncrease,
     RarityAnimalFurRankIncItemEffectIncrease, SpecifiedAnimalWeightIncrease, SpecifiedAnimalFurRankIncrease,
     SpecifiedAnimalWeightIncItemEffectIncrease, SpecifiedAnimalFurRankIncItemEffectIncrease)

struct CLoginInfo {
    int64_t PID = 0;  // 0: no account yet
    std::string AccessKey;
    // Empty braces give the value 0, which is None here and in the other enum members.
    EStoreType StoreType = {};
    std::string BuildVersion;
    std::string LanguageCode;
    EServerChangeReason ServerChangeReason = {};
    std::string PushID;
    EPlatformType PlatformType = {};
    std::string PlatformID;
    std::string PlatformNickName;
    std::string DeviceName;
    std::string DeviceID;  // the device's model name
    std::string OsVersion;
    // Has three states: absent, false and true. A plain `if (IsUnder16)` asks whether there is an
    // answer, not what it is, so an answer of false passes it too.
    std::optional<bool> IsUnder16;  // set only after the player was asked for consent
    FIELDS(CLoginInfo, PID, AccessKey, StoreType, BuildVersion, LanguageCode, ServerChangeReason, PushID, PlatformType,
           PlatformID, PlatformNickName, DeviceName, DeviceID, OsVersion, IsUnder16)
};

// The ID is kept together with its platform type, because the text alone does not tell which
// platform it belongs to.
struct CInterlockedPlatformInfo {
    EPlatformType PlatformType = {};
    std::string PlatformID;
    FIELDS(CInterlockedPlatformInfo, PlatformType, PlatformID)
};

// The other player to whom a platform account is already linked, as shown to the player.
struct CInterlockedPlatformPlayerInfo {
    EPlatformType PlatformType = {};
    std::string PlatformID;
    int16_t PlayerLevel = 0;
    std::string NickName;
    int32_t Trophy = 0;
    int32_t MaxUnlockStageID = 0;
    int64_t Coin = 0;
    int64_t Cash = 0;
    FIELDS(CInterlockedPlatformPlayerInfo, PlatformType, PlatformID, PlayerLevel, NickName, Trophy, MaxUnlockStageID,
           Coin, Cash)
};

// The nested types are scoped to this struct, so CClanInfo here is a different type from the one
// in CPlayerRankingProfileInfo, with other members and number sizes.
struct COpponentProfileInfo {
    struct CClanInfo {
        std::string ClanName;
        int16_t ClanBadgeID = 0;
        FIELDS(CClanInfo, ClanName, ClanBadgeID)
    };

    struct CBestAnimalInfo {
        int32_t AnimalID = 0;
        int32_t Score = 0;
        uint8_t StarRating = 0;
        FIELDS(CBestAnimalInfo, AnimalID, Score, StarRating)
    };

    int64_t PID = 0;
    int16_t Level = 0;
    std::string CountryCode;
    std::string FacebookID;
    std::string NickName;
    int32_t Trophy = 0;
    uint8_t WinPointDivisionID = 0;
    // Null by default, unlike the clan name inside it, which would be empty text; test the pointer
    // before reading either member.
    std::shared_ptr<CClanInfo> ClanInfo;
    int32_t TotalKillAnimalCnt = 0;
    int16_t KillAnimalSpeciesCnt = 0;
    int32_t BestTrophy = 0;
    int32_t DuelWinCnt = 0;
    float DuelWinRate = 0;
    int32_t BestDuelWinningStreakCnt = 0;
    int32_t ChampionshipRankingTop1Cnt = 0;
    int32_t AnimalRankingTop1Cnt = 0;
    int32_t AnimalRankingTop100Cnt = 0;
    // Null until set, so a reader can tell a missing best animal from one with a score of 0.
    std::shared_ptr<CBestAnimalInfo> BestAnimalInfo;
    FIELDS(COpponentProfileInfo, PID, Level, CountryCode, FacebookID, NickName, Trophy, WinPointDivisionID, ClanInfo,
           TotalKillAnimalCnt, KillAnimalSpeciesCnt, BestTrophy, DuelWinCnt, DuelWinRate, BestDuelWinningStreakCnt,
           ChampionshipRankingTop1Cnt, AnimalRankingTop1Cnt, AnimalRankingTop100Cnt, BestAnimalInfo)
};

struct CBannedInfo {
    EBanReason BanReason = {};
    DateTime BannedTime;
    // Absent is a state of its own; it must not be read as a time that has already passed.
    std::optional<DateTime> ExpirationTime;
    FIELDS(CBannedInfo, BanReason, BannedTime, ExpirationTime)
};

struct CLicensePerkInfo {
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    int32_t Value1 = 0;
    // Optional, so a perk without a second value differs from one whose second value is 0.
    std::optional<int32_t> Value2;
    FIELDS(CLicensePerkInfo, StageID, PerkType, Value1, Value2)
};

// Here both values are plain numbers: unlike in CLicensePerkInfo, a missing second value cannot be
// told from 0.
struct CLicensePerkTempValuesInfo {
    int32_t Value1 = 0;
    int32_t Value2 = 0;
    FIELDS(CLicensePerkTempValuesInfo, Value1, Value2)
};

}  // namespace archery
