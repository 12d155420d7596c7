#pragma once

// A field for one short text: whoever marks a part of it starts over, and it says so when typing begins.

#include "engine/ui/UIInput.h"

namespace archery {

using namespace engine;

class UICustomInput : public UIInput {
protected:
    void OnSelect(bool isSelected) override;
    void UpdateLabel() override;
};

}  // namespace archery
