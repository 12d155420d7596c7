#include "ui/texts/LocalizeUtility.h"

namespace archery::LocalizeUtility {

using engine::Localization;

std::string Localize(const std::string& term) {
    return term.empty() ? std::string() : Localization::Instance().text(term);
}

void ObserveLocalizeEvent(engine::Component* script, const std::string& key, std::function<void()> callback) {
    if (!script || !callback) return;
    callback();
    Localization::Instance().changed.add(script, key, std::move(callback));
}

void DropLocalizeEvents(const engine::Component* script) {
    Localization::Instance().changed.removeAll(script);
}

void ObserveLocalizeEvent(const std::string& key, std::function<void()> callback) {
    if (!callback) return;
    callback();
    Localization::Instance().changed.add(nullptr, key, std::move(callback));
}

void DropLocalizeEvent(const std::string& key) {
    Localization::Instance().changed.remove(nullptr, key);
}

}  // namespace archery::LocalizeUtility
