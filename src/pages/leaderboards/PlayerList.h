#pragma once

// A list of players that reuses its rows. It opens at the player's own row. While that row is scrolled out of view, a
// copy of it stays at the edge of the view.
//
//     ShowPlayers<UISlotRankPlayerInfo>({m_wrapPlayers, m_objMy, m_SlotMy}, ranking->RankingRecordInfos,
//                                       [](auto& row, const auto& record) { row.SetRankPlayerInfo(record); });

#include "core/GameObjectUtility.h"
#include "engine/ui/UILabel.h"
#include "player/ranking/RankingManager.h"
#include "ui/lists/FixedScrollObject.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

template <class Row>
struct PlayerList {
    Ref<CustomUIWrapContent> rows;
    Ref<FixedScrollObject> pin;  // holds `own` at the edge of the view; both may be null
    Ref<Row> own;
};

template <class Row, class Record, class Fill>
void ShowPlayers(const PlayerList<Row>& list, const std::vector<std::shared_ptr<Record>>& records, Fill fill,
                 WrapContentMoveTypes place = WrapContentMoveTypes::Center) {
    if (!list.rows) return;
    list.rows->onInitializeItem = [records, fill](SceneObject* go, int, int index) {
        auto* row = go->template getComponent<Row>();
        if (row && index >= 0 && index < static_cast<int>(records.size()))
            fill(*row, *records[static_cast<size_t>(index)]);
    };
    const int own = OwnIndex(records);
    list.rows->ResetContents(static_cast<int>(records.size()), std::max(own, 0), place);
    if (!list.pin) return;
    if (own < 0) return list.pin->Clear();
    list.pin->Activate(own);
    if (list.own) fill(*list.own, *records[static_cast<size_t>(own)]);
}

// If the list is empty, shows the reason in its place.
inline void ShowNobody(const Ref<UILabel>& label, const RankingSearch& search, bool isEmpty) {
    const bool hasNoCountry = search.IsLocal && AccountManager::Instance().CountryCode().empty();
    const char* reason = hasNoCountry                                    ? "Rank_NoCountry"
                         : RankingManager::Instance()->HasFailed(search) ? "Rank_Failed"
                                                                         : "Rank_Nobody";
    GameObjectUtility::SafeSetActive(label, isEmpty);
    GameObjectUtility::SafeText(label, LocalizeUtility::Localize(reason));
}

}  // namespace archery
