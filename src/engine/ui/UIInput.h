#pragma once

// One line of text that the player types. It shows in the label, with a caret while it is selected.

#include "engine/ui/UIEvents.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UITexture.h"

namespace engine {

class UIInput : public Component, public UIEventHandler {
public:
    Ref<UILabel> label;
    std::string defaultText;  // placeholder while there is no value: a term to translate or a plain text
    int characterLimit = 0;   // 0: none
    bool isPassword = false;
    Color defaultColor{1, 1, 1, 0.5f};
    Color caretColor{1, 1, 1, 0.8f};
    Color selectionColor{1, 1, 1, 0.25f};
    FIELDS(UIInput, label, defaultText, characterLimit, isPassword, defaultColor, caretColor, selectionColor)

    Signal<> onChange;
    Signal<> onSubmit;  // the player pressed Enter

    const std::string& value() const { return m_value; }
    void setValue(std::string value);  // cut to the limit; line breaks become spaces
    bool isSelected() const { return UIEvents::Instance().selected() == &object(); }
    void setSelected(bool isSelected) { UIEvents::Instance().select(isSelected ? &object() : nullptr); }

    // The selected range, in bytes of the value. The caret is at selectionEnd(), which may lie before the start.
    size_t selectionStart() const { return m_selectionStart; }
    size_t selectionEnd() const { return m_selectionEnd; }
    void setSelection(size_t start, size_t end);

    void start() override;
    void update() override;
    void onDisable() override;

    void onPress(bool isPressed) override;
    void onDrag(Vec2 movement) override;
    bool takesDrags() const override { return isSelected(); }
    void onSelect(bool isSelected) override { OnSelect(isSelected); }

protected:
    virtual void OnSelect(bool isSelected);
    virtual void UpdateLabel();
    void submit() { onSubmit(); }

    // The value as displayed: a password as asterisks, with the text that an input method is composing at the caret.
    std::string shownValue() const;
    // Fills the label with the part of the text around the caret that fits, and marks caret and selection.
    void showText();

private:
    void handleKey(Key key);
    void replaceSelection(std::string_view text);
    size_t byteUnderFinger() const;
    size_t shownByte(size_t valueByte) const;  // converts a byte offset in the value to one in shownValue()
    void showMark(const char* name, const Color& color, float left, float right);
    void hideMarks();

    std::string m_value;
    std::string m_composition;
    size_t m_selectionStart = 0;
    size_t m_selectionEnd = 0;
    size_t m_firstShown = 0;  // bytes of the shown value that are scrolled out of the label on the left
    double m_blinkStart = 0;
    std::optional<Color> m_activeColor;  // the label's colour while it shows a value
};

}  // namespace engine
