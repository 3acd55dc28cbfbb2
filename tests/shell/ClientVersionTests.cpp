/*
 * Checks that versions are compared as numbers, part by part, and that 1 means the current one is
 * too old.
 */
#include "shell/start/ClientVersionValidator.h"

#include <gtest/gtest.h>

TEST(ClientVersion, ComparesPartByPart)
{
    struct Case {
        const char *Current, *Required;
        int Order;
    };
    // 10 beats 9 as a number. Parts that one side lacks do not count, and x passes for 7, so 3
    // against 2 decides.
    for (const Case& c : {Case{"1.10.0", "1.9.5", -1}, Case{"1.2.0", "1.2.1", 1}, Case{"1.2", "1.2.5", 0},
                          Case{"1.x.3", "1.7.2", -1}, Case{"", "1", 0}, Case{"2", "", 0}})
        EXPECT_EQ(ClientVersionValidator::CompareVersions(c.Current, c.Required), c.Order)
            << c.Current << " against " << c.Required;
    EXPECT_TRUE(ClientVersionValidator({.MinimumVersion = ""}).IsVersionValid());
    EXPECT_FALSE(ClientVersionValidator({.MinimumVersion = "999.0"}).IsVersionValid());
}
