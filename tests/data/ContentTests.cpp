// Loads all that the game ships. What the build refuses already is not checked again: see content_mistakes.sh.
#include "base/Log.h"
#include "data/ContentFolder.h"
#include "data/maps/SerializedMapData.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

#include <map>

using namespace Data;

namespace
{
class Content : public testing::Test
{
protected:
    Content()
    {
        for (const std::string& address : Assets.Locations("JsonMaps")) {
            const auto map = QvEd::ReadMapDocument(Assets.Read(address));
            EXPECT_TRUE(map) << address << ": " << map.Why();
            Maps.emplace(address.substr(address.rfind('/') + 1), *map);
        }
    }

    ContentFolder Assets = ContentFolder::FromEnvironment();
    std::uint64_t LogStart = Log::Position();
    std::unique_ptr<QvDataLibrary> Library = LoadLibrary(Assets);
    std::map<std::string, QvEd::SerializedMapData> Maps;
};
} // namespace

TEST_F(Content, LoadsWithoutAComplaint)
{
    EXPECT_EQ(Log::Since(LogStart).size(), 0u) << Log::Since(LogStart).front().Text;
}

TEST_F(Content, HasWhatTheGameAsksForByName)
{
    EXPECT_TRUE(Library->SlugAgents.TryGet("unit_cat_infantry"));
    EXPECT_TRUE(Library->WorkerAgents.TryGet("flopper"));
    EXPECT_TRUE(Library->Gorvalds.TryGet("gorvald_boots_training"));
    EXPECT_TRUE(Library->Gorvalds.TryGet("gorvald_boots"));
    EXPECT_TRUE(Library->GorvaldAbilities.TryGet("cmda_flame_strike"));
    EXPECT_TRUE(Library->GorvaldAbilities.TryGet("cmda_recall"));
    EXPECT_TRUE(Library->DefenseTowers.TryGet("bldg_basic"));
    EXPECT_TRUE(Library->Levels.TryGet("level_chapter1_stage1"));
    EXPECT_TRUE(Library->Levels.TryGet("level_chapter1_stage9"));
    EXPECT_TRUE(Library->Islands.TryGet("island_interlands"));
    EXPECT_TRUE(Library->WorldCaverns.TryGet("cavern_earth"));
    EXPECT_TRUE(Library->Realms.TryGet("realm_island"));
    EXPECT_TRUE(Library->ItemDropTables.contains("droptable"));
}

TEST_F(Content, MapsAreWrittenAsTheEditorWritesThem)
{
    EXPECT_GE(Maps.size(), 6u);
    for (const auto& [name, map] : Maps) {
        EXPECT_EQ(std::ssize(map.tiles), map.width * map.depth) << name;
        const std::string text = Assets.Read("JsonMaps/" + name);
        EXPECT_EQ(QvEd::WriteMapDocument(map), text.substr(0, text.find('\n'))) << name;
    }
}
