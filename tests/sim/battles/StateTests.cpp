/*
 * Plays the same duel twice side by side, then changes one field on one side and checks that the
 * comparison finds it. The hash over the full state has to differ, and FirstDifference has to name
 * the field. Each test starts from two battles that agree, since the fixture plays both equally
 * far. Changes are made straight in the tables, without an order or a frame.
 */
#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleState.h"
#include "sim/battles/Fixture.h"
#include "sim/battles/StateHash.h"
#include "sim/managers/SlugTowerManager.h"
#include "sim/managers/UnitAgentManager.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"

#include <gtest/gtest.h>

using namespace QvSim;

// Two devices play the same battle. Something goes wrong on one of them: it has to be told in that frame, by its name.
struct TwoDevices : testing::Test {
    TwoDevices()
    {
        // Far enough into the duel that there are slugs and towers: the tests below reach for the
        // first entry of their tables.
        for (int i = 0; i < 180; ++i) {
            One.PlayFrame();
            Other.PlayFrame();
        }
    }
    static Battle Play()
    {
        // Read once and kept until the program ends, so that it outlives each battle that was
        // given it.
        static Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
        return Battle(ReadBattle("duel"), content, {});
    }
    std::string Difference() { return FirstDifference(ReadState(One.World()), ReadState(Other.World())); }
    void ExpectDifference(std::string_view field)
    {
        EXPECT_NE(FullStateHash(One.World()), FullStateHash(Other.World())) << field;
        EXPECT_NE(Difference().find(field), std::string::npos) << Difference();
    }
    // Both battles are made before the body of the constructor runs, which is what lets it play
    // them at once.
    Battle One = Play();
    Battle Other = Play();
};

TEST_F(TwoDevices, AgreeOnEveryField)
{
    EXPECT_EQ(FullStateHash(One.World()), FullStateHash(Other.World()));
    EXPECT_EQ(Difference(), "");
    // Two empty lists would agree as well, so the state has to be of some size.
    EXPECT_GT(ReadState(One.World()).size(), 1000u);
}

// Each table tells who comes next, also while it is empty.
TEST_F(TwoDevices, TellOfEveryKindOfEntity)
{
    std::size_t tables = 0;
    // Goes through all type ids and counts those that have a table. A new kind of entity that
    // ReadState leaves out makes the two sums differ.
    for (std::uint16_t typeId = 0; typeId < EntityTypeRegistry::TypeIdLimit; ++typeId)
        tables += One.World().EntityTables.TryGetTable(typeId) != nullptr;
    const auto isNextId = [](const StateField& field) { return field.Name.ends_with("._nextNewId"); };
    EXPECT_EQ(std::ranges::count_if(ReadState(One.World()), isNextId), tables) << "BattleState.cpp lacks one";
}

TEST_F(TwoDevices, NoticeThatASlugHitsHarder)
{
    ASSERT_GT(One.World().Managers.Units->Table.Count(), 0);
    One.World().Managers.Units->Table[0].Stats.Attack.TryAddMod(StatMod<Fixed>{StatFunctionType::Add, 1});
    EXPECT_EQ(StateHash(One.World()), StateHash(Other.World())) << "the short hash sees nothing of it";
    ExpectDifference("Stats.Attack");
}

TEST_F(TwoDevices, NoticeAnOrderMoreInAQueue)
{
    ++One.World().Managers.SlugTowers->Table[0].Queue.NumQueued;
    ExpectDifference("Queue.NumQueued is 1, and 0 for the other");
}

TEST_F(TwoDevices, NoticeAnotherResearch)
{
    One.World().Players->AllPlayers()[0]->SlugKinds[0].Upgrades.ApplyNextUpgrade();
    ExpectDifference("Player 1.SlugKinds[0].Upgrades.NumLevelsUpgraded");
}

// What a slug remembers from one frame to the next decides where it walks.
TEST_F(TwoDevices, NoticeWhatOnlyTheNextFrameWillShow)
{
    UnitAgent& one = One.World().Managers.Units->Table[0];
    UnitAgent& other = Other.World().Managers.Units->Table[0];
    // A value against none: whether the field is set has to be part of the state, not just what is
    // in it.
    one.EnemyTargetPosition = FixedVector2{3, 3};
    other.EnemyTargetPosition.reset();
    ExpectDifference("EnemyTargetPosition");

    // Both are without a target again, so that the first difference can't be this field.
    one.EnemyTargetPosition.reset();
    one.Navigation.PlotMainPath(one.Position, {9, 4}, {3, 4}); // it keeps off these cells as long as it lives
    // Now both have the same last path, and only what the first one remembers of the earlier plot
    // is left to differ.
    for (UnitAgent* slug : {&one, &other})
        slug->Navigation.PlotMainPath(slug->Position, slug->Position);
    ExpectDifference("AvoidedWays");
}
