/*
 * Gives the game a manager for each account provider and forwards requests to the services
 * installed in PlatformServices. The Facebook and Apple managers store a callback before they call
 * the service, because the answer comes back through Instance(), updates the remembered data and
 * then invokes what is stored. This data may still change after the time limit has reported false,
 * since the limit ends the waiting and not the request.
 */
#include "platform/SignInServices.h"

#include "engine/base/Json.h"
#include "engine/base/Utf8.h"

namespace archery {

// Time limits for an answer of a service: from its computers, and from a person who types a password.
static constexpr float MachineSeconds = 5, PersonSeconds = 60;

// --- the games platform ---

static GamesPlatform& games() {
    // The service is looked up on every call, so one that is installed later takes effect at once.
    return *PlatformServices::current().games;
}

void GooglePlayGameManager::Init() {
    games().init();
}

void GooglePlayGameManager::SignIn(DoneCallback callback) {
    // The early return below calls the callback without a check, so it must not be null.
    if (!callback) callback = [](bool) {};
    if (IsSignIn()) return callback(true);
    // The wrapped callback goes straight to the service and not into a member, so a second request
    // does not replace the first.
    games().signIn(withTimeout(PersonSeconds, std::move(callback)));
}

void GooglePlayGameManager::SignOut() {
    games().signOut();
}

bool GooglePlayGameManager::IsSignIn() const {
    return games().user().has_value();
}

std::string GooglePlayGameManager::PlatformID() const {
    return games().user().value_or(PlatformUser()).id;
}

std::string GooglePlayGameManager::UserName() const {
    return games().user().value_or(PlatformUser()).name;
}

// --- the social network ---

static SocialNetwork& network() {
    return *PlatformServices::current().network;
}

bool FacebookManager::IsInitialized() const {
    return network().isReady();
}

void FacebookManager::Init(DoneCallback callback) {
    if (IsInitialized()) {
        network().activate();
        if (callback) callback(true);
        return;
    }
    m_initResultCallback = withTimeout(MachineSeconds, std::move(callback));
    network().start([] {
        // The end of the start does not prove success, so isReady() decides. If the start takes 7
        // seconds, the network is still activated, although the caller got false after 5.
        const bool isReady = network().isReady();
        if (isReady) network().activate();
        Instance().m_initResultCallback.invoke(isReady);
    });
}

void FacebookManager::Login(DoneCallback callback) {
    m_loginResultCallback = withTimeout(PersonSeconds, std::move(callback));
    // The callback must be stored before this line, because onLogin() invokes it.
    if (!IsInitialized()) return onLogin(false);
    const auto token = network().token();
    const auto whenDone = [](bool isDone) { Instance().onLogin(isDone); };
    // Without a known user, a person has to log in. A token that expires in 9 days is refreshed,
    // and one that expires in 30 days is accepted as it is.
    if (!token || token->userID.empty())
        network().login({"public_profile", "email", "user_friends"}, whenDone);
    else if (constexpr TimeSpan TenDays = TimeSpan::seconds(10 * 86400); token->expiry < DateTime::utcNow() + TenDays)
        network().refresh(whenDone);
    else
        onLogin(true);
}

void FacebookManager::onLogin(bool isDone) {
    // The token is read again, since a login or refresh may have changed it. Success without a
    // token counts as a failure and leaves m_platformID as it was.
    const auto token = isDone ? network().token() : std::nullopt;
    if (token) m_platformID = token->userID;
    m_loginResultCallback.invoke(token.has_value());
}

void FacebookManager::LogOut() {
    network().logOut();
}

// The parser reports problems through the error code instead of throwing, so a malformed answer
// becomes nullopt just like a failed or cancelled request.
static std::optional<json::object> objectOf(const SocialNetwork::Answer& answer) {
    if (!answer.error.empty() || answer.isCancelled) return std::nullopt;
    boost::system::error_code error;
    const json::value body = json::parse(answer.text, error);
    return !error && body.is_object() ? std::optional(body.as_object()) : std::nullopt;
}

static std::string textOf(const json::object& object, const char* key) {
    const json::value* text = object.if_contains(key);
    return text && text->is_string() ? std::string(text->as_string()) : std::string();
}

void FacebookManager::GetUserDefaultData(DoneCallback callback) {
    m_getUserDefaultDataCallback = withTimeout(MachineSeconds, std::move(callback));
    if (!network().token()) return m_getUserDefaultDataCallback.invoke(false);
    network().get("me/?fields=first_name,middle_name,last_name",
                  [](const SocialNetwork::Answer& answer) { Instance().onNames(answer); });
}

void FacebookManager::onNames(const SocialNetwork::Answer& answer) {
    const auto names = objectOf(answer);
    // A missing field keeps the former name, while a field that is not text clears it.
    if (names && names->contains("first_name")) m_firstName = textOf(*names, "first_name");
    if (names && names->contains("last_name")) m_lastName = textOf(*names, "last_name");
    m_getUserDefaultDataCallback.invoke(names.has_value());
}

void FacebookManager::GetFriendList(FriendsCallback callback) {
    m_getFriendListCallback = std::move(callback);
    // A list received before is served from m_friendNames without asking the network. A failed
    // request leaves the flag unset, so the next call asks again.
    if (!network().token())
        m_getFriendListCallback.invoke(false, {});
    else if (m_isRecivedFriendList)
        m_getFriendListCallback.invoke(true, friendIDs());
    else
        network().get("/me/friends?fields=first_name,last_name",
                      [](const SocialNetwork::Answer& answer) { Instance().onFriends(answer); });
}

// "Robin H."
static std::string displayName(const json::object& person) {
    const std::string lastName = textOf(person, "last_name");
    std::string name = textOf(person, "first_name");
    if (lastName.empty()) return name;
    size_t end = 0;
    // This moves the end past the first character, which may take several bytes: from 0 to 1 for
    // "Hood", but to 2 for a name that starts with a two-byte letter. Cutting after a fixed byte
    // could split that letter.
    utf8::next(lastName, end);
    return name + " " + lastName.substr(0, end) + ".";
}

void FacebookManager::onFriends(const SocialNetwork::Answer& answer) {
    const auto body = objectOf(answer);
    const json::value* data = body ? body->if_contains("data") : nullptr;
    // An unusable answer returns before the names are cleared, so a list received earlier stays.
    if (!data || !data->is_array()) return m_getFriendListCallback.invoke(false, {});
    m_isRecivedFriendList = true;
    m_friendNames.clear();
    for (const json::value& person : data->as_array())
        if (person.is_object()) m_friendNames[textOf(person.as_object(), "id")] = displayName(person.as_object());
    m_getFriendListCallback.invoke(true, friendIDs());
}

// The ids come in ascending order of their text, because the map is sorted by them.
std::vector<std::string> FacebookManager::friendIDs() const {
    std::vector<std::string> ids;
    for (const auto& [id, name] : m_friendNames) ids.push_back(id);
    return ids;
}

void FacebookManager::ShareLink(const std::string& contentURL, const std::string& contentTitle,
                                const std::string& contentDescription, const std::string& photoURL) {
    network().share(contentURL, contentTitle, contentDescription, photoURL);
}

// --- Apple ---

static AppleSignIn& apple() {
    return *PlatformServices::current().apple;
}

bool SignInWithAppleManager::IsSupport() const {
    return apple().isSupported();
}

void SignInWithAppleManager::Login(DoneCallback onEndLogin) {
    // One limit of 60 seconds covers both steps, the login and the check of the identity.
    m_onEndLogin = withTimeout(PersonSeconds, std::move(onEndLogin));
    apple().login([](const AppleSignIn::Identity& identity) {
        // A missing service answers with an empty identity, which ends here as a failed login
        // without a call to authenticate().
        if (identity.token.empty() || identity.nonce.empty()) return Instance().onLogin(std::nullopt);
        apple().authenticate(identity, [](const std::optional<PlatformUser>& user) { Instance().onLogin(user); });
    });
}

void SignInWithAppleManager::onLogin(const std::optional<PlatformUser>& user) {
    // A refusal keeps the earlier user, so IsLogin() can stay true after a failed attempt.
    if (user) {
        m_userID = user->id;
        m_nickName = user->name;
    }
    m_onEndLogin.invoke(user.has_value());
}

void SignInWithAppleManager::Credential() {
    apple().checkCredential(m_userID);
}

}  // namespace archery
