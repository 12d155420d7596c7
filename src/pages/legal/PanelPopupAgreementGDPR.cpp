/*
 * Runs the consent popup. Init() sets the state of the checkboxes and the start action, OnIn()
 * lays out the rows and downloads the notice, and a tap on a checkbox flips its flag and calls
 * refresh(), which redraws from the flags. The start button appears only once the notice is
 * confirmed; the age box doesn't affect it.
 */
#include "pages/legal/PanelPopupAgreementGDPR.h"

#include <sstream>

#include "core/GameObjectUtility.h"
#include "core/StringUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/legal/GDPRManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupAgreementGDPR);

using namespace GameObjectUtility;

void PanelPopupAgreementGDPR::awake() {
    SafeSetClickEvent(m_btnReadNotice, [this] {
        m_bReadNotice = !m_bReadNotice;
        refresh();
    });
    SafeSetClickEvent(m_btnUnder16, [this] {
        m_bUnder16 = !m_bUnder16;
        refresh();
    });
    SafeSetClickEvent(m_btnStart, [this] {
        // The answer must be stored before the start action runs, because the next login takes it
        // from GDPRManager.
        GDPRManager::Instance().IsUnder16 = m_bUnder16;
        m_startFunc.invoke();
        Out();
    });
}

void PanelPopupAgreementGDPR::Init(bool isOnlyAge, std::function<void()> startFunc) {
    m_startFunc = std::move(startFunc);
    // When only the age is asked, the notice counts as read, or the hidden row would keep the
    // start button away.
    m_bOnlyAge = m_bReadNotice = isOnlyAge;
    m_bUnder16 = false;
    refresh();
}

void PanelPopupAgreementGDPR::refresh() {
    SafeSetActive(m_objReadNoticeOn, m_bReadNotice);
    SafeSetActive(m_objCheckUnder16On, m_bUnder16);
    SafeSetActive(m_btnStart, m_bReadNotice);
    SafeSetActive(m_objOkDisable, !m_bReadNotice);
}

void PanelPopupAgreementGDPR::OnIn(bool) {
    SafeSetActive(m_objReadNotice, !m_bOnlyAge);
    // The grid is laid out after the row is shown or hidden, so that no gap remains.
    if (m_gridChekList) m_gridChekList->Reposition();
    loadNotice();
}

void PanelPopupAgreementGDPR::loadNotice() {
    HttpRequest request{.address = GDPRManager::Instance().GetPN()};
    request.sizeLimit = 256 << 10;
    m_notice = HttpService::Instance().start(std::move(request), [this](const HttpResponse& answer) {
        SetGDPRText(answer.succeeded() ? answer.body : LocalizeUtility::Localize("Reader_Failed"));
    });
}

// One label for each paragraph; they wrap by themselves.
void PanelPopupAgreementGDPR::SetGDPRText(const std::string& text) {
    if (!m_table || !m_originitem) return;
    while (m_table->object().childCount() > 0) m_table->object().child(0)->destroyNow();
    std::istringstream paragraphs(text);
    // std::getline leaves the "\r" of Windows line ends in the paragraph, hence the trimming.
    for (std::string paragraph; std::getline(paragraphs, paragraph);) {
        SceneObject* line = SceneObject::instantiate(*m_originitem, &m_table->object());
        SafeText(line->getComponent<UILabel>(), StringUtility::TrimEnd(paragraph));
        line->setActive(true);
    }
    m_table->Reposition();
    if (m_scrollView) m_scrollView->ResetPosition();
}

}  // namespace archery
