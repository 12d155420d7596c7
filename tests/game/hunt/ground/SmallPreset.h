/*
 * Builds a BasePreset from short JSON texts, so that a test states only the spawn points and
 * courses it needs.
 */
#pragma once

// Presets with a few spawn points and courses.

#include "engine/base/Log.h"
#include "engine/object/ObjectDocument.h"
#include "hunt/ground/BasePreset.h"

namespace archery {

// Both arguments are complete JSON arrays of child objects.
inline BasePreset* makePreset(const std::string& spawns, const std::string& courses = "[]") {
    const ObjectDocument document(parseJson(R"({"format": 1, "name": "Preset", "components": [{"type": "BasePreset",
        "data": {"SpawnParent": "#Spawns", "CourseParent": "#Courses"}}],
        "children": [{"name": "Spawns", "children": )" +
                                            spawns + R"(}, {"name": "Courses", "children": )" + courses + "}]}"),
                                  "Test");
    SceneObject* root = document.build(nullptr);
    // Activated only after the whole tree is built and its references can be resolved.
    root->setActive(true);
    return root->getComponent<BasePreset>();
}

// A spawn point. `more` adds fields to its SpawnInfo.
inline std::string place(const std::string& name, float x, float reach, const std::string& more = {}) {
    // `more` goes inside the data object right after m_WalkBounds, so it has to begin with a
    // comma. A `reach` of 0 gives bounds without width or depth.
    return log::join(R"({"name": ")", name, R"(", "pos": [)", x, R"(, 0, 0], "components": [{"type": "SpawnInfo",
        "data": {"m_WalkBounds": {"center": [0, 0, 0], "extents": [)",
                     reach, ", 1, ", reach, "]}", more, "}}]}");
}

}  // namespace archery
