#include "hunt/ArcherPlayer.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(ArcherPlayer);

std::shared_ptr<BowEquipment> ArcherPlayer::GetEquippedBowItem() const {
    const auto bows = m_Equipment.find(CommonDefine::EquipTypes::Bow);
    return bows == m_Equipment.end() || bows->second.empty()
               ? nullptr
               : std::dynamic_pointer_cast<BowEquipment>(bows->second.front());
}

}  // namespace archery
