/*
 * Walks the objects below a transform recursively, children in order, with one walker for all
 * three searches. They differ only in the match callback, whose true result ends the walk; the
 * start object itself is never tested.
 */
#include "core/TransformUtility.h"

#include "core/StringUtility.h"

namespace archery::TransformUtility {

template <class Match>
static Transform* findBelow(Transform* trans, const Match& match) {
    for (int i = 0; trans && i < trans->childCount(); ++i) {
        Transform* child = trans->child(i);
        if (match(*child)) return child;
        if (Transform* found = findBelow(child, match)) return found;
    }
    return nullptr;
}

Transform* FindChildByName(Transform* trans, std::string_view name, int strType) {
    if (name.empty()) return trans;
    const bool isExact = strType != 1 && strType != -1;
    return findBelow(trans, [&](const Transform& node) {
        return isExact ? node.name == name : StringUtility::IsSameWord(node.name, name);
    });
}

Transform* FindChildByTag(Transform* trans, std::string_view tag) {
    if (tag.empty()) return nullptr;
    return findBelow(trans, [&](const Transform& node) { return node.tag == tag; });
}

void FindChildByTags(Transform* trans, std::vector<std::string>& tags, std::vector<Ref<Transform>>& result) {
    // The callback collects nodes as it goes and returns true only when no tag is left. Erasing
    // takes out repeats of a tag too, so a tag listed twice still yields one node.
    findBelow(trans, [&](Transform& node) {
        if (std::erase(tags, node.tag) > 0) result.push_back(&node);
        return tags.empty();
    });
}

}  // namespace archery::TransformUtility
