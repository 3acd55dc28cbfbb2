#include "base/Log.h"
#include "base/TestFolder.h"
#include "engine/assets/Assets.h"
#include <gtest/gtest.h>

class AssetTest : public testing::Test
{
protected:
    AssetTest()
    {
        Write("catalogue.txt", "Words/b text 0 0 b.txt Words\n"
                               "Words/a text 0 0 a.txt Words\n"
                               "Icons/dot picture 20 10 dot.svg Icons\n"
                               "Icons/dot_team picture 20 10 dot.svg\n"
                               "Icons/broken picture 0 0 a.txt Icons\n"
                               "Lost text 0 0 lost.txt\n"
                               "Words/../a text 0 0 a.txt\n");
        Write("a.txt", "alpha");
        Write("b.txt", "beta");
        Write("dot.svg", "<svg xmlns='http://www.w3.org/2000/svg' data-border=\"3 2\" width='4' height='2'><rect "
                         "width='4' height='2'/></svg>");
        Store.emplace(Folder);
    }

    void Write(const std::string& name, std::string_view text) { Files::Write(Folder + "/" + name, text); }
    void FinishLoads(bool mayGoOn = true)
    {
        Store->FinishLoads(Clock(Clock::Run::Stepped), 1, [mayGoOn] { return mayGoOn; });
    }

    const TestFolder Folder;
    std::optional<Assets> Store;
};

TEST_F(AssetTest, ListsALabelInTheOrderOfTheCatalogue)
{
    auto words = Store->Locations("Words", Catalogue::Kind::Text);
    ASSERT_EQ(words.size(), 2u);
    EXPECT_EQ(words[0]->Address, "Words/b");
    EXPECT_TRUE(Store->Locations("Words", Catalogue::Kind::Picture).empty());
    EXPECT_TRUE(Store->Locations("Nothing", Catalogue::Kind::Text).empty());
}

TEST_F(AssetTest, LoadsEndLaterAndTellHowTheyWent)
{
    auto found = Store->Load<std::string>("Words/a"), unknown = Store->Load<std::string>("Words/c"),
         lost = Store->Load<std::string>("Lost");
    auto broken = Store->Load<Picture>("Icons/broken");
    auto refused = Store->Load<std::string>("Words/../a");
    EXPECT_FALSE(found.HasEnded());
    FinishLoads();
    EXPECT_EQ(*found.Value(), "alpha");
    EXPECT_EQ(unknown.Value(), nullptr);
    EXPECT_EQ(refused.Value(), nullptr) << "addresses that lead out of the store are unknown";
    EXPECT_EQ(lost.Status(), TaskStatus::Failed);
    EXPECT_EQ(broken.Status(), TaskStatus::Failed);
}

static Task<> LoadOneAfterAnother(Assets& store, std::string& words)
{
    for (const char* address : {"Words/a", "Words/b", "Words/a"})
        words += *co_await store.Load<std::string>(address);
}

TEST_F(AssetTest, LoadsAskedForMeanwhileEndInTheSameFrame)
{
    std::string words;
    Task<> task = LoadOneAfterAnother(*Store, words);
    FinishLoads(false); // a new scene has not started yet
    EXPECT_EQ(words, "");
    FinishLoads();
    EXPECT_TRUE(task.HasEnded());
    EXPECT_EQ(words, "alphabetaalpha");
}

TEST_F(AssetTest, CancellingALoadEndsTheWait)
{
    CancelSource cancel;
    auto load = Store->Load<std::string>("Words/a", cancel.Token());
    cancel.Cancel();
    EXPECT_EQ(load.Status(), TaskStatus::Cancelled);
    FinishLoads();
}

TEST_F(AssetTest, KeepsWhatWasLoadedUntilItIsReleased)
{
    auto first = Store->Get<std::string>("Words/a");
    Write("a.txt", "new");
    EXPECT_EQ(Store->Get<std::string>("Words/a"), first);
    Store->Release("Words/a");
    EXPECT_EQ(*Store->Get<std::string>("Words/a"), "new");
    EXPECT_EQ(*first, "alpha");

    auto position = Log::Position();
    EXPECT_EQ(Store->Get<Picture>("Icons/none"), nullptr);
    EXPECT_EQ(Log::Since(position).size(), 1u);
}

TEST_F(AssetTest, PicturesComeWithSizeBorderAndMasks)
{
    PicturePtr dot = Store->Get<Picture>("Icons/dot");
    EXPECT_EQ(dot->Size(), Vector2(20, 10));
    EXPECT_EQ(dot->Border().Left, 3);
    EXPECT_EQ(dot->Border().Upper, 2);
    EXPECT_EQ(dot->Details().TeamMask, Store->Get<Picture>("Icons/dot_team"));
    EXPECT_EQ(dot->Details().PlayerMask, nullptr);
}

TEST(Assets, RefuseAddressesThatLeaveTheStore)
{
    EXPECT_TRUE(Assets::IsSafe("Icons/a.b"));
    EXPECT_FALSE(Assets::IsSafe("/etc/passwd"));
    EXPECT_FALSE(Assets::IsSafe("Icons/../../secret"));
}
