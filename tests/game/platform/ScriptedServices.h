#pragma once

// A fake social network. Tests set its state and answers, and call `pending` when a login or refresh is to end.

#include "platform/PlatformServices.h"

namespace archery {

struct ScriptedNetwork : SocialNetwork {
    bool isStarted = true;
    std::optional<Token> user;
    std::vector<std::string> calls;
    DoneCallback pending;
    Answer answer;

    bool isReady() const override { return isStarted; }
    std::optional<Token> token() const override { return user; }
    void start(std::function<void()>) override { calls.push_back("start"); }  // never calls back
    void login(const std::vector<std::string>&, DoneCallback whenDone) override { ask("login", std::move(whenDone)); }
    void refresh(DoneCallback whenDone) override { ask("refresh", std::move(whenDone)); }
    void logOut() override {
        calls.push_back("logout");
        user.reset();
    }
    void get(const std::string&, std::function<void(const Answer&)> whenDone) override { whenDone(answer); }

private:
    void ask(const char* call, DoneCallback whenDone) {
        calls.push_back(call);
        pending = std::move(whenDone);
    }
};

}  // namespace archery
