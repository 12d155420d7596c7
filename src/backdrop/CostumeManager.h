#pragma once

// The dressing room of the equipment page: what the character in the mirror wears. It begins as the account has it.
// What is tried on there never reaches the account, and is forgotten when the page closes.

#include "core/MonoSingleton.h"
#include "hunt/archer/ArcherPlayer.h"

namespace archery {

class CostumeManager : public MonoSingleton<CostumeManager> {
public:
    using EquipTypes = CommonDefine::EquipTypes;

    void SetCostumeItem();
    void Clear();

    // Puts on a character, a costume or a bow, owned or not; shown at once when asked for. Nothing before
    // SetCostumeItem.
    void RefreshItem(EquipTypes type, int32_t id, bool isChangePlayer);
    // The id of what is worn; of a costume by this character, or with 0 by the one who is there. 0: none.
    int32_t GetEquippedItem(EquipTypes type, int32_t characterID) const;
    EquipMap GetEquiped() const;
    void HideCostumePlayer();

private:
    void ChangeCostumePlayer();
    ArcherPlayer* GetCostumePlayer(int32_t characterID);

    bool m_isCoustumDataActive = false;
    int32_t m_CharacterID = 0, m_BowID = 0;
    std::map<int32_t, int32_t> m_Costumes;                     // by character
    std::map<int32_t, Ref<ArcherPlayer>> m_listCostumePlayer;  // by character; hidden ones wait to be shown again
};

}  // namespace archery
