#pragma once

#include "core/MonoBehaviourObject.h"
#include "data/account/BowEquipment.h"

namespace archery {

// The archer of a player, with the things that were equipped when the hunt began.
class ArcherPlayer : public MonoBehaviourObject {
public:
    void SetEquipment(const EquipMap& equipment) { m_Equipment = CopyEquipInfos(equipment); }
    std::shared_ptr<BowEquipment> GetEquippedBowItem() const;  // none without a bow

private:
    EquipMap m_Equipment;
};

}  // namespace archery
