/*
 * Holds an archer's profile and equipment and answers what is equipped. Init() and LobbyLoad()
 * both hand the equipment to SetEquipment(), and the bow is found through GetEquipItem(). The
 * methods for movement and animation have empty bodies here, and the remaining getters return
 * fixed neutral values.
 */
#include "hunt/ArcherPlayer.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(ArcherPlayer);

void ArcherPlayer::Init(Profile profile, const EquipMap& equipment) {
    m_profile = std::move(profile);
    SetEquipment(equipment);
}
// The result points into the archer's own map, so it must not be kept across a change of
// equipment. It is null for a type that has no entry, but an existing entry may still be an empty
// list.
const EquipList* ArcherPlayer::GetEquipItem(EquipTypes type) const {
    const auto found = m_Equipments.find(type);
    return found == m_Equipments.end() ? nullptr : &found->second;
}
int32_t ArcherPlayer::GetEquippedCharacterID() const {
    return 0;
}
std::shared_ptr<BowEquipment> ArcherPlayer::GetEquippedBowItem() const {
    const EquipList* bows = GetEquipItem(EquipTypes::Bow);
    // Only the first entry counts. The cast gives an empty pointer if that entry is not a bow, so
    // callers have to check the result.
    return bows && !bows->empty() ? std::dynamic_pointer_cast<BowEquipment>(bows->front()) : nullptr;
}
std::shared_ptr<BowMasteryEquipment> ArcherPlayer::GetEquippedBowMasteryItem() const {
    return {};
}
std::shared_ptr<ConsumEquipment> ArcherPlayer::GetEquippedConsumItem(EConsumableItemEffectType) const {
    return {};
}
void ArcherPlayer::Load(bool) {}
void ArcherPlayer::LobbyLoad(const EquipMap& equipment) {
    // Set before Load(), so that loading starts from the new equipment.
    SetEquipment(equipment);
    Load(true);
}
void ArcherPlayer::LoadEquipShape(const BaseEquipment&, bool) {}
// Always null here, so callers must check before they use it.
Transform* ArcherPlayer::GetTransformArrow() const {
    return nullptr;
}
void ArcherPlayer::ReSetPosition() {}
void ArcherPlayer::ClearCharacter(bool) {}
void ArcherPlayer::InitData(Transform*, bool isActive, bool) {
    // Only the active flag has an effect; both transform and last argument are ignored.
    SetActive(isActive);
}
void ArcherPlayer::SetLobbyPosition(Transform*) {}
void ArcherPlayer::SetLobbyRotation(float) {}
void ArcherPlayer::SetShotStep(ShotSteps, bool) {}
void ArcherPlayer::PlayAnimation(AniState) {}
void ArcherPlayer::PlayLobbyAnimation() {}
void ArcherPlayer::PlayAnimationShot() {}
// Together with IsRotateEnd(), which is always true, this means that code waiting for the archer
// goes on at once.
bool ArcherPlayer::IsReloading() {
    return false;
}
void ArcherPlayer::XRotatePlayer(float) {}
void ArcherPlayer::YRotatePlayer(float, bool) {}
void ArcherPlayer::SetAutoFindAnimal(float) {}
bool ArcherPlayer::IsRotateEnd() const {
    return true;
}
void ArcherPlayer::MoveAnimationPlayer(float) {}
void ArcherPlayer::MovePlayer(float, float) {}
// The directions and angles agree with each other: right is +x, forward is +z, and the Euler
// angles are zero.
Vec3 ArcherPlayer::GetCharacterRigth() const {
    return {1, 0, 0};
}
Vec3 ArcherPlayer::GetCharacterForward() const {
    return {0, 0, 1};
}
Vec3 ArcherPlayer::GetCharacterEuler() const {
    return Vec3(0);
}
float ArcherPlayer::GetCharacterEulerY() const {
    return 0;
}
Quat ArcherPlayer::GetCharacterRotY() const {
    return {1, 0, 0, 0};
}
int32_t ArcherPlayer::GetDamage(int32_t, float, bool) const {
    return 0;
}
int32_t ArcherPlayer::GetPredictionDamage() const {
    return 0;
}
float ArcherPlayer::GetRange() const {
    return 0;
}

}  // namespace archery
