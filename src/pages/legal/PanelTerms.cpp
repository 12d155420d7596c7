/*
 * The start button runs the action given to SetStartEvent() and then closes the panel, while the
 * other two open the terms and the privacy policy.
 */
#include "pages/legal/PanelTerms.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/legal/LegalPages.h"

namespace archery {

REGISTER_COMPONENT(PanelTerms);

void PanelTerms::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnStart, [this] {
        m_startFunc.invoke();
        Out();
    });
    GameObjectUtility::SafeSetClickEvent(m_btnTerms1, LegalPages::ReadTerms);
    GameObjectUtility::SafeSetClickEvent(m_btnTerms2, LegalPages::ReadPolicy);
}

}  // namespace archery
