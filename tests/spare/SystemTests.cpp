/*
 * Runs two simulation systems on the battlefield fixture: one called by hand, which pays both
 * players, and one added to the game and stepped with it, which hands a resource patch to a
 * player.
 */
#include "sim/managers/ResourcePatchManager.h"
#include "sim/units/Battlefield.h"
#include "spare/sim/EnergyGenerationSystem.h"
#include "spare/sim/ResourcePatchUpdateSystem.h"

using namespace QvSim;

using SystemTest = Battlefield;

TEST_F(SystemTest, ABattleCanPayEverybodyAFlatIncome)
{
    Start();
    EnergyGenerationSystem income(World());
    // The first 2.5 pays nothing yet; at 5 in sum 5 energy are paid, at 7.5 nothing more, and at
    // 10 the next 5.
    for (const int total : {0, 5, 5, 10}) {
        income.Update(Fixed(2.5), 0);
        EXPECT_EQ(Left->Energy, total);
        EXPECT_EQ(Right->Energy, total);
    }
}

TEST_F(SystemTest, APatchFallsToThePlayerWhoseUnitsStandThereAlone)
{
    Start();
    Game->AddSystem(std::make_unique<ResourcePatchUpdateSystem>(World()));
    ResourcePatch& patch = *World().Managers.ResourcePatches->SpawnResourcePatch({.Position = {20, 6}});
    Kind->Abilities.clear(); // they leave each other alone
    for (const double x : {19.0, 20.0, 21.0})
        Guard(*Left, x, 6);
    UnitAgent& rival = Guard(*Right, 20, 7);
    // One rival is enough to hold off three: after 70 steps the factor is still 1, although a
    // capture takes no more than 68 once the rival is gone.
    Step(70);
    EXPECT_EQ(patch.OwnershipFactor, 1);
    rival.Position = {30, 6};
    Step(66);
    EXPECT_FALSE(patch.IsCaptured);
    Step(2);
    EXPECT_EQ(patch.Owner().TryGetTeamOwner(), World().Managers.TeamManager->TryGetTeam(1));
}
