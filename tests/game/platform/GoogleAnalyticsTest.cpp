/*
 * Checks what the analytics client sends to a local host and how it counts visits, then the text
 * helpers of the cross promotion. The fixture clears the settings, records each request the host
 * receives and supplies settings that point to that host. Events go out in the background, so a
 * test runs frames until the expected number of requests has arrived.
 */
#include "engine/base/SettingsStore.h"
#include "game/assets/ContentUpdate.h"
#include "platform/CrossPromotionUtility.h"
#include "platform/GoogleAnalytics.h"

using namespace archery;

namespace {

class Analytics : public ContentUpdateTest {
protected:
    Analytics() {
        settings() = SettingsStore();
        // The lock guards the list between this callback and hits(), which returns a copy so that
        // a test can read it without holding the lock.
        local.host.onRequest = [this](const std::string& target) {
            std::lock_guard guard(m_lock);
            m_hits.push_back(target);
        };
    }
    // The receiver is static and would otherwise stay in place after the test.
    ~Analytics() override { GoogleAnalytics::Receiver = nullptr; }

    GameSettings service() const {
        GameSettings known;
        known.analytics_host = local.host.address();
        known.analytics_property = "UA-123456789-1";
        known.analytics_domain = "example.com";
        return known;
    }
    std::vector<std::string> hits() {
        std::lock_guard guard(m_lock);
        return m_hits;
    }

private:
    std::mutex m_lock;
    std::vector<std::string> m_hits;
};

TEST_F(Analytics, EachEventIsOneRequestToTheConfiguredHost) {
    EXPECT_FALSE(GoogleAnalytics::Open({}));
    // Opening without settings has failed, so this event must vanish: exactly two requests are
    // expected below.
    GoogleAnalytics::SendEvent("nobody", "hears", "this");
    ASSERT_TRUE(GoogleAnalytics::Open(service()));
    GoogleAnalytics::SendEvent("Launch", "Dev", "1.0 a/b");
    // The empty label is left out along with its separator, giving "Exception*1.0". In the event
    // before, the space becomes %20 and the slash %2F.
    GoogleAnalytics::SendEvent("Exception", "1.0", "");
    ASSERT_TRUE(framesUntil([&] { return hits().size() == 2; }));
    EXPECT_TRUE(hits()[0].starts_with("/__utm.gif?utmac=UA-123456789-1&")) << hits()[0];
    EXPECT_NE(hits()[0].find("&utme=5(Launch*Dev*1.0%20a%2Fb)"), std::string::npos) << hits()[0];
    EXPECT_NE(hits()[1].find("&utme=5(Exception*1.0)"), std::string::npos) << hits()[1];
    EXPECT_NE(hits()[1].find("&utmcc=__utma%3D60493049."), std::string::npos) << hits()[1];
    EXPECT_THROW(GoogleAnalytics::Instance()->Add(GAEvent{.Category = "half"}), std::invalid_argument);
}

TEST_F(Analytics, VisitsAreCountedFromTheFirstOne) {
    // Five seconds early as a margin. It is compared as text below, which works because both times
    // have the same number of digits.
    const std::string start = std::to_string(DateTime::utcNow().unixSeconds() - 5);
    for (const auto& [key, value] : {std::pair("gaFirstSessionStartTime", "100"),
                                     std::pair("gaLastSessionStartTime", "200"), std::pair("gaDeviceID", "abc")})
        settings().setText(key, value);
    // Two earlier visits make this one the third, hence ".3" in the cookie. The stored last start,
    // 200, becomes the previous visit, while 100 remains the first.
    settings().setInt("gaNumSessions", 2);
    GoogleAnalytics::Open(service());
    const std::string cookie = GoogleAnalytics::Instance()->CookieData();
    const std::string before = "__utma%3D60493049.37651568.100.200.";
    ASSERT_TRUE(cookie.starts_with(before)) << cookie;
    const std::string now = cookie.substr(before.size(), start.size());
    EXPECT_GE(now, start);
    EXPECT_EQ(cookie.substr(before.size()), now + ".3%3B%2B__utmz%3D60493049." + now +
                                                ".3.1.utmcsr%3D(direct)%7Cutmccn%3D(direct)%7Cutmcmd%3D(none)%3B");
}

TEST(CrossPromotion, DecryptingAndDecompressingRestoreTheText) {
    using namespace CrossPromotionUtility;
    ScramblerKey = "abcdefghi";
    EXPECT_EQ(Encrypt("hello world"), "CQcPCApGEAcbDQY=");
    EXPECT_EQ(Decrypt("CQcPCApGEAcbDQY="), "hello world");
    std::string sent = Encrypt("?\x1c\x1b\x1f+++");
    // Form decoding of a URL turns '+' into a space, so Decrypt has to read a space in the Base64
    // text as '+'.
    std::ranges::replace(sent, '+', ' ');
    EXPECT_EQ(Decrypt(sent), "?\x1c\x1b\x1f+++");
    for (const std::string& text : {std::string(), std::string("a"), std::string(100'000, 'x')})
        EXPECT_EQ(DeCompress(Compress(text)), text);
    // Input that is not compressed text has to throw instead of yielding some string.
    EXPECT_THROW(DeCompress("AAAA"), std::runtime_error);
    // The key is global, so it is cleared for whatever runs next.
    ScramblerKey.clear();
}

}  // namespace
