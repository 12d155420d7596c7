/*
 * Downloads a zipped text sheet from a local test host and checks which texts Localization then
 * holds. Each update runs frames until the checker calls back, so the steps of a test build on the
 * cache and the texts left by the steps before.
 */
#include "assets/LocalVersionChecker.h"
#include "engine/localization/Localization.h"
#include "game/assets/ContentUpdate.h"

using namespace archery;

namespace {

class LocalVersionCheckerTest : public ContentUpdateTest {
protected:
    // Existing() must be false once the callback has come: the checker does not outlive its check.
    void update(const std::string& url) {
        bool isDone = false;
        LocalVersionChecker::Instance()->CheckLocalizationVersion(url, [&] { isDone = true; });
        EXPECT_TRUE(framesUntil([&] { return isDone; }));
        EXPECT_FALSE(LocalVersionChecker::Existing());
    }
    std::string greeting() const { return Localization::Instance().text("Greeting"); }

    const std::string url = local.address("/loc/1507.zip");
};

TEST_F(LocalVersionCheckerTest, FetchesASheetOnceWhateverSchemeTheAddressHas) {
    writeFile(local.served("loc/1507.zip"), zipOf("Key,English\nGreeting,Hello\n"));
    update(url.substr(url.find("://") + 3));
    EXPECT_EQ(greeting(), "Hello");
    EXPECT_EQ(ClientVersion::CurrLocalizationVersion, 1507);
    EXPECT_EQ(LocalVersionChecker::GetLocalVersion(url), 1507);
    // The host still counts one request, since the cached copy serves this spelling of the address
    // as well.
    update("http" + url.substr(url.find("://")));
    EXPECT_EQ(local.host.requestCount(), 1);

    writeFile(AssetDefines::s_cacheFolder / "loc/1507.zip", "PK damaged");
    writeFile(local.served("loc/1507.zip"), zipOf("Key,English\nGreeting,Hello again\n"));
    update(url);
    EXPECT_EQ(greeting(), "Hello again") << "a damaged copy is fetched anew";
}

TEST_F(LocalVersionCheckerTest, FailedDownloadsStillCallBackAndKeepTheTexts) {
    Localization::Instance().import("built-in", "Key,English\nGreeting,Hi\n");
    writeFile(local.served("loc/1507.zip"), zipOf("not a sheet"));
    update("");
    for (const EHostFault fault : {EHostFault::Status, EHostFault::Html, EHostFault::Empty, EHostFault::Silent}) {
        setFault({"/", fault, 404});
        update(url);
        EXPECT_TRUE(fs::is_empty(AssetDefines::s_cacheFolder));
    }
    mendHost();
    // The host answers properly now, but the zip holds no sheet, so the built-in text has to stay.
    update(url);
    update(local.address("/loc/1507.zip/../../x"));
    EXPECT_EQ(greeting(), "Hi");
}

}  // namespace
