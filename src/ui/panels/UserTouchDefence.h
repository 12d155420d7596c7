#pragma once

// The input blocker's parts: an area that takes every touch, a spinner for long waits, a backdrop.

#include "core/MonoBehaviourObject.h"

namespace archery {

class UserTouchDefence : public Component {
public:
    Ref<SceneObject> m_goCollider;
    Ref<SceneObject> m_loadingIcon;
    Ref<SceneObject> m_blackBack;
    FIELDS(UserTouchDefence, m_goCollider, m_loadingIcon, m_blackBack)

    void Init();
    void SetCollider(bool on);
    void SetLoadingIcon(bool on);
    void SetBlackBack(bool on);
    bool IsUp() const { return m_goCollider && m_goCollider->activeSelf(); }
};

}  // namespace archery
