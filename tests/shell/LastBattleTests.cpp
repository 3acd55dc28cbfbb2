/*
 * Plays 900 frames of a battle inside the game while giving orders, and keeps a hash of the full
 * state for each. Then it reads the battle file from the player's folder, plays it again without
 * the game's scenes and compares the hashes frame by frame. Orders missing from the file, or given
 * at another frame, would show as a different hash.
 */
#include "arena/commands/ArenaCommandInterface.h"
#include "base/Files.h"
#include "data/ContentFolder.h"
#include "items/loadouts/LoadoutOfBattlePlayer.h"
#include "shell/TestGame.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleState.h"
#include "sim/kinds/ISimSlugInstanceData.h"

#include <gtest/gtest.h>

using namespace QvSim;

// What the game writes down of a battle is that battle.
TEST(LastBattle, CanBePlayedAgainFromThePlayersFolder)
{
    std::vector<std::uint64_t> hashes;
    {
        TestGame game("level_chapter1_stage9");
        ASSERT_TRUE(game.WaitForBattle());
        auto& orders = game.Get<ArenaCommandInterface>();
        SimPlayer& player = orders.ActiveLocalPlayer()->Player;
        const Battle& battle = game.Get<Battle>();
        while (hashes.size() < 900) {
            game.Engine.Step(0.1);
            // With 5 hashes and Frame still at 5, this step has played nothing new. At Frame 6 the
            // sixth hash is added, which the sixth PlayFrame below must match. This counts on a
            // step playing no more than one frame.
            if (battle.Frame == static_cast<std::int64_t>(hashes.size()))
                continue;
            hashes.push_back(FullStateHash(game.World()));
            const ISimSlugInstanceData& kind = player.Loadout.Slugs[0];
            const auto record = game.World().Data.SlugAgents.TryGet(kind.ResourceId);
            for (const TowerSlot& slot : game.World().Querier->Bases.GetTowerSlots())
                orders.BuildSlugTower(slot, *record);
            if (battle.Frame % 100 == 0)
                orders.SpawnTrainedSlugs(Vector3{20, 0, 12});
        }
        // The references taken from the game's services must not be used after this; only the
        // hashes are carried over.
        game.Engine.Scenes.CloseAll();

        const auto text = Files::Read(Files::PlayerFolder() + "/last_battle.json");
        ASSERT_TRUE(text);
        const Result<BattleFile> file = ReadJson<BattleFile>(*text, text->size());
        ASSERT_TRUE(file) << file.Why();
        EXPECT_GT(file->Orders.size(), 3u);
        Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
        Battle again(*file, content, *Data::LoadLibrary(content), LoadoutOfBattlePlayer);
        for (const std::uint64_t hash : hashes) {
            again.PlayFrame();
            ASSERT_EQ(FullStateHash(again.World()), hash) << "frame " << again.Frame;
        }
    }
}
