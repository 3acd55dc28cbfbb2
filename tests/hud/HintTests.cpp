#include "arena/commands/ArenaCommandInterface.h"
#include "engine/ui/Text.h"
#include "hud/HudGame.h"

using namespace QvSim;

struct Hints : HudGame {
    std::string Shown()
    {
        const SceneObject& hint = Player.Find("Battle/Hint");
        return hint.IsActive() ? Player.TextOf("Battle/Hint") : std::string();
    }
    bool WaitFor(const std::string& words)
    {
        return PlayUntil([&] { return Shown() == words; }, 60);
    }
};

TEST_F(Hints, AStepIsNoLongerToldOnceItIsTaken)
{
    const std::string first = "Tap a blue slot and choose slugs to train there";
    ASSERT_TRUE(WaitFor(first));
    Get<ArenaCommandInterface>().BuildDefenseTower(SlotCalled("slot_home_2"), "bldg_basic");
    Play();
    EXPECT_EQ(Shown(), first) << "it trains no slugs";

    GiveEnergy(200);
    Tap(Slot());
    Choose("unit_cat_infantry");
    EXPECT_NE(Shown(), first);
    EXPECT_NE(Shown(), "Tap a tower to make its slugs stronger") << "it is still being built";
}

TEST_F(Hints, WhoLosesTheLastSlugTowerIsToldToBuildAnother)
{
    BuildSlugTower();
    SlugTower()->Destroy();
    EXPECT_TRUE(WaitFor("You have no slug tower: tap a blue slot!"));
}

TEST_F(Hints, WhoSavesUpEnergyIsRemindedToSpendIt)
{
    BuildSlugTower();
    Tap(Slot());
    Choose("Upgrade");
    Player.Press(SeenAt(World().Querier->Bases.TryGetNexus(1)->Position));
    Choose("Upgrade");
    SendSlugs(Me(), 1);
    GiveEnergy(300);
    EXPECT_TRUE(WaitFor("You have energy to spare: build and improve!"));
}
