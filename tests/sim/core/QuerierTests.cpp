/*
 * Checks how slots, units and teams are looked up by distance and faction in a started battle of
 * two teams. The fixture adds four tower slots to the document before Start builds the world, and
 * IndexOf turns a found slot back into its place in that list. Distances and list order are chosen
 * so that ties, limits and filters decide the results.
 */
#include "sim/managers/BuildSlotManager.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/units/Battlefield.h"

using namespace QvSim;

class QuerierTest : public Battlefield
{
protected:
    QuerierTest()
    {
        Document.slots = {
            {{10, 6}, 1, "", false, false, 0},
            {{14, 6}, 1, "", false, false, 0}, // as far from (12.5, 6.5) as the first
            {{20, 6}, 2, "", false, false, 0},
            {{13, 6}, 0, "", false, false, 0},
        };
    }
    int IndexOf(const TowerSlot* slot)
    {
        // Compares addresses, so a pointer has to lead into Table itself; null gives -1. The 4
        // must keep step with the slots added in the constructor.
        for (int i = 0; i < 4; ++i)
            if (&World().Managers.BuildSlots->Table[i] == slot)
                return i;
        return -1;
    }
    const FixedVector2 Middle{Fixed(12.5), Fixed(6.5)};
};

TEST_F(QuerierTest, TheFirstOfEquallyNearSlotsWins)
{
    Start();
    const BaseQuerier& bases = World().Querier->Bases;
    EXPECT_EQ(IndexOf(bases.GetNearestTowerSlot(Middle, 1)), 0);
    EXPECT_EQ(IndexOf(bases.GetNearestTowerSlot(Middle)), 3);
    EXPECT_EQ(IndexOf(bases.GetNearestTowerSlot(Middle, 1, 2)), 0) << "exactly at the limit is near enough";
    EXPECT_EQ(IndexOf(bases.GetNearestTowerSlot(Middle, 1, Fixed(1.9))), -1);
    EXPECT_EQ(IndexOf(bases.GetFarthestTowerSlot(Middle, 1)), 0);
    // Within 3 the slot 8 away drops out, and the tie at 2 goes to the first again.
    EXPECT_EQ(IndexOf(bases.GetFarthestTowerSlot(Middle, {}, 3)), 0);
    EXPECT_EQ(IndexOf(bases.GetNearestCapturableTowerSlot({Fixed(18.5), Fixed(6.5)}, 1)), 2);
    // One of four slots is hostile; the one of team 0 counts in the total but not as an enemy.
    EXPECT_EQ(bases.GetTowerSlotOwnershipPercentage(FactionSpecifier::EnemiesOf(1)), 25);
}

TEST_F(QuerierTest, AFilterSeesOnlyThoseNearerThanTheBest)
{
    Start();
    const UnitAgent& far = Guard(*Right, 20, 6);
    const UnitAgent& near = Guard(*Right, 15, 6);
    const UnitAgent& farther = Guard(*Right, 18, 6);
    const UnitAgent& own = Guard(*Left, 13, 6);
    std::vector<const UnitAgent*> seen;
    const auto note = [&](const UnitAgent& slug) {
        seen.push_back(&slug);
        return true;
    };
    const UnitAgentQuerier& units = World().Querier->Units;
    EXPECT_EQ(units.TryGetNearestUnit(Middle, FactionSpecifier::EnemiesOf(1), {}, nullptr, note), &near);
    // The first sets the best at about 7.5 and the second lowers it to about 2.5, so the third, at
    // 5.5, is dropped before the filter is asked.
    EXPECT_EQ(seen, (std::vector{&far, &near}));
    EXPECT_EQ(units.TryGetNearestUnit(Middle, FactionSpecifier::EnemiesOf(1), {}, &near), &farther);
    EXPECT_EQ(units.TryGetNearestUnit(Middle), &own);
}

TEST_F(QuerierTest, NeutralTeamsAreNeitherFriendNorFoe)
{
    Start();
    // Nothing is declared for team 3, so even both flags together must not match it.
    World().Managers.TeamManager->CreateTeam(3);
    const TeamQuerier& teams = World().Querier->Teams;
    const auto both = Data::FactionFilterFlags::Allies | Data::FactionFilterFlags::Enemies;
    struct Case {
        int Team;
        bool IsAlly, IsEnemy;
    };
    for (const Case c : {Case{1, true, false}, Case{2, false, true}, Case{3, false, false}}) {
        EXPECT_EQ(teams.MatchFactionSpecifier(FactionSpecifier::AlliesOf(1), c.Team), c.IsAlly) << c.Team;
        EXPECT_EQ(teams.MatchFactionSpecifier(FactionSpecifier::EnemiesOf(1), c.Team), c.IsEnemy) << c.Team;
        EXPECT_EQ(teams.MatchFactionSpecifier({1, both}, c.Team), c.IsAlly || c.IsEnemy) << c.Team;
    }
}
