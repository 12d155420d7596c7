#pragma once

// The equipment's tab. SetData takes whether there are new bows and how many can be upgraded; new ones come first.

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
