/*
 * Passes lookups and callbacks on to the one Localization instance. Callbacks are filed by owner
 * and key; those without an owner share null as their owner, so their keys must differ across the
 * whole program.
 */
#include "ui/texts/LocalizeUtility.h"

namespace archery::LocalizeUtility {

using engine::Localization;

std::string Localize(const std::string& term) {
    return term.empty() ? std::string() : Localization::Instance().text(term);
}

void ObserveLocalizeEvent(engine::Tracked* owner, const std::string& key, std::function<void()> callback) {
    if (!owner || !callback) return;
    // Copies the callback, as it is still needed for the call below.
    Localization::Instance().changed.add(owner, key, callback);
    callback();  // comes last: it may destroy the owner
}

void DropLocalizeEvents(const engine::Tracked* owner) {
    Localization::Instance().changed.removeAll(owner);
}

void ObserveLocalizeEvent(const std::string& key, std::function<void()> callback) {
    if (!callback) return;
    // Has to run before the move, which leaves nothing to call.
    callback();
    Localization::Instance().changed.add(nullptr, key, std::move(callback));
}

void DropLocalizeEvent(const std::string& key) {
    Localization::Instance().changed.remove(nullptr, key);
}

}  // namespace archery::LocalizeUtility
