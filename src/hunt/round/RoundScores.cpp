/*
 * Collects what the server reports about rounds and answers questions about it. A round's end is
 * stored in two ways: the notice itself replaces the former one of the same player, while its
 * score is added to a sum per animal for the player's own side or the opponent's. The lure list
 * and the chosen lure are kept beside them, and clearScores() empties everything together.
 */
#include "hunt/round/RoundScores.h"

#include "hunt/EventManager.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"

namespace archery {

void RoundScores::OnNotifyHuntingRoundEndInfo(const std::shared_ptr<CNotifyHuntingRoundEndInfo>& packet) {
    m_dicPacketRoundEnd[packet->PID] = packet;
    // Rounds without a hit animal or a score add no entry. Scores of 30 and 45 for animal 7 make
    // 75 under key 7, although GetRoundEndPacket() then returns only the notice with 45.
    if (packet->AnimalID > 0 && packet->Score > 0) {
        const bool isMy = AccountManager::Instance().IsMyPidCheck(packet->PID);
        (isMy ? m_dicMyAnimalScore : m_dicOpponentAnimalScore)[packet->AnimalID] += packet->Score;
    }
    EventManager::ExcuteEvent_RoundEnd(packet->PID);
}

void RoundScores::OnNotifyFieldEndInfo(const std::shared_ptr<CNotifyFieldEndInfo>& packet) {
    m_PacketGameEnd = packet;
    EventManager::ExcuteEvent_GameEnd();
}

std::shared_ptr<CFieldResultInfo> RoundScores::OwnFieldResult() const {
    if (!m_PacketGameEnd) return nullptr;
    for (const auto& result : m_PacketGameEnd->FieldResultInfos)
        if (result && AccountManager::Instance().IsMyPidCheck(result->PID)) return result;
    return nullptr;
}

std::shared_ptr<CNotifyHuntingRoundEndInfo> RoundScores::GetRoundEndPacket(int64_t pid) const {
    const auto found = m_dicPacketRoundEnd.find(pid);
    return found == m_dicPacketRoundEnd.end() ? nullptr : found->second;
}

int32_t RoundScores::GetTotalScore(bool isMy) const {
    int32_t total = 0;
    for (const auto& [animal, score] : isMy ? m_dicMyAnimalScore : m_dicOpponentAnimalScore) total += score;
    return total;
}

int32_t RoundScores::GetAnimalScore(bool isMy, int32_t animalID) const {
    const AnimalScores& scores = isMy ? m_dicMyAnimalScore : m_dicOpponentAnimalScore;
    const auto found = scores.find(animalID);
    return found == scores.end() ? 0 : found->second;
}

// Scores must be cleared here, too: the last notices of a former duel may have come after its end.
void RoundScores::SetSelectLureInfo(const std::vector<int32_t>& animalIDs) {
    // clearScores() also resets the chosen lure, so it is saved and put back. With 7 chosen and
    // the list 5, 7, 9, only the second entry is marked; if the choice is not in the list, no
    // entry is.
    const int32_t chosen = m_SelectAnimalLure;
    clearScores();
    m_SelectAnimalLure = chosen;
    for (const int32_t id : animalIDs) m_listSelectAnimalLure.push_back({id, id == m_SelectAnimalLure});
}

void RoundScores::SelectAnimalLure(int32_t animalID) {
    // The ID is stored even if the list does not contain it, so a choice made before
    // SetSelectLureInfo() still counts there.
    m_SelectAnimalLure = animalID;
    for (SelectAnimalLureInfo& lure : m_listSelectAnimalLure) lure.IsSelect = lure.AnimalLureID == animalID;
}

const SelectAnimalLureInfo* RoundScores::GetSelectAnimalLureInfo(bool isSelect) const {
    const auto found = std::ranges::find(m_listSelectAnimalLure, isSelect, &SelectAnimalLureInfo::IsSelect);
    // The pointer leads into the list itself, so it must not be kept beyond the next
    // SetSelectLureInfo() or clearScores().
    return found == m_listSelectAnimalLure.end() ? nullptr : &*found;
}

void RoundScores::clearScores() {
    m_SelectAnimalLure = 0;
    m_listSelectAnimalLure.clear();
    m_PacketGameEnd = nullptr;
    m_dicPacketRoundEnd.clear();
    m_dicMyAnimalScore.clear();
    m_dicOpponentAnimalScore.clear();
    m_dicAnimalScoreInfos.clear();
}

}  // namespace archery
