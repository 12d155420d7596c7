/*
 * Shows the account's level and experience in the lobby's top bar, and reports how long closing it
 * takes.
 */
#include "lobby/PanelMainTopInfo.h"

#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"

namespace archery {

REGISTER_COMPONENT(PanelMainTopInfo);

void PanelMainTopInfo::OnMainTopActive(CommonDefine::MainStateTypes) {
    RefreshPlayerInfo();
}

float PanelMainTopInfo::StartMainTopOutro() {
    Out();
    // Without an outro animation the caller is told 1 second.
    return OutroAnimation ? OutroAnimation->length : 1;
}

void PanelMainTopInfo::RefreshLevel(bool) {
    const AccountManager& account = AccountManager::Instance();
    SetLevel(account.Level());
    SetExp(account.Exp(), ExpSpan(account.Level()));
}

}  // namespace archery
