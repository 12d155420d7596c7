#pragma once

// Sign-in with Google Play Games, Facebook and Apple. Players can link such an account, to play on from any device.
//
// With Facebook and Apple, only the latest callback of the same function gets the answer. Earlier ones get false after
// a time limit; those of GetFriendList are dropped. IsInterlock: the game server has linked this account with the
// player.

#include <map>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "platform/PlatformServices.h"

namespace archery {

class GooglePlayGameManager : public Singleton<GooglePlayGameManager> {
public:
    bool IsInterlock = false;

    void Init();
    void SignIn(DoneCallback callback);
    void SignOut();
    bool IsSignIn() const;
    std::string PlatformID() const;
    std::string UserName() const;
};

class FacebookManager : public Singleton<FacebookManager> {
public:
    using FriendsCallback = std::function<void(bool isDone, const std::vector<std::string>& ids)>;

    bool IsInterlock = false;

    bool IsInitialized() const;
    void Init(DoneCallback callback);
    void Login(DoneCallback callback);
    void LogOut();
    void GetUserDefaultData(DoneCallback callback);  // fetches FirstName() and LastName()
    void GetFriendList(FriendsCallback callback);    // fetched once
    void ShareLink(const std::string& contentURL, const std::string& contentTitle,
                   const std::string& contentDescription, const std::string& photoURL);

    const std::string& PlatformID() const { return m_platformID; }
    const std::string& FirstName() const { return m_firstName; }
    const std::string& LastName() const { return m_lastName; }
    const std::map<std::string, std::string>& FriendNames() const { return m_friendNames; }  // by id

private:
    void onLogin(bool isDone);
    void onNames(const SocialNetwork::Answer& answer);
    void onFriends(const SocialNetwork::Answer& answer);
    std::vector<std::string> friendIDs() const;

    PendingCall<bool> m_initResultCallback, m_loginResultCallback, m_getUserDefaultDataCallback;
    PendingCall<bool, const std::vector<std::string>&> m_getFriendListCallback;
    std::string m_platformID, m_firstName, m_lastName;
    bool m_isRecivedFriendList = false;
    std::map<std::string, std::string> m_friendNames;
};

class SignInWithAppleManager : public Singleton<SignInWithAppleManager> {
public:
    bool IsInterlock = false;

    bool IsSupport() const;
    bool IsLogin() const { return IsSupport() && !m_userID.empty(); }
    void Login(DoneCallback onEndLogin);
    void Credential();
    const std::string& UserID() const { return m_userID; }
    const std::string& NickName() const { return m_nickName; }

private:
    void onLogin(const std::optional<PlatformUser>& user);

    std::string m_userID, m_nickName;
    PendingCall<bool> m_onEndLogin;
};

}  // namespace archery
