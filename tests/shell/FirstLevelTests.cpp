/*
 * Plays the first level through to victory with presses and drags, and reads the state of the
 * battle only to decide what to do next and to check the outcome. The test first tries building,
 * pausing and moving the Gorvald once each, then repeats PlayTurn until the battle is over. Build
 * and TrainMore press an option only if it is there, so a turn in which nothing can be bought
 * passes without harm.
 */
#include "shell/TestGame.h"
#include "sim/entities/Gorvald.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/UnitAgentQuerier.h"

#include <gtest/gtest.h>

using namespace QvSim;

// Somebody who has never seen the game plays its first level, by clicks and drags alone.
struct FirstLevel : testing::Test, TestGame {
    FirstLevel()
    {
        WaitForBattle();
        Player.Wait(1.5);
    }

    bool HasUsedAbility = false;

    bool IsOver() { return Get<ArenaObservables>().IsGameOver().Value(); }
    SimPlayer& Me() { return Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    Vector2 EnemyNexus() { return SeenAt(World().Querier->Bases.TryGetNexus(2)->Position); }

    void Build(const std::string& slot, const std::string& building)
    {
        Player.Press(SeenAt(SlotCalled(slot).Position));
        Player.Wait(0.3);
        if (Player.TryFind("Options/" + building))
            Player.Press("Options/" + building);
        Player.Wait(0.2);
    }
    void SendSlugs()
    {
        // The end is asked for before each kind, since the battle may be over after the first
        // drag.
        for (const char* slug : {"slug_dotling", "unit_cat_infantry"})
            if (!IsOver() && Me().SlugPen.GetSlugCount(slug) > 0)
                Player.Drag(Player.PlaceOf("Slugs/" + std::string(slug)), EnemyNexus());
    }
    void TrainMore()
    {
        Player.Press("Slugs/slug_dotling");
        Player.Wait(0.3);
        if (Player.TryFind("Train/Train"))
            Player.Press("Train/Train");
    }
    void BurnWhoeverIsNearest()
    {
        const GorvaldAbility& flames = *Me().Abilities.TryGet("cmda_flame_strike");
        const Nexus& home = *World().Querier->Bases.TryGetNexus(1);
        const UnitAgent* enemy =
            World().Querier->Units.TryGetNearestUnit(home.Position, FactionSpecifier::EnemiesOf(1), Fixed(20));
        if (!enemy || !flames.IsCooledDown())
            return;
        Player.Drag(Player.PlaceOf("Gorvald/cmda_flame_strike"), SeenAt(enemy->Position));
        Player.Wait(0.2);
        // The drag alone doesn't prove that the ability was used, but a running cooldown does.
        // Once seen, that is kept for the rest of the battle.
        HasUsedAbility |= !flames.IsCooledDown();
    }

    // What a sensible beginner does, two seconds after the last time.
    void PlayTurn()
    {
        if (PlayUntil([this] { return IsOver(); }, 2))
            return;
        // A missing tower comes first, from 30 energy on, then the attack once six slugs are
        // waiting. Either one ends the turn.
        for (const auto& [slot, building] :
             {std::pair{"slot_home_3", "bldg_basic"}, {"slot_home_2", "unit_cat_infantry"}})
            if (!SlotCalled(slot).HasTower() && Energy() >= 30)
                return Build(slot, building);
        if (Me().SlugPen.CountSlugs() >= 6)
            return SendSlugs();
        if (Energy() >= 40)
            BurnWhoeverIsNearest();
        // Energy is read again, because the flames may have used some of it.
        if (Energy() >= 40)
            TrainMore();
    }
};

TEST_F(FirstLevel, IsWonByABeginner)
{
    SavePicture("1_start");
    const int energy = Energy();
    Player.Press(SeenAt(SlotCalled("slot_home_1").Position));
    Player.Wait(0.5);
    SavePicture("2_build_menu");
    Player.Press("Options/slug_dotling");
    Player.Wait(0.3);
    EXPECT_TRUE(SlotCalled("slot_home_1").HasTower());
    EXPECT_LT(Energy(), energy);

    Player.Press("Battle/Pause");
    // Read when the pause has already begun, so the time must be exactly the same half a second
    // later.
    const float seconds = Get<IReadOnlyArenaGameTimer>().ElapsedSecondsFloat();
    Player.Wait(0.5);
    SavePicture("3_pause");
    EXPECT_EQ(Get<IReadOnlyArenaGameTimer>().ElapsedSecondsFloat(), seconds);
    Player.Press("PauseMenu/Continue");

    const Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(1);
    Player.Drag(Player.PlaceOf("Gorvald/MoveGorvald"), SeenAt(SlotCalled("slot_home_3").Position));
    Player.Wait(0.3);
    EXPECT_EQ(gorvald.Position, SlotCalled("slot_home_3").Position);

    for (int turn = 1; !IsOver(); ++turn) {
        // A turn plays for up to 2 seconds besides its presses, so this gives up after roughly ten
        // minutes of battle.
        ASSERT_LT(turn, 300) << "it takes for ever";
        PlayTurn();
        if (turn == 40)
            SavePicture("4_battle");
    }
    EXPECT_TRUE(HasUsedAbility);
    EXPECT_TRUE(PlayUntil([this] { return Player.TryFind("GameOver/Ribbon") != nullptr; }, 10));
    Player.Wait(3); // until all presents are there
    SavePicture("5_victory");
    // A defeat also counts as over, so it is this text that proves the win.
    EXPECT_EQ(Player.TextOf("GameOver/Ribbon"), "Victory!");

    Player.Press("Buttons/OK");
    EXPECT_TRUE(PlayUntil([this] { return Engine.Scenes.Find("SceneMenu") != nullptr; }, 3));
}
