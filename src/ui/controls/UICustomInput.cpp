/*
 * Watches for a selected range whenever UIInput refreshes its label; a plain cursor, with equal
 * start and end, leaves the refresh to UIInput.
 */
#include "ui/controls/UICustomInput.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UICustomInput);

void UICustomInput::OnSelect(bool isSelected) {
    UIInput::OnSelect(isSelected);
    if (isSelected) onChange();
}

void UICustomInput::UpdateLabel() {
    if (isSelected() && selectionStart() != selectionEnd()) {
        setValue({});
        submit();
    } else {
        UIInput::UpdateLabel();
    }
}

}  // namespace archery
