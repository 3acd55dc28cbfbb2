#include "encounters/ArenaConfig.h"
#include "encounters/ArenaEncounterCompletionHandler.h"
#include "encounters/IEncounterAnalytics.h"
#include "encounters/IEncounterProfile.h"
#include "engine/ui/Text.h"
#include "hud/ending/ArenaUIMPQuickPlayCompletionHandler.h"
#include "hud/ending/ArenaUIWorldZoneEncounterCompletionHandler.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

namespace
{
struct TestProfile final : IEncounterProfile, IEncounterAnalytics {
    bool IsBroken = false;
    bool IsIslandUnlocked = true;
    bool IsLevelCompleted = false;
    int Encounters = 0;
    std::string Recorded;
    std::string Reported;
    Profile::XResponseT Rewards;
    Task<> Disk; // writes until this ends

    void IncrementSPEncounters() override { ++Encounters; }
    void IncrementMPEncounters() override { Encounters += 100; }
    bool HasUnlockedIsland(const std::string&) const override { return IsIslandUnlocked; }
    bool HasCompletedNodeId(const std::string&) const override { return IsLevelCompleted; }
    Task<Profile::XResponseT> FinishLevel(const Victory& victory) override
    {
        if (IsBroken)
            throw std::runtime_error("The disk is full");
        Recorded = std::string(victory.IsFirstTime ? "first " : "") + (victory.SavesProgress ? "saved" : "not saved");
        co_return Rewards;
    }
    Task<Profile::XResponseT> FailLevel(const Data::LevelSetupData*, int) override
    {
        co_await Disk;
        Recorded = "lost";
        co_return {};
    }
    Task<Profile::XResponseT> FinishMPQuickPlayMatch(int opponentLevel, const GameSummary&, int) override
    {
        Recorded = "against level " + std::to_string(opponentLevel);
        co_return Rewards;
    }
    void ReportLevelState(EncounterState state, const Data::LevelSetupData&) override { Report("level", state); }
    void ReportQuickPlayOutcome(EncounterState state) override { Report("match", state); }
    void Report(const char* what, EncounterState state)
    {
        Reported = what + std::string(state == EncounterState::Won ? " won" : " lost");
    }
};

struct BattleEnd : testing::Test, TestGame {
    TestProfile Profile;
    BattleEnd() : TestGame({}, 1280, 720) { Begin(); }

    void Begin()
    {
        Arena().Bind<TestProfile, IEncounterProfile, IEncounterAnalytics>().Instance(Profile);
        WaitForBattle();
    }
    void End(LocalGameOverReasonType reason)
    {
        Arena()
            .Instantiate<ArenaEncounterCompletionHandler>(ArenaWorldZoneCompletionHandlerTemplate(), nullptr)
            ->HandleEncounterCompletion({{reason}, 60});
        Play(0.3);
    }
};
} // namespace

TEST_F(BattleEnd, ShowsTheWindowEvenWhenNothingCanBeRecorded)
{
    Profile.IsBroken = true;
    End(LocalGameOverReasonType::Victory);
    EXPECT_EQ(Player.TextOf("GameOver/Ribbon"), "Victory!");
    EXPECT_EQ(Profile.Encounters, 1) << "counted before";
    EXPECT_EQ(Profile.Reported, "");
    Player.Wait(0.5);
    SavePicture("end_not_saved");
}

TEST_F(BattleEnd, RecordsWhatTheProfileSaysOfLevelAndIsland)
{
    struct Case {
        LocalGameOverReasonType Reason;
        bool IsUnlocked, IsCompleted;
        const char* Recorded;
        const char* Reported;
    };
    using enum LocalGameOverReasonType;
    for (const Case& c :
         {Case{Victory, true, false, "first saved", "level won"},
          Case{OpponentForfeit, true, true, "saved", "level won"},
          Case{Victory, false, false, "not saved", "level won"}, Case{Forfeit, true, false, "lost", "level lost"}}) {
        Profile.IsIslandUnlocked = c.IsUnlocked;
        Profile.IsLevelCompleted = c.IsCompleted;
        End(c.Reason);
        EXPECT_EQ(Profile.Recorded, c.Recorded);
        EXPECT_EQ(Profile.Reported, c.Reported);
    }
}

TEST_F(BattleEnd, OfAQuickMatchIsRecordedByTheBestOpponent)
{
    ArenaConfig match = Get<ArenaConfig>();
    match.CompletionHandlerTemplate = ArenaMPQuickPlayCompletionHandlerTemplate();
    match.InitialPlayerConfigs.back().ArenaPlayerBehaviourConfig.PlayerLevel = 7;
    Engine.Scenes.LoadAlone("SceneArena", [match](Container& arena) { arena.Bind<ArenaConfig>().Value(match); })
        .Forget();
    Player.Wait(0.1);
    Begin();
    Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Victory});
    EXPECT_TRUE(PlayUntil([this] { return Player.TryFind("GameOver/Ribbon") != nullptr; }, 10));
    EXPECT_EQ(Profile.Recorded, "against level 7");
    EXPECT_EQ(Profile.Reported, "match won");
    EXPECT_EQ(Profile.Encounters, 100) << "online ones are counted apart";
}

TEST_F(BattleEnd, UnwrapsTheRewardsTheBestOnesLast)
{
    using enum Data::ItemRarityType;
    Profile.Rewards.CurrencyBasicReceived = {{.Amount = 10}, {.Amount = 15}};
    Profile.Rewards.XpReceived = {{.XpReceived = 120, .NewLevel = 2}};
    Profile.Rewards.ItemsReceived = {
        {.Category = Data::ItemCategoryType::Unit, .Rarity = Elite, .Level = 1, .ResId = "unit_cat_infantry"},
        {.Category = Data::ItemCategoryType::GorvaldAbility, .Level = 5, .ResId = "cmda_flame_strike"},
    };
    Get<ArenaObservables>().TryEndGame({LocalGameOverReasonType::Victory});
    EXPECT_TRUE(PlayUntil([this] { return Player.TryFind("GameOver") != nullptr; }, 10));
    Player.Wait(3);
    SavePicture("end_victory");
    std::string shown;
    for (const Text* words : Player.Find("GameOver/Column/Loot").GetAllBelow<Text>())
        shown += words->Get() + ", ";
    EXPECT_EQ(shown,
              "+25, Coins, +120, Experience, Level 2, You grew!, Level 5, Flame Strike, Level 1, Whisker Trooper, ");
    EXPECT_FALSE(Player.Find("GameOver/Column/Buttons/Retry").IsActive());
}

TEST_F(BattleEnd, LeadsFromADefeatIntoAnotherTry)
{
    const auto hintFor = [this](int energy) {
        Get<ArenaTeamManager>().LocalPlayer.Value()->Player.Energy = energy;
        End(LocalGameOverReasonType::Loss);
        const std::string hint = Player.TextOf("GameOver/Column/Bubble");
        Player.Find("GameOver").Destroy();
        return hint;
    };
    EXPECT_NE(hintFor(100).find("energy left over"), std::string::npos);
    EXPECT_NE(hintFor(0).find("slots were empty"), std::string::npos);

    End(LocalGameOverReasonType::Loss);
    EXPECT_FALSE(Player.Find("GameOver/Column/Buttons/OK").IsActive());
    Player.Press("GameOver/Column/Buttons/Retry");
    EXPECT_TRUE(PlayUntil([this] { return !Player.TryFind("GameOver"); }, 3));
    EXPECT_EQ(Get<ArenaConfig>().Setup.MapId, "map_first_steps");
}

TEST_F(BattleEnd, IsForgottenWhenThePlayerLeavesBeforeItIsRecorded)
{
    const TaskSource<> disk;
    Profile.Disk = disk.Task();
    End(LocalGameOverReasonType::Loss);
    Game.RetryBattle();
    WaitForBattle();
    disk.TryComplete();
    Player.Wait(0.1);
    EXPECT_EQ(Profile.Recorded, "lost");
    EXPECT_EQ(Player.TryFind("GameOver"), nullptr);
}
