#include "arena/battle/ArenaObjectManager.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "hud/HudGame.h"
#include "sim/entities/DefenseTower.h"

#include <map>

using namespace QvSim;

// Presses every card of every menu over the field once, and looks at the battle, not at the menu.
namespace
{
struct EveryCard : HudGame {
    void TapAt(const BaseEntity& entity)
    {
        Player.Press(SeenAt(entity.Position));
        Play();
    }
    const DefenseTower* BuildDefenseTower()
    {
        GiveEnergy(500);
        Tap(Slot());
        Choose("bldg_basic");
        const auto find = [this] { return World().Get<DefenseTower>(Slot().DefenseTowerRef); };
        PlayUntil([&] { return find() && find()->ConstructionOperation.IsComplete; }, 15);
        GiveEnergy(500);
        return find();
    }
    FixedVector2 GorvaldPlace() { return World().Querier->Bases.TryGetGorvald(Me().PlayerNumber)->Position; }
};
} // namespace

TEST_F(EveryCard, OfASlotAGeyserAndTheNexusDoesWhatItSays)
{
    for (const auto& kind : Me().Loadout.Slugs.All) {
        GiveEnergy(500);
        Tap(Slot());
        Choose(kind->ResourceId);
        ASSERT_TRUE(SlugTower()) << kind->ResourceId;
        EXPECT_EQ(SlugTower()->ResId(), kind->ResourceId);
        PlayUntil([this] { return SlugTower()->ConstructionOperation.IsComplete; }, 15);
        Tap(Slot());
        PressTwice("Options/Sell");
        EXPECT_FALSE(Slot().HasTower());
    }

    ResourceGeyser& geyser = *World().Querier->Resources.GetCapturedResourceGeysers(1).begin();
    geyser.AttachedExtractor = nullptr; // as when there was no room for one when it was taken
    GiveEnergy(500);
    TapAt(geyser);
    Choose("Extractor");
    EXPECT_TRUE(geyser.AttachedExtractor);

    const Nexus& nexus = *World().Querier->Bases.TryGetNexus(1);
    for (int rank = 1; rank <= 3; ++rank) {
        TapAt(nexus);
        Choose("Upgrade");
        EXPECT_EQ(nexus.Upgrades.NumLevelsUpgraded, rank);
        EXPECT_FALSE(IsMenuOpen()) << "nothing else can be done there";
    }
}

TEST_F(EveryCard, OfADefenseTowerDoesWhatItSays)
{
    const DefenseTower* tower = BuildDefenseTower();
    ASSERT_TRUE(tower);
    Tap(Slot());
    Choose("Upgrade");
    EXPECT_EQ(tower->Upgrades.NumLevelsUpgraded, 1);

    Get<ArenaCommandInterface>().MoveGorvaldToNexus(*World().Querier->Bases.TryGetGorvald(Me().PlayerNumber));
    Play(1);
    EXPECT_FALSE(Player.Find("Options/MoveGorvald").Get<Button>()->IsInteractable()) << "he has just moved";
    const FixedVector2 before = GorvaldPlace();
    Play(15); // until he has rested
    Tap(Slot());
    Choose("MoveGorvald");
    Play(3);
    EXPECT_NE(GorvaldPlace(), before);
    EXPECT_LT(Distance(GorvaldPlace(), Slot().Position), Distance(before, Slot().Position));

    const Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(Me().PlayerNumber);
    const SceneObject& seen = Get<ArenaObjectManager>().Gorvalds.TryGet(gorvald)->Object();
    const Vector3 atSlot = seen.Position();
    Play(15);
    Get<ArenaCommandInterface>().MoveGorvaldToNexus(gorvald);
    Play(3);
    EXPECT_GT(Distance(seen.Position(), atSlot), 1) << "he is seen to go back";
}

TEST_F(EveryCard, IsOverWithTheBattle)
{
    World().Querier->Bases.TryGetNexus(2)->Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    Play(1);
    const std::int64_t energy = Me().Energy.Raw();
    Play(20);
    EXPECT_EQ(Me().Energy.Raw(), energy) << "the battle goes on behind its end";
}
