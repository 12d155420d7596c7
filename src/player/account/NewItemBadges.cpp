/*
 * Keeps a list of badged item IDs for each item type in memory and mirrors it as text in the
 * player's settings. The constructor loads the lists; add and remove edit a copy of the present
 * list and hand it to set, which writes both places.
 */
#include "player/account/NewItemBadges.h"

#include <algorithm>

#include "platform/LocalData.h"
#include "player/account/NumberList.h"

namespace archery {

using namespace engine;
using EquipTypes = CommonDefine::EquipTypes;

// A type without a key here gets no badges, because set ignores it. Changing a key loses the
// badges stored under the old one.
static const std::map<EquipTypes, std::string> SettingsKeys = {{EquipTypes::Character, "playerpref_characteritem"},
                                                               {EquipTypes::Bow, "playerpref_bownewItem"},
                                                               {EquipTypes::BowMastery, "playerpref_bowmasterynewitem"},
                                                               {EquipTypes::AnimalLure, "playerpref_animallureItem"},
                                                               {EquipTypes::Costume, "playerpref_costumeItem"}};

static bool contains(const std::vector<int32_t>& ids, int32_t id) {
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

const std::vector<int32_t>& NewItemBadges::of(EquipTypes type) const {
    // Static, because the returned reference must outlive the call.
    static const std::vector<int32_t> none;
    const auto found = m_dicEquipNewItemInfo.find(type);
    return found == m_dicEquipNewItemInfo.end() ? none : found->second;
}

void NewItemBadges::add(EquipTypes type, const std::vector<int32_t>& ids) {
    std::vector<int32_t> badges = of(type);
    // Badges 7,9 with ids 9,12 become 7,9,12.
    for (const int32_t id : ids)
        if (!contains(badges, id)) badges.push_back(id);
    set(type, std::move(badges));
}

void NewItemBadges::remove(EquipTypes type, const std::vector<int32_t>& ids) {
    std::vector<int32_t> badges = of(type);
    // Badges 7,9 with ids 9,12 become 7; IDs without a badge do no harm.
    std::erase_if(badges, [&](int32_t id) { return contains(ids, id); });
    set(type, std::move(badges));
}

NewItemBadges::NewItemBadges() {
    for (const auto& [type, key] : SettingsKeys)
        m_dicEquipNewItemInfo[type] = ParseNumberList(playerSettings().getText(key));
}

void NewItemBadges::set(EquipTypes type, std::vector<int32_t> ids) {
    const auto key = SettingsKeys.find(type);
    if (key == SettingsKeys.end()) return;
    // Must come before the move, which takes the contents of ids.
    playerSettings().setText(key->second, FormatNumberList(ids));
    m_dicEquipNewItemInfo[type] = std::move(ids);
}

}  // namespace archery
