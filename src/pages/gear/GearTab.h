#pragma once

// What the gear page does while one of its tabs is chosen. The widgets are the page's: the tabs share some of them.

namespace archery {

class PanelEquip;

class GearTab {
public:
    explicit GearTab(PanelEquip& page) : page(page) {}
    virtual ~GearTab() = default;

    virtual void Awake() {}  // once, before anything else
    virtual void Open() = 0;
    virtual void Refresh() = 0;              // something that it shows has changed
    virtual void Turn(float /*degrees*/) {}  // what stands in the showcase
    virtual void Close() = 0;                // what was new here has been seen
    virtual void Forget() {}                 // the page has closed, and begins anew next time

protected:
    PanelEquip& page;
};

}  // namespace archery
