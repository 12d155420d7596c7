/*
 * Declares the row that shows one player's rank, score or trophies, profile, clan and reward in
 * the rankings. The setters accept the different records that lists hold, and Standing carries
 * plain values for lists whose record matches none of them. One setter is virtual, so a derived
 * row can add its own parts to the common ones.
 */
#pragma once

// A player's row in any ranking.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "net/game/RankingInfos.h"
#include "pages/profile/PhotoManager.h"
#include "ui/controls/AssetPicture.h"

namespace archery {

class UISlotRankPlayerInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texReward;
    Ref<UISprite> m_sprRankBg;  // coloured by rank
    Ref<UILabel> m_labelRank, m_labelLevel;
    Ref<UITexture> m_texProfile;
    Ref<UILabel> m_labelName;
    Ref<UITexture> m_texNation, m_texClan;
    Ref<UILabel> m_labelClanName;
    Ref<SceneObject> m_objClanNone;
    Ref<UILabel> m_labelPoint, m_labelTrophyCount;
    Ref<SceneObject> m_objMyBg, m_objOtherBg;
    FIELDS(UISlotRankPlayerInfo, m_texReward, m_sprRankBg, m_labelRank, m_labelLevel, m_texProfile, m_labelName,
           m_texNation, m_texClan, m_labelClanName, m_objClanNone, m_labelPoint, m_labelTrophyCount, m_objMyBg,
           m_objOtherBg)

    struct Standing {
        // Callers fill this struct by position, so the order of the fields is part of its
        // contract. Fields left out at the end keep their defaults, such as no reward.
        int64_t PID = 0;
        std::shared_ptr<CPlayerRankingProfileInfo> Profile;  // not used for the player's own row
        // The duel list passes 0 as Score and puts the record's score in Trophy.
        int32_t Rank = 0, Score = 0, Trophy = 0;
        EItemType RewardType = EItemType::None;
        int32_t RewardID = 0;
    };
    void SetRankInfo(const Standing& standing);
    // The row of the animal ranking overrides this and calls it first, then adds the bow.
    virtual void SetRankPlayerInfo(const CRankingRecordInfo& info);
    // Also shows the reward for the rank in this division.
    void SetRankChampionshipInfo(int32_t divisionID, const CRankingRecordInfo& info);
    void SetRankWinpointInfo(int32_t divisionID, const CRankingRecordInfo& info);
    void SetRankInfo(const CPrevSeasonRankingRecordInfo& info);
    void SetRank(int32_t rank);  // changes only the rank; 0: none

private:
    void SetProfileInfo(const CPlayerRankingProfileInfo& profile);

    AssetPicture m_icon;
    ProfilePicture m_picture;
};

}  // namespace archery
