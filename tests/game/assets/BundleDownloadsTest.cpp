/*
 * Downloads bundles from a local content host and checks how often the host is asked, in what
 * order, and what the requesters are told. A test puts bundles on the host, requests assets from
 * them, runs frames until enough entries lie in answers, and then compares these entries and the
 * host's request count. An entry is the requested name, with a minus before it if no asset was
 * given. Both totals run on through a test, so later steps depend on the earlier ones.
 */
#include "assets/AssetDownloadChecker.h"
#include "assets/BundleCache.h"
#include "assets/BundleDownloads.h"
#include "game/assets/BundleFixture.h"

using namespace archery;

namespace {

class BundleDownloadsTest : public BundleTest {
protected:
    // The request deer^Text means the asset Text in the bundle deer; the file's extension is not
    // part of the name.
    static std::string textBundle(const std::string& name) { return bundleOf(name, {{"Text.txt", "text of " + name}}); }
    void offerText(const std::string& name) { offer(name, textBundle(name)); }
    using Answers = std::vector<std::string>;
};

}  // namespace

TEST_F(BundleDownloadsTest, FetchesOnceAndKeepsWhatItFetched) {
    offerText("deer");
    std::vector<float> progress;
    assets().LoadScriptInfo("deer^Text", SaveFlag::Global, note("a"), true, false,
                            {&owner, "progress", [&](const std::string&, float part) { progress.push_back(part); }});
    ask("deer^Text");
    EXPECT_TRUE(answered(2));
    EXPECT_EQ(answers, (Answers{"a", "deer^Text"}));
    EXPECT_EQ(progress.back(), 1);
    EXPECT_EQ(local.host.requestCount(), 1);
    ask("deer^Text");
    EXPECT_EQ(answers.size(), 3u) << "loaded bundles answer at once";

    assets().Clear();
    // Clear has dropped the loaded bundle, so this request must read it again; the unchanged count
    // shows that it came from disk.
    ask("deer^Text");
    EXPECT_TRUE(answered(4));
    EXPECT_EQ(local.host.requestCount(), 1) << "it lies in the cache";
    EXPECT_TRUE(assets().IsPreCached("deer^Text"));

    // The replacement is a proper bundle that also has a Text, so nothing but its hash tells that
    // it is not the listed one. It is fetched anew, which makes 2 requests.
    writeFile(bundleCache::fileOf("deer", assets().GetAssetHash("deer")), bundleOf("deer", {{"Text.txt", "other"}}));
    assets().Clear();
    ask("deer^Text");
    EXPECT_TRUE(answered(5));
    EXPECT_EQ(answers.back(), "deer^Text");
    EXPECT_EQ(local.host.requestCount(), 2);
}

TEST_F(BundleDownloadsTest, LoadFirstGoesBeforeAllOthersAndTheCacheComesLast) {
    for (const char* name : {"late", "promoted", "normal", "front"}) offerText(name);
    ask("late^Text", SaveFlag::Caching);
    ask("promoted^Text", SaveFlag::Caching);
    ask("normal^Text");
    // The two requests for promoted^Text have the same owner and name and give one answer, so five
    // requests end in four entries. The second one lifts the download out of the group that only
    // fills the cache, to its place behind normal.
    ask("promoted^Text", SaveFlag::Global);
    ask("front^Text", SaveFlag::Global, true);
    EXPECT_TRUE(answered(4));
    EXPECT_EQ(answers, (Answers{"front^Text", "normal^Text", "promoted^Text", "-late^Text"}))
        << "requests that only fill the cache get no asset";
    EXPECT_TRUE(assets().IsPreCached("late"));
    EXPECT_FALSE(assets().GetLoadedData<TextAsset>("late^Text", SaveFlag::None));
}

TEST_F(BundleDownloadsTest, ADownloadIsCancelledOnlyWithItsLastRequest) {
    for (const char* name : {"first", "wanted", "unwanted"}) offerText(name);
    ask("first^Text");
    for (const char* name : {"wanted^Text", "unwanted^Text"}) {
        assets().LoadScriptInfo(name, SaveFlag::Global, note("other"), true, false);
        ask(name);
        // A freshly made note can withdraw the earlier request because callbacks are matched by
        // owner and name, not by their function. Each bundle still has its second request
        // afterwards.
        assets().CancelReserve(name, note("other"));
    }
    assets().CancelReserve("unwanted^Text", note("unwanted^Text"));
    EXPECT_TRUE(answered(2));
    // These frames give an unwanted answer or request the time to show up.
    idle();
    EXPECT_EQ(answers, (Answers{"first^Text", "wanted^Text"}));
    EXPECT_EQ(local.host.requestCount(), 2);
}

TEST_F(BundleDownloadsTest, FailedDownloadsAreReportedAndDoNotBlockOthers) {
    for (const char* name : {"html", "empty", "missing", "cut", "well"}) offerText(name);
    const std::string foreign = "this is no bundle, but it is what the list names";
    offer("foreign", foreign);
    local.host.setFaults({{"/ab/1/html.ab", EHostFault::Html},
                          {"/ab/1/empty.ab", EHostFault::Empty},
                          {"/ab/1/missing.ab", EHostFault::Status, 404},
                          {"/ab/1/cut.ab", EHostFault::Cut, 20, 4}});
    for (const char* name : {"html", "empty", "missing", "cut", "foreign", "unlisted", "well"})
        ask(std::string(name) + "^Text");
    // No frame has run yet: a bundle that is in no list fails within the call.
    EXPECT_EQ(answers, Answers{"-unlisted^Text"});
    EXPECT_TRUE(answered(7));
    // A failed download waits before its next try and lets others pass, so these two finish first
    // although four were requested before them. The order of the rest is not fixed, hence the
    // sorting.
    EXPECT_EQ(answers[1], "-foreign^Text");
    EXPECT_EQ(answers[2], "well^Text");
    std::ranges::sort(answers);
    EXPECT_EQ(answers, (Answers{"-empty^Text", "-foreign^Text", "-html^Text", "-missing^Text", "-unlisted^Text",
                                "cut^Text", "well^Text"}));
    // html, empty and missing use up all their tries, cut is complete after 5 requests, foreign
    // and well take one each, and unlisted takes none.
    EXPECT_EQ(local.host.requestCount(), 3 * BundleDownloads::MostRefusals + 5 + 1 + 1);
    EXPECT_FALSE(assets().IsPreCached("html"));

    local.host.setFaults({});
    ask("html^Text");
    EXPECT_TRUE(answered(8));
    EXPECT_EQ(answers.back(), "html^Text") << "a new request tries again";

    const fs::path kept = bundleCache::fileOf("foreign", assets().GetAssetHash("foreign"));
    // The list has the hash of exactly these bytes, so the hash matches and the file fails only
    // when it is opened as a bundle.
    writeFile(kept, foreign);
    ask("foreign^Text");
    EXPECT_TRUE(answered(9));
    EXPECT_EQ(answers.back(), "-foreign^Text");
    EXPECT_FALSE(fs::exists(kept)) << "an invalid file must not stay in the cache";
}

TEST_F(BundleDownloadsTest, WithASilentHostOnlyAwaitedDownloadsFail) {
    offerText("spare");
    offerText("wanted");
    // Without patience for a stalled download, wanted fails soon. The value is static; the
    // fixture's destructor sets it back.
    BundleDownloads::s_stallTimeout = 0;
    setFault({"/ab/1/", EHostFault::Silent});
    ask("spare^Text", SaveFlag::Caching);
    ask("wanted^Text");
    EXPECT_TRUE(answered(1));
    EXPECT_TRUE(framesUntil([&] { return local.host.requestCount() > 1; }));
    mendHost();
    // The minus before spare is no failure here: a request with Caching gets no asset even if its
    // download succeeds.
    EXPECT_TRUE(answered(2));
    EXPECT_EQ(answers, (Answers{"-wanted^Text", "-spare^Text"}));
    EXPECT_FALSE(assets().IsPreCached("wanted"));
    EXPECT_TRUE(assets().IsPreCached("spare")) << "the cache is filled once the host responds again";
}

TEST_F(BundleDownloadsTest, ShippedFilesNeedNoHostUnlessTheyAreDamagedOrSkipped) {
    // Neither the carriage returns nor the empty line may keep the name from being recognised.
    writeFile(resources().folder() / "skipassets.txt", "skipped\r\n\r\n");
    assets().LoadSkipAssetsList();
    for (const char* name : {"shipped", "damaged", "skipped"}) {
        const std::string archive = textBundle(name);  // made once: the time in a second one may differ
        ship(name, archive);
        offer(name, archive);
    }
    // The shipped list keeps the hash of the first archive, so this file no longer fits it and the
    // bundle has to be downloaded.
    writeFile(shippedFile("damaged"), bundleOf("damaged", {{"Text.txt", "other"}}));
    EXPECT_EQ(assets().GetBundlePath("shipped"), shippedFile("shipped"));
    EXPECT_EQ(assets().GetBundlePath("skipped"), local.address("/ab/1/skipped.ab"));
    // Totals, not steps: shipped needs no request, damaged adds the first and skipped the second.
    const int requests[] = {0, 1, 2};
    int i = 0;
    for (const char* name : {"shipped^Text", "damaged^Text", "skipped^Text"}) {
        ask(name);
        EXPECT_TRUE(answered(i + 1));
        EXPECT_EQ(answers.back(), name);
        EXPECT_EQ(local.host.requestCount(), requests[i++]);
    }
    assets().Clear();
    fs::remove_all(AssetDefines::s_cacheFolder / "ab");
    assets().m_assetBaseUrl.clear();
    ask("skipped^Text");
    EXPECT_TRUE(answered(4));
    EXPECT_EQ(answers.back(), "skipped^Text") << "without a host, the shipped file is used";
}

TEST_F(BundleDownloadsTest, TheAverageProgressOfAllDownloadsIsReported) {
    offerText("deer");
    offerText("wolf");
    ask("deer^Text");
    ask("wolf^Text");
    AssetDownloadChecker checker;
    std::vector<float> parts;
    // Three entries name two bundles, with or without an asset and in different case. With one
    // bundle finished and the other not begun, the average is (1 + 0) / 2 = 0.5; counting deer
    // twice would give 2/3 or 1/3 instead.
    checker.CheckPreloadState({"deer", "Wolf^Text", "deer^Text"}, [&](float part) { parts.push_back(part); });
    EXPECT_TRUE(checker.IsProcessing());
    EXPECT_TRUE(answered(2));
    EXPECT_EQ(parts.back(), 1);
    EXPECT_NE(std::ranges::find(parts, 0.5f), parts.end());
    EXPECT_FALSE(checker.IsProcessing());
}

TEST_F(BundleDownloadsTest, TheCacheRemovesOtherVersionsAndTheLeastRecentlyUsedBundles) {
    // Stores 100 bytes under a hash of 32 equal characters, last used the given number of hours
    // ago.
    const auto put = [](const std::string& bundle, char hash, int age) {
        const fs::path file = bundleCache::fileOf(bundle, std::string(32, hash));
        writeFile(file, std::string(100, 'x'));
        fs::last_write_time(file, fs::file_time_type::clock::now() - std::chrono::hours(age));
    };
    put("deer", 'a', 1);
    put("deer", 'b', 9);
    put("wolf", 'a', 5);
    put("bear", 'a', 3);
    // Using version b of deer removes version a, although that is the newest file, and makes b the
    // most recently used. The remaining 300 bytes exceed the limit of 200, so wolf goes, being 5
    // hours old against bear's 3.
    bundleCache::markUsed("deer", std::string(32, 'b'), 200);
    EXPECT_FALSE(bundleCache::contains("deer", std::string(32, 'a')));
    EXPECT_TRUE(bundleCache::contains("deer", std::string(32, 'b')));
    EXPECT_FALSE(bundleCache::contains("wolf", std::string(32, 'a')));
    EXPECT_TRUE(bundleCache::contains("bear", std::string(32, 'a')));
    // This text has 32 characters like the hashes above, so its length alone would not rule it
    // out. An empty path is the answer to a hash that cannot be a file name.
    EXPECT_TRUE(bundleCache::fileOf("deer", "../../../../../etc/passwd-------").empty());
}
