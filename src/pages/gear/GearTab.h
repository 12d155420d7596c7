#pragma once

// Base class of the gear page's tabs: what the page does while the tab is selected. The widgets are members of the
// page, since the tabs share some of them.

namespace archery {

class PanelEquip;

class GearTab {
public:
    explicit GearTab(PanelEquip& page) : page(page) {}
    virtual ~GearTab() = default;

    virtual void Awake() {}  // once, before anything else
    virtual void Open() = 0;
    virtual void Refresh() = 0;              // something that it shows has changed
    virtual void Turn(float /*degrees*/) {}  // turns the model in the showcase
    virtual void Close() = 0;                // also marks the tab's new items as seen
    virtual void Forget() {}                 // the page has closed: resets the selection

protected:
    PanelEquip& page;
};

}  // namespace archery
