// Runs the packer on the game's content and on damaged copies of it.

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <stdlib.h>

#include <cstdio>

#include "data/tables/BowTables.h"
#include "data/tables/CReferenceManager.h"
#include "engine/base/Files.h"

using namespace archery;
using testing::HasSubstr;

namespace {

// Works on real copies of the tables and terms, since the tests overwrite them. The password is
// passed through the environment, which the packer inherits from this process when popen starts
// it.
struct PackedTables : testing::Test {
    PackedTables() {
        folder = fs::temp_directory_path() / ("packer" + std::to_string(getpid()));
        fs::create_directories(folder);
        for (const char* part : {"tables", "terms"})
            fs::copy(fs::path(SOURCE_DIR) / "content" / part, folder / part, fs::copy_options::recursive);
        setenv("HUNT_TABLE_PASSWORD", "a password", 1);
    }
    ~PackedTables() override { fs::remove_all(folder); }

    bool run(const std::string& arguments) {
        output.clear();
        FILE* program = popen((BINARY_DIR "/packer " + arguments + " 2>&1").c_str(), "r");
        for (int c; (c = fgetc(program)) != EOF;) output += static_cast<char>(c);
        // Only a normal exit with code 0 counts as success; a packer ended by a signal gives false
        // as well.
        return pclose(program) == 0;
    }
    bool pack(const std::string& archive) {
        return run("--tables " + folder.string() + ' ' + (folder / archive).string());
    }

    fs::path folder;
    std::string output;
};

}  // namespace

TEST_F(PackedTables, AreWhatTheGameReads) {
    ASSERT_TRUE(pack("archive")) << output;
    const std::string archive = readFile(folder / "archive").value();
    // Packs a second time under another name. A time stamp or a random salt in the archive would
    // make the two differ.
    ASSERT_TRUE(pack("again"));
    EXPECT_EQ(readFile(folder / "again"), archive) << "the same content gives the same bytes";

    CReferenceManager store;
    ASSERT_TRUE(store.Load(archive, "a password"));
    EXPECT_EQ(store.FindRefBow(101)->AssetID, "BowShort");
    // The same store is used again, so a wrong password must be reported by the result of Load,
    // even though tables were loaded before.
    EXPECT_FALSE(store.Load(archive, "another password"));
    ASSERT_TRUE(run("--shipped-tables " + folder.string() + ' ' + (folder / "shipped").string())) << output;
    // Unlike the archive above, the shipped form has to load whatever password is given.
    EXPECT_TRUE(store.Load(readFile(folder / "shipped").value(), "any password"));

    ASSERT_TRUE(run("--dump RefCountry " + (folder / "archive").string()));
    EXPECT_EQ(output,
              "CountryID;CountryAssetID;CountryName;BowMasteryID;DefaultBowID\n"
              "1;ca;Country_1;1;101\n"
              "2;it;Country_2;2;201\n");
    // Comes last because the runs before it need the password. The dump must now fail; the next
    // test's constructor sets the variable again.
    unsetenv("HUNT_TABLE_PASSWORD");
    EXPECT_FALSE(run("--dump RefCountry " + (folder / "archive").string()));
}

TEST_F(PackedTables, AreRefusedWithThePlaceOfAMistake) {
    const struct {
        // Some checks depend on other cells. Reward type 3 makes the key 55 a bow, so it is looked
        // up in RefBow. Quest 101 may appear in event 1 and in event 2, but its second use within
        // event 2 is refused, although the quest type differs.
        const char *file, *text, *complaint;
    } cases[] = {
        {"RefVictoryChest", "VictoryChestGrade;OpenTimeSec;OpenCost\n\n# open\n1;3600;a few",
         ":4: column OpenCost: \"a few\" is not a whole number"},
        {"RefVictoryChest", "VictoryChestGrade;OpenTimeSec\n1;60\n2;60\n3;60\n01;60",
         ":5: column VictoryChestGrade: 01 is already used in an earlier row"},
        {"RefVictoryChest", "VictoryChestGrade;OpenTimeSec\n1;60\n2;60\n3;0",
         ":4: column OpenTimeSec: must be above 0"},
        {"RefVictoryChest", "VictoryChestGrade;OpenTime\n1;60", ":1: RefVictoryChest has no column \"OpenTime\""},
        {"RefVictoryChest", "VictoryChestGrade;OpenTimeSec\n1;60;5", ":2: 3 cells under 2 column names"},
        {"RefCountry", "CountryID;CountryName;BowMasteryID;DefaultBowID\n1;Country_1;1;101\n2;Country_2;2;999",
         ":3: column DefaultBowID: RefBow has no 999"},
        {"RefCountry", "CountryID;CountryName;BowMasteryID;DefaultBowID\n1;Country_1;1;101\n2;Atlantis;2;201",
         ":3: column CountryName: no term sheet has the key \"Atlantis\""},
        {"RefShopConfig", "Name;Value\nMotto;##1",
         ":2: a row must not contain \"##\" or end with \"#\", as \"##\" separates rows"},
        {"RefDailyGift", "SlotID;RewardType;RewardKey\n1;3;55", ":2: column RewardKey: RefBow has no 55"},
        {"RefWinPointDivision", "ID;DivisionName\n1;Division_1\n3;Division_3",
         ":3: column ID: must be 2: 1, 2, 3 without gaps"},
        {"RefEventQuestGroup", "GroupID;OrderID;QuestType;QuestID\n1;1;1;101\n2;1;1;101\n2;2;2;101",
         ":4: column QuestID: another quest of this event has the same number"},
        {"RefGeneralQuest", "QuestID;Condition\n1;1\n2;3", ":3: column Condition: the server does not count 3"},
        {"RefGameItem", "ID;EffectType\n1;7\n2;8", ":3: column EffectType: there is no kind 8"},
        {"RefTreasure", "ID\n1", ": there is no such table"},
    };
    for (const auto& [name, text, complaint] : cases) {
        const fs::path file = folder / "tables" / (std::string(name) + ".txt");
        // Empty for RefTreasure, which is no table of the game; that file is deleted after its
        // case instead of being restored.
        const auto original = readFile(file);
        writeFile(file, text);
        EXPECT_FALSE(pack("archive"));
        EXPECT_THAT(output, HasSubstr(file.string() + complaint));
        // Holds for every case because none of the runs may succeed, so no earlier archive can be
        // lying there.
        EXPECT_FALSE(fs::exists(folder / "archive"));
        // Puts the table back so that the next case has just its own mistake; a broken
        // RefVictoryChest would otherwise still be there when RefCountry is tested.
        if (original)
            writeFile(file, *original);
        else
            fs::remove(file);
    }
}
