/*
 * Checks, from a table of cases, how the last number of a client version is lowered for each
 * server group.
 */
#include <gtest/gtest.h>

#include "assets/ClientVersion.h"

using namespace archery;

TEST(ClientVersion, NumbersTheBuildPerServerGroup) {
    // Release lowers it by 3, Review by 2, QA by 1: 7 becomes 4, 5 or 6, padded to six digits. 2 -
    // 3 gives -000001, with the sign before the six digits. Empty parts are dropped; three parts
    // or a last part that is no number leave the text unchanged.
    const struct {
        EServerGroupType group;
        const char* version;
        const char* expected;
    } cases[] = {{EServerGroupType::Release, "1.01.01.000007", "1.01.01.000004"},
                 {EServerGroupType::Review, "1.01.01.000007", "1.01.01.000005"},
                 {EServerGroupType::QA, "1.01.01.000007", "1.01.01.000006"},
                 {EServerGroupType::Dev, "1.01.01.000007", "1.01.01.000007"},
                 {EServerGroupType::None, "1.01.01.7", "1.01.01.000007"},
                 {EServerGroupType::Release, "1.01.01.000002", "1.01.01.-000001"},
                 {EServerGroupType::Release, "1..01.01.000007", "1.01.01.000004"},
                 {EServerGroupType::Release, "1.01.000007", "1.01.000007"},
                 {EServerGroupType::Release, "1.01.01.x", "1.01.01.x"}};
    for (const auto& [group, version, expected] : cases)
        EXPECT_EQ(ClientVersion::GetServerVersion(group, version), expected);
}
