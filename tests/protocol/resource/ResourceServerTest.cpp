/*
 * Checks the resource request first as text and then over HTTP. The first two tests call
 * writeForm() and readAnswer() directly. The fixture sends requests with ask() to a host in the
 * same program, where ResourceCheck answers or a set fault spoils the reply. Both sides need the
 * same ExchangeKey, or the answer becomes an error code.
 */
#include <gtest/gtest.h>

#include "base/http/LocalHost.h"
#include "net/engine/CEncryptor.h"
#include "net/game/ResourceServer.h"
#include "server/ResourceCheck.h"

using namespace archery;
using namespace engine;

static const std::string ExchangeKey = "0123456789abcdef";
static const CResourceRequestInfo Request{"1.01.01.000007", 1, 0, 0};

TEST(ResourceServer, WritesTheFormThatPeersExpect) {
    // Compares the whole encrypted text, which works because equal keys and requests give equal
    // output. A change to the fields, their order or the encryption shows up here.
    EXPECT_EQ(ResourceServer::writeForm(ExchangeKey, Request),
              "MSG=/1ql43cqD10NWC8c6pX8TMj6gobvQiC11SYR5iTeG9BkLWAPnO6/bLPqczVBca0bOFGDQg3SFJI5I+HPCtyu0kF0uQ3UM2cOfhz"
              "HgzfgFyfVJoRYPcVuQ1HY+Aa2NixBmpABL0jt6TwIwm2CNy+30A==");
}

TEST(ResourceServer, ReadsEveryFormOfAnAnswer) {
    // Encrypts the text first, so these cases test what happens after a successful decryption.
    // Calls to readAnswer() without it test the outer form.
    const auto read = [](const std::string& text) {
        return ResourceServer::readAnswer(ExchangeKey, CEncryptor::Encrypt(ExchangeKey, text));
    };
    // The same code as a number, as a number in quotes and as a name. The unknown field and the
    // null beside it mustn't disturb the reading, and the absent MarketURL stays empty.
    for (const char* code : {"101", "\"101\"", "\"MAINTENANCE_TIME\""}) {
        const std::string others = R"({"Unknown":[1],"ResourceVersion":null,"IsRecommendUpdate":true,"ErrorCode":)";
        const auto result = read(others + code + "}");
        ASSERT_TRUE(result);
        EXPECT_EQ(result->ErrorCode, EResourceErrorCode::MAINTENANCE_TIME);
        EXPECT_TRUE(result->IsRecommendUpdate);
        EXPECT_EQ(result->MarketURL, "");
    }
    std::string body = CEncryptor::Encrypt(ExchangeKey, R"({"ServerURL":"wss://host:1/>>>"})");
    // Makes sure the text contains a plus sign, without which the replacement below would test
    // nothing. Form decoding turns a plus into a space, and the reader has to undo that.
    ASSERT_NE(body.find('+'), std::string::npos);
    std::replace(body.begin(), body.end(), '+', ' ');
    EXPECT_EQ(ResourceServer::readAnswer(ExchangeKey, body + "\r\n")->ServerURL, "wss://host:1/>>>");
    // An empty body means no result and isn't an error, unlike the broken bodies below.
    EXPECT_FALSE(ResourceServer::readAnswer(ExchangeKey, ""));

    for (const char* hostile :
         {"[]", "7", "{", R"({"ErrorCode":[]})", R"({"ResourceVersion":99999999999})", R"({"MarketURL":{}})"})
        EXPECT_THROW(read(hostile), std::exception) << hostile;
    // Nesting this deep must end in an exception and not exhaust the stack of a recursive parser.
    EXPECT_THROW(read(std::string(60'000, '[')), std::exception);
    for (const char* body : {"<html></html>", "AAAA", "====", "MSG="})
        EXPECT_THROW(ResourceServer::readAnswer(ExchangeKey, body), std::exception) << body;
}

class ResourceServerTest : public testing::Test {
protected:
    struct Outcome {
        std::optional<CResultResourceServer> result;
        std::string failure;
    };
    // Turns the callback into a return value by pumping until it has come. After a timeout the
    // failure is recorded and the caller gets an empty Outcome.
    Outcome ask(const std::string& key = ExchangeKey) {
        std::optional<Outcome> outcome;
        server.ask(local.address("/CheckClient.aspx"), key, Request, [&](auto result, const std::string& failure) {
            outcome = {result, failure};
        });
        EXPECT_TRUE(pumpUntil([&] { return outcome.has_value(); }));
        return outcome.value_or(Outcome{});
    }

    LocalHost local;
    ResourceServer server;
};

TEST_F(ResourceServerTest, LearnsTheNewestContentOfTheHost) {
    // Versions must be compared as numbers, since "9" sorts after "12" as text. The 99 has another
    // extension and mustn't win.
    for (const char* name : {"refs/9.refs", "refs/12.refs", "refs/99.tmp", "av/3.av"})
        writeFile(local.served(name), "x");
    local.host.setFormHandler("/CheckClient.aspx", ResourceCheck(ExchangeKey, [&] {
                                  return newestContent(local.served("."), local.host.address());
                              }));
    const Outcome outcome = ask();
    ASSERT_TRUE(outcome.result);
    EXPECT_EQ(outcome.failure, "");
    EXPECT_EQ(outcome.result->ErrorCode, EResourceErrorCode::SUCCESS);
    EXPECT_EQ(outcome.result->ResourceVersion, 12);
    EXPECT_EQ(outcome.result->RefsFileName, local.address("/refs/12.refs"));
    EXPECT_EQ(outcome.result->LocalFileName, "");
}

TEST_F(ResourceServerTest, FailuresGiveAnErrorCodeAndEmptyAnswersNoResult) {
    local.host.setFormHandler("/CheckClient.aspx", ResourceCheck(ExchangeKey, [] { return CResultResourceServer{}; }));
    // An error status, a page of HTML and a reply that breaks off all have to give INVALID
    // together with a reason.
    for (const HostFault& fault :
         std::vector<HostFault>{{"/", EHostFault::Status, 500}, {"/", EHostFault::Html}, {"/", EHostFault::Cut, 20}}) {
        local.host.setFaults({fault});
        const Outcome outcome = ask();
        ASSERT_TRUE(outcome.result);
        EXPECT_EQ(outcome.result->ErrorCode, EResourceErrorCode::INVALID);
        EXPECT_NE(outcome.failure, "");
    }
    // An empty reply has neither a result nor a failure text, which lets callers tell it from an
    // error.
    local.host.setFaults({{"/", EHostFault::Empty}});
    const Outcome empty = ask();
    EXPECT_FALSE(empty.result);
    EXPECT_EQ(empty.failure, "");

    // Without this the empty reply would also meet the requests below, which are about keys. The
    // last one uses the right key again and shows that the same object still works after the
    // failures.
    local.host.setFaults({});
    EXPECT_EQ(ask("fedcba9876543210").result->ErrorCode, EResourceErrorCode::INVALID) << "another key";
    EXPECT_EQ(ask("short").result->ErrorCode, EResourceErrorCode::INVALID);
    EXPECT_EQ(ask().result->ErrorCode, EResourceErrorCode::SUCCESS);
}
