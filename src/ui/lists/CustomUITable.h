#pragma once

// A table of those children that can be touched. It arranges them only when it is asked to.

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
