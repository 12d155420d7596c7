#pragma once

// Shows the text of a web page inside the game.

#include "engine/http/HttpService.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIScrollView.h"
#include "engine/ui/UITable.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelReader : public UIPopupPanel {
public:
    Ref<UILabel> m_labelTitle;
    Ref<UILabel> m_labelState;                // while there is no text, says why
    Ref<SceneObject> m_heading, m_paragraph;  // templates of the text's parts
    Ref<UIScrollView> m_scrollView;
    Ref<UITable> m_table;
    Ref<SceneObject> m_btnClose;
    FIELDS_DERIVED(PanelReader, UIPopupPanel, m_labelTitle, m_labelState, m_heading, m_paragraph, m_scrollView, m_table,
                   m_btnClose)

    static void Open(const std::string& title, const std::string& address);

    void awake() override;
    void OnOut() override;
    void OnBackButton() override { Out(); }

private:
    void load(const std::string& address);
    void show(const std::string& page);

    HttpJob m_page;
};

}  // namespace archery
