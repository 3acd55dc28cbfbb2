#include "base/Preferences.h"
#include "base/TestFolder.h"

#include <gtest/gtest.h>

namespace
{
struct FileTest : testing::Test {
    const TestFolder Own;
    const std::string Folder = Own + "/player"; // which is not there yet
};
} // namespace

TEST_F(FileTest, WritesWholeFilesAndTellsWhatIsMissing)
{
    const std::string path = Folder + "/saves/ö.dat";
    EXPECT_EQ(Files::Read(path).Why(), Files::ReadProblem::FolderMissing);
    const std::string content(200000, '\0');
    std::filesystem::create_directories(path + ".new"); // left over, and nothing can be written into it
    EXPECT_TRUE(Files::Write(path, "old"));
    EXPECT_TRUE(Files::Write(path, content));
    EXPECT_EQ(*Files::Read(path), content);
    EXPECT_EQ(Files::Read(Folder + "/saves/other").Why(), Files::ReadProblem::FileMissing);
    EXPECT_EQ(Files::Read(Folder + "/saves").Why(), Files::ReadProblem::Unreadable);

    EXPECT_FALSE(Files::Write(path + "/below", "a file is no folder"));
    EXPECT_EQ(Files::Read(path + "/below").Why(), Files::ReadProblem::FolderMissing);
    Files::Write(Folder + "/saves/b", "");
    Files::Write(Folder + "/saves/a", "");
    std::filesystem::create_directory(Folder + "/saves/folder");
    EXPECT_EQ(Files::List(Folder + "/saves"), (std::vector<std::string>{"a", "b", "ö.dat"}));
    EXPECT_TRUE(Files::List(Folder + "/none").empty());
}

TEST_F(FileTest, PreferencesLastAndAnUnreadableFileIsKept)
{
    const std::string path = Folder + "/preferences.json";
    {
        Preferences preferences(path);
        preferences.Set("volume", 7);
        preferences.Set("name", "Ö\n");
        preferences.Set("gone", 1);
        preferences.Delete("gone");
        EXPECT_FALSE(std::filesystem::exists(path));
    }
    {
        Preferences preferences(path);
        EXPECT_EQ(preferences.GetInt("volume"), 7);
        EXPECT_EQ(preferences.GetText("name"), "Ö\n");
        EXPECT_EQ(preferences.GetInt("name", 3), 3);
        EXPECT_FALSE(preferences.Has("gone"));
        preferences.DeleteAll();
        preferences.Save();
        EXPECT_FALSE(Preferences(path).Has("volume"));
    }
    Files::Write(path, "{ broken");
    Preferences(path).Set("volume", 8);
    EXPECT_EQ(Preferences(path).GetInt("volume"), 8);
    EXPECT_EQ(*Files::Read(path + ".unreadable"), "{ broken");

    const std::string closed = Folder + "/closed";
    std::filesystem::create_directory(closed); // it can't be read
    Preferences(closed).Set("volume", 9);
    EXPECT_TRUE(std::filesystem::is_directory(closed)) << "another day it may be read again";
}

TEST_F(FileTest, PreferencesThatCouldNotBeSavedAreTriedAgain)
{
    Files::Write(Folder, "a file where the folder should be");
    const std::string path = Folder + "/preferences.json";
    {
        Preferences preferences(path);
        preferences.Set("volume", 7);
        preferences.Save();
        std::filesystem::remove(Folder);
    }
    EXPECT_EQ(Preferences(path).GetInt("volume"), 7);
}
