#include "ui/PanelTerms.h"

#include "core/ApplicationUtil.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "lobby/GDPRManager.h"

namespace archery {

REGISTER_COMPONENT(PanelTerms);

void PanelTerms::awake() {
    GameObjectUtility::SafeSetClickEvent(m_btnStart, [this] {
        m_startFunc.invoke();
        Out();
    });
    GameObjectUtility::SafeSetClickEvent(m_btnTerms1,
                                         [] { ApplicationUtil::OpenURL(GDPRManager::Instance().GetTermsofUseHtml()); });
    GameObjectUtility::SafeSetClickEvent(m_btnTerms2,
                                         [] { ApplicationUtil::OpenURL(GDPRManager::Instance().GetPPHtml()); });
}

}  // namespace archery
