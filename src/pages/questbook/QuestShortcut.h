#pragma once

// Where a quest can be done. Execute() takes the player there.

#include "player/quests/QuestDescription.h"

namespace archery {

enum class EGeneralQuestConditionType : uint8_t;

struct QuestShortcut {
    NESTED_ENUM(UIShortcutType, int32_t, None = 0, AnimalLure, AnimalLureUpgrade, BowUpgrade, Duel, ShopCuration,
                ShopChest, ShopGoods, MainLobby, Champion)

    UIShortcutType Type = UIShortcutType::None;
    int32_t ItemID = 0, StageID = 0;  // 0: any
    uint8_t Rarity = 0;               // of animals or bows; 0: any

    static QuestShortcut Of(const QuestConditions& conditions);
    static QuestShortcut Of(EGeneralQuestConditionType condition);

    bool IsOpen() const;  // the player can go there now
    void Execute() const;
};

}  // namespace archery
