#pragma once

// Translates texts: looks up a term, fills in its placeholders, and calls back when the language changes.

#include <functional>
#include <string>

#include "engine/base/Ref.h"
#include "engine/localization/Format.h"
#include "engine/localization/Localization.h"

namespace archery::LocalizeUtility {

// Empty when there is no such term.
std::string Localize(const std::string& term);

// Empty as well when the text and its arguments do not fit together.
template <class... Arguments>
std::string LocalizeFormat(const std::string& term, const Arguments&... arguments) {
    return engine::formatText(engine::Localization::Instance().culture(), Localize(term), arguments...);
}

// Runs the callback now and after each change of language, until it is dropped or its owner is gone.
// One callback per key and owner.
void ObserveLocalizeEvent(engine::Tracked* owner, const std::string& key, std::function<void()> callback);
void DropLocalizeEvents(const engine::Tracked* owner);
// The same for code without an owner: the callback stays until DropLocalizeEvent().
void ObserveLocalizeEvent(const std::string& key, std::function<void()> callback);
void DropLocalizeEvent(const std::string& key);

}  // namespace archery::LocalizeUtility
