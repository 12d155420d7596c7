// Packs bundles as the build does.

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdio>

#include "data/tables/ZipReader.h"
#include "engine/base/Files.h"

using namespace archery;
using namespace engine;
using testing::HasSubstr;

namespace {

// Gives each test a small source folder with three bundles and runs the real packer program on it,
// with the results going to "packed" beside the sources. The process number in the folder's name
// keeps test programs that run at the same time apart, and the destructor clears the folder
// between tests of one program.
struct PackedBundles : testing::Test {
    PackedBundles() {
        folder = fs::temp_directory_path() / ("bundles" + std::to_string(getpid()));
        // A real model is needed here, because the packer derives a navigation mesh from the
        // ground.
        const fs::path ground = fs::path(SOURCE_DIR) / "content/bundles/mapmeadow/MapMeadow_hunt.glb";
        writeFile(folder / "bundles/mapmeadow/MapMeadow_hunt.glb", readFile(ground).value());
        writeFile(folder / "bundles/mapmeadow/Ground.obj.json", R"({"format": 1, "roots": []})");
        writeFile(folder / "bundles/texts/Story.txt", std::string(1000, 'a'));
        writeFile(folder / "bundles/icons/Deer.png", "a picture");
    }
    ~PackedBundles() override { fs::remove_all(folder); }

    int pack() {
        output.clear();
        const std::string command = BINARY_DIR "/packer --bundles " + folder.string() + ' ' + packed("").string();
        FILE* program = popen((command + " 2>&1").c_str(), "r");
        // Reading to the end before pclose lets the packer finish writing; closing the pipe early
        // could end it with a signal instead of its exit code. The int keeps EOF distinct from the
        // byte 255.
        for (int c; (c = fgetc(program)) != EOF;) output += static_cast<char>(c);
        return WEXITSTATUS(pclose(program));
    }
    fs::path packed(const std::string& file) const { return folder / "packed" / file; }

    fs::path folder;
    std::string output;
};

}  // namespace

TEST_F(PackedBundles, AreListedAndWrittenOnlyWhenTheyChange) {
    ASSERT_EQ(pack(), 0) << output;
    const std::string list = readFile(packed("1.av")).value();
    // The bundles come sorted by name. The picture is listed without its extension, while the line
    // of mapmeadow ends after the hexadecimal digits.
    EXPECT_THAT(list, testing::ContainsRegex("^[0-9]+,icons.ab,0,[0-9a-f]+,Deer\n[0-9]+,mapmeadow.ab,0,[0-9a-f]+\n"));

    const std::string archive = readFile(packed("mapmeadow.ab")).value();
    const ZipReader zip(archive);
    EXPECT_EQ(zip.read(0, 1000), R"({"format":1,"name":"mapmeadow","scene":"Ground"})");
    EXPECT_EQ(zip.name(zip.count() - 2), "MapMeadow.navmesh") << "the packer must add the ground's navigation mesh";

    // The second run changes one bundle, deletes another and leaves mapmeadow alone. An equal time
    // shows that its archive was not even rewritten with the same bytes.
    const auto time = fs::last_write_time(packed("mapmeadow.ab"));
    writeFile(folder / "bundles/icons/Deer.png", "another picture");
    fs::remove_all(folder / "bundles/texts");
    ASSERT_EQ(pack(), 0) << output;
    EXPECT_NE(readFile(packed("1.av")), list);
    EXPECT_EQ(fs::last_write_time(packed("mapmeadow.ab")), time);
    EXPECT_FALSE(fs::exists(packed("texts.ab")));
}

TEST_F(PackedBundles, MistakesAreNamedWithTheirPlace) {
    writeFile(folder / "bundles/broken/Deer.glb", "no model");
    writeFile(folder / "bundles/more/Deer.png", "a picture with the same name");
    writeFile(folder / "bundles/tool/run.sh", "");
    // All three mistakes must come out of a single run, so the packer may not stop at the first,
    // and a failed run must leave no list behind.
    EXPECT_EQ(pack(), 1);
    for (const char* complaint : {"bundles/broken: Deer.glb: ", "bundles/more: another bundle has a \"Deer\" as well",
                                  "bundles/tool: a file of no known kind"})
        EXPECT_THAT(output, HasSubstr(complaint));
    EXPECT_FALSE(fs::exists(packed("1.av")));
}
