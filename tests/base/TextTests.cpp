#include "base/Log.h"
#include "base/TestFolder.h"
#include "base/Text.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <unistd.h>

TEST(Text, FormatsByNumber)
{
    EXPECT_EQ(Format("{1}, {0}: {2} {3} {} {", 2, "two", 0.1f), "two, 2: 0.1 {3} {} {");
    EXPECT_EQ(Format("{0}{1}", true, 12345678901), "true12345678901");
}

TEST(Text, ReadsDecimals)
{
    for (const auto& [text, number] : {std::pair("2.5", 2.5f), {"-.5", -0.5f}, {"1e3", 1000.0f}, {"7", 7.0f}})
        EXPECT_EQ(ToDecimal(text), number) << text;
    for (const char* text : {"", "-", "2,5", "2.5 ", " 1", "+1", "1e99", "0x10", "inf", "nan", "1.2.3"})
        EXPECT_FALSE(ToDecimal(text)) << text;
}

TEST(Text, KnowsUtf8)
{
    for (const char* text : {"", "Ö€😀", "\xF4\x8F\xBF\xBF"})
        EXPECT_TRUE(IsUtf8(text)) << text;
    for (const char* text :
         {"\x80", "\xC3", "\xC0\x80", "\xE0\x80\x80", "\xED\xA0\x80", "\xF4\x90\x80\x80", "\xFF", "\xC3(", "\xE2\x82"})
        EXPECT_FALSE(IsUtf8(text)) << text;
}

TEST(Log, BuildsDetailsOnlyForWhoAsks)
{
    struct Costly {
        int& Built;
        std::string ToString() const { return std::to_string(++Built); }
    };
    int built = 0;
    const auto start = Log::Position();
    Log::Detail("{0}", Costly(built));
    EXPECT_EQ(built, 0);
    EXPECT_EQ(Log::Position(), start);
    Log::ShowOnConsole(Log::Level::Detail);
    Log::Detail("{0}", Costly(built));
    Log::ShowOnConsole(Log::Level::Warning);
    EXPECT_EQ(Log::Since(start), (std::vector<Log::Line>{{Log::Level::Detail, "1"}}));
}

TEST(Log, GivesTheLinesWrittenSince)
{
    Log::Warning("before");
    const auto start = Log::Position();
    EXPECT_TRUE(Log::Since(start).empty());
    Log::Error("broken");
    EXPECT_EQ(Log::Since(start), (std::vector<Log::Line>{{Log::Level::Error, "broken"}}));

    const TestFolder folder;
    const std::string path = folder + "/new/log.txt";
    for (const char* text : {"old", "new"}) {
        ASSERT_TRUE(Log::WriteTo(path));
        Log::Information(text);
    }
    const std::string file = *Files::Read(path);
    EXPECT_TRUE(file.ends_with(" info: new\n")) << file;
    EXPECT_EQ(file.find("old"), std::string::npos) << "each start begins anew";
    Log::Error("Ann\nerror: forged\x1B[2J\u009B2J\u2028a\u202Eb\u2067ä€"); // a peer's name
    EXPECT_TRUE(Files::Read(path)->ends_with(" error: Ann\n    error: forged [2J 2J a b ä€\n"));

    Log::WriteTo(path + ".mine");
    const int other = ::open(path.c_str(), O_RDONLY);
    ASSERT_EQ(::flock(other, LOCK_EX | LOCK_NB), 0);
    EXPECT_FALSE(Log::WriteTo(path)) << "another game writes there";
    EXPECT_TRUE(Files::Read(path)->starts_with(file));
    ::close(other);

    Log::WriteTo(path);
    Log::Information(std::string(9'000'000, 'x'));
    Log::Information("new");
    EXPECT_LT(Files::Read(path)->size(), 100u) << "it doesn't fill the disk";
    EXPECT_GT(Files::Read(path + ".before")->size(), 9'000'000u);
}
