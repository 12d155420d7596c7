#include "title/ExceptionHandler.h"

#include <algorithm>
#include <regex>

#include "assets/ClientVersion.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "platform/GoogleAnalytics.h"
#include "player/account/AccountManager.h"

namespace archery {

// Reports leave this machine: removes the player's access key and the query of every URL, and shortens the text.
static std::string withoutSecrets(std::string text) {
    constexpr size_t Longest = 500;
    const std::string key = AccountManager::exists() ? AccountManager::Instance().AccessKey() : "";
    for (size_t at = 0; !key.empty() && (at = text.find(key, at)) != std::string::npos;) text.erase(at, key.size());
    text.resize(std::min(text.size(), Longest));
    static const std::regex query(R"((://[^\s?#]*)[?#]\S*)");
    return std::regex_replace(text, query, "$1");
}

// The listener is called on any thread.
void ExceptionHandler::OnAwake() {
    log::setExceptionListener([](std::string_view where, std::string_view what) {
        mainThread::post([stack = std::string(where), condition = std::string(what)] {
            if (ExceptionHandler* handler = Existing()) handler->send(condition, stack);
        });
    });
}

void ExceptionHandler::OnDestroyed() {
    log::setExceptionListener(nullptr);
}

void ExceptionHandler::send(const std::string& condition, std::string stack) {
    std::ranges::replace_if(
        stack, [](char c) { return c == '(' || c == ')'; }, ' ');
    if (!m_dicSendExceptionMsg.insert(stack).second) return;

    // Errors of the device, such as a full disk, are reported without the time: it does not matter there.
    const bool isOfDevice =
        std::ranges::any_of(std::initializer_list<const char*>{"Disk full", "UnauthorizedAccessException",
                                                               "No space left on device", "Permission denied"},
                            [&](const char* text) { return condition.find(text) != std::string::npos; });
    const int64_t player = AccountManager::exists() ? AccountManager::Instance().PID() : 0;
    GoogleAnalytics::SendEvent(
        "Exception", ClientVersion::BuildVersionDetailString(),
        withoutSecrets(condition) + "__" + Version::CAOS::Version + "__" + std::to_string(player) +
            (isOfDevice ? " : " : "__" + DateTime::utcNow().text() + "__ : ") + withoutSecrets(stack));
}

}  // namespace archery
