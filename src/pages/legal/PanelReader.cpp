/*
 * Downloads a page and shows its text as labels copied from two templates, one for headings and
 * one for paragraphs. Open() shows the popup and starts the load; load() empties the table first,
 * then fills it when the answer arrives, or leaves the state label to say that it failed.
 */
#include "pages/legal/PanelReader.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/legal/PageText.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelReader);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

void PanelReader::Open(const std::string& title, const std::string& address) {
    PanelReader* reader = PrefabManager::panel<PanelReader>();
    if (!reader) return;
    UIPopupPanelManager::PlayPopup(reader);
    SafeText(reader->m_labelTitle, title);
    reader->load(address);
}

void PanelReader::awake() {
    SafeSetClickEvent(m_btnClose, [this] { Out(); });
}

void PanelReader::OnOut() {
    // A late answer must not fill a panel that has closed.
    m_page.cancel();
}

void PanelReader::load(const std::string& address) {
    // An empty page yields no blocks, so this only removes the lines of the page read before.
    show("");
    SafeText(m_labelState, Localize("Reader_Loading"));
    HttpRequest request{.address = address};
    request.sizeLimit = 256 << 10;
    m_page = HttpService::Instance().start(std::move(request), [this](const HttpResponse& answer) {
        SafeText(m_labelState, answer.succeeded() ? "" : Localize("Reader_Failed"));
        if (answer.succeeded()) show(answer.body);
    });
}

void PanelReader::show(const std::string& page) {
    if (!m_table || !m_heading || !m_paragraph) return;
    while (m_table->object().childCount() > 0) m_table->object().child(0)->destroyNow();
    bool isFirst = true;
    for (const PageBlock& block : readPage(page)) {
        // The exchange comes first so that the flag drops on the first block even if that is a
        // paragraph; a heading further down is then kept.
        if (std::exchange(isFirst, false) && block.isHeading) continue;  // the panel's own title says it
        SceneObject* line = SceneObject::instantiate(block.isHeading ? *m_heading : *m_paragraph, &m_table->object());
        SafeText(line->getComponent<UILabel>(), block.text);
        line->setActive(true);
    }
    m_table->Reposition();
    if (m_scrollView) m_scrollView->ResetPosition();
}

}  // namespace archery
