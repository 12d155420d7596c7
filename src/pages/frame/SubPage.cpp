/*
 * Passes the opening of a page and its back button on to the shared top bar; without that bar's
 * panel, neither does anything.
 */
#include "pages/frame/SubPage.h"

#include "pages/frame/PanelPopupMainTopInfo.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

void SubPage::Open(const Bar& bar) {
    if (auto* topInfo = PrefabManager::panel<PanelPopupMainTopInfo>()) topInfo->OpenPage(*this, bar);
}

void SubPage::OnBackButton() {
    if (auto* topInfo = PrefabManager::panel<PanelPopupMainTopInfo>()) topInfo->OnBackButton();
}

}  // namespace archery
