#pragma once

// The player's account: updated by the game server's notices, read by the screens. It survives scene changes and
// logouts: a logout returns to the title, where the same player logs in again. Main thread only.

#include <optional>

#include "engine/base/Singleton.h"
#include "net/game/ProfileInfos.h"
#include "net/game/ShopInfos.h"
#include "player/account/OwnedItems.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CLoginAck;
struct CNotifyMoneyInfo;
struct CNotifyExpInfo;
struct CNotifyDuelMatchRecordInfo;
struct CNotifyCardCurationProductInfos;
struct CNotifyInterlockedPlatformInfos;
struct CNotifyNickNameInfo;
struct CNotifyProfileRankingCareersInfo;
struct CNotifyTutorialStepInfo;
}  // namespace GS2CProtocolData

class AccountManager : public Singleton<AccountManager>, public OwnedItems, private Tracked {
public:
    AccountManager();

    // --- who plays ---
    int64_t PID() const { return m_PID; }  // 0: a player whom the server has yet to create
    const std::string& AccessKey() const { return m_AccessKey; }
    const std::string& CountryCode() const { return m_CountryCode; }
    bool IsMyPidCheck(int64_t pid) const { return pid == m_PID; }

    void Load();
    bool IsStoredPlayerKnown() const { return m_isStored; }  // false: a player is stored but cannot be read now
    bool Save(int64_t pid, const std::string& accessKey);    // false: not stored, the next start would lose the player

    // --- login ---
    void Login(const CLoginAck& packet);
    Signal<> OnLogin;
    bool IsLoggedIn() const;  // the login answer and all notices about the account have arrived
    // Ends the session and returns to the title.
    void Logout();
    // Ends the session and stores another player, who logs in next. Returns false and changes nothing if storing fails.
    bool SwitchPlayer(int64_t pid, const std::string& accessKey);

    // --- notices ---
    void SetMoneyInfo(const CNotifyMoneyInfo& packet);
    void SetLevelInfo(const CNotifyExpInfo& packet);
    void SetNickNameInfo(const CNotifyNickNameInfo& packet);
    void SetPlatformInfos(const CNotifyInterlockedPlatformInfos& packet);
    void SetDuelMathInfo(const std::shared_ptr<CNotifyDuelMatchRecordInfo>& packet) { m_DuelMatchInfo = packet; }
    void SetRankingCareersInfo(const std::shared_ptr<CNotifyProfileRankingCareersInfo>& packet) {
        m_RankingCareersInfo = packet;
    }
    void UpdateCurationData(const CNotifyCardCurationProductInfos& packet);
    void UpdateLimitedPurchaseRecord(const Records<CPurchasedLimitedProductInfo>& infos);

    Signal<> RefreshCost;           // coins or cash have changed
    Signal<bool> RefreshLevelInfo;  // true: the player has seen the new level

    // --- money and level ---
    int64_t Coin() const { return m_Coin; }
    int64_t Cash() const { return m_Cash; }
    bool CostCheck(ECostType type, int32_t price) const;
    int32_t Level() const { return m_Level; }
    int32_t Exp() const { return m_Exp; }
    int32_t PrevLevel() const { return m_PrevLevel; }  // as last shown to the player
    int32_t PrevExp() const { return m_PrevExp; }
    bool IsLevelUp() const { return m_PrevLevel != m_Level; }
    void RefreshLevel();
    bool IsUnlockDuel() const { return m_Level >= CommonDefine::UnlockDuelUserLevel; }

    // --- stages ---
    int32_t MaxUnlockStageID() const { return m_MaxUnlockStageID; }
    int32_t PrevMaxUnlockStageID();  // the last one announced to the player
    bool IsUnlockStage() { return PrevMaxUnlockStageID() != m_MaxUnlockStageID; }
    void RefreshUnlockStage();
    int32_t CurrCountryID() const;  // the country of the stage that the lobby shows

    // --- profile ---
    const std::string& FacebookID() const { return m_FacebookID; }  // identifies the profile picture; empty: none
    const std::string& NickName() const { return m_NickName; }
    Signal<> OnNickName;  // the player has changed their name
    int32_t NickNameChangeCount() const { return m_NickNameChangeCount; }
    const std::optional<DateTime>& NickNameChangeableTime() const { return m_NickNameChangeableTime; }
    bool IsNickNameChangeAble() const;
    const CNotifyProfileRankingCareersInfo* RankingCareersInfo() const { return m_RankingCareersInfo.get(); }
    const CNotifyDuelMatchRecordInfo* DuelMatchInfo() const { return m_DuelMatchInfo.get(); }
    int32_t Trophy() const;
    bool HasDuelled() const;
    bool IsFirstDuel() const;  // the next duel is the first, with explanations

    // --- shop ---
    bool IsPU = false;  // the player has paid before; decides which offers are shown
    const Records<CCardCurationProductInfo>& CurationProducts() const { return m_listCardCurationProductInfos; }
    const CCardCurationProductInfo* GetCurationData(uint8_t slot) const;
    bool IsValidCurations() const;
    float GetCurationRemainTime() const;  // seconds
    int32_t GetLimitedPurchaseCount(int32_t productID) const;
    void ClearShopData();

    // --- tutorial ---
    ETutorialStep TutorialStep() const { return m_TutorialStep; }
    void SetTutorialStepInfo(const CNotifyTutorialStepInfo& packet);
    void SetTutorialStep(ETutorialStep step, bool isSendPacket);
    Signal<> TutorialEnded;
    // True if the step is still to come; with isPrevCheck only if it is the next one.
    bool ValidCheckTutorial(ETutorialStep step, bool isPrevCheck) const;
    bool ValidCheckRankDisplay() const;  // the lobby shows only popups about championship rank-ups
    // Counts the first kills: solo hunts show the way to the nearest animal until there are two.
    uint8_t TutorialAnimalFindDirCount();
    void SetTutorialAnimalFindDirCount(uint8_t count);

    // --- around a hunt ---
    void SetPrevItem() { m_PrevInGameLevel = m_Level; }  // remembers the level before the hunt
    bool ValidInGameLevelIncrease() const { return m_PrevInGameLevel < m_Level; }
    static void GameClear();

private:
    void subscribeToServer();
    void CheckLocalData(int64_t pid);
    void endSession(bool isStepReported);  // true: also reports tutorial step None to the server
    void clearAccount();

    bool m_isLoggedIn = false;
    // The first notice of its kind has come since the last logout.
    bool m_isMoneyInfo = false;
    bool m_isLevel = false;
    bool m_isNickNameInfo = false;
    bool m_isTutorial = false;

    int64_t m_PID = 0;
    std::string m_AccessKey;
    bool m_isStored = false;  // m_PID and m_AccessKey match the disk, even if nobody is stored there
    std::string m_CountryCode;
    int64_t m_Coin = 0;
    int64_t m_Cash = 0;
    int32_t m_PrevLevel = 0;
    int32_t m_PrevExp = 0;
    int32_t m_Level = 0;
    int32_t m_Exp = 0;
    std::string m_FacebookID;
    std::string m_NickName;
    int32_t m_NickNameChangeCount = 0;
    std::optional<DateTime> m_NickNameChangeableTime;
    std::shared_ptr<CNotifyProfileRankingCareersInfo> m_RankingCareersInfo;
    std::shared_ptr<CNotifyDuelMatchRecordInfo> m_DuelMatchInfo;
    int32_t m_PrevUnlockStageID = 0;
    int32_t m_MaxUnlockStageID = 1;
    uint8_t m_TutorialAnimalFindDirCount = 0;
    ETutorialStep m_TutorialStep = ETutorialStep::None;
    DateTime m_ResetTime;  // when the offer of curated cards ends
    Records<CCardCurationProductInfo> m_listCardCurationProductInfos;
    std::map<int32_t, std::shared_ptr<CPurchasedLimitedProductInfo>> m_dicLimitedProduct;
    int32_t m_PrevInGameLevel = 0;
};

}  // namespace archery
