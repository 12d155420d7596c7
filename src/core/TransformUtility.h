#pragma once

// Searches in an object tree: children in their order, each before its own children.

#include <string>
#include <string_view>
#include <vector>

#include "engine/object/SceneObject.h"

namespace archery::TransformUtility {

using engine::Ref;
using engine::Transform;

// strType 0 compares exactly; 1 and -1 take capitals and small letters as equal. An empty name finds
// the start itself.
Transform* FindChildByName(Transform* trans, std::string_view name, int strType = 0);
Transform* FindChildByTag(Transform* trans, std::string_view tag);
// Adds the first node of each tag to the result and takes the tags that were found off the list.
void FindChildByTags(Transform* trans, std::vector<std::string>& tags, std::vector<Ref<Transform>>& result);

}  // namespace archery::TransformUtility
