/*
 * Pairs each legal text's translated title with the address that GDPRManager builds for it, and
 * hands both to PanelReader, which downloads the page and shows its text.
 */
#include "pages/legal/LegalPages.h"

#include "pages/legal/GDPRManager.h"
#include "pages/legal/PanelReader.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery::LegalPages {

using LocalizeUtility::Localize;

void ReadTerms() {
    PanelReader::Open(Localize("Terms_Use"), GDPRManager::Instance().GetTermsofUseHtml());
}
void ReadPolicy() {
    PanelReader::Open(Localize("Terms_Privacy"), GDPRManager::Instance().GetPPHtml());
}
void ReadNotice() {
    PanelReader::Open(Localize("Consent_Notice"), GDPRManager::Instance().GetPNHtml());
}

}  // namespace archery::LegalPages
