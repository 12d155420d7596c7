/*
 * Tests how logged exceptions become reports to analytics. The fixture stores an account, starts
 * the handler and catches the labels in a receiver of its own, while frames() gives the handler
 * time to send. A label joins message, version, account and place.
 */
#include <gmock/gmock.h>

#include "assets/ClientVersion.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "game/player/account/AccountFixture.h"
#include "platform/GoogleAnalytics.h"
#include "title/ExceptionHandler.h"

using namespace archery;
using testing::ElementsAre;
using testing::MatchesRegex;

namespace {

class Faulty : public Component {
public:
    // The number makes every message different, so only the place in the code can reveal a
    // repeated fault.
    void update() override { throw std::runtime_error("fault " + std::to_string(++m_count)); }

private:
    int m_count = 0;
};

class ExceptionReports : public AccountFixture {
protected:
    ExceptionReports() {
        // The account ID 42 appears in the labels, while the access key has to be cut out of them.
        secrets().save({{"atpid", "42"}, {"ataccesskey", "k3y"}});
        account().Load();
        ExceptionHandler::Instance();
        GoogleAnalytics::Receiver = [this](const auto& category, const auto& action, const auto& label) {
            EXPECT_EQ(category, "Exception");
            EXPECT_EQ(action, ClientVersion::BuildVersionDetailString());
            labels.push_back(label);
            if (isReceiverBroken) throw std::runtime_error("no analytics");
        };
    }
    ~ExceptionReports() override {
        // The receiver uses this object, so it is removed before the posted work runs.
        GoogleAnalytics::Receiver = nullptr;
        mainThread::runPosted();  // the last report
        ExceptionHandler::Instance()->object().destroyNow();
    }
    void frames(int count) {
        for (int i = 0; i < count; ++i) world.frame(0.02);
    }

    std::vector<std::string> labels;
    bool isReceiverBroken = false;
};

}  // namespace

TEST_F(ExceptionReports, AreSentOnceForEachPlaceInTheCode) {
    SceneObject::create("Deer(Clone)")->addComponent<Faulty>();
    frames(4);
    EXPECT_THAT(labels, ElementsAre(MatchesRegex(
                            "fault 1__1\\.01\\.01\\.000007__42__....-..-.. ..:..:..__ : .*Faulty on \"Deer Clone \", "
                            "update")));
}

TEST_F(ExceptionReports, LeaveOutWhatIsKnownOrSecret) {
    // Brackets become spaces, so the second place equals the first and is not reported again
    // despite its new message. The third message loses the access key and the query of the
    // address.
    const struct {
        const char *what, *where, *expected;
    } cases[] = {
        {"Disk full", "save(a)", "Disk full__1.01.01.000007__42 : save a "},
        {"another message", "save a ", nullptr},
        {"Permission denied: k3y at https://host/page?key=1 today", "load",
         "Permission denied:  at https://host/page today__1.01.01.000007__42 : load"},
    };
    for (const auto& [what, where, expected] : cases) {
        labels.clear();
        log::exception(where, what);
        frames(1);
        EXPECT_EQ(labels, expected ? std::vector<std::string>{expected} : std::vector<std::string>()) << what;
    }
    labels.clear();
    log::error("no exception");
    frames(1);
    EXPECT_TRUE(labels.empty());
}

TEST_F(ExceptionReports, DoNotRepeatForeverWhenSendingFails) {
    isReceiverBroken = true;
    log::exception("here", "fault");
    frames(5);
    // The failed sending is an exception from a new place and is reported once. When that report
    // fails too, its place is already known, which ends the chain.
    EXPECT_EQ(labels.size(), 2u) << "one report of the fault and one of the failed sending, but no more";
}
