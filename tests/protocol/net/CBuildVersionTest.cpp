/*
 * Checks how version texts are parsed and printed in full, and that the resource server's JSON
 * answer may give its error code in several spellings.
 */
#include <gtest/gtest.h>

#include "engine/base/Json.h"
#include "net/engine/CBuildVersion.h"
#include "net/game/CResultResourceServer.h"

namespace archery {
namespace {

TEST(CBuildVersion, readsAndPrints) {
    EXPECT_EQ(CBuildVersion("1.01.01.000007").ToDetailString(), "1.01.01.000007");
    // A missing fourth part counts as 1; the second and third parts are padded to two digits, the
    // fourth to six.
    EXPECT_EQ(CBuildVersion("2.3.4").ToDetailString(), "2.03.04.000001");
    // What follows the fourth part is ignored, whereas an x in fourth place is refused below.
    EXPECT_EQ(CBuildVersion("2.3.4.5.x").ToDetailString(), "2.03.04.000005");
    for (const char* text : {"", "1.2", "1.300.1", "1.01.01.x", "1.01.01.", "1.-1.1"})
        EXPECT_THROW(CBuildVersion{text}, std::runtime_error) << text;
}

TEST(CResultResourceServer, errorCodesMayBeNumbersOrNames) {
    for (const char* code : {"101", "\"101\"", "\"MAINTENANCE_TIME\""}) {
        CResultResourceServer answer;
        engine::fromJson(engine::parseJson(std::string(R"({"Unknown":1,"ErrorCode":)") + code + "}"), answer);
        EXPECT_EQ(answer.ErrorCode, EResourceErrorCode::MAINTENANCE_TIME) << code;
        EXPECT_TRUE(answer.MarketURL.empty());
    }
}

}  // namespace
}  // namespace archery
