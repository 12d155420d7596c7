/*
 * Opens the terms of use, the privacy policy or the consent notice in PanelReader, each with a
 * localized title and the HTML that GDPRManager supplies.
 */
#include "pages/profile/LegalPages.h"

#include "pages/profile/GDPRManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/PanelReader.h"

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
