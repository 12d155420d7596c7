#include "ui/PanelTerms.h"

#include "core/GameObjectUtility.h"

namespace archery {

void PanelTerms::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnStart, [this] {
        m_startFunc.invoke();
        Out();
    });
}

}  // namespace archery
