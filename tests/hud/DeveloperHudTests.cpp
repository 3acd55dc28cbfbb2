#include "engine/ui/Slider.h"
#include "hud/HudGame.h"
#include "hud/battle/ArenaUIPauseMenu.h"
#include "hud/developer/DebugArenaUIHUD.h"
#include "hud/developer/DebugArenaUIPauseMenu.h"
#include "look/developer/FPSCounter.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/UnitAgentQuerier.h"

using namespace QvSim;

using DeveloperHud = HudGame;

TEST_F(DeveloperHud, DevelopersReadTheThoughtsOfTheirOpponent)
{
    AddDebugArenaUIHUD(Player.Find("Battle"));
    Player.Wait();
    Player.Press("Developer/DebugButton_AI");
    Play(2); // long enough for a first thought
    const std::string thoughts = Player.TextOf("Readouts/Content/Player2");
    for (const char* part : {"PlayerNumber: 2", "Trained: ", " - <color=yellow>"})
        EXPECT_NE(thoughts.find(part), std::string::npos) << part << " in " << thoughts;
    EXPECT_EQ(thoughts.find("AITask"), std::string::npos);
    Player.Press("Developer/DebugButton_AI");
    EXPECT_FALSE(Player.Find("Battle/AI").IsActive());
}

TEST_F(DeveloperHud, DevelopersSeeAndCopyTheFrameRate)
{
    auto& counter = AddFPSCounter(*Engine.Scenes.Find("SceneArena"));
    counter.ToggleVisible();
    Player.Wait(12);
    EXPECT_NE(Player.TextOf("FPS/Panel").find("16.67 ms"), std::string::npos) << Player.TextOf("FPS/Panel");
    Player.Press("Panel/Copy");
    const std::string table = Engine.Keyboard.Clipboard();
    EXPECT_TRUE(table.starts_with("\"Log Date\",\"Frame Time (s)\",\"FPS\","));
    EXPECT_EQ(std::ranges::count(table, '\n'), 10) << "a line for each of the last ten seconds";
}

TEST_F(DeveloperHud, DevelopersLetAnySlugsFightWithoutTowers)
{
    AddDebugArenaUIHUD(Player.Find("Battle"));
    Player.Wait();
    const SimPlayer& opponent = Get<ArenaTeamManager>().GetArenaPlayer(2)->Player;
    Player.Press("Developer/DebugButton_Toggle\nAIBehaviour");
    EXPECT_EQ(opponent.AI, nullptr);
    Player.Press("Developer/DebugButton_UnitCombat");
    Player.Press("Computer/Amount/Input");
    Player.Press(Key::Backspace);
    Player.Type("5");
    Player.Find("Computer/Rank/Slider").Get<Slider>()->Set(5);
    Player.Press("Computer/Buttons/Queue");
    ASSERT_EQ(opponent.SlugPen.CountSlugs(), 5);
    EXPECT_EQ(opponent.SlugPen[0].Rank, int(opponent.SlugPen[0].SlugDI->Upgrades.Levels.size()))
        << "the highest it has";
    Player.Press("Computer/Buttons/Send");
    Play();
    EXPECT_TRUE(opponent.SlugPen.IsEmpty());
    EXPECT_GE(World().Querier->Units.GetNumSlugs(2), 5);
    Player.Press("Developer/DebugButton_Toggle\nAIBehaviour");
    EXPECT_NE(opponent.AI, nullptr);
}

TEST_F(DeveloperHud, DevelopersCanWinAtOnce)
{
    AddDebugArenaUIPauseMenu(*Player.Find("PauseMenu").Get<ArenaUIPauseMenu>());
    Player.Press("Battle/Pause");
    Player.Press("PauseMenu/Win");
    Play();
    EXPECT_EQ(Player.TextOf("GameOver"), "Victory!");
    EXPECT_FALSE(Player.TryFind("Buttons/Retry") && Player.Find("Buttons/Retry").IsActive());
}
