#pragma once

// The equipment tab with its badge. SetData takes a bool (there are new bows) and an int (number of upgradable bows).
// The badge for new bows takes precedence.

#include "ui/controls/UIObjectToggle.h"

namespace archery {

class UIEquipObjectToggle : public UIObjectToggle {
public:
    Ref<SceneObject> m_objNew, m_objUpgradeCount;
    Ref<UILabel> m_labelUpgradeCount;
    FIELDS_DERIVED(UIEquipObjectToggle, UIObjectToggle, m_objNew, m_objUpgradeCount, m_labelUpgradeCount)

    void SetData(const Data& arg) override;
};

}  // namespace archery
