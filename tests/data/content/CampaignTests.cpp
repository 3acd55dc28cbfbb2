#include "data/ContentFolder.h"
#include "schema/design_generated.h"

#include <gtest/gtest.h>

#include <set>

using namespace Data;

namespace
{
class Campaign : public testing::Test
{
protected:
    ContentFolder Content = ContentFolder::FromEnvironment();
    std::unique_ptr<QvDataLibrary> Library = LoadLibrary(Content);
};
} // namespace

TEST_F(Campaign, LeadsToEveryLevelOnce)
{
    std::multiset<std::string> onIslands;
    for (const auto& [id, island] : Library->Islands.AllPairs())
        for (const flatbuffers::String* level : Each(island->LevelIds()))
            onIslands.insert(level->str());
    for (const std::string& id : Library->Levels.AllKeys())
        EXPECT_EQ(onIslands.count(id), id.starts_with("level_horde") ? 0u : 1u) << id; // those are for developers
}

TEST_F(Campaign, GivesABeginnersGorvaldAllItsAbilities)
{
    for (const auto& [id, gorvald] : Library->Gorvalds.AllPairs()) {
        int atOnce = 0;
        for (const GorvaldAbilityPoolData* pool : Each(gorvald->AbilityPool()))
            if (pool->MinRequiredLevel() <= 1)
                atOnce += Len(pool->Abilities());
        EXPECT_GE(atOnce, gorvald->Slots()) << id;
    }
}
