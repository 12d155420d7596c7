/*
 * Sends one encrypted request and turns the reply into a result or a failure. `ask` builds the
 * form with writeForm, starts the HTTP job and passes the body to readAnswer; exceptions on this
 * path end in the same `fail` callback. m_job holds the current request.
 */
#include "net/game/ResourceServer.h"

#include "engine/base/Json.h"
#include "net/engine/CEncryptor.h"

namespace archery {

using namespace engine;

std::string ResourceServer::writeForm(const std::string& exchangeKey, const CResourceRequestInfo& request) {
    return "MSG=" + CEncryptor::Encrypt(exchangeKey, json::serialize(toJson(request)));
}

std::optional<CResultResourceServer> ResourceServer::readAnswer(const std::string& exchangeKey, std::string body) {
    std::erase_if(body, [](char c) { return c == '\r' || c == '\n' || c == '\t'; });  // pages end with a line break
    const std::string text = CEncryptor::Decrypt(exchangeKey, body);
    // Not an error: `ask` hands on nullopt with an empty failure text.
    if (text.empty()) return std::nullopt;
    json::value answer = parseJson(text);
    // Works on the top level only: {"A":null,"B":1} becomes {"B":1}, but nulls in nested objects
    // remain. erase returns the next position, so the loop advances itself only when it keeps a
    // member.
    if (json::object* members = answer.if_object())  // null fields keep their defaults
        for (auto member = members->begin(); member != members->end();)
            member = member->value().is_null() ? members->erase(member) : std::next(member);
    std::optional<CResultResourceServer> result;
    fromJson(answer, result);
    return result;
}

void ResourceServer::ask(const std::string& address, const std::string& exchangeKey,
                         const CResourceRequestInfo& request, Answer answer) {
    const auto fail = [answer](const std::string& failure) {
        answer(CResultResourceServer{.ErrorCode = EResourceErrorCode::INVALID}, failure);
    };
    HttpRequest post{.address = address,
                     .idleTimeout = std::chrono::seconds(15),
                     .timeLimit = std::chrono::seconds(15),
                     .sizeLimit = 64 << 10};
    try {
        post.form = writeForm(exchangeKey, request);
    } catch (const std::exception& error) {
        // No new job replaces the old one on this path, so the previous request must be cancelled
        // here.
        m_job.cancel();
        return fail(error.what());
    }
    // Captures copies, as the caller's strings may be gone when the reply comes.
    m_job = HttpService::Instance().start(std::move(post), [=](HttpResponse given) {
        std::optional<CResultResourceServer> result;
        try {
            if (!given.succeeded()) throw std::runtime_error(given.error);
            result = readAnswer(exchangeKey, std::move(given.body));
        } catch (const std::exception& error) {
            return fail(error.what());
        }
        // Outside the try block, so an exception from the callback does not cause a second call
        // through `fail`.
        answer(std::move(result), {});
    });
}

}  // namespace archery
