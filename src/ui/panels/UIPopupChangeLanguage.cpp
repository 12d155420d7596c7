/*
 * Lists the languages of the localization table and switches to the one the player picks.
 * SetLanguagePopup() fills one row per language column, and each row reports a click back to
 * OnClickFunctionSlot(), which moves the mark and changes the language. Rows are hidden and filled
 * again rather than destroyed, so m_listSlots may hold more rows than are in use. The OK button
 * only runs the callback given with the list.
 */
#include "ui/panels/UIPopupChangeLanguage.h"

#include <hb.h>

#include "core/GameObjectUtility.h"
#include "engine/base/Letters.h"
#include "engine/base/SettingsStore.h"
#include "engine/base/Utf8.h"
#include "engine/localization/Localization.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIPopupChangeLanguage);
REGISTER_COMPONENT(UIPopupChangeLanguageSlot);

using namespace GameObjectUtility;

// --- one language ---

void UIPopupChangeLanguageSlot::awake() {
    // Only the object for the unselected state takes clicks, and SetSelect() hides it in the
    // chosen row.
    SafeSetClickEvent(m_objOff, [this] {
        if (m_Callback) m_Callback(this);
    });
}

void UIPopupChangeLanguageSlot::SetLanguage(const std::string& name, const std::string& key, bool isSelect,
                                            Callback callback) {
    m_Language = key;
    m_Callback = std::move(callback);
    SafeText(m_labelLanguage, name);
    SetSelect(isSelect);
}

void UIPopupChangeLanguageSlot::SetSelect(bool isSelect) {
    SafeSetActive(m_objOn, isSelect);
    SafeSetActive(m_objOff, !isSelect);
}

// --- the list ---

void UIPopupChangeLanguage::awake() {
    SafeSetActive(m_baseSlot, false);
    SafeSetClickEvent(m_btnOk, [this] {
        // Calls a copy, because the callback may close the popup; SetActive(false) clears
        // m_Callback, which would destroy the function while it runs.
        if (const auto callback = m_Callback) callback();
    });
}

// Tells table columns that are not languages by their names: one letter of a script without upper
// and lower case is enough, as in Hangul or Chinese characters. "English" has only cased letters
// and counts as a language; an empty name does not.
bool UIPopupChangeLanguage::IsDescription(std::string_view name) {
    for (size_t byte = 0; byte < name.size();) {
        const uint32_t character = utf8::next(name, byte);
        if (hb_unicode_general_category(hb_unicode_funcs_get_default(), character) ==
            HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER)
            return true;
    }
    return name.empty();
}

void UIPopupChangeLanguage::SetLanguagePopup(std::function<void()> callback) {
    if (!m_ScrollView || !m_Grid || !m_baseSlot) return;
    m_Callback = std::move(callback);
    // Has to come before slot() is used, since it also removes rows that were destroyed.
    HideSlot();
    m_SelectSlot = nullptr;

    const Localization& localization = Localization::Instance();
    size_t used = 0;
    for (const std::string& column : localization.languages()) {
        const std::string name(trimmed(column));
        if (IsDescription(name)) continue;
        UIPopupChangeLanguageSlot* row = slot(used);
        if (!row) continue;
        // Counts filled rows, not columns, so a skipped column leaves no gap: if the second of
        // three is skipped, the third gets row 1.
        ++used;
        const bool isCurrent = column == localization.language();
        const std::string ownName = LocalizeUtility::Localize(name);
        // The trimmed name is for display, with the column name as fallback when there is no text
        // for it. The key stays the untrimmed column, as in the comparison above.
        row->SetLanguage(ownName.empty() ? name : ownName, column, isCurrent,
                         [this](auto* chosen) { OnClickFunctionSlot(chosen); });
        row->SetActive(true);
        if (isCurrent) m_SelectSlot = row;
    }
    m_Grid->Reposition();
    m_ScrollView->ResetPos();
}

// Expects an index no greater than the number of rows, since a missing row is appended at the end.
// Returns null if the row cannot be created, and nothing is added then.
UIPopupChangeLanguageSlot* UIPopupChangeLanguage::slot(size_t index) {
    if (index < m_listSlots.size()) return m_listSlots[index].get();
    auto* made = UIUtility::CreateObject<UIPopupChangeLanguageSlot>(m_baseSlot.get(), &m_Grid->object());
    if (made) m_listSlots.push_back(made);
    return made;
}

void UIPopupChangeLanguage::HideSlot() {
    std::erase_if(m_listSlots, [](const auto& slot) { return !slot; });
    for (const auto& slot : m_listSlots) slot->SetActive(false);
}

void UIPopupChangeLanguage::OnClickFunctionSlot(UIPopupChangeLanguageSlot* slot) {
    if (!slot) return;
    if (m_SelectSlot) m_SelectSlot->SetSelect(false);
    m_SelectSlot = slot;
    slot->SetSelect(true);
    // The choice is stored only if the language could be set, so a failed switch leaves the saved
    // setting alone.
    if (Localization::Instance().setLanguage(slot->Language())) settings().setText("language", slot->Language());
}

void UIPopupChangeLanguage::SetActive(bool state) {
    MonoBehaviourObject::SetActive(state);
    if (state) return;
    // Releases the callback with all it captured; the rows stay for the next opening.
    m_Callback = nullptr;
    m_SelectSlot = nullptr;
}

}  // namespace archery
