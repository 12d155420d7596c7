/*
 * Wires the three buttons of the terms panel when it awakes. The start button runs m_startFunc
 * before it calls Out(), and the other two open PanelReader with a localized title and the HTML
 * that GDPRManager returns at the moment of the click.
 */
#include "ui/PanelTerms.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "profile/GDPRManager.h"
#include "ui/LocalizeUtility.h"
#include "ui/PanelReader.h"

namespace archery {

REGISTER_COMPONENT(PanelTerms);

void PanelTerms::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnStart, [this] {
        m_startFunc.invoke();
        Out();
    });
    GameObjectUtility::SafeSetClickEvent(m_btnTerms1, [] {
        PanelReader::Open(LocalizeUtility::Localize("Terms_Use"), GDPRManager::Instance().GetTermsofUseHtml());
    });
    GameObjectUtility::SafeSetClickEvent(m_btnTerms2, [] {
        PanelReader::Open(LocalizeUtility::Localize("Terms_Privacy"), GDPRManager::Instance().GetPPHtml());
    });
}

}  // namespace archery
