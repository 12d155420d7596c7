#pragma once

#include "core/MonoBehaviourObject.h"

namespace archery {

// The input blocker's parts: an area that takes every touch, a spinner for long waits, a backdrop.
class UserTouchDefence : public Component {
public:
    Ref<SceneObject> m_goCollider;
    Ref<SceneObject> m_loadingIcon;
    Ref<SceneObject> m_blackBack;
    FIELDS(UserTouchDefence, m_goCollider, m_loadingIcon, m_blackBack)

    void Init() {
        SetCollider(false);
        SetLoadingIcon(false);
        SetBlackBack(false);
    }
    void SetCollider(bool on) { set(m_goCollider, on); }
    void SetLoadingIcon(bool on) { set(m_loadingIcon, on); }
    void SetBlackBack(bool on) { set(m_blackBack, on); }
    bool IsUp() const { return m_goCollider && m_goCollider->activeSelf(); }

private:
    static void set(const Ref<SceneObject>& part, bool on) {
        if (part) part->setActive(on);
    }
};

}  // namespace archery
