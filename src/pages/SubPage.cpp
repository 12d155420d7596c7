/*
 * Forwards opening and going back to the top bar's panel; if there is no such panel, both calls do
 * nothing.
 */
#include "pages/SubPage.h"

#include "pages/PanelPopupMainTopInfo.h"
#include "ui/PrefabManager.h"

namespace archery {

void SubPage::Open(const Bar& bar) {
    if (auto* topInfo = PrefabManager::panel<PanelPopupMainTopInfo>()) topInfo->OpenPage(*this, bar);
}

void SubPage::OnBackButton() {
    if (auto* topInfo = PrefabManager::panel<PanelPopupMainTopInfo>()) topInfo->OnBackButton();
}

}  // namespace archery
