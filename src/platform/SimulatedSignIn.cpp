/*
 * Provides sign-ins for tests that succeed without a real account. simulatedSignIn() turns texts
 * such as "Facebook:42" into services, which a caller can install with
 * PlatformServices::setCurrent(). A sign-in sets its flag at once and posts the answer, so user()
 * or token() already has a value when the callback runs. Services that no text names keep
 * refusing.
 */
#include "platform/SimulatedSignIn.h"

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

namespace archery {

namespace {

void accept(DoneCallback callback) {
    mainThread::post([callback = std::move(callback)] { callback(true); });
}

class SimulatedGames : public GamesPlatform {
public:
    explicit SimulatedGames(std::string id) : m_id(std::move(id)) {}
    std::optional<PlatformUser> user() const override {
        return m_isSignedIn ? std::optional(PlatformUser{m_id, m_id + " (test)"}) : std::nullopt;
    }
    void signIn(DoneCallback whenDone) override {
        m_isSignedIn = true;
        accept(std::move(whenDone));
    }
    void signOut() override { m_isSignedIn = false; }

private:
    std::string m_id;
    bool m_isSignedIn = false;
};

class SimulatedNetwork : public SocialNetwork {
public:
    explicit SimulatedNetwork(std::string id) : m_id(std::move(id)) {}
    bool isReady() const override { return true; }
    std::optional<Token> token() const override {
        // The month counts from the moment of the call, so 30 days always remain.
        // FacebookManager::Login() refreshes below 10 days and thus does not need refresh(), which
        // still refuses here.
        constexpr TimeSpan Month = TimeSpan::seconds(30 * 86400);
        return m_isSignedIn ? std::optional(Token{m_id, DateTime::utcNow() + Month}) : std::nullopt;
    }
    void login(const std::vector<std::string>&, DoneCallback whenDone) override {
        m_isSignedIn = true;
        accept(std::move(whenDone));
    }
    void logOut() override { m_isSignedIn = false; }
    void get(const std::string&, std::function<void(const Answer&)> whenDone) override {
        // Whatever the query, the answer has just a first name. A request for friends therefore
        // fails, as it finds no "data" array.
        const json::object names{{"first_name", m_id + " (test)"}};
        mainThread::post([=] { whenDone({.text = json::serialize(names)}); });
    }

private:
    std::string m_id;
    bool m_isSignedIn = false;
};

}  // namespace

PlatformServices simulatedSignIn(const std::vector<std::string>& accounts) {
    PlatformServices services;
    // Of two accounts for the same service, the later one replaces the earlier.
    for (const std::string& account : accounts) {
        // "Facebook:42" splits at index 8 into "Facebook" and "42". Without a colon the whole text
        // is the service and the id is empty, so the text ends in the exception below.
        const size_t colon = account.find(':');
        const std::string service = account.substr(0, colon);
        const std::string id = colon == account.npos ? "" : account.substr(colon + 1);
        if (service == "Facebook" && !id.empty())
            services.network = std::make_unique<SimulatedNetwork>(id);
        else if (service == "GooglePlayGames" && !id.empty())
            services.games = std::make_unique<SimulatedGames>(id);
        else
            throw std::runtime_error("simulated_accounts: \"" + account +
                                     "\" is neither Facebook:ID nor GooglePlayGames:ID");
        log::warning("simulated sign-in: ", account);
    }
    return services;
}

}  // namespace archery
