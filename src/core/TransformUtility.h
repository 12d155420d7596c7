#pragma once

// Searches the descendants of an object depth-first: each object comes before its children.

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"

namespace archery::TransformUtility {

using engine::Ref;
using engine::Transform;

// strType 0 compares exactly; 1 and -1 ignore case. An empty name returns `trans` itself.
Transform* FindChildByName(Transform* trans, std::string_view name, int strType = 0);
Transform* FindChildByTag(Transform* trans, std::string_view tag);
// Adds the first node with each tag to `result` and removes the tags that were found from `tags`.
void FindChildByTags(Transform* trans, std::vector<std::string>& tags, std::vector<Ref<Transform>>& result);

}  // namespace archery::TransformUtility
