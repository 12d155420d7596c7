/*
 * Checks the sign-in managers against a scripted network whose login and refresh answers a test
 * sends by hand or withholds. The fixture gives the network to PlatformServices but keeps a raw
 * pointer, through which tests set the user, read the calls made and fire pending. Callbacks from
 * note() append to heard, so one string shows the results and their order. Waiting times run out
 * through wait(), which steps the World in frames of one second.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "game/platform/ScriptedServices.h"
#include "platform/SignInServices.h"

using namespace archery;

namespace {

class SignIn : public testing::Test {
protected:
    SignIn() {
        auto scripted = std::make_unique<ScriptedNetwork>();
        // PlatformServices owns the network from here on, so this pointer must not be used after
        // setCurrent({}).
        service = scripted.get();
        PlatformServices::current().network = std::move(scripted);
    }
    ~SignIn() override {
        PlatformServices::setCurrent({});
        destroySingletons();
    }

    DoneCallback note(const std::string& name) {
        return [this, name](bool isDone) { heard += name + (isDone ? " done; " : " failed; "); };
    }
    void wait(int seconds) {
        for (int i = 0; i < seconds; ++i) world.frame(1);
    }
    static SocialNetwork::Token token(int days) {
        return {"ann", DateTime::utcNow() + TimeSpan::seconds(86400.0 * days)};
    }

    World world;
    ScriptedNetwork* service;
    FacebookManager& network = FacebookManager::Instance();
    std::string heard;
};

TEST_F(SignIn, AKnownPlayerIsAskedForNothingUntilTheirTokenGrowsOld) {
    service->user = token(11);
    network.Login(note("fresh"));
    EXPECT_EQ(heard, "fresh done; ");
    EXPECT_EQ(network.PlatformID(), "ann");
    // Eleven days left needed no call to the service; nine days bring a refresh, so the limit lies
    // between them.
    service->user = token(9);
    network.Login(note("old"));
    EXPECT_EQ(service->calls, std::vector<std::string>{"refresh"});
    service->user.reset();
    service->pending(false);
    network.Login(note("stranger"));
    EXPECT_EQ(service->calls.back(), "login");
    service->isStarted = false;
    network.Login(note("early"));
    // "stranger" is absent because its login is still pending, while "early" failed at once on a
    // network that is not ready.
    EXPECT_EQ(heard, "fresh done; old failed; early failed; ");
}

TEST_F(SignIn, NobodyWaitsForAServiceThatNeverAnswers) {
    service->isStarted = false;
    network.Init(note("start"));
    wait(6);
    EXPECT_EQ(heard, "start failed; ");
    service->isStarted = true;
    network.Login(note("first"));
    network.Login(note("second"));
    // The network keeps only the latest callback, so this answers "second"; "first" can end only
    // by running out of time.
    service->pending(false);
    EXPECT_EQ(heard, "start failed; second failed; ");
    wait(61);
    EXPECT_EQ(heard, "start failed; second failed; first failed; ");
}

TEST_F(SignIn, ARequestMadeInsideACallbackIsAnsweredToo) {
    service->user = token(30);
    // The inner request arrives while the outer one is being answered and must not be lost.
    network.Login([this](bool) { network.Login(note("again")); });
    EXPECT_EQ(heard, "again done; ");
}

TEST_F(SignIn, NamesAreReadEvenFromIncompleteAnswers) {
    // Friend 8 has no names and is kept with an empty one, while the bare 5 is skipped. "Öhm" is
    // cut to its first letter, which takes two bytes in UTF-8, so cutting after one byte would
    // spoil it.
    service->answer.text = R"({"data": [{"id": "7", "first_name": "Jörg", "last_name": "Öhm"}, {"id": "8"}, 5]})";
    network.GetFriendList({});
    EXPECT_TRUE(network.FriendNames().empty()) << "nobody is signed in";
    service->user = token(30);
    network.GetFriendList({});
    EXPECT_EQ(network.FriendNames(), (std::map<std::string, std::string>{{"7", "Jörg Ö."}, {"8", ""}}));

    service->answer.text = R"({"first_name": "Ann", "last_name": "Archer"})";
    network.GetUserDefaultData(note("names"));
    service->answer.text = R"({"first_name": "Anna"})";
    network.GetUserDefaultData(note("one name"));
    service->answer.text = "<html>";
    network.GetUserDefaultData(note("no names"));
    EXPECT_EQ(heard, "names done; one name done; no names failed; ");
    // The second answer had no last name and the third was not JSON, so "Archer" remains from the
    // first.
    EXPECT_EQ(network.FirstName() + " " + network.LastName(), "Anna Archer");
}

TEST_F(SignIn, AbsentServicesFailInALaterFrame) {
    PlatformServices::setCurrent({});
    network.Init(note("network"));
    GooglePlayGameManager::Instance().SignIn(note("games"));
    SignInWithAppleManager::Instance().Login(note("apple"));
    // A callback must not run inside the call that was given it, even if failure is certain from
    // the start.
    EXPECT_EQ(heard, "");
    wait(1);
    EXPECT_EQ(heard, "network failed; games failed; apple failed; ");
}

}  // namespace
