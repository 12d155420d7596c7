/*
 * Patches a client against a local host: first the tables (.refs), then the asset list (.av),
 * taken from the shipped files, the cache or the host. patch() starts a round, runs frames until
 * its final callback and leaves the reported progress and the arrived lists in members for the
 * test to read. The tests check which source was used, which version ClientVersion then holds, and
 * that a failed round can be followed by a successful one.
 */
#include "assets/AssetManager.h"
#include "assets/VersionManager.h"
#include "game/assets/ContentUpdate.h"

using namespace archery;

namespace {

class VersionManagerTest : public ContentUpdateTest {
protected:
    using VersionType = VersionManager::VersionType;

    VersionManagerTest() {
        writeFile(local.served("refs/12.refs"), tables);
        writeFile(local.served("av/7.av"), "2,deer.ab,0,aa,Deer\n");
    }

    // Writes the shipped files: tables of version 5 and an asset list of version 3.
    void ship() {
        writeFile(resources().folder() / "Android.txt", "5,3");
        writeFile(AssetDefines::s_shippedFolder / "5.refs", tables);
        writeFile(AssetDefines::s_shippedFolder / "Data/table", "shipped tables");
        writeFile(AssetDefines::s_shippedFolder / "Android/3.av", "1,deer.ab,0,aa,Deer\n");
    }

    // What the title sequence does after the resource server has answered.
    bool patch(const std::string& refs = "/refs/12.refs", const std::string& av = "/av/7.av", int revision = 40) {
        std::optional<bool> success;
        VersionManager& patcher = *VersionManager::Instance();
        // Both records cover the latest round only.
        progress.clear();
        lists.clear();
        patcher.m_eventProcessing = [&](VersionType type, float rate) { progress.emplace_back(type, rate); };
        patcher.CheckDownLoadVersion();
        patcher.LoadResourceData(
            revision, refs.empty() ? refs : local.address(refs), av.empty() ? av : local.address(av), nullptr,
            [&](bool isAttached, const std::string& bytes) {
                lists.push_back(isAttached);
                AssetManager::Instance()->LoadAssetList(isAttached, bytes);
            },
            [&](bool isDone) { success = isDone; });
        EXPECT_TRUE(framesUntil([&] { return success.has_value(); }));
        return success.value_or(false);
    }

    const std::string tables = zipOf(std::string(3000, 'x') + "tables");
    std::vector<std::pair<VersionType, float>> progress;
    std::vector<bool> lists;  // in the order of their arrival; true: the shipped one
};

TEST_F(VersionManagerTest, FetchesWhatIsNewOnce) {
    ship();
    ClientVersion::Initialize();
    EXPECT_EQ(ClientVersion::ResVersion(), 0);
    EXPECT_EQ(ClientVersion::ABVersion(), 3);

    EXPECT_TRUE(patch());
    // The shipped list is loaded first and the downloaded one after it, so the deer's version 2
    // from 7.av replaces the shipped 1.
    EXPECT_EQ(lists, (std::vector{true, false}));
    EXPECT_EQ(AssetManager::Instance()->GetAssetVersion("deer"), 2);
    // The version is the revision passed to patch, 40, while the file name keeps the 12 of the
    // address.
    EXPECT_EQ(ClientVersion::ResVersion(), 40);
    EXPECT_EQ(ClientVersion::ResFileName(), "12");
    EXPECT_EQ(VersionManager::Instance()->ReadTables(), tables);
    EXPECT_EQ(progress.back(), std::make_pair(VersionType::None, 0.0f));
    EXPECT_EQ(local.host.requestCount(), 2);

    EXPECT_TRUE(patch());
    EXPECT_EQ(local.host.requestCount(), 2) << "everything lies in the cache";

    ClientVersion::Initialize();
    EXPECT_EQ(ClientVersion::ResVersion(), 40);
    VersionManager::Instance()->DropCachedTables();
    EXPECT_EQ(ClientVersion::ResVersion(), 0) << "the server has to name the tables again";
    EXPECT_EQ(VersionManager::Instance()->ReadTables(), "shipped tables");
    EXPECT_TRUE(patch());
    EXPECT_EQ(ClientVersion::ResVersion(), 40);
}

TEST_F(VersionManagerTest, TakesShippedFilesWhenTheyAreCurrent) {
    ship();
    // With revision 0 and the numbers of the shipped files nothing is fetched: the version becomes
    // the shipped 5 and the file name "0".
    EXPECT_TRUE(patch("/refs/5.refs", "/av/3.av", 0));
    EXPECT_EQ(lists, std::vector{true});
    EXPECT_EQ(ClientVersion::ResVersion(), 5);
    EXPECT_EQ(ClientVersion::ResFileName(), "0");
    EXPECT_EQ(VersionManager::Instance()->ReadTables(), "shipped tables");
    EXPECT_TRUE(patch("", "")) << "without addresses, only the shipped list is read";
    EXPECT_EQ(lists, std::vector{true});
    EXPECT_EQ(local.host.requestCount(), 0);
    EXPECT_TRUE(fs::is_empty(AssetDefines::s_cacheFolder));
}

TEST_F(VersionManagerTest, SucceedsWhenThereIsNothingToLoad) {
    EXPECT_TRUE(patch("", ""));
    // Neither name holds a number and no files are shipped, which counts as nothing to load and
    // not as a failure.
    EXPECT_TRUE(patch("/refs/new.refs", "/av/x.av"));
    EXPECT_TRUE(lists.empty());
}

TEST_F(VersionManagerTest, ADownloadIsRetriedOnceAndAFailedPatchCanBeRepeated) {
    // The first attempt uses up the single 503, and the retry within the same patch gets the file.
    local.host.setFaults({{"/refs", EHostFault::Status, 503, 1}});
    EXPECT_TRUE(patch());

    const std::vector<HostFault> faults = {
        {"/av", EHostFault::Status, 404}, {"/av", EHostFault::Html},     {"/av", EHostFault::Empty},
        {"/av", EHostFault::Cut, 5},      {"/refs", EHostFault::Html},   {"/refs", EHostFault::Silent},
        {"/refs", EHostFault::Cut, 0},    {"/refs", EHostFault::Cut, 1}, {"/refs", EHostFault::Cut, 100}};
    for (const HostFault& fault : faults) {
        // The previous case ended with a successful patch. Without this reset its cached files
        // would leave nothing to download, and the fault would have no effect.
        fs::remove_all(AssetDefines::s_cacheFolder);
        ClientVersion::SetResFileName("");
        ClientVersion::SetResVersion(0);
        setFault(fault);
        EXPECT_FALSE(patch()) << enumName(fault.Kind);
        EXPECT_EQ(progress.back(), std::make_pair(VersionType::None, 0.0f));
        // Tables are fetched before the asset list. A fault on /av therefore leaves 12.refs stored
        // and version 40 set, while a fault on /refs leaves neither of them, nor the list.
        const bool hasTables = fault.Path == "/av";
        EXPECT_EQ(ClientVersion::ResVersion(), hasTables ? 40 : 0) << enumName(fault.Kind);
        EXPECT_EQ(fs::exists(AssetDefines::s_cacheFolder / "12.refs"), hasTables);
        EXPECT_FALSE(fs::exists(AssetDefines::s_cacheFolder / "7.av"));

        mendHost();
        EXPECT_TRUE(patch()) << enumName(fault.Kind);
        EXPECT_EQ(ClientVersion::ResVersion(), 40);
    }
}

TEST_F(VersionManagerTest, TablesThatCannotBeStoredDoNotCount) {
    // No folder can be created under /proc, so the tables arrive but cannot be written. Their
    // version must not be recorded, or a later start would count on tables that are not there.
    AssetDefines::s_cacheFolder = "/proc/none";
    EXPECT_FALSE(patch());
    EXPECT_EQ(ClientVersion::ResFileName(), "");
    EXPECT_LT(ClientVersion::ResVersion(), 1);
}

}  // namespace
