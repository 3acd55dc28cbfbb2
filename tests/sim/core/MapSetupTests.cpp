/*
 * Builds battles from small maps and checks what of them is there after Start. Places meant for
 * network battles are held back until they are asked for, names lead to positions, and a map that
 * names an unknown team is refused. Each test fills Document first, since Start reads it.
 */
#include "sim/managers/BuildSlotManager.h"
#include "sim/managers/ResourceGeyserManager.h"
#include "sim/managers/WaypointManager.h"
#include "sim/units/Battlefield.h"

using namespace QvSim;

class MapSetupTest : public Battlefield
{
};

TEST_F(MapSetupTest, HoldsBackWhatOnlyNetworkBattlesHave)
{
    // One slot for all battles, and two equal ones for network battles only.
    Document.slots = {
        {{10, 6}, 1, "", false, false, 0}, {{12, 6}, 0, "", false, true, 0}, {{12, 6}, 0, "", false, true, 0}};
    Document.resourcePatches = {{{20, 6}, 0, "", ResourcePatchAmount::Small, true}};
    Start();
    BuildSlotManager& slots = *World().Managers.BuildSlots;
    ResourceGeyserManager& geysers = *World().Managers.ResourceGeysers;
    EXPECT_EQ(slots.Table.Count(), 1);
    EXPECT_EQ(geysers.Table.Count(), 0);
    EXPECT_EQ(slots.SpawnMultiplayerOnlySlots().size(), 1u) << "equal ones stand there once";
    EXPECT_EQ(geysers.SpawnMultiplayerOnlyGeysers().size(), 1u);
    EXPECT_EQ(slots.SpawnMultiplayerOnlySlots().size(), 0u) << "they come only once";
    EXPECT_EQ(slots.Table.Count(), 2);
}

TEST_F(MapSetupTest, FindsPlacesByTheirNames)
{
    Document.slots = {{{10, 6}, 1, "gate", false, false, 0}, {{12, 6}, 1, "", false, false, 0}};
    Document.resourcePatches = {{{20, 6}, 0, "well", ResourcePatchAmount::Small, false}};
    // The waypoint shares its name with the slot at 10, and the slot is the one that has to be
    // found.
    Document.waypoints = {{{30, 6}, 0, "bridge"}, {{31, 6}, 0, "gate"}};
    Start();
    struct Case {
        const char* Name;
        std::optional<FixedVector2> Position;
    };
    // Positions are the middle of a tile: tile 10 in row 6 gives 10.5 and 6.5.
    const auto tile = [](int x) { return FixedVector2{x + Fixed(0.5), Fixed(6.5)}; };
    for (const Case& c : {Case{"gate", tile(10)}, Case{"well", tile(20)}, Case{"bridge", tile(30)},
                          Case{"moat", std::nullopt}, Case{"", std::nullopt}})
        EXPECT_EQ(World().Managers.WaypointManager->TryGetPositionForId(c.Name), c.Position) << c.Name;
}

TEST_F(MapSetupTest, RefusesAMapWhoseTeamsAreNotThere)
{
    // Team 7 has no player in this battle, so Start throws instead of leaving the slot without an
    // owner.
    Document.slots = {{{10, 6}, 7, "", false, false, 0}};
    EXPECT_THROW(Start(), std::runtime_error);
}
