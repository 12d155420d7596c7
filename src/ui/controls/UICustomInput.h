#pragma once

// An input field for one short text. If the player selects a part of the text, all of it is cleared and submitted.
// onChange is also called when editing begins.

#include "engine/ui/UIInput.h"

namespace archery {

using namespace engine;

class UICustomInput : public UIInput {
protected:
    void OnSelect(bool isSelected) override;
    void UpdateLabel() override;
};

}  // namespace archery
