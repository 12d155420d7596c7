#pragma once

// Lets the player try on items on the equipment page. The character shown there starts with the account's equipment.
// Items tried on never change the account, and are forgotten when the page closes.

#include "core/MonoSingleton.h"
#include "hunt/archer/ArcherPlayer.h"

namespace archery {

class CostumeManager : public MonoSingleton<CostumeManager> {
public:
    using EquipTypes = CommonDefine::EquipTypes;

    void SetCostumeItem();
    void Clear();

    // Tries on a character, a costume or a bow, owned or not. isChangePlayer: also shows it at once. Does nothing
    // before SetCostumeItem.
    void RefreshItem(EquipTypes type, int32_t id, bool isChangePlayer);
    void ResetCostumes();  // takes off costumes that were only tried on; not shown before the next RefreshItem
    // Returns the ID of the item that is worn, or 0 if there is none. characterID only matters for costumes: whose
    // costume is asked for; 0: the current character's.
    int32_t GetEquippedItem(EquipTypes type, int32_t characterID) const;
    EquipMap GetEquiped() const;
    void HideCostumePlayer();

private:
    void ChangeCostumePlayer();
    ArcherPlayer* GetCostumePlayer(int32_t characterID);

    bool m_isCoustumDataActive = false;
    int32_t m_CharacterID = 0, m_BowID = 0;
    std::map<int32_t, int32_t> m_Costumes;                     // costume ID by character ID
    std::map<int32_t, Ref<ArcherPlayer>> m_listCostumePlayer;  // by character ID; hidden ones are kept for later
};

}  // namespace archery
