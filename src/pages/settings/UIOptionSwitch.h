#pragma once

// A switch for one of the player's options, usable on any page. After a tap, a short message names the new state; its
// text is the label's term followed by "_On" or "_Off".

#include "core/SettingManager.h"
#include "engine/ui/UILabel.h"

namespace archery {

class UIOptionSwitch : public Component {
public:
    PlayerOption m_Option{};
    Ref<UILabel> m_Label;
    Ref<SceneObject> m_objOn, m_objOff;
    FIELDS(UIOptionSwitch, m_Option, m_Label, m_objOn, m_objOff)

    void awake() override;
    void onEnable() override { show(); }

private:
    void show();
    void click();
};

}  // namespace archery
