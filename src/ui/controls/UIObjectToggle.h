#pragma once

// Tabs and option groups. A toggle shows itself as selected, unselected or locked by switching three lists of objects;
// the controller keeps one of its toggles selected and reports the player's choice.

#include <any>
#include <functional>
#include <string>
#include <vector>

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

class UIObjectToggle : public MonoBehaviourObject {
public:
    using Data = std::vector<std::any>;
    using Callback = std::function<void(UIObjectToggle*, bool)>;

    int m_ToggleIndex = 0;
    std::vector<Ref<SceneObject>> m_listOnObjects, m_listOffObjects, m_listLockObjects;
    FIELDS(UIObjectToggle, m_ToggleIndex, m_listOnObjects, m_listOffObjects, m_listLockObjects)

    int ToggleIndex() const { return m_ToggleIndex; }
    bool IsToggle() const { return m_isToggle; }
    bool IsLock() const { return m_isLock; }
    void SetCallBack(Callback callback) { m_Callback = std::move(callback); }

    virtual void SetToggleSelectIgnore(bool isIgnore) { m_isToggleSelectIgnore = isIgnore; }  // report re-selection
    virtual void SetLockToggle(bool isLock);
    virtual void SetData(const Data&) {}
    virtual void OnToggle(bool isToggle);

    void awake() override;

private:
    void click();

    bool m_isLock = false;
    bool m_isToggle = false;
    bool m_isToggleSelectIgnore = false;
    Callback m_Callback;
};

// A toggle with a count of new items; SetData takes the count.
class UINewObjectToggle : public UIObjectToggle {
public:
    Ref<SceneObject> m_objNew;
    Ref<UILabel> m_labelNewCount;
    FIELDS_DERIVED(UINewObjectToggle, UIObjectToggle, m_objNew, m_labelNewCount)

    void SetData(const Data& arg) override;
};

class UIObjectToggleController : public Component {
public:
    using Callback = std::function<void(UIObjectToggle*)>;

    std::vector<Ref<UIObjectToggle>> m_listToggles;
    FIELDS(UIObjectToggleController, m_listToggles)

    const std::vector<Ref<UIObjectToggle>>& ListToggles() const { return m_listToggles; }
    void AddToggle(UIObjectToggle* toggle);
    void SetCallback(Callback callback) { m_Callback = std::move(callback); }

    void SetVisibleToggle(bool isVisible, int index);
    void SetSelectIgnore(bool isIgnore);
    void SetLockToggle(int index, bool isLock);
    void SetDataIndex(int index, const UIObjectToggle::Data& arg);
    void SetData(const UIObjectToggle::Data& arg);
    void ResetToggle(int toggleID, bool isSeneMsg);  // below 0: the first toggle
    void OnToggleCallback(UIObjectToggle* toggle, bool isSeneMsg);
    void OnToggleCallback(int toggleID, bool isSeneMsg);

    void awake() override;

private:
    UIObjectToggle* find(int index) const;
    void select(const std::function<bool(const UIObjectToggle&)>& isChosen, bool isSeneMsg);

    Callback m_Callback;
};

}  // namespace archery
