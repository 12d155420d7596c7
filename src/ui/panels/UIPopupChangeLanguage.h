#pragma once

// The list of languages, for a settings popup or any other screen. A choice takes effect at once and is saved; OK only
// closes the list.

#include <functional>
#include <string>
#include <vector>

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UIScrollView.h"

namespace archery {

class UIPopupChangeLanguageSlot : public MonoBehaviourObject {
public:
    using Callback = std::function<void(UIPopupChangeLanguageSlot*)>;

    Ref<UILabel> m_labelLanguage;
    Ref<SceneObject> m_objOn;   // shown when selected
    Ref<SceneObject> m_objOff;  // shown otherwise; takes the touches
    FIELDS(UIPopupChangeLanguageSlot, m_labelLanguage, m_objOn, m_objOff)

    void SetLanguage(const std::string& name, const std::string& key, bool isSelect, Callback callback);
    void SetSelect(bool isSelect);
    const std::string& Language() const { return m_Language; }

    void awake() override;

private:
    std::string m_Language;
    Callback m_Callback;
};

class UIPopupChangeLanguage : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_btnOk;
    Ref<UIScrollView> m_ScrollView;
    Ref<UIGrid> m_Grid;
    Ref<SceneObject> m_baseSlot;  // the row that all others are copies of
    FIELDS(UIPopupChangeLanguage, m_btnOk, m_ScrollView, m_Grid, m_baseSlot)

    // Fills the list; the callback runs on OK.
    void SetLanguagePopup(std::function<void()> callback);
    void SetActive(bool state) override;

    // Whether a column of the term sheet has notes instead of a language: its name has letters without case, as in
    // Korean.
    static bool IsDescription(std::string_view name);

    void awake() override;

private:
    void OnClickFunctionSlot(UIPopupChangeLanguageSlot* slot);
    void HideSlot();
    UIPopupChangeLanguageSlot* slot(size_t index);

    std::function<void()> m_Callback;
    std::vector<Ref<UIPopupChangeLanguageSlot>> m_listSlots;
    Ref<UIPopupChangeLanguageSlot> m_SelectSlot;
};

}  // namespace archery
