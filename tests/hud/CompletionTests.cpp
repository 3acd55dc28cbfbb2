#include "arena/battle/ArenaEncounterCompletionHandler.h"
#include "data/QvDataLibrary.h"
#include "hud/battle/ArenaUIWorldZoneEncounterCompletionHandler.h"
#include "hud/battle/IEncounterProfile.h"
#include "shell/TestGame.h"

#include <gtest/gtest.h>

namespace
{
struct TestProfile final : IEncounterProfile {
    bool IsBroken = false;
    bool IsIslandUnlocked = true;
    bool IsLevelCompleted = false;
    int Encounters = 0;
    std::string Recorded;

    void IncrementSPEncounters() override { ++Encounters; }
    bool HasUnlockedIsland(const std::string&) const override { return IsIslandUnlocked; }
    bool HasCompletedNodeId(const std::string&) const override { return IsLevelCompleted; }
    Task<Profile::XResponseT> FinishLevel(const Victory& victory) override
    {
        if (IsBroken)
            throw std::runtime_error("The disk is full");
        Recorded = std::string(victory.IsFirstTime ? "first " : "") + (victory.SavesProgress ? "saved" : "not saved");
        Profile::XResponseT received;
        received.CurrencyBasicReceived = {{.Amount = 10}, {.Amount = 15}};
        received.CurrencyPremiumReceived = {{.Amount = 2}};
        received.XpReceived = {{.XpReceived = 120}};
        received.ItemsReceived = {
            {.Category = Data::ItemCategoryType::Unit, .ResId = "unit_cat_infantry"},
            {.Category = Data::ItemCategoryType::GorvaldAbility, .ResId = "cmda_flame_strike"},
        };
        co_return received;
    }
    Task<Profile::XResponseT> FailLevel(const Data::LevelSetupData*, int) override
    {
        Recorded = "lost";
        co_return {};
    }
};

struct CampaignEnd : testing::Test, TestGame {
    TestProfile Profile;
    CampaignEnd() : TestGame({}, 640, 360)
    {
        Arena().Bind<TestProfile, IEncounterProfile>().Instance(Profile);
        PlayUntil([this] { return Get<ArenaController>().HasStarted(); }, 10);
    }
    void End(LocalGameOverReasonType reason)
    {
        Arena()
            .Instantiate<ArenaEncounterCompletionHandler>(ArenaWorldZoneCompletionHandlerTemplate(), nullptr)
            ->HandleEncounterCompletion({{reason}, 60});
        PlayUntil([] { return false; }, 0.3);
    }
};
} // namespace

TEST_F(CampaignEnd, ShowsTheWindowEvenWhenNothingCanBeRecorded)
{
    Profile.IsBroken = true;
    End(LocalGameOverReasonType::Victory);
    EXPECT_EQ(Player.TextOf("GameOver"), "Victory!");
    EXPECT_EQ(Profile.Encounters, 1) << "counted before";
}

TEST_F(CampaignEnd, RecordsWhatTheProfileSaysOfLevelAndIsland)
{
    End(LocalGameOverReasonType::Victory);
    EXPECT_EQ(Profile.Recorded, "not saved") << "a battle without an island";
    const std::string loot = Player.TextOf("GameOver/Loot");
    for (const char* part : {"+25", "+2 ", "+120", "unit_cat_infantry", "cmda_flame_strike"})
        EXPECT_NE(loot.find(part), std::string::npos) << part << " in " << loot;

    const auto island = Get<Data::QvDataLibrary>().Islands.TryGet("island_interlands");
    ASSERT_TRUE(island);
    Arena().Bind<const Data::IslandData>().Instance(*island);
    struct Case {
        LocalGameOverReasonType Reason;
        bool IsUnlocked, IsCompleted;
        const char* Recorded;
    };
    using enum LocalGameOverReasonType;
    for (const Case& c : {Case{Victory, true, false, "first saved"}, Case{OpponentForfeit, true, true, "saved"},
                          Case{Victory, false, false, "not saved"}, Case{Forfeit, true, false, "lost"}}) {
        Profile.IsIslandUnlocked = c.IsUnlocked;
        Profile.IsLevelCompleted = c.IsCompleted;
        End(c.Reason);
        EXPECT_EQ(Profile.Recorded, c.Recorded);
    }
}
