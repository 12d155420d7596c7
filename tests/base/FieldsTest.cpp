/*
 * Checks the macros that list the names of enums and fields, and the JSON conversion that relies
 * on them. Shape and Square serve as samples: together they have a base class, private members, a
 * nested list, an enum and an optional value.
 */
#include <gtest/gtest.h>

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Json.h"

using namespace engine;

namespace {

// Values count on from the last one given, so Blue is 8, and 2 to 6 have no name.
ENUM(Colour, uint8_t, None = 0, Red, Green = 7, Blue)

struct Shape {
    int32_t sides = 0;
    Colour colour = Colour::None;
    FIELDS(Shape, sides, colour)
};

class Square : public Shape {
public:
    std::string text() const { return name; }
    FIELDS_DERIVED(Square, Shape, name, shapes, size)

private:
    std::string name;
    std::vector<Shape> shapes;
    std::optional<double> size;
};

}  // namespace

TEST(Fields, AreVisitedBaseFirstInOrder) {
    std::string names;
    Square::eachField([&](std::string_view name, auto) { names.append(name) += ' '; });
    EXPECT_EQ(names, "sides colour name shapes size ");
    EXPECT_EQ(fieldCount<Square>(), 5);
}

TEST(Enum, KnowsItsNamesAndValues) {
    EXPECT_EQ(enumName(Colour::Blue), "Blue");
    EXPECT_EQ(static_cast<int>(Colour::Blue), 8);
    EXPECT_EQ(enumFromName<Colour>("Green"), Colour::Green);
    EXPECT_EQ(enumFromName<Colour>("Pink"), std::nullopt);
    // A value without a name is written as its number.
    EXPECT_EQ(enumName(static_cast<Colour>(99)), "99");
}

TEST(Json, ReadsHandWrittenFilesAndReportsWhereAnErrorIs) {
    Square square;
    // Reading is lenient: a number may be quoted, an enum may be a name or a number, and unknown
    // keys and notes are skipped. Writing has one form, with enums as numbers.
    fromJson(parseJson(R"({"sides": "4", "colour": "Red", "name": "s", "other": 1, /* note */
                           "shapes": [{"sides": 3, "colour": 7}], "size": 1.5})"),
             square);
    EXPECT_EQ(json::serialize(toJson(square)),
              R"({"sides":4,"colour":1,"name":"s","shapes":[{"sides":3,"colour":7}],"size":1.5E0})");

    const auto failure = [&](const char* text) -> std::string {
        try {
            fromJson(parseJson(text), square);
        } catch (const JsonError& error) {
            return error.what();
        }
        return "none";
    };
    EXPECT_EQ(failure(R"({"sides": 9999999999})"), "sides: expected a number in range, found 9999999999");
    // 300 doesn't fit the enum's uint8_t. The message names the keys from the outside in.
    EXPECT_EQ(failure(R"({"shapes": [{"colour": 300}]})"), "shapes: colour: expected a number in range, found 300");
    // Column 11 is the 4, where a colon should be: two blanks, seven characters of "sides" with
    // its quotes, and one blank come before it.
    EXPECT_TRUE(failure("{\n  \"sides\" 4}").starts_with("line 2, column 11"));
}
