/*
 * Runs the HttpService against a content host in the same process, which setFaults can make
 * misbehave. Each test has its own LocalHost with empty folders, whose destructor also destroys
 * the singletons, so no job or setting passes on to the next test. fetch makes a blocking call of
 * an asynchronous job: it starts the job, then runs the functions posted to the main thread until
 * the answer has come.
 */
#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>

#include "base/http/LocalHost.h"
#include "engine/http/HttpService.h"

using namespace archery;
using namespace engine;

namespace {

constexpr auto Always = -1;

class HttpServiceTest : public testing::Test {
protected:
    // The callback writes to a local variable, without a lock, because it runs on this thread
    // inside pumpUntil. If the job hangs, pumpUntil gives up and an error is returned in place of
    // an answer.
    HttpResponse fetch(HttpRequest request) {
        std::optional<HttpResponse> answer;
        const HttpJob job =
            HttpService::Instance().start(std::move(request), [&](HttpResponse given) { answer = std::move(given); });
        EXPECT_FALSE(answer) << "the answer must not come during the call";
        if (!pumpUntil([&] { return answer.has_value(); })) return {.error = "the job never ended"};
        return std::move(*answer);
    }
    // Requests a file and keeps a copy of it. The file is valid only if it is complete, that is, ends with "THE END".
    HttpRequest fileRequest(std::chrono::milliseconds idleTimeout = HttpRequest::s_idleTimeout) {
        return {.address = local.address("/file"),
                .cacheFile = local.kept("file"),
                .isValid = [](std::string_view body) { return body.ends_with("THE END"); },
                .idleTimeout = idleTimeout};
    }

    LocalHost local;
    // 200007 bytes: long enough to be cut in many places and to exceed the limits of 100000 used
    // below.
    const std::string content = std::string(200'000, 'x') + "THE END";
};

TEST_F(HttpServiceTest, FetchesOnceAndKeepsTheFile) {
    writeFile(local.served("file"), content);
    const HttpResponse first = fetch(fileRequest());
    EXPECT_EQ(first.error, "");
    EXPECT_EQ(first.body, content);
    EXPECT_TRUE(first.isSaved);
    EXPECT_EQ(fetch(fileRequest()).body, content);
    // The second answer came from the kept file, so the host has seen one request.
    EXPECT_EQ(local.host.requestCount(), 1);
}

TEST_F(HttpServiceTest, ReplacesAKeptFileThatIsDamaged) {
    writeFile(local.served("file"), content);
    // The first 1000 bytes lack "THE END", so isValid refuses the kept file and it is fetched
    // again.
    writeFile(local.kept("file"), content.substr(0, 1000));
    EXPECT_EQ(fetch(fileRequest()).body, content);
    EXPECT_EQ(readFile(local.kept("file")), content);
}

TEST_F(HttpServiceTest, KeepsNothingDamagedWhateverTheHostDoesAndSucceedsTheNextTime) {
    writeFile(local.served("file"), content);
    // The first redirect leads to a port where no server is expected, the second back to itself,
    // so following it must come to an end.
    std::vector<HostFault> faults = {{"/file", EHostFault::Status, 404},
                                     {"/file", EHostFault::Status, 503},
                                     {"/file", EHostFault::Empty},
                                     {"/file", EHostFault::Html},
                                     {"/file", EHostFault::Silent},
                                     {"/file", EHostFault::Slow, 20},
                                     {"/file", EHostFault::Redirect, 0, Always, "http://localhost:1/file"},
                                     {"/file", EHostFault::Redirect, 0, Always, local.address("/file")}};
    // The cuts reach from no byte at all to one byte short; that last one ends with "THE EN" and
    // is still invalid.
    for (const int cut : {0, 1, 1000, 65'536, 150'000, static_cast<int>(content.size()) - 1})
        faults.push_back({"/file", EHostFault::Cut, cut});

    for (const HostFault& fault : faults) {
        const std::string name = enumName(fault.Kind) + " " + std::to_string(fault.Value);
        local.host.setFaults({fault});
        const bool isSilent = fault.Kind == EHostFault::Silent || fault.Kind == EHostFault::Slow;
        // Only hosts that stall get the short timeout, which the test has to wait out; the others
        // fail by themselves.
        const HttpResponse refused = fetch(isSilent ? fileRequest(ShortSilence) : fileRequest());
        EXPECT_NE(refused.error, "") << name;
        EXPECT_EQ(refused.body, "") << name;
        // The whole folder must be empty, so a partial file under another name would be noticed
        // too.
        EXPECT_TRUE(fs::is_empty(local.kept("."))) << name;

        local.host.setFaults({});
        EXPECT_EQ(fetch(fileRequest()).error, "") << name;
        // Otherwise the kept file would answer the next request, and the next fault would never be
        // met.
        fs::remove(local.kept("file"));
    }
}

TEST_F(HttpServiceTest, FollowsARedirectOverTls) {
    writeFile(local.served("file"), content);
    // The target has no host, so it must be resolved against the address that was asked for.
    local.host.setFaults({{"/moved", EHostFault::Redirect, 0, Always, "/file"}});
    HttpRequest request = fileRequest();
    request.address = local.address("/moved");
    EXPECT_EQ(fetch(request).body, content);
}

TEST_F(HttpServiceTest, AFullDiskLeavesNoPartOfTheFile) {
    writeFile(local.served("file"), content);
    // By default this signal would end the test. Ignored, it lets the write fail with an error,
    // much as on a full disk.
    const auto formerHandler = std::signal(SIGXFSZ, SIG_IGN);
    rlimit former{};
    getrlimit(RLIMIT_FSIZE, &former);
    // Only the soft limit is lowered. A process without privileges could not raise the hard limit
    // again afterwards.
    const rlimit small{100'000, former.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    const HttpResponse answer = fetch(fileRequest());
    setrlimit(RLIMIT_FSIZE, &former);
    std::signal(SIGXFSZ, formerHandler);

    EXPECT_EQ(answer.body, content) << "a file that cannot be saved must still be delivered";
    EXPECT_FALSE(answer.isSaved);
    EXPECT_TRUE(fs::is_empty(local.kept(".")));
    EXPECT_TRUE(fetch(fileRequest()).isSaved);
}

TEST_F(HttpServiceTest, PostsAForm) {
    local.host.setFormHandler("/page", [](std::string_view form) { return "got " + std::string(form); });
    // The form must arrive byte for byte: the plus, the slash and the equals signs are neither
    // escaped nor decoded.
    EXPECT_EQ(fetch({.address = local.address("/page"), .form = "MSG=a+b/=="}).body, "got MSG=a+b/==");
}

TEST_F(HttpServiceTest, RejectsUntrustedHostsAndOversizedFiles) {
    writeFile(local.served("file"), content);
    EXPECT_EQ(fetch({.address = "file:///etc/hostname"}).error, "not an address");
    // This address is from a range reserved for documentation, so no real machine is meant.
    EXPECT_NE(fetch({.address = "http://192.0.2.1/file"}).error, "");
    EXPECT_NE(fetch({.address = local.address("/file"), .sizeLimit = 100'000}).error, "");
    // The empty path takes away the test's own authority, so the same host that was accepted
    // before is now refused.
    HttpService::Instance().setAuthorityFile({});
    EXPECT_NE(fetch({.address = local.address("/file")}).error, "") << "an untrusted certificate must be rejected";
    EXPECT_THROW(HttpService::Instance().setAuthorityFile("/etc/hostname"), std::runtime_error);
}

TEST_F(HttpServiceTest, SlowDownloadsMayTakeUpToTheirTimeLimit) {
    writeFile(local.served("file"), content);
    local.host.setFaults({{"/file", EHostFault::Slow, 80'000}});
    float progress = 0;
    bool isDone = false;
    HttpJob job = HttpService::Instance().start(fileRequest(std::chrono::seconds(2)),
                                                [&](HttpResponse answer) { isDone = answer.succeeded(); });
    EXPECT_TRUE(pumpUntil([&] {
        // Progress may never fall. The final 1 is not recorded, so the check after the loop proves
        // that a value on the way was seen.
        EXPECT_GE(job.progress(), progress);
        if (job.progress() < 1) progress = job.progress();
        return isDone;
    }));
    EXPECT_GT(progress, 0.1f);

    HttpRequest hurried = fileRequest();
    // With a cache file, the copy kept by the first download would answer at once and the time
    // limit would not be tested.
    hurried.cacheFile.clear();
    hurried.timeLimit = std::chrono::milliseconds(200);
    EXPECT_EQ(fetch(hurried).error, "no answer in time");
}

TEST_F(HttpServiceTest, ACancelledJobNeverAnswers) {
    writeFile(local.served("file"), content);
    int answers = 0;
    // The pauses let cancel meet the job at different stages, perhaps even with its answer already
    // posted. Nothing runs posted functions in this loop; the fetch below does, and would deliver
    // an answer that slipped through.
    for (const int pause : {0, 1, 5, 20}) {
        HttpRequest request = fileRequest();
        request.cacheFile.clear();
        HttpJob job = HttpService::Instance().start(request, [&](HttpResponse) { ++answers; });
        std::this_thread::sleep_for(std::chrono::milliseconds(pause));
        job.cancel();
        EXPECT_FALSE(job.isRunning());
    }
    EXPECT_EQ(fetch(fileRequest()).error, "");
    EXPECT_EQ(answers, 0);
}

TEST_F(HttpServiceTest, EndsCleanlyWithJobsUnderWay) {
    local.host.setFaults({{"/file", EHostFault::Silent}});
    HttpJob job = HttpService::Instance().start(fileRequest(), [](HttpResponse) {});
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // The service is destroyed while its job still waits for the silent host. The job's handle
    // outlives the service, and cancel must still work on it.
    destroySingletons();
    job.cancel();
}

}  // namespace
