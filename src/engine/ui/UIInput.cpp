/*
 * Edits one line of UTF-8 text and shows it in a label, with caret and highlight as textures below
 * the label's object. While the input is selected, update() reads keys and typed text; edits pass
 * through replaceSelection() to setValue(), which cuts the text, clamps the selection and redraws
 * before it signals a change. Offsets in the value and in the shown text are both bytes but not
 * the same ones, so shownByte() has to convert between them.
 */
#include "engine/ui/UIInput.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Utf8.h"
#include "engine/localization/Localization.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UIRoot.h"

namespace engine {

REGISTER_COMPONENT(UIInput);

static constexpr const char* CaretName = "Input Caret";
static constexpr const char* HighlightName = "Input Highlight";

// Returns the byte where the character with this index starts, or the size of a shorter text.
// Cutting there never splits a character: in "é1", character 1 starts at byte 2.
static size_t byteOfCharacter(std::string_view text, size_t character) {
    size_t byte = 0;
    for (; character > 0 && byte < text.size(); --character) utf8::next(text, byte);
    return byte;
}

void UIInput::start() {
    if (label) {
        label->overflow = UILabel::Overflow::ClampContent;
        label->maxLines = 1;
    }
    UpdateLabel();
}

void UIInput::onDisable() {
    // setSelected(false) clears the selection whoever holds it, so without the check this would
    // deselect another object.
    if (isSelected()) setSelected(false);
}

// --- value ---

void UIInput::setValue(std::string value) {
    // Bytes of characters beyond ASCII are negative where char is signed. Without the cast they
    // would count as control characters and turn into spaces.
    std::replace_if(
        value.begin(), value.end(), [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');
    if (characterLimit > 0) value.resize(byteOfCharacter(value, static_cast<size_t>(characterLimit)));
    const bool isNew = value != m_value;
    m_value = std::move(value);
    setSelection(std::min(m_selectionStart, m_value.size()), std::min(m_selectionEnd, m_value.size()));
    // Comes last, so that handlers find the new value, a selection within it and an updated label.
    // Setting an equal value signals nothing.
    if (isNew) onChange();
}

void UIInput::setSelection(size_t start, size_t end) {
    m_selectionStart = std::min(start, m_value.size());
    m_selectionEnd = std::min(end, m_value.size());
    UpdateLabel();
}

void UIInput::replaceSelection(std::string_view text) {
    const auto [first, last] = std::minmax(m_selectionStart, m_selectionEnd);
    const std::string before = m_value.substr(0, first), after = m_value.substr(last);
    // If the limit is exceeded, the new text is cut, not the existing one.
    const size_t taken = utf8::length(before + after), limit = static_cast<size_t>(characterLimit);
    const bool isLimited = characterLimit > 0;
    // With "abcd", a limit of 4 and "bc" selected, "ad" remains and takes 2, so of a typed "xyz"
    // only "xy" is added and the value becomes "axyd". The inner min keeps the unsigned difference
    // from wrapping when the rest alone exceeds the limit.
    const std::string added(isLimited ? text.substr(0, byteOfCharacter(text, limit - std::min(limit, taken))) : text);
    // Set before setValue(), which clamps these offsets to the new value and may call handlers
    // that read them.
    m_selectionStart = m_selectionEnd = before.size() + added.size();
    setValue(before + added + after);
}

// --- typing ---

void UIInput::update() {
    const Input* input = UIEvents::Instance().input();
    if (!isSelected() || !input) return;
    m_composition = input->composition();
    // While an input method is composing, keys are not applied to the value; Backspace would
    // otherwise delete from it too.
    if (m_composition.empty())
        for (const Key key : input->keys()) handleKey(key);
    if (!input->text().empty()) replaceSelection(input->text());
    UpdateLabel();
}

void UIInput::handleKey(Key key) {
    const auto previous = [this](size_t byte) { return utf8::previous(m_value, byte); };
    const auto next = [this](size_t byte) {
        if (byte < m_value.size()) utf8::next(m_value, byte);
        return byte;
    };
    const size_t caret = m_selectionEnd;
    const bool hasRange = m_selectionStart != m_selectionEnd;
    // Restarts the blinking in its lit half, so that the caret stays visible while it moves.
    m_blinkStart = world().clock().realTime;
    switch (key) {
        case Key::Left:
            return setSelection(previous(caret), previous(caret));
        case Key::Right:
            return setSelection(next(caret), next(caret));
        case Key::Home:
            return setSelection(0, 0);
        case Key::End:
            return setSelection(m_value.size(), m_value.size());
        case Key::Backspace:
            // Without a range, Backspace and Delete first select the neighbouring character and
            // then replace the selection with nothing. At the end of the value, Delete gets an
            // empty range and changes nothing.
            if (!hasRange) m_selectionStart = previous(caret);
            return replaceSelection({});
        case Key::Delete:
            if (!hasRange) m_selectionEnd = next(caret);
            return replaceSelection({});
        case Key::Enter:
            return submit();
        case Key::Escape:
        case Key::Up:
        case Key::Down:
        case Key::Space:  // this key and the following ones arrive as text
        case Key::KeypadPlus:
        case Key::KeypadMinus:
        case Key::Keypad0:
            return;
    }
}

void UIInput::onPress(bool isPressed) {
    if (!isPressed) return;
    setSelected(true);
    const size_t byte = byteUnderFinger();
    setSelection(byte, byte);
}

void UIInput::onDrag(Vec2) {
    // The start stays where the press put it and only the end follows the finger. The end can
    // therefore lie before the start, which is why other methods order the two with std::minmax.
    setSelection(m_selectionStart, byteUnderFinger());
}

void UIInput::OnSelect(bool isSelected) {
    m_composition.clear();
    m_firstShown = 0;
    m_blinkStart = world().clock().realTime;
    if (!isSelected) m_selectionStart = m_selectionEnd = m_value.size();
    UpdateLabel();
}

size_t UIInput::byteUnderFinger() const {
    const UIRoot* root = UIRoot::current();
    // With an empty value the label may show the placeholder, whose offsets mean nothing in the
    // value.
    if (!root || !label || m_value.empty()) return m_value.size();
    const Vec3 finger = root->worldPoint(UIEvents::Instance().lastTouchPosition());
    // The label holds only the text from m_firstShown on, so the bytes scrolled out are added
    // back. The loop below then walks the value until its shown offset reaches this one: for the
    // password "äb", shown offset 1 leads to byte 2.
    const size_t shown = m_firstShown + label->byteAt(label->object().inverseTransformPoint(finger).x);
    size_t byte = 0;
    while (byte < m_value.size() && shownByte(byte) < shown) utf8::next(m_value, byte);
    return byte;
}

// --- looks ---

std::string UIInput::shownValue() const {
    std::string shown = isPassword ? std::string(utf8::length(m_value), '*') : m_value;
    if (!m_composition.empty()) shown.insert(shownByte(m_selectionEnd), m_composition);
    return shown;
}

size_t UIInput::shownByte(size_t valueByte) const {
    // An asterisk takes one byte, so in a password the shown offset equals the number of
    // characters before it.
    return isPassword ? utf8::length(std::string_view(m_value).substr(0, valueByte)) : valueByte;
}

void UIInput::UpdateLabel() {
    if (!label) return;
    // Remembered once, before the placeholder's colour overwrites it; otherwise typed text would
    // take on that colour.
    if (!m_activeColor) m_activeColor = label->color;
    if (m_value.empty() && !isSelected()) {
        const std::string translated = Localization::Instance().text(defaultText);
        label->text = translated.empty() ? defaultText : translated;
        label->color = defaultColor;
        hideMarks();
        return;
    }
    label->color = *m_activeColor;
    showText();
}

void UIInput::showText() {
    const std::string whole = shownValue();
    if (!isSelected()) {
        label->text = whole;
        hideMarks();
        return;
    }
    // The label shows one line. The start of the text is left out until the caret fits in.
    const size_t caret = shownByte(m_selectionEnd) + m_composition.size();
    const Rect area = label->localRect();
    m_firstShown = 0;
    label->text = whole;
    // Each round drops one character on the left and measures again, as caretAt() refers to the
    // text now in the label. The first condition ends the loop at the latest when the caret is the
    // first thing shown, however narrow the label is.
    while (m_firstShown < caret && label->caretAt(caret - m_firstShown) > area.x + area.width) {
        utf8::next(whole, m_firstShown);
        label->text = whole.substr(m_firstShown);
    }

    const float at = label->caretAt(caret - m_firstShown);
    const bool isLit = std::fmod(world().clock().realTime - m_blinkStart, 1.0) < 0.5;
    // The caret is 2 units wide in the first half of each second. In the other half both edges are
    // equal, and showMark() switches a mark without width off.
    showMark(CaretName, caretColor, at - 1, isLit ? at + 1 : at - 1);
    const auto [first, last] = std::minmax(m_selectionStart, m_selectionEnd);
    const auto edge = [this](size_t valueByte) {
        // An edge that is scrolled out moves to the start of the visible text; without std::max
        // the unsigned difference would wrap.
        return label->caretAt(std::max(shownByte(valueByte), m_firstShown) - m_firstShown);
    };
    showMark(HighlightName, selectionColor, edge(first), edge(last));
}

void UIInput::showMark(const char* name, const Color& color, float left, float right) {
    // Marks are looked up by name below the label and created on first use, so later calls reuse
    // them. As its pivot is on the left, a mark grows to the right from `left`, centred on the
    // label's height.
    SceneObject* object = label->object().find(name);
    if (!object) object = SceneObject::create(name, &label->object());
    auto* area = object->getComponent<UITexture>();
    if (!area) area = object->addComponent<UITexture>();
    object->setActive(right > left);
    area->mainTexture = Texture::white();
    area->color = color;
    area->depth = label->depth + 1;
    area->pivot = UIPivot::Left;
    area->width = right - left;
    area->height = label->fontSize * 1.1f;
    const Rect whole = label->localRect();
    object->setLocalPosition({left, whole.y + whole.height / 2, 0});
}

void UIInput::hideMarks() {
    for (const char* name : {CaretName, HighlightName})
        if (SceneObject* object = label->object().find(name)) object->setActive(false);
}

}  // namespace engine
