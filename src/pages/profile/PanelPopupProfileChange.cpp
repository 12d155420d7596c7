/*
 * Leads the player through a name change: the offer, the first entry, then the repeated entry.
 * m_Step tells OnChangeInput() which check applies to the typed text, and m_NickName keeps the
 * accepted first entry for the comparison and the request. Each text change sets the buttons
 * again, so a name can be sent only after both entries match. The popup closes when AccountManager
 * reports the new name.
 */
#include "pages/profile/PanelPopupProfileChange.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "engine/base/Utf8.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/render/Font.h"
#include "pages/profile/PanelPopupProfile.h"
#include "pages/profile/ProfanityFilter.h"
#include "player/account/AccountManager.h"
#include "player/account/Payment.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupProfileChange);

using namespace GameObjectUtility;

static int32_t config(std::string_view name) {
    return DataManager::Instance().GetCommonConfig<int32_t>(name);
}

void PanelPopupProfileChange::PlayPopupNickNameChange() {
    auto* panel = PrefabManager::panel<PanelPopupProfileChange>();
    if (panel && !panel->activeSelf()) UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupProfileChange::awake() {
    SafeSetClickEvent(m_btnClose, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnFree, [this] { SetNameChange(); });
    SafeSetClickEvent(m_btnChangCost, [this] {
        PayOrNotice(ECostType::Cash, m_Cost, [this] { SetNameChange(); }, {whileOpen(), [this] { OutNow(); }});
    });
    SafeSetClickEvent(m_btnContinue, [this] { acceptName(); });
    // Sends the stored first entry, which equals the field's text while this button is visible.
    // The click does not close the popup; the OnNickName handler below does.
    SafeSetClickEvent(m_btnConfirm, [this] {
        if (!m_NickName.empty()) ServerRequests::SendChangeNickNameReq(m_NickName);
    });
    if (m_Input) m_Input->onChange.add(this, [this] { OnChangeInput(); });
    AccountManager::Instance().OnNickName.add(this, [] { PanelPopupProfile::RefreshPlayerProfile(true); });
}

// --- the offer ---

void PanelPopupProfileChange::OnIn(bool) {
    SetStartStep();
}

void PanelPopupProfileChange::SetStartStep() {
    m_Step = NickNameChangeStep::Start;
    m_NickName.clear();
    const int32_t changes = AccountManager::Instance().NickNameChangeCount();
    // With a start cost of 100 and an increment of 50, the first change costs 0, the second 100
    // and the fourth 100 + 50 * 2 = 200.
    m_Cost = changes == 0
                 ? 0
                 : config("PlayerName_Change_CostStart") + config("PlayerName_Change_CostIncrement") * (changes - 1);
    showStep(changes == 0 ? m_FreeStep : m_PayStep);
    SafeText(m_labelChangeCost, UIUtility::GetNumberChange(m_Cost));
}

// Shows one of the three steps and hides the other two.
void PanelPopupProfileChange::showStep(const Ref<SceneObject>& step) {
    for (const auto& one : {m_FreeStep, m_PayStep, m_CommonStep}) SafeSetActive(one, one == step);
}

// --- the name ---

void PanelPopupProfileChange::SetNameChange() {
    showStep(m_CommonStep);
    if (m_Input) m_Input->characterLimit = config("PlayerName_WordLimitMax");
    askForName(NickNameChangeStep::NameChange, "Profile_NickName_EnterNewName");
}

void PanelPopupProfileChange::askForName(NickNameChangeStep step, const std::string& question) {
    // The step has to be set before the field is emptied, because a change of the text runs
    // OnChangeInput(), which reads it.
    m_Step = step;
    if (m_Input) {
        m_Input->setValue({});
        m_Input->setSelected(true);
    }
    showCost();
    SafeText(m_labelNoti, LocalizeUtility::Localize(question));
    // The field may have been empty already, so the button is turned off here without relying on a
    // change of the text.
    SetButton(false);
}

void PanelPopupProfileChange::showCost() {
    SafeText(m_labelWarning, m_Cost > 0 ? LocalizeUtility::LocalizeFormat("Profile_NickName_Cost", m_Cost) : "");
}

// Keeps only one of several spaces in a row. A text that begins with a space is not accepted: the field becomes empty.
static std::string removeExtraSpaces(const std::string& typed) {
    std::string name;
    // A single space at the end stays, or the player could not type a second word.
    for (const char c : typed)
        if (c != ' ' || !name.ends_with(' ')) name += c;
    return name.starts_with(' ') ? "" : name;
}

void PanelPopupProfileChange::OnChangeInput() {
    if (m_Step == NickNameChangeStep::Start) return;
    const std::string name = m_Input->value();
    // The nested call does the checks for the corrected text, so this one must stop here. It does
    // not go on forever: a corrected text passes removeExtraSpaces() unchanged.
    if (const std::string better = removeExtraSpaces(name); better != name)
        return m_Input->setValue(better);  // calls this again
    if (m_Step == NickNameChangeStep::ReConfirm) return compare(name);
    // Characters outside the Basic Multilingual Plane count as two here. An empty name is refused
    // even if the configured minimum is 0.
    const auto length = static_cast<int32_t>(utf8::utf16Length(name));
    SetButton(length > 0 && length >= config("PlayerName_WordLimitMin") && length <= config("PlayerName_WordLimitMax"));
}

void PanelPopupProfileChange::compare(const std::string& name) {
    SetButton(name == m_NickName);
    // No warning while the player is still on the way to the same name. After "Robin", typing
    // "Rob" keeps the cost text and "Rod" brings the warning; the button needs the whole name.
    if (m_NickName.starts_with(name)) return showCost();
    SafeText(m_labelWarning, LocalizeUtility::Localize("Profile_NickName_Different"));
}

void PanelPopupProfileChange::SetButton(bool isConfirm) {
    const bool isFirst = m_Step == NickNameChangeStep::NameChange;
    SafeSetActive(m_btnContinue, isFirst && isConfirm);
    SafeSetActive(m_objNoContinue, isFirst && !isConfirm);
    SafeSetActive(m_btnConfirm, !isFirst && isConfirm);
    SafeSetActive(m_objNoConfirm, !isFirst && !isConfirm);
}

// False if the fonts lack a character, such as an emoji: these would all look the same.
static bool isDrawable(const std::string& name) {
    const auto font = Font::standard();
    // Glyph 0 is the one a font uses for a character that it lacks. Without a standard font, the
    // check is skipped.
    return !font || std::ranges::all_of(font->shape(name), [](const ShapedGlyph& glyph) { return glyph.glyph != 0; });
}

void PanelPopupProfileChange::acceptName() {
    if (!m_Input) return;
    const std::string name = m_Input->value();
    if (utf8::isReadable(name) && isDrawable(name) && ProfanityFilter::IsClean(name)) {
        // Stored before askForName(), which switches to the step where compare() reads it.
        m_NickName = name;
        return askForName(NickNameChangeStep::ReConfirm, "Profile_NickName_ReEnter");
    }
    // The step stays NameChange, so the player can try another name. The emptied field has length
    // 0, which turns the continue button off.
    m_Input->setValue({});
    SafeText(m_labelWarning, LocalizeUtility::Localize("Profile_NickName_InvalidName"));
}

}  // namespace archery
