// Runs the packer on a copy of the game's content in which one panel is replaced.

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>

#include "engine/base/Files.h"

using namespace engine;
using testing::HasSubstr;
using testing::Not;

namespace {

// Mirrors the content folder with symbolic links, so that a test can replace single files without
// copying everything. The directories on the way to the panel are real, the bundles are written as
// small substitutes, and the panel itself is left out for the tests to supply.
struct CheckedObjects : testing::Test {
    CheckedObjects() {
        folder = fs::temp_directory_path() / ("objects" + std::to_string(getpid()));
        // These directories must exist before the linking. link("") then passes over "resources"
        // and link("resources") passes over "UI", so both stay real and only what lies in them is
        // linked. Were "resources" a link, the removal of the panel would delete the shipped file.
        fs::create_directories(folder / "resources/UI");
        link("");
        link("resources");
        link("resources/UI");
        writeBundles();
        // Removes just the link. A later writeFile then creates a new file here instead of writing
        // through the link into the shipped panel.
        fs::remove(panel());
    }
    ~CheckedObjects() override { fs::remove_all(folder); }

    fs::path panel() const { return folder / "resources/UI/PanelPopupExit.obj.json"; }
    void link(const fs::path& part) const {
        for (const auto& entry : fs::directory_iterator(fs::path(SOURCE_DIR) / "content" / part)) {
            const fs::path here = folder / part / entry.path().filename();
            if (here.filename() == "bundles") continue;
            // The target is made absolute because a relative one would be looked up from the
            // link's own folder.
            if (!fs::exists(here)) fs::create_symlink(fs::absolute(entry.path()), here);
        }
    }
    // Replaces the shipped bundles' objects by empty ones of the same names, because checking the real ones takes long.
    void writeBundles() const {
        const fs::path shipped = fs::path(SOURCE_DIR) / "content/bundles";
        for (const auto& entry : fs::recursive_directory_iterator(shipped))
            if (entry.path().string().ends_with(".obj.json"))
                writeFile(folder / "bundles" / fs::relative(entry.path(), shipped),
                          R"({"format": 1, "name": "Empty"})");
    }
    int run(const std::string& arguments) {
        output.clear();
        FILE* program = popen((BINARY_DIR "/packer " + arguments + " 2>&1").c_str(), "r");
        for (int c; (c = fgetc(program)) != EOF;) output += static_cast<char>(c);
        return WEXITSTATUS(pclose(program));
    }
    int check() { return run("--check " + folder.string()); }

    fs::path folder;
    std::string output;
};

}  // namespace

TEST_F(CheckedObjects, TheGeneratedSkeletonOfAPanelPassesTheCheck) {
    // The failing check first proves that the panel is really missed, so the later success is due
    // to the skeleton alone.
    EXPECT_EQ(check(), 1);
    EXPECT_THAT(output, HasSubstr("there is no PanelPopupExit in \"UI/PanelPopupExit\""));
    ASSERT_EQ(run("--skeleton PanelPopupExit"), 0) << output;
    // The output of the last run is the skeleton itself; it must be saved before check() clears
    // it.
    writeFile(panel(), output);
    EXPECT_EQ(check(), 0) << output;
    // A label is a component but no panel, so no skeleton is made for it.
    EXPECT_EQ(run("--skeleton UILabel"), 1);
}

TEST_F(CheckedObjects, MistakesAreNamedWithTheirPlace) {
    // One panel carries all the mistakes. The reference to "#Nowhere" causes two complaints, one
    // for the missing object and one for the field that stays unset. The label "No" is only 30 by
    // 20, too small for the German word, and the clip is refused because of what it moves further
    // down, at Foot/Stages.
    writeFile(panel(), R"({"format": 1, "name": "Exit",
        "components": [{"type": "UIPanel", "data": {"dept": 3}}, {"type": "Spaceship"},
                       {"type": "Animation", "data": {"clip": "res:UI/Motion/Gear/BookIn"}},
                       {"type": "PanelPopupExit", "data": {"m_btnYes": "#Yes", "m_btnNo": "#Nowhere"}}],
        "children": [{"name": "No", "components": [{"type": "UILabel",
                         "data": {"term": "Button_Cancel", "font": "res:Font/Text", "width": 30, "height": 20}}]},
                     {"name": "Yes", "components": [{"type": "UILabel", "data": {"term": "Atlantis", "font": "res:Font/None"}}]},
                     {"name": "Foot", "children": [{"name": "Stages", "components": [{"type": "UIScrollView"}]}]}]})");
    EXPECT_EQ(check(), 1);
    for (const char* complaint : {"UI/PanelPopupExit, Exit: UIPanel.dept: unknown field",
                                  "unknown component \"Spaceship\"", "there is no object \"#Nowhere\"",
                                  "PanelPopupExit.m_btnNo is not set", "Exit/Yes: no term sheet has \"Atlantis\"",
                                  "\"Font/None\" is missing", "Exit/No: no room in German for \"Abbrechen\"",
                                  "Exit/Foot/Stages: UI/Motion/Gear/BookIn moves a scroll view"})
        EXPECT_THAT(output, HasSubstr(complaint));
}

TEST_F(CheckedObjects, MissingFilesThatTablesNameAreReported) {
    fs::remove(folder / "bundles/fox/Fox.obj.json");
    fs::remove(folder / "bundles/maplakepreset/MapLakePreset2.obj.json");
    // "tables" is a link to the shipped folder. It is removed and replaced by a real copy, since
    // the two writes below would otherwise change the project's own tables.
    fs::remove(folder / "tables");
    fs::copy(fs::path(SOURCE_DIR) / "content/tables", folder / "tables");
    writeFile(
        folder / "tables/RefCountry.txt",
        "CountryID;CountryAssetID;CountryName;BowMasteryID;DefaultBowID\n1;xx;Country_1;1;101\n2;ca;Country_2;2;201");
    writeFile(folder / "tables/RefQuestConfig.txt", "name;value\nQuestMain_Background_AssetName;Summer");
    EXPECT_EQ(check(), 1);
    EXPECT_THAT(output, HasSubstr("RefCountry.txt:2: column CountryAssetID: there is no picture Flag/xx"));
    // The checker builds the picture's name from the cell: "Summer" turns into
    // UI/Quest/SummerBack.
    EXPECT_THAT(output, HasSubstr("column value: there is no picture UI/Quest/SummerBack"));
    // The second country's flag exists, so only the first row may be reported.
    EXPECT_THAT(output, Not(HasSubstr("Flag/ca")));
    EXPECT_THAT(output, HasSubstr("column ArtAssetID: there is no bundles/fox/Fox.obj.json"));
    // This column holds a count, not a name, and the checker derives the numbered files from it.
    EXPECT_THAT(output, HasSubstr("column PresetMaxCount: there is no bundles/maplakepreset/MapLakePreset2.obj.json"));
}
