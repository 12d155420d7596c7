/*
 * Checks how zip archives become table texts: how entries name their tables, which archives are
 * refused, and how other encodings are turned into UTF-8. The archives are built in memory or
 * given as literals, so no files are needed. Extracting tables reports a bad archive by returning
 * false, whereas ZipReader and the functions of Encryption throw.
 */
#include <gtest/gtest.h>

#include "data/tables/CFileCompressor.h"
#include "data/tables/Encryption.h"
#include "data/tables/TextDecoding.h"
#include "data/tables/ZipReader.h"
#include "protocol/tables/ZipFile.h"

using namespace archery;
using archery::test::zipFile;
using namespace std::string_literals;

namespace {

const std::string Password = "a password for tests";

// An empty archive consists only of the end-of-directory record. libzip does not write empty archives.
const std::string EmptyArchive = "PK\5\6"s + std::string(18, '\0');

}  // namespace

TEST(TableArchive, NamesTablesByTheirEntries) {
    TableTexts texts;
    // The name is what follows the last slash, without a leading backslash and without the last
    // extension. A backslash further inside stays, and folders give no table.
    ASSERT_TRUE(CFileCompressor::ExtractToDataStrings(zipFile({{"RefStage", "1"},
                                                               {"folder/", ""},
                                                               {"folder/RefBow.ref", "2"},
                                                               {"\\RefMode.ref", "3"},
                                                               {"Ref.Chest.ref", "4"},
                                                               {"a\\RefAnimal.ref", "5"}},
                                                              Password),
                                                      Password, texts));
    EXPECT_EQ(
        texts,
        (TableTexts{{"RefStage", "1"}, {"RefBow", "2"}, {"RefMode", "3"}, {"Ref.Chest", "4"}, {"a\\RefAnimal", "5"}}));

    // The texts of the first archive are still in the map, so this also shows that extracting
    // replaces them. A password does not hinder reading an entry that is not encrypted.
    EXPECT_TRUE(CFileCompressor::ExtractToDataStrings(zipFile({{"RefBow", "plain"}}), Password, texts));
    EXPECT_EQ(texts, (TableTexts{{"RefBow", "plain"}}));
    EXPECT_TRUE(CFileCompressor::ExtractToDataStrings(EmptyArchive, Password, texts));
    EXPECT_TRUE(texts.empty());
}

TEST(TableArchive, RejectsArchivesThatItCannotReadCompletely) {
    const std::string good = zipFile({{"RefBow", std::string(5000, 'x')}}, Password);
    std::string damaged = good;
    // One flipped bit leaves the length unchanged, unlike in the case that is cut off.
    damaged[60] ^= 1;
    // Two entries collide when their names reduce to the same table, here RefBow. The 40 megabytes
    // of one repeated character pack into very little, so it is the unpacked size that is refused.
    const std::pair<const char*, std::string> cases[] = {
        {"nothing", ""},
        {"no archive", "1;2;3"},
        {"cut off", good.substr(0, good.size() / 2)},
        {"damaged data", damaged},
        {"one table twice", zipFile({{"a/RefBow.ref", "1"}, {"RefBow.txt", "2"}}, Password)},
        {"a table of 40 megabytes", zipFile({{"RefBow", std::string(40 << 20, '1')}}, Password)},
    };
    for (const auto& [name, bytes] : cases) {
        TableTexts texts;
        EXPECT_FALSE(CFileCompressor::ExtractToDataStrings(bytes, Password, texts)) << name;
    }
    // About one wrong password in 256 opens the entry, and only the checksum shows that the content is wrong.
    for (int i = 0; i < 1000; ++i) {
        // A thousand attempts let about four wrong passwords through to the checksum. Creating the
        // reader must succeed even then; only reading throws.
        const ZipReader zip(good, "wrong " + std::to_string(i));
        ASSERT_THROW(zip.read(0, good.size() * 1000), ZipError) << i;
    }
}

TEST(TableArchive, DecodesTextsInOtherEncodings) {
    // A byte-order mark selects the encoding and is dropped; without one the text is taken as
    // UTF-8. The mark FF FE 00 00 begins like the shorter FF FE, so it must be recognized first.
    // The pair D83C DFF9 joins into the single character U+1F3F9. In broken UTF-8 each bad byte
    // gives its own replacement character: three for ED A0 80.
    const std::pair<std::string, std::string> cases[] = {
        {"\xEF\xBB\xBF"
         "a\r\n ",
         "a\r\n "},
        {"\xFF\xFE"
         "A\0\xAC\x20"s,
         "A€"},
        {"\xFE\xFF\xD8\x3C\xDF\xF9"s, "🏹"},
        {"\xFF\xFE\0\0"
         "A\0\0\0"s,
         "A"},
        {"사슴", "사슴"},
        {"a\x80"
         "b\xE2\x82"
         "c\xED\xA0\x80"
         "d\xC0\xAF",
         "a\uFFFDb\uFFFD\uFFFDc\uFFFD\uFFFD\uFFFDd\uFFFD\uFFFD"},
    };
    for (const auto& [bytes, text] : cases) EXPECT_EQ(decodeText(bytes), text);
}

TEST(SingleFileArchive, GivesTheFirstFile) {
    EXPECT_EQ(Encryption::UnzipDataOneFile(zipFile({{"one", "first"}, {"two", "second"}})), "first");
    // Empty input and an archive without entries give no value; other unreadable input throws.
    EXPECT_EQ(Encryption::UnzipDataOneFile(""), std::nullopt);
    EXPECT_EQ(Encryption::UnzipDataOneFile(EmptyArchive), std::nullopt);
    EXPECT_THROW(Encryption::UnzipDataOneFile("no archive"), ZipError);
    EXPECT_THROW(Encryption::UnzipDataOneFile(zipFile({{"one", "secret"}}, Password)), ZipError);

    // "{}" in UTF-16 with its byte-order mark, stored.
    EXPECT_EQ(Encryption::UnzipTextOneFile("UEsDBBQAAAAAAAAAIQB1xK2EBgAAAAYAAAABAAAAZf/+ewB9AFBLAQIUABQAAAAAAAAAIQB1"
                                           "xK2EBgAAAAYAAAABAAAAAAAAAAAAAACAAQAAAABlUEsFBgAAAAABAAEALwAAACUAAAAAAA=="),
              "\uFEFF{}");
    // Here empty input is an error too, unlike for UnzipDataOneFile.
    for (const char* bad : {"", "no base64!", "AAA", "UEsFBgAAAAAAAAAAAAAAAAAAAAAAAA=="})
        EXPECT_THROW(Encryption::UnzipTextOneFile(bad), std::runtime_error) << bad;
}
