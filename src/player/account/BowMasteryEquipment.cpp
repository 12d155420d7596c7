/*
 * Joins the server's mastery record of one country to the table row for its level, which is
 * reached through the country's own row.
 */
#include "player/account/BowMasteryEquipment.h"

#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"

namespace archery {

void BowMasteryEquipment::Init(const std::shared_ptr<CBowMasteryInfo>& info) {
    if (!info) return;
    MasteryInfo = info;
    BaseEquipment::Init(info->CountryID, info->Level > 0, 0, false);
    // Needs MasteryInfo in place, since CountryID() and Level() read from it.
    RefreshRefData();
}

void BowMasteryEquipment::RefreshRefData() {
    if (const CRefCountry* country = DataManager::Instance().GetCountryRef(CountryID()))
        RefData = DataManager::Instance().GetBowMasteryLevelGroupRef(country->BowMasteryID, Level());
}

}  // namespace archery
