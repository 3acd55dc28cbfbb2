/*
 * Plays battles in a running game and checks how they begin, stand still and end. The fixture
 * waits for the battle before a test body starts. A test then changes the simulation or presses
 * buttons, lets time pass with Wait, Play or PlayUntil, and reads the outcome from the arena's
 * services. Damage and commands show their effect in later steps, so such a check must come after
 * some time has passed.
 */
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObjectManager.h"
#include "arena/commands/ArenaCommandInterface.h"
#include "encounters/ArenaConfig.h"
#include "encounters/ISceneManager.h"
#include "encounters/IStoryNodePlayer.h"
#include "schema/design_forms.h"
#include "shell/TestGame.h"
#include "shell/scenes/PlayerNotices.h"
#include "sim/events/SlugEvents.h"
#include "sim/players/TrainedSlugPen.h"
#include "sim/queriers/UnitAgentQuerier.h"
#include "stage/rigs/ArenaGorvaldRig.h"

#include <gtest/gtest.h>

using namespace QvSim;

struct ArenaBattle : testing::Test, TestGame {
    ArenaBattle() { WaitForBattle(); }
    Nexus& NexusOf(TeamNumber team) { return *World().Querier->Bases.TryGetNexus(team); }
    void Fell(Nexus& nexus) { nexus.Body.ReceiveDamage({100000, 0, 0, 0, 0, 0}); }
};

TEST_F(ArenaBattle, EndsWithTheFirstNexusThatFalls)
{
    std::vector<GameSummary> summaries;
    Get<ArenaObservables>().GameOverAndEndSequenceFinished().Subscribe(
        [&summaries](const GameSummary& summary) { summaries.push_back(summary); });
    Fell(NexusOf(1));
    PlayUntil([this] { return Get<ArenaObservables>().IsGameOver().Value(); }, 1);
    // The battle is over by now, so this second fall must not turn the loss into something else or
    // bring a second summary.
    Fell(NexusOf(2));
    Player.Wait(2.5);
    EXPECT_TRUE(summaries.empty()) << "its fall is shown first";
    Player.Wait(1);
    ASSERT_EQ(summaries.size(), 1u);
    EXPECT_EQ(summaries[0].Outcome.LocalGameOverReason, LocalGameOverReasonType::Loss);
}

// No step of the battle comes any more, by which bodies go on.
TEST_F(ArenaBattle, ClearsTheLosersGorvaldAway)
{
    const auto countGorvalds = [this] {
        std::size_t count = 0;
        for (const auto& root : Engine.Scenes.Find("SceneArena")->Roots())
            count += root->GetAllBelow<ArenaGorvaldRig>().size();
        return count;
    };
    EXPECT_EQ(countGorvalds(), 2u);
    Fell(NexusOf(2));
    PlayUntil([this] { return Get<ArenaObservables>().IsGameOver().Value(); }, 1);
    Player.Wait(2.7);
    EXPECT_EQ(countGorvalds(), 1u);
}

TEST_F(ArenaBattle, EndsOnceEvenWhenAFrameTakesTwoSeconds)
{
    int endings = 0;
    Get<ArenaObservables>().GameOverAndEndSequenceFinished().Subscribe([&endings] { ++endings; });
    const float before = Get<ArenaGameTimer>().ElapsedSecondsFloat();
    // Ten seconds pass in five frames, yet the battle goes on by 0.5: a frame this long is worth
    // 0.1 s, which is one step.
    for (int i = 0; i < 5; ++i)
        Engine.Step(2);
    EXPECT_NEAR(Get<ArenaGameTimer>().ElapsedSecondsFloat(), before + 0.5f, 0.01f) << "it is slower, and skips nothing";
    Fell(NexusOf(2));
    for (int i = 0; i < 6; ++i)
        Engine.Step(2);
    EXPECT_EQ(endings, 1);
    Player.Wait(0.6); // until it may be pressed
    const Vector2 ok = Player.PlaceOf("Buttons/OK");
    // All four events are waiting when the next Step comes, so two clicks fall into one frame and
    // must still lead to the menu.
    for (const bool isDown : {true, false, true, false}) // an impatient player
        Engine.Input.Send(DeviceEvents::MouseButton{ok, PointerButton::Left, isDown});
    Engine.Step(2);
    Engine.Step(2);
    EXPECT_TRUE(PlayUntil([this] { return Engine.Scenes.Find("SceneMenu") != nullptr; }, 3));
}

TEST_F(ArenaBattle, BeginsThoughItsOpeningStoryFails)
{
    struct : IStoryNodePlayer {
        Task<> PlayStoryNode(std::string nodeId, CancelToken) override
        {
            Asked = nodeId;
            throw std::runtime_error("There is no such story");
            // Not reached, but it makes the function a coroutine: the throw then ends the returned
            // task as failed instead of leaving the call itself.
            co_return;
        }
        std::string Asked;
    } stories;
    // Unpacks the level of the running battle, changes one field and packs it anew, so the rest
    // stays as the arena knows it.
    auto form = Data::UnPack<Data::LevelSetupDataT>(Get<const Data::LevelSetupData>());
    form.DialogueOnCombatStartId = "lost_story";
    const auto level = Data::ToRecord(form);
    ArenaConfig request = Get<ArenaConfig>();
    request.ExtraBindings = [&](Container& arena) {
        // Both bindings refer to locals, which are destroyed before the fixture is, so the arena
        // has to be closed ahead of them.
        arena.Bind<const Data::LevelSetupData>().Instance(*level);
        arena.Bind<IStoryNodePlayer>().Instance(stories);
    };
    Get<ISceneManager>().LoadArena(request).Forget();
    EXPECT_TRUE(WaitForBattle());
    EXPECT_EQ(stories.Asked, "lost_story");
    Engine.Scenes.CloseAll(); // before the level is gone
}

TEST_F(ArenaBattle, StandsStillWhileThePauseMenuIsUp)
{
    const auto seconds = [this] { return Get<ArenaGameTimer>().ElapsedSecondsFloat(); };
    Get<ArenaObservables>().SetPauseMenuRaised(true);
    const float before = seconds();
    Player.Wait(1);
    EXPECT_EQ(seconds(), before);
    Get<ArenaObservables>().SetPauseMenuRaised(false);
    Player.Wait(1);
    EXPECT_NEAR(seconds(), before + 1, 0.15);
}

TEST_F(ArenaBattle, StandsStillWhileThePlayerIsToldOfAProblem)
{
    Engine.Scenes.Find("SceneApp")->Services().Get<PlayerNotices>().Tell("The disk is full.");
    // Lets the notice come up before the timer is read; what passes until then does not count.
    Play(0.5);
    EXPECT_NE(Player.TryFind("Overlay"), nullptr);
    const float passed = Get<ArenaGameTimer>().ElapsedSecondsFloat();
    Play(2);
    EXPECT_EQ(Get<ArenaGameTimer>().ElapsedSecondsFloat(), passed);
    SavePicture("battle_notice");
}

TEST_F(ArenaBattle, WaitsForAPlayerWhoWasCalledAway)
{
    Engine.Screen.OnPause.Publish(true);
    Player.Wait(0.5);
    EXPECT_TRUE(Get<ArenaObservables>().IsSimPaused().Value());
    Engine.Screen.OnPause.Publish(false);
    Player.Wait(0.5);
    EXPECT_TRUE(Get<ArenaObservables>().IsSimPaused().Value()) << "it is the player who goes on";
    Player.Press("PauseMenu/Continue");
    Player.Wait(0.5);
    EXPECT_FALSE(Get<ArenaObservables>().IsSimPaused().Value());
}

TEST_F(ArenaBattle, ShowsASlugAsLongAsThereIsNewsOfIt)
{
    auto& views = Get<ArenaObjectManager>().Slugs;
    std::vector<SimEventType> told;
    Get<Observable<const SimEvent*>>().Subscribe([&](const SimEvent* event) {
        if (event->EventType != SimEventType::SlugSpawned && event->EventType != SimEventType::SlugDestroyed)
            return;
        told.push_back(event->EventType);
        // The view must exist while either event is told: made before the news of the spawn, and
        // dropped only after that of the destruction. The cast holds because other events were
        // turned away above.
        EXPECT_NE(views.TryGet(*static_cast<const SlugEvent*>(event)->Unit), nullptr);
    });
    SimPlayer& player = Get<ArenaTeamManager>().LocalPlayer.Value()->Player;
    player.SlugPen.Add(player.Loadout.Slugs[0], player.SlugKinds[0].Upgrades.Stats, 0, 1);
    Get<ArenaCommandInterface>().SpawnTrainedSlugs(Vector3{5, 0, 5});
    // Ends the test if no slug came, as the next line reads the first unit without asking whether
    // there is one.
    ASSERT_TRUE(PlayUntil([&] { return told.size() == 1; }, 3));
    UnitAgent& slug = *World().Querier->Units.GetAllUnits().begin();
    // Kept by value, because slug refers to nothing once the unit is gone. The checks after that
    // go by ref alone.
    const EntityRef ref = slug.Ref;
    slug.Body.ReceiveDamage({100000, 0, 0, 0, 0, 0});
    EXPECT_TRUE(PlayUntil([&] { return !World().Get<UnitAgent>(ref); }, 5));
    EXPECT_EQ(told, (std::vector{SimEventType::SlugSpawned, SimEventType::SlugDestroyed}));
    EXPECT_EQ(views.TryGet(ref.GlobalId), nullptr);
}
