/*
 * Keeps a trial outfit apart from the account: a character, a bow and one costume per character.
 * SetCostumeItem must come first, as it copies the account's equipment and turns the other changes
 * on. RefreshItem then replaces single items, and ChangeCostumePlayer builds an equipment map from
 * the outfit and loads it into the character on show. Clear drops the outfit and destroys the
 * characters that were made for it.
 */
#include "backdrop/CostumeManager.h"

#include "backdrop/LobbyManager.h"
#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "hunt/shots/PlayerManager.h"
#include "player/account/AccountManager.h"

namespace archery {

void CostumeManager::SetCostumeItem() {
    Clear();
    const AccountManager& account = AccountManager::Instance();
    m_CharacterID = account.GetEquippedCharacterID();
    const auto bow = account.GetEquippedBow(account.CurrCountryID());
    m_BowID = bow ? bow->ItemID : 0;
    m_isCoustumDataActive = true;
    // Needs the active flag, which is set just above; otherwise it would return without reading
    // the costumes.
    ResetCostumes();
}

void CostumeManager::ResetCostumes() {
    if (!m_isCoustumDataActive) return;
    m_Costumes.clear();
    const DataManager& data = DataManager::Instance();
    // Goes through all characters, not just the equipped one, so that switching to another shows
    // the costume that the account has put on it. The chosen character and bow stay as they are.
    for (const CRefCharacter* character : data.GetCharacterList())
        for (int i = 0; i < data.GetCostumeCount(character->CharacterID); ++i) {
            const int32_t costume = data.GetCostumeIndexToID(character->CharacterID, i);
            const auto own = AccountManager::Instance().GetCostumeEquipItem(costume);
            if (own && own->IsAttach) m_Costumes[character->CharacterID] = costume;
        }
}

void CostumeManager::Clear() {
    // SetCostumeItem also starts here, so characters from an earlier visit are never reused.
    m_isCoustumDataActive = false;
    m_CharacterID = m_BowID = 0;
    m_Costumes.clear();
    for (const auto& [id, player] : m_listCostumePlayer)
        if (player) player->object().destroy();
    m_listCostumePlayer.clear();
}

void CostumeManager::RefreshItem(EquipTypes type, int32_t id, bool isChangePlayer) {
    if (!m_isCoustumDataActive || id <= 0) return;
    const DataManager& data = DataManager::Instance();
    if (type == EquipTypes::Character && data.GetCharacterRef(id)) {
        m_CharacterID = id;
    } else if (const auto* costume = type == EquipTypes::Costume ? data.GetCostumeRef(id) : nullptr) {
        // Stored under the character that the costume fits, not the current one. If character 1 is
        // shown and costume 12 fits character 3, m_Costumes[3] becomes 12 and character 1 keeps
        // its look until 3 is chosen.
        m_Costumes[costume->CompatibleCharacterID] = id;
    } else if (type == EquipTypes::Bow && data.GetBowRef(id)) {
        m_BowID = id;
    } else {
        return;
    }
    if (isChangePlayer) ChangeCostumePlayer();
}

int32_t CostumeManager::GetEquippedItem(EquipTypes type, int32_t characterID) const {
    if (type == EquipTypes::Character) return m_CharacterID;
    if (type == EquipTypes::Bow) return m_BowID;
    const auto worn = m_Costumes.find(characterID == 0 ? m_CharacterID : characterID);
    return type == EquipTypes::Costume && worn != m_Costumes.end() ? worn->second : 0;
}

// Builds new items from the design tables, not from the account, so that items the player does not
// own can be worn too.
EquipMap CostumeManager::GetEquiped() const {
    EquipMap worn;
    const auto putOn = [&](auto item, const auto* row) {
        // An ID of 0 or without a row leaves its slot out of the map.
        if (!row) return;
        item->Init(*row);
        item->IsAttach = true;
        worn[item->EquipType].push_back(item);
    };
    const DataManager& data = DataManager::Instance();
    putOn(std::make_shared<CharacterEquipment>(), data.GetCharacterRef(m_CharacterID));
    putOn(std::make_shared<CostumeEquipment>(), data.GetCostumeRef(GetEquippedItem(EquipTypes::Costume, 0)));
    putOn(std::make_shared<BowEquipment>(), data.GetBowRef(m_BowID));
    return worn;
}

void CostumeManager::HideCostumePlayer() {
    for (const auto& [id, player] : m_listCostumePlayer)
        if (player) player->SetActive(false);
}

void CostumeManager::ChangeCostumePlayer() {
    // Hides everyone first, so that the previous character does not stay beside the new one.
    // Without a place in the lobby, nobody is shown.
    HideCostumePlayer();
    Transform* place = LobbyManager::Instance()->GetCharacterPos();
    ArcherPlayer* player = place ? GetCostumePlayer(m_CharacterID) : nullptr;
    if (!player) return;
    player->SetActive(true);
    player->LobbyLoad(GetEquiped());
    player->SetLobbyPosition(place);
    player->PlayAnimation(ArcherPlayer::AniState::LobbyIdle);
}

ArcherPlayer* CostumeManager::GetCostumePlayer(int32_t characterID) {
    // The reference points into the map, so the assignment below also stores the new character. An
    // entry whose character has been destroyed elsewhere is empty again and gets a new one.
    Ref<ArcherPlayer>& player = m_listCostumePlayer[characterID];
    if (!player) player = PlayerManager::Instance()->CreatePlayer(LobbyManager::Instance()->GetCharacterPos());
    return player.get();
}

}  // namespace archery
