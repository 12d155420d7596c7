/*
 * Checks how a player's id and access key, the options and the download folder are kept for each
 * installation folder and server. A test opens the store with start(), works through
 * AccountStorage, settings() or playerSettings(), and calls start() again to see what a new run of
 * the game would find. The keyring belongs to the fixture and outlives these restarts, while
 * start() builds a new service that merely refers to it. Real files are written below a temporary
 * folder, which goes away with the fixture.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>

#include "core/AssetDefines.h"
#include "engine/base/Log.h"
#include "platform/LocalData.h"
#include "player/account/AccountStorage.h"

using namespace archery;

namespace {

// The keyring of one user, shared by all installations.
struct Keyring {
    bool isLocked = false;
    std::map<std::string, Secrets> entries;
};

class ScriptedService : public SecretService {
public:
    explicit ScriptedService(Keyring& keyring) : m_keyring(keyring) {}
    std::optional<Secrets> load(const std::string& id) override {
        // Nullopt tells that the keyring could not be read; an id without an entry yields empty
        // Secrets instead.
        if (m_keyring.isLocked) return std::nullopt;
        const auto found = m_keyring.entries.find(id);
        return found == m_keyring.entries.end() ? Secrets() : found->second;
    }
    bool save(const std::string& id, const Secrets& secrets) override {
        if (!m_keyring.isLocked) m_keyring.entries[id] = secrets;
        return !m_keyring.isLocked;
    }
    // Works on a locked keyring too, unlike load and save.
    void remove(const std::string& id) override { m_keyring.entries.erase(id); }

private:
    Keyring& m_keyring;
};

class LocalData : public testing::Test {
protected:
    LocalData() {
        // mkdtemp replaces the six X in the buffer itself, so the pattern has to be a writable
        // string.
        std::string pattern = (fs::temp_directory_path() / "local.XXXXXX").string();
        folder = mkdtemp(pattern.data());
        log::setMinimumLevel(log::Level::Error);
    }
    ~LocalData() override {
        // The store leaves the folder before it is deleted, so nothing later in the process works
        // on a path that is gone.
        openLocalData({}, {});
        fs::remove_all(folder);
        log::setMinimumLevel(log::Level::Info);
    }

    // A server may carry a port, as in "two:444"; without one the folder name shows the https
    // default, 443.
    void start(const std::string& installation = "home", const std::string& server = "one") {
        openLocalData(folder / installation, "https://" + server + "/CheckClient.aspx",
                      hasKeyring ? std::make_unique<ScriptedService>(keyring) : nullptr);
    }
    // The stored player: "7 key" (id and access key), "nobody" or "unreadable".
    static std::string player() {
        const auto stored = AccountStorage::load();
        if (!stored) return "unreadable";
        return stored->pid == 0 ? "nobody" : std::to_string(stored->pid) + " " + stored->accessKey;
    }
    fs::path playerFile(const std::string& installation = "home") const {
        return folder / installation / "one_443_CheckClient.aspx/player.json";
    }

    fs::path folder;
    // False makes the next start() pass no service at all, which differs from a keyring that is
    // present but locked.
    bool hasKeyring = true;
    Keyring keyring;
};

TEST_F(LocalData, TheAccessKeyIsStoredInTheKeyringOrAPrivateFile) {
    for (const bool isUnlocked : {true, false}) {
        keyring.isLocked = !isUnlocked;
        start();
        EXPECT_EQ(player(), "nobody");
        EXPECT_TRUE(AccountStorage::save({7, "key"}));
        struct stat info {};
        ASSERT_EQ(::stat(playerFile().c_str(), &info), 0);
        // The mask drops the file type bits, leaving 0600: only the owner may read and write.
        EXPECT_EQ(info.st_mode & 0777, 0600u);
        // The key's name may stand in the file only if the keyring refused it, so "not found" must
        // equal isUnlocked in both rounds.
        EXPECT_EQ(readFile(playerFile())->find("ataccesskey") == std::string::npos, isUnlocked);
        start();
        EXPECT_EQ(player(), "7 key");
        AccountStorage::forget();
        start();
        EXPECT_EQ(player(), "nobody");
        EXPECT_TRUE(keyring.entries.empty());
    }
}

TEST_F(LocalData, AnUnreadablePlayerIsNotTreatedAsMissing) {
    start();
    AccountStorage::save({7, "key"});
    const std::string file = readFile(playerFile()).value();
    const auto entries = keyring.entries;
    // Each trouble breaks either the file or the keyring side of the stored pair; the copies taken
    // above repair it afterwards.
    const std::function<void()> troubles[] = {
        [&] { keyring.isLocked = true; },
        [&] { hasKeyring = false; },
        [&] { keyring.entries.clear(); },
        [&] { writeFile(playerFile(), ""); },
        [&] { writeFile(playerFile(), "{\"keyring\""); },
    };
    for (const auto& begin : troubles) {
        begin();
        start();
        EXPECT_EQ(player(), "unreadable");
        // Assigning a whole new Keyring also unlocks it, since isLocked falls back to false.
        keyring = {.entries = entries};
        hasKeyring = true;
        writeFile(playerFile(), file);
        start();
        EXPECT_EQ(player(), "7 key");
    }
}

TEST_F(LocalData, SavingFailsAsAWhole) {
    start();
    fs::create_directories(playerFile());  // nothing can be written in its place
    EXPECT_FALSE(AccountStorage::save({7, "key"}));
    // A key left here would belong to no player file, so the failed save must not leave its half
    // behind.
    EXPECT_TRUE(keyring.entries.empty());
}

TEST_F(LocalData, AMovedFolderKeepsItsPlayerAndACopyHasItsOwn) {
    start("home");
    AccountStorage::save({7, "key"});
    fs::rename(folder / "home", folder / "moved");
    start("home");
    EXPECT_EQ(player(), "nobody") << "a new folder starts anew";

    fs::copy(folder / "moved", folder / "copy", fs::copy_options::recursive);
    start("copy");
    EXPECT_EQ(player(), "7 key");
    // The copied file equals the one in "moved" and both use one keyring, so forgetting and saving
    // here must not touch the entry that "moved" still needs.
    AccountStorage::forget();
    AccountStorage::save({8, "other"});
    start("moved");
    EXPECT_EQ(player(), "7 key");
    start("copy");
    EXPECT_EQ(player(), "8 other");
}

TEST_F(LocalData, EveryServerHasItsPlayerOptionsAndDownloads) {
    start("home", "one");
    AccountStorage::save({7, "key"});
    settings().setText("language", "German");
    playerSettings().setText("badges", "1,2");
    const fs::path cache = AssetDefines::s_cacheFolder;
    start("home", "two:444");
    EXPECT_EQ(player(), "nobody");
    // Options are shared by the servers of an installation, whereas player settings and the cache
    // folder change with the server.
    EXPECT_EQ(settings().getText("language"), "German");
    EXPECT_FALSE(playerSettings().has("badges"));
    EXPECT_NE(AssetDefines::s_cacheFolder, cache);
    start("home", "one");
    EXPECT_EQ(player(), "7 key");
    EXPECT_EQ(playerSettings().getText("badges"), "1,2");
    forgetPlayerSettings();
    EXPECT_FALSE(playerSettings().has("badges"));
    // The restart shows that the settings were also removed from disk and not just from memory.
    start("home", "one");
    EXPECT_FALSE(playerSettings().has("badges"));
}

}  // namespace
