/*
 * Checks alliances, player numbers and the introduction of players to teams. The first three tests
 * use the mappers alone, while the later ones start a whole battle with four slots for team 1, and
 * two of them bring in a third player. That player's number has to be reserved before
 * IntroducePlayerToGame, which the fixture does in one go for the first two. Refusals are mostly
 * compared by their exact message, so the wording is part of what is tested.
 */
#include "sim/entities/UnitTower.h"
#include "sim/kinds/ISimBuildingInstanceData.h"
#include "sim/kinds/ISimGorvaldAbilityInstanceData.h"
#include "sim/kinds/ISimGorvaldInstanceData.h"
#include "sim/managers/BuildSlotManager.h"
#include "sim/players/AllianceMapper.h"
#include "sim/players/PlayerNumberMapper.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/units/Battlefield.h"

using namespace QvSim;

TEST(Alliances, ADeclarationCountsInItsDirectionOnly)
{
    AllianceMapper alliances;
    // The last argument makes a declaration mutual. With false, team 2 is hostile to 1 while 1
    // stays neutral to 2; with true, 4 is allied to 3 as well.
    alliances.AddDeclaredBelligerent(2, 1, false);
    alliances.AddDeclaredAlly(3, 4, true);
    struct Case {
        int From, To;
        AllianceStatus Status;
    };
    // A team is allied with itself without a declaration, and a pair that was not declared is
    // neutral.
    for (const Case c : {Case{1, 1, AllianceStatus::Allied}, Case{2, 1, AllianceStatus::Belligerent},
                         Case{1, 2, AllianceStatus::Neutral}, Case{3, 4, AllianceStatus::Allied},
                         Case{4, 3, AllianceStatus::Allied}, Case{1, 3, AllianceStatus::Neutral}})
        EXPECT_EQ(alliances.GetAllianceInfo(c.From, c.To).AllianceStatus, c.Status) << c.From << " towards " << c.To;
}

TEST(Alliances, RefuseWhatContradictsThem)
{
    AllianceMapper alliances;
    alliances.AddDeclaredBelligerent(2, 1, false);
    // Other kinds of exception pass through and fail the test, and a declaration that succeeds
    // gives a text that matches no refusal.
    const auto reasonFor = [](auto declare) -> std::string {
        try {
            declare();
        } catch (const std::invalid_argument& refusal) {
            return refusal.what();
        }
        return "declared";
    };
    EXPECT_EQ(reasonFor([&] { alliances.AddDeclaredAlly(1, 2, true); }),
              "Tried declaring ally when teams '2' is already belligerent towards team '1'");
    // A mutual declaration is refused as a whole: 2 towards 1 clashes, so 1 towards 2 must not be
    // stored either.
    EXPECT_EQ(alliances.GetAllianceInfo(1, 2).AllianceStatus, AllianceStatus::Neutral) << "nothing was declared";
    EXPECT_EQ(reasonFor([&] { alliances.AddDeclaredAlly(2, 1, false); }),
              "Tried declaring ally when teams '2' and '1' are already registered belligerents");
    EXPECT_EQ(reasonFor([&] { alliances.AddDeclaredBelligerent(1, 2, true); }),
              "Tried declaring belligerent when teams '2' and '1' are already registered belligerents");
    EXPECT_EQ(reasonFor([&] { alliances.AddDeclaredBelligerent(1, 1, false); }),
              "Tried declaring belligerent when team numbers '1' and '1' are identical");
}

TEST(PlayerNumbers, AreHandedOutFromTheFirstGap)
{
    struct Case {
        std::vector<int> Reserved;
        int Next;
    };
    for (const Case& c : {Case{{}, 1}, Case{{4, 1, 2}, 3}, Case{{2, 3}, 1}, Case{{1, 2, 3}, 4}}) {
        PlayerNumberMapper numbers;
        for (const int number : c.Reserved)
            EXPECT_TRUE(numbers.TryReservePlayerNumber(number));
        // A refused claim must not reserve the number, or the next line would pass over it.
        EXPECT_FALSE(numbers.TryClaimPlayerNumber(c.Next)) << "it is not reserved yet";
        EXPECT_EQ(numbers.ReserveFirstUnusedPlayerNumber(), c.Next);
        EXPECT_TRUE(numbers.TryClaimPlayerNumber(c.Next));
        EXPECT_FALSE(numbers.TryClaimPlayerNumber(c.Next));
        EXPECT_THROW(numbers.ClaimPlayerNumber(c.Next), std::invalid_argument);
        EXPECT_THROW(numbers.ReservePlayerNumber(c.Next), std::invalid_argument);
        // Just the one successful reservation is added; the refused calls leave no trace.
        EXPECT_EQ(numbers.AllReservedNumbers().size(), c.Reserved.size() + 1);
        // Here even the Try variant throws instead of returning false.
        EXPECT_THROW(numbers.TryReservePlayerNumber(PlayerNumber::None), std::invalid_argument);
    }
}

class IntroductionTest : public Battlefield
{
protected:
    IntroductionTest()
    {
        // The order in the table differs from the distance to the nexus at x 1: by nearness the
        // slots are 2, 4, 7, 9.
        for (const std::int16_t x : {4, 2, 9, 7})
            Document.slots.push_back({{x, 3}, 1, "", true, false, 0});
    }
    static EncounterSetup::PlayerSetup Newcomer(int number, int team)
    {
        EncounterSetup::PlayerSetup setup;
        setup.PlayerNumber = number;
        setup.TeamNumber = team;
        return setup;
    }
    TeamManager& Teams() { return *World().Managers.TeamManager; }
};

TEST_F(IntroductionTest, StartingTowersStandNearTheNexusAndFarFromIt)
{
    Start();
    EncounterSetup::PlayerSetup setup = Newcomer(3, 1);
    setup.Loadout.Slugs.Add(std::make_shared<Fighter>("a"));
    setup.Loadout.Slugs.Add(std::make_shared<Fighter>("b"));
    setup.Loadout.Buildings.Add(std::make_shared<ISimBuildingInstanceData>());
    setup.StartingPlayerConditions.StartingSlugTowers = 3;
    setup.StartingPlayerConditions.StartingDefenseTowers = 2; // only one slot is left
    // Without this the introduction is refused, as the number would not be reserved.
    Teams().PlayerNumbers.TryReservePlayerNumber(3);
    Teams().IntroducePlayerToGame(setup);

    std::vector<std::string> towers;
    for (const TowerSlot& slot : World().Querier->Bases.GetTowerSlots())
        if (const UnitTower* tower = World().Get<UnitTower>(slot.SlugTowerRef))
            towers.push_back(tower->ResId());
        else
            towers.push_back(slot.HasTower() ? "defense" : "none");
    // Slug towers take the nearest slots and cycle through the loadout: a at 2, b at 4, a again at
    // 7. The defense tower gets the slot left over at 9. The list shows them in table order, which
    // is 4, 2, 9, 7.
    EXPECT_EQ(towers, (std::vector<std::string>{"b", "a", "defense", "a"}));
}

TEST_F(IntroductionTest, TheFirstPlayerOfATeamBringsItsNexus)
{
    Start();
    const Nexus* nexus = World().Querier->Bases.TryGetNexus(1);
    // BringIn sets no health for the nexus, so 100 is what it gets without one.
    EXPECT_EQ(nexus->Body.MaxHealth, 100);
    EXPECT_EQ(nexus->Owner().TryGetPlayerOwner(), Left);
}

TEST_F(IntroductionTest, AbilitiesMeetTheSlotsOfTheGorvald)
{
    Start();
    EncounterSetup::PlayerSetup setup = Newcomer(3, 1);
    auto gorvald = std::make_shared<ISimGorvaldInstanceData>();
    gorvald->Level = 2;
    // Two slots for three abilities, so the third finds none and the player does not get it.
    gorvald->Slots.resize(2);
    gorvald->SelfStats.MaxHealth.SetBaseValue(10);
    gorvald->LinkedStats.Support.SetBaseValue(5);
    setup.Loadout.Gorvald = gorvald;
    for (const char* id : {"first", "second", "third"}) {
        auto ability = std::make_shared<ISimGorvaldAbilityInstanceData>();
        ability->ResourceId = id;
        setup.Loadout.Abilities.Add(ability);
    }
    Teams().PlayerNumbers.TryReservePlayerNumber(3);
    SimPlayer& player = Teams().IntroducePlayerToGame(setup);

    ASSERT_EQ(player.Abilities.All.size(), 2u);
    // The strength is the linked Support value of 5 from above.
    EXPECT_EQ(player.Abilities.TryGet("second")->Strength(), 5);
    EXPECT_EQ(player.Abilities.TryGet("third"), nullptr);
    // This is the centre of tile {1, 6}, where team 1 has its nexus.
    EXPECT_EQ(World().Querier->Bases.TryGetGorvald(3)->Position, (FixedVector2{Fixed(1.5), Fixed(6.5)}));
}

TEST_F(IntroductionTest, RefusesWrongNumbers)
{
    Start();
    // std::invalid_argument derives from std::logic_error, so refusals of either type are caught.
    const auto reasonFor = [&](int number, int team) -> std::string {
        try {
            Teams().IntroducePlayerToGame(Newcomer(number, team));
        } catch (const std::logic_error& refusal) {
            return refusal.what();
        }
        return "introduced";
    };
    // Number 3 is not reserved either, so this message shows that the team is looked up first.
    EXPECT_EQ(reasonFor(3, 9), "Unable to find team with TeamNumber '9'");
    EXPECT_EQ(reasonFor(1, 1), "Tried introducing player with PlayerNumber '1', but a player with this number already "
                               "exists");
    EXPECT_EQ(reasonFor(3, 1),
              "Tried introducing player with PlayerNumber '3', but that number has yet to be reserved");
    EXPECT_THROW(Teams().CreateTeam(1), std::logic_error);
}

TEST_F(IntroductionTest, APlayerWhoChangesSidesLeavesTheOldTeam)
{
    Start();
    Teams().AssignToTeam(1, 2);
    EXPECT_TRUE(Teams().TryGetTeam(1)->CurrentPlayers.empty());
    // Places in a team count from 1: Left comes second, after Right, and 0 means that a player is
    // not a member.
    EXPECT_EQ(Teams().TryGetTeam(2)->TryGetPlayerNumberInTeam(*Left), 2);
    EXPECT_EQ(Teams().TryGetTeam(1)->TryGetPlayerNumberInTeam(*Left), 0);
}
