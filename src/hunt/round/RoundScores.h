#pragma once

// The results of a hunt or duel, from the server's notices: who ended a round with what score, and how the field ended.
// Also the animals that can be lured in a duel, and the one chosen for the next round. RoundManager is the only
// instance.

#include <map>
#include <memory>
#include <vector>

#include "net/game/FieldInfos.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CNotifyFieldEndInfo;
struct CNotifyHuntingRoundEndInfo;
}  // namespace GS2CProtocolData

// An animal that the player may lure.
struct SelectAnimalLureInfo {
    int32_t AnimalLureID = 0;
    bool IsSelect = false;
};

class RoundScores {
public:
    using AnimalScores = std::map<int32_t, int32_t>;  // by animal

    // --- notices: events are raised after everything here has been updated ---
    void OnNotifyHuntingRoundEndInfo(const std::shared_ptr<CNotifyHuntingRoundEndInfo>& packet);
    void OnNotifyFieldEndInfo(const std::shared_ptr<CNotifyFieldEndInfo>& packet);
    // The latest notice about this player; null before the first one.
    std::shared_ptr<CNotifyHuntingRoundEndInfo> GetRoundEndPacket(int64_t pid) const;
    std::shared_ptr<CNotifyFieldEndInfo> PacketGameEnd() const { return m_PacketGameEnd; }
    std::shared_ptr<CFieldResultInfo> OwnFieldResult() const;  // null if the player is not in it
    void ForgetGameEnd() { m_PacketGameEnd = nullptr; }        // the player has seen it

    // --- scores; isMy: the player's own, otherwise the opponent's ---
    int32_t GetTotalScore(bool isMy) const;
    int32_t GetAnimalScore(bool isMy, int32_t animalID) const;
    AnimalScores& DicAnimalScoreInfos() { return m_dicAnimalScoreInfos; }  // best scores shown on result pages so far

    // --- the lures of a duel ---
    void SetSelectLureInfo(const std::vector<int32_t>& animalIDs);  // a duel begins: also clears the scores
    void SelectAnimalLure(int32_t animalID);                        // 0 for none
    int32_t GetSelectAnimalLureID() const { return m_SelectAnimalLure; }
    const SelectAnimalLureInfo* GetSelectAnimalLureInfo(bool isSelect) const;  // the chosen one; false: the first other

protected:
    void clearScores();

private:
    int32_t m_SelectAnimalLure = 0;
    std::vector<SelectAnimalLureInfo> m_listSelectAnimalLure;
    std::shared_ptr<CNotifyFieldEndInfo> m_PacketGameEnd;
    std::map<int64_t, std::shared_ptr<CNotifyHuntingRoundEndInfo>> m_dicPacketRoundEnd;
    AnimalScores m_dicMyAnimalScore, m_dicOpponentAnimalScore, m_dicAnimalScoreInfos;
};

}  // namespace archery
