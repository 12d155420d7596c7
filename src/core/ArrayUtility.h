#pragma once

#include <vector>

#include "engine/object/SceneObject.h"

namespace archery::ArrayUtility {

// Activates or deactivates all objects; null entries are skipped.
inline void SetActives(const std::vector<engine::Ref<engine::SceneObject>>& array, bool is_active) {
    for (size_t i = 0; i < array.size(); ++i)
        if (engine::SceneObject* object = array[i].get()) object->setActive(is_active);
}

}  // namespace archery::ArrayUtility
