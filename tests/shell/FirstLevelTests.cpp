#include "shell/TestGame.h"
#include "sim/entities/Gorvald.h"
#include "sim/players/TrainedSlugPen.h"

#include <gtest/gtest.h>

using namespace QvSim;

// Somebody who has never seen the game plays its first level, by clicks and drags alone.
struct FirstLevel : testing::Test, TestGame {
    FirstLevel()
    {
        PlayUntil([this] { return Get<ArenaController>().HasStarted(); }, 10);
        Player.Wait(1.5);
    }

    bool IsOver() { return Get<ArenaObservables>().IsGameOver().Value(); }
    SimPlayer& Me() { return Get<ArenaTeamManager>().LocalPlayer.Value()->Player; }
    Vector2 EnemyNexus() { return SeenAt(World().Querier->Bases.TryGetNexus(2)->Position); }

    void OpenMenuOf(const std::string& slot)
    {
        Player.Press(Vector2{900, 250}); // closes what was open
        Player.Wait(0.1);
        Player.Press(SeenAt(SlotCalled(slot).Position) + Vector2{-20, 0}); // the nexus covers some of one
        Player.Wait(0.3);
    }
    void Build(const std::string& slug)
    {
        if (Player.TryFind("Options/" + slug))
            Player.Press("Options/" + slug);
        Player.Wait(0.3);
    }
    static constexpr std::pair<const char*, const char*> Plan[] = {
        {"slot_home_1", "slug_dotling"}, {"slot_home_2", "slug_dotling"}, {"slot_home_3", "slug_dotling"}};
    void SendSlugs(const std::string& slug) { Player.Drag(Player.PlaceOf("Slugs/" + slug), EnemyNexus()); }
};

TEST_F(FirstLevel, IsWonWithAFewClicks)
{
    SavePicture("1_start");
    OpenMenuOf("slot_home_1");
    SavePicture("2_build_menu");
    const int energy = Energy();
    Build("slug_dotling");
    EXPECT_TRUE(SlotCalled("slot_home_1").HasTower());
    EXPECT_LT(Energy(), energy);
    Player.Wait(1);
    SavePicture("3_tower");

    Player.Press("Battle/Pause");
    const double seconds = Get<IReadOnlyArenaGameTimer>().ElapsedSecondsFloat();
    Player.Wait(1);
    SavePicture("4_pause");
    EXPECT_EQ(Get<IReadOnlyArenaGameTimer>().ElapsedSecondsFloat(), seconds);
    Player.Press("PauseMenu/Continue");

    const Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(1);
    Player.Drag(Player.PlaceOf("Gorvald/MoveGorvald"), SeenAt(SlotCalled("slot_home_3").Position));
    Player.Wait(0.3);
    EXPECT_EQ(gorvald.Position, SlotCalled("slot_home_3").Position);

    bool hasUsedAbility = false;
    for (int turn = 1; !IsOver(); ++turn) {
        ASSERT_LT(turn, 400) << "it takes for ever";
        PlayUntil([this] { return IsOver(); }, 2);
        for (const auto& [slot, building] : Plan)
            if (!IsOver() && !SlotCalled(slot).HasTower() && Energy() >= 20) {
                OpenMenuOf(slot);
                SavePicture("x_" + std::string(slot));
                Build(building);
            }
        if (IsOver())
            break;
        if (Me().SlugPen.CountSlugs() >= 3)
            for (const char* slug : {"slug_dotling", "unit_cat_infantry"})
                SendSlugs(slug);
        if (turn % 10 == 0) std::printf("%d: energy %d pen %d slugs %d vs %d nexus %d vs %d towers %d vs %d\n", turn, Energy(), Me().SlugPen.CountSlugs(),
          World().Querier->Units.GetNumSlugs(PlayerNumber(1)), World().Querier->Units.GetNumSlugs(PlayerNumber(2)), World().Querier->Bases.TryGetNexus(1)->Body.Health, World().Querier->Bases.TryGetNexus(2)->Body.Health,
          World().Querier->Bases.GetNumUnitTowers(FactionSpecifier::AlliesOf(1)), World().Querier->Bases.GetNumUnitTowers(FactionSpecifier::AlliesOf(2)));
        if (turn == 12)
            SavePicture("5_attack");
        if (const int before = Energy(); !hasUsedAbility && before > 30) {
            Player.Drag(Player.PlaceOf("Gorvald/cmda_flame_strike"), SeenAt(SlotCalled("slot_middle_1").Position));
            Player.Wait(0.3);
            hasUsedAbility = Energy() < before;
            SavePicture("6_ability");
        }
    }
    EXPECT_TRUE(hasUsedAbility);
    EXPECT_TRUE(PlayUntil([this] { return Player.TryFind("GameOver/Ribbon") != nullptr; }, 10));
    Player.Wait(1);
    SavePicture("7_victory");
    EXPECT_EQ(Player.TextOf("GameOver/Ribbon"), "Victory!");

    Player.Press("GameOver/Buttons/OK");
    EXPECT_TRUE(PlayUntil([this] { return World().Map.Width() != 28; }, 3)) << "the next level";
}
