/*
 * Checks where a SecretStore puts secrets when a secret service is absent, locked or available.
 * The tests use a real folder on disk, whose name holds the process ID and which the fixture
 * deletes at the end. FakeService answers from a Desktop that the test keeps, so a test can lock
 * or unlock it while the store is in use.
 */
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/SecretStore.h"

using namespace archery;

namespace {

struct Desktop {
    bool isLocked = false;
    std::map<std::string, std::string> values;
};

// Holds only a reference, because the store takes ownership of the service while the test still
// has to change the Desktop. The Desktop must therefore outlive the store.
class FakeService : public SecretService {
public:
    explicit FakeService(Desktop& desktop) : m_desktop(desktop) {}
    std::optional<std::string> load(const std::string& key) override {
        if (m_desktop.isLocked || !m_desktop.values.contains(key)) return std::nullopt;
        return m_desktop.values[key];
    }
    bool save(const std::string& key, const std::string& value) override {
        if (!m_desktop.isLocked) m_desktop.values[key] = value;
        return !m_desktop.isLocked;
    }
    void remove(const std::string& key) override { m_desktop.values.erase(key); }

private:
    Desktop& m_desktop;
};

class SecretStoreTest : public testing::Test {
protected:
    ~SecretStoreTest() override { fs::remove_all(folder); }
    const fs::path folder = fs::temp_directory_path() / ("secrets" + std::to_string(getpid()));
    const fs::path file = folder / "secrets.json";
};

TEST_F(SecretStoreTest, WithoutAServiceOnlyTheUserCanReadTheFile) {
    SecretStore(folder, nullptr).save("key", "secret");
    struct stat info {};
    ASSERT_EQ(::stat(file.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
    SecretStore again(folder, nullptr);
    EXPECT_EQ(again.load("key"), "secret");
    again.remove("key");
    EXPECT_EQ(SecretStore(folder, nullptr).load("key"), "");
}

TEST_F(SecretStoreTest, TheFileHoldsOnlyWhatTheServiceDidNotTake) {
    Desktop desktop{.isLocked = true};
    SecretStore store(folder, std::make_unique<FakeService>(desktop));
    store.save("key", "first");
    EXPECT_EQ(store.load("key"), "first");
    desktop.isLocked = false;
    store.save("key", "second");
    EXPECT_EQ(store.load("key"), "second");
    // "first" was saved while locked and so went to the file. Once the service takes "second", the
    // old value has to leave the file, which itself still exists.
    EXPECT_EQ(readFile(file)->find("first"), std::string::npos);
    store.remove("key");
    EXPECT_EQ(store.load("key"), "");
}

}  // namespace
