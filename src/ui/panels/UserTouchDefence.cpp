/*
 * Switches the blocker's three parts independently of each other. Init() turns them all off, and
 * IsUp() looks at the collider alone, so a spinner or backdrop without it does not count as up.
 */
#include "ui/panels/UserTouchDefence.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UserTouchDefence);

void UserTouchDefence::Init() {
    SetCollider(false);
    SetLoadingIcon(false);
    SetBlackBack(false);
}

void UserTouchDefence::SetCollider(bool on) {
    GameObjectUtility::SafeSetActive(m_goCollider, on);
}
void UserTouchDefence::SetLoadingIcon(bool on) {
    GameObjectUtility::SafeSetActive(m_loadingIcon, on);
}
void UserTouchDefence::SetBlackBack(bool on) {
    GameObjectUtility::SafeSetActive(m_blackBack, on);
}

}  // namespace archery
