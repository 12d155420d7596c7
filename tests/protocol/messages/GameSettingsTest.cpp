/*
 * Checks that loadSettings fills a GameSettings from a JSON file, lets HUNT_ variables of the
 * environment win over the file, and resolves a relative data directory against the file's own
 * folder. A value of the wrong type and a path with no file behind it must both end in
 * std::runtime_error.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "net/game/GameSettings.h"

namespace archery {

TEST(GameSettings, EnvironmentOverridesTheFile) {
    const fs::path file = fs::path(testing::TempDir()) / "settings.json";
    ASSERT_TRUE(writeFile(file, R"({"resource_url": "https://a/", "store_type": 1, "allowed_hosts": ["a.example"],
        "data_dir": "client", "ca_file": "/keys/authority.pem"})"));
    setenv("HUNT_STORE_TYPE", "3", 1);
    setenv("HUNT_ALLOWED_HOSTS", "b.example,c.example", 1);
    GameSettings settings;
    loadSettings(settings, file);
    // The environment belongs to the whole process, so both variables are removed again, or later
    // tests in the same program would read them.
    unsetenv("HUNT_STORE_TYPE");
    unsetenv("HUNT_ALLOWED_HOSTS");
    EXPECT_EQ(settings.resource_url, "https://a/");
    EXPECT_EQ(settings.store_type, 3);
    EXPECT_EQ(settings.data_dir, file.parent_path() / "client") << "relative paths must start at the settings file";
    EXPECT_EQ(settings.ca_file, "/keys/authority.pem");
    EXPECT_EQ(settings.allowed_hosts, (std::vector<std::string>{"b.example", "c.example"}));
}

TEST(GameSettings, SaysWhichFileAndKeyAreWrong) {
    const fs::path file = fs::path(testing::TempDir()) / "wrong.json";
    ASSERT_TRUE(writeFile(file, R"({"store_type": "many"})"));
    GameSettings settings;
    try {
        loadSettings(settings, file);
        FAIL() << "a wrong value was accepted";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("wrong.json: store_type"), std::string::npos) << error.what();
    }
    EXPECT_THROW(loadSettings(settings, file.string() + ".none"), std::runtime_error);
}

}  // namespace archery
