/*
 * Plays the first campaign level from the real content and checks its pace and its winner. The
 * constructor turns the level's recipe and loadout into the players of a battle file, a test may
 * change that file or add orders to it, and Play runs it to its end or to a frame limit. The
 * expected bounds are a matter of game balance, so a change to the content can break these tests
 * as well as a change to the code.
 */
#include "base/Text.h"
#include "data/ContentFolder.h"
#include "schema/design_generated.h"
#include "sim/battles/Battle.h"
#include "sim/entities/Nexus.h"
#include "sim/events/NexusEvents.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/queriers/GameQuerier.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "sim/world/SimWorld.h"

#include <gtest/gtest.h>

using namespace QvSim;

// The first battle of the campaign, against somebody who plays it for the first time.
class FirstLevelTest : public testing::Test
{
protected:
    FirstLevelTest()
    {
        const auto level = _library->Levels.TryGet("level_chapter1_stage1");
        const auto recipe = _library->AiRecipes.TryGet(Data::Text(level->AiRecipeId()));
        const auto loadout = _library->LoadoutRecipes.TryGet(Data::Text(level->AiLoadoutId()));
        // The map is given as JSON text, so its id needs the quotes.
        _file.Map.Text = Format("\"{0}\"", Data::Text(level->MapId()));
        BattlePlayer human;
        human.Number = human.Team = 1;
        human.Energy = 40;
        human.Gorvald.Id = "gorvald_boots";
        human.Slugs = {{"unit_cat_infantry", 1}, {"slug_dotling", 1}, {"slug_cinder", 1}, {"slug_mender", 1}};
        BattlePlayer computer;
        computer.Number = computer.Team = 2;
        computer.Computer = Data::Text(level->AiRecipeId());
        computer.Energy = recipe->AiEnergy();
        computer.SlugTowers = recipe->AiUnitTowers();
        computer.DefenseTowers = recipe->AiDefenseTowers();
        computer.Gorvald.Id = Data::Text(loadout->Gorvald()->ResId());
        for (const auto* slug : Data::Each(loadout->Units()))
            computer.Slugs.push_back({Data::Text(slug->ResId()), slug->Level()});
        for (const auto* tower : Data::Each(loadout->Towers()))
            computer.Buildings.push_back({Data::Text(tower->ResId()), tower->Level()});
        _file.Players = {human, computer};
    }

    // Every so many frames one order, in turns: build on the first or the third slot, and send whoever is trained.
    void GiveOrdersEvery(int frames)
    {
        // The third slot's id is the first plus 2, since the slot's number stands in the low 32
        // bits.
        constexpr std::uint64_t FirstSlot = std::uint64_t{5} << 32 | 1;
        for (int i = 0; i < 100; ++i) {
            const int frame = (i + 1) * frames;
            // Even i below 12 build: 0, 2 and 4 on the first slot, 6, 8 and 10 on the third. With
            // 120 frames between orders these fall on 120, 360 and 600, then 840, 1080 and 1320,
            // and the last of the 100 orders falls on 12000, the limit in Play.
            if (i % 2 == 0 && i < 12)
                _file.Orders.push_back(
                    {Format(R"({"Frame": {0}, "Kind": "SimCommand_BuildUnitTower", "PlayerNumber": 1,
                    "SlotId": {1}, "SlugRefId": "{2}"})",
                            frame, i < 6 ? FirstSlot : FirstSlot + 2, i < 6 ? "unit_cat_infantry" : "slug_dotling")});
            else
                _file.Orders.push_back({Format(R"({"Frame": {0}, "Kind": "SimCommand_SpawnUnitGroup", "PlayerNumber": 1,
                    "Target": {"Type": 0, "Position": {"RawX": 1540096, "RawZ": 688128}}})",
                                               frame)});
        }
    }

    struct Course {
        int Winner = 0;
        std::int64_t FirstHit = 0; // on the human's nexus
        std::int64_t End = 0;
    };
    Course Play()
    {
        Battle battle(_file, _content, *_library);
        Course course;
        // The limit keeps a battle that nobody wins from running on forever.
        while (!battle.IsOver() && battle.Frame < 12000) {
            battle.PlayFrame();
            for (const SimEvent* event : battle.World().Events.AllEvents())
                if (const auto* hit = event->As<NexusTookDamageEvent>();
                    hit && course.FirstHit == 0 && hit->Nexus->Owner().GetPlayerOwner().PlayerNumber == 1)
                    course.FirstHit = battle.Frame;
        }
        // The teams are 1 and 2, so 3 minus the loser is the winner; 0 means that the limit came
        // first.
        course.Winner = battle.IsOver() ? 3 - battle.Loser : 0;
        course.End = battle.Frame;
        return course;
    }

    // Must stay before the library, which is loaded from it: members are made in the order of
    // their declaration.
    Data::ContentFolder _content = Data::ContentFolder::FromEnvironment();
    const std::unique_ptr<Data::QvDataLibrary> _library = Data::LoadLibrary(_content);
    BattleFile _file;
};

TEST_F(FirstLevelTest, LeavesAPlayerTwoMinutesToLookAround)
{
    // The human gives no orders here. FirstHit stays 0 if his nexus is never hit, so the test also
    // fails when the computer doesn't attack at all.
    EXPECT_GT(Play().FirstHit, 1200);
}

// It stands in for friends who have gone, and has neither a script nor anything to begin with.
TEST_F(FirstLevelTest, IsWonByTheComputerThatPlaysOnForAPlayer)
{
    _file.Players[0].Computer = "ai_twin";
    EXPECT_EQ(Play().Winner, 1);
}

// A friend leaves before he has built anything. The one who stays has towers, and lets his slugs wait.
TEST_F(FirstLevelTest, SeesThatComputerBeginFromNothingBesideAFriend)
{
    _file.Online = true;
    _file.Players[0].SlugTowers = 2;
    // Copied for its team and its slugs; the number, towers and energy are then set anew.
    BattlePlayer left = _file.Players[0];
    left.Number = 3;
    left.SlugTowers = 0;
    left.Energy = 120;
    left.Computer = "ai_twin";
    _file.Players.push_back(left);
    Battle battle(_file, _content, *_library);
    while (battle.Frame < 50)
        battle.PlayFrame();
    EXPECT_EQ(battle.World().Querier->Bases.GetUnitTowers(PlayerNumber(3)).Count(), 1);
    int mostSlugs = 0;
    // Keeps the highest count of these 350 frames, because the number may have dropped again by
    // the end.
    for (; battle.Frame < 400; battle.PlayFrame())
        mostSlugs = std::max(mostSlugs, battle.World().Querier->Units.GetNumSlugs(PlayerNumber(3)));
    EXPECT_GE(mostSlugs, 2) << "it sends whom it has trained, though its friend's army waits";
    EXPECT_LT(battle.World().Players->TryGetPlayer(3)->Energy, 60) << "and improves them";
}

TEST_F(FirstLevelTest, IsWonByWhoeverBuildsTwoTowersAndSendsWhatIsTrained)
{
    GiveOrdersEvery(120);
    const Course course = Play();
    EXPECT_EQ(course.Winner, 1);
    EXPECT_GT(course.End, 1800);
    EXPECT_LT(course.End, 4800);
}
