#include "base/Log.h"
#include "data/ContentFolder.h"
#include "data/FBDataLoader.h"
#include "data/json/JsonRecords.h"
#include "data/loading/LoadingProgressTracker.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>

using namespace Data;

namespace
{
// Assets by address, in the order of their labels' lists. A held one is delivered later.
class FewAssets final : public AssetSource
{
public:
    std::vector<std::string> Locations(const std::string& label) override { return Labels[label]; }
    Task<Bytes> Load(const std::string& address) override
    {
        Asked.push_back(address);
        if (address == Held)
            return HeldAsset.Task();
        const auto file = Files.find(address);
        return file == Files.end() ? FailedTask<Bytes>(std::runtime_error("no " + address))
                                   : CompletedTask(file->second);
    }

    void Add(const std::string& label, const std::string& address, Bytes bytes)
    {
        Labels[label].push_back(address);
        Files[address] = std::move(bytes);
    }

    std::map<std::string, std::vector<std::string>> Labels;
    std::map<std::string, Bytes> Files = {{"Assets/Data/Items/affixes.csv", "header\n"}};
    std::vector<std::string> Asked;
    std::string Held;
    TaskSource<Bytes> HeldAsset;
};

class Loader : public testing::Test
{
protected:
    Bytes Slug(const std::string& id)
    {
        return _json.Compile("UnitAgentData",
                             R"({"ResId": ")" + id + R"(", "TowerData": {}, "Stats": [{"Health": 1}]})", id);
    }
    Bytes Level(const std::string& id) { return _json.Compile("LevelSetupData", R"({"LevelId": ")" + id + "\"}", id); }

    std::string FailureOf(const Task<>& task)
    {
        try {
            task.ThrowUnlessCompleted();
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    }

    FewAssets Assets;
    QvDataLibrary Library;

private:
    JsonRecords _json{ContentFolder::FromEnvironment().SchemaFolder()};
};
} // namespace

TEST_F(Loader, FilesEachGroupUnderItsKeys)
{
    Assets.Add("SlugAgents", "anywhere/at_all", Slug("unit_a"));
    Assets.Add("Levels", "chapter1/level_03", Level("one"));
    Assets.Add("Levels", "level_04", Level("two"));
    Assets.Add("Levels", "chapter2/level_03", Level("three"));
    Assets.Add("DropTables", "tables/droptable", "header\nunit_a,Unit,2.5,3,more\n");
    ASSERT_EQ(FailureOf(FBDataLoader(Assets).LoadAll(Library)), "");

    EXPECT_TRUE(Library.SlugAgents.TryGet("unit_a"));
    EXPECT_FALSE(Library.SlugAgents.TryGet("UNIT_A"));
    EXPECT_EQ(Text(Library.Levels.TryGet("level_03")->LevelId()), "three");
    EXPECT_EQ(Library.Levels.AllPairs().front().first, "level_03");
    EXPECT_EQ(Library.Levels.Count(), 2);
    EXPECT_EQ(Library.Levels.AllDataValues().size(), 3u);
    EXPECT_EQ(Library.ItemDropTables.at("droptable").TryGet(ItemCategoryType::Unit, "unit_a")->ChanceWeight, 2.5f);

    const std::uint64_t log = Log::Position();
    EXPECT_FALSE(Library.Levels.TryGet(""));
    EXPECT_EQ(Log::Since(log), (std::vector<Log::Line>{{Log::Level::Error, "Missing key value"}}));
}

TEST_F(Loader, RefusesBadFilesByName)
{
    const Bytes sound = Slug("unit_a");
    const std::map<std::string, Bytes> badFiles = {
        {"slugs/empty", ""},
        {"slugs/cut_short", sound.substr(0, sound.size() / 2)},
        {"slugs/foreign", "<svg>this is a picture, not a record</svg>"},
        {"slugs/wrong_root", Level("level_01")},
        {"slugs/nameless", Slug("")},
    };
    for (const auto& [address, bytes] : badFiles) {
        FewAssets assets;
        assets.Add("SlugAgents", address, bytes);
        const std::string failure = FailureOf(FBDataLoader(assets).LoadAll(Library));
        EXPECT_NE(failure.find(address), std::string::npos) << address << ": " << failure;
    }
    EXPECT_EQ(Library.SlugAgents.Count(), 0);
}

TEST_F(Loader, StopsAGroupAtItsFirstFailureAndKeepsWhatCameBefore)
{
    Assets.Add("Levels", "a", Level("a"));
    Assets.Labels["Levels"].push_back("lost");
    Assets.Add("Levels", "b", Level("b"));
    EXPECT_EQ(FailureOf(FBDataLoader(Assets).LoadAll(Library)), "no lost");
    EXPECT_TRUE(Library.Levels.TryGet("a"));
    EXPECT_EQ(std::ranges::find(Assets.Asked, "b"), Assets.Asked.end());
}

TEST_F(Loader, TellsAFailureWhenAllOthersHaveEnded)
{
    Assets.Add("SlugAgents", "held", "");
    Assets.Held = "held";
    Assets.Add("Gorvalds", "gorvald", "damaged");
    const Task<> task = FBDataLoader(Assets).LoadAll(Library);
    EXPECT_FALSE(task.HasEnded()) << "a slug still comes";
    Assets.HeldAsset.TryComplete(Slug("unit_a"));
    EXPECT_NE(FailureOf(task).find("gorvald"), std::string::npos);
}

TEST_F(Loader, GivesSingleFiles)
{
    Assets.Files["Data/notes"] = "bytes";
    FBDataLoader loader(Assets);
    loader.Verbose = true;
    const std::uint64_t log = Log::Position();
    EXPECT_EQ(loader.TryLoadByteBuffer("notes").Value(), "bytes");
    EXPECT_EQ(loader.TryLoadByteBuffer("lost").Value(), std::nullopt);
    EXPECT_EQ(Log::Since(log), (std::vector<Log::Line>{{Log::Level::Information, "Loaded data file: notes"},
                                                       {Log::Level::Warning, "Failed to load data file: lost"}}));
}

TEST_F(Loader, ShowsItsProgress)
{
    Assets.Add("Realms", "realm", Level("any"));
    Assets.Held = "realm";
    ReactiveProperty<float> bar(1);
    LoadingProgressTracker progress(bar);
    progress.SetupLoadingGroups({{"data", 3}, {"more", 1}});
    EXPECT_EQ(bar.Value(), 0);
    const Task<> task = FBDataLoader(Assets).LoadAll(Library, &progress);

    progress.Update();
    EXPECT_FLOAT_EQ(bar.Value(), 3.0f / 4 * 13 / 14); // five groups by ResId, eight by address, the affixes
    Assets.HeldAsset.TryCancel();                     // what fails or is cancelled has ended, too
    EXPECT_TRUE(task.HasEnded());
    progress.Update();
    EXPECT_FLOAT_EQ(bar.Value(), 0.75f);
    progress.AddTask("more", {});
    EXPECT_TRUE(progress.IsLoading());
    progress.Update();
    EXPECT_EQ(bar.Value(), 1);
    EXPECT_TRUE(progress.IsCompleted());

    const std::uint64_t log = Log::Position();
    progress.AddTask("unknown", {});
    EXPECT_EQ(Log::Since(log).size(), 1u);
}
