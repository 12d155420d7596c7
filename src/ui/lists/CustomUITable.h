#pragma once

// A table that arranges only children with a collider, and only when Reposition() is called.

#include "engine/ui/UICollider.h"
#include "engine/ui/UITable.h"

namespace archery {

class CustomUITable : public engine::UITable {
public:
    FIELDS_DERIVED(CustomUITable, UITable)

    void start() override {}

protected:
    bool takesPart(const engine::SceneObject& child) const override {
        return child.getComponent<engine::UICollider>() && UITable::takesPart(child);
    }
};

}  // namespace archery
