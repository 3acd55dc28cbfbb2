#include "arena/TestBattle.h"
#include "arena/battle/ArenaGameTimer.h"
#include "arena/battle/ArenaObservables.h"
#include "arena/sound/ArenaSound.h"
#include "arena/sound/ArenaSounds.h"
#include "engine/TestEngine.h"
#include "engine/sound/MusicManager.h"
#include "sim/events/GorvaldEvents.h"
#include "sim/events/NexusEvents.h"
#include "sim/events/SlugEvents.h"
#include "sim/players/PlayerList.h"
#include "sim/queriers/GameQuerier.h"

#include <gtest/gtest.h>

using namespace QvSim;

struct ArenaSoundTest : testing::Test, TestBattle {
    ArenaSoundTest()
    {
        Begin();
        Engine.DrawsFrames = false;
        Request.Setup.BackgroundAudioID = "battle_meadow";
        Request.IsNetworkBattle = false;
        Engine.Scenes.Open("Battle", [this](Scene& scene) {
            Container& arena = scene.Services();
            arena.Bind<ArenaConfig>().Instance(Request);
            arena.Bind<ArenaTeamManager>().Instance(Teams());
            arena.Bind<ArenaGameTimer, IReadOnlyArenaGameTimer>();
            arena.Bind<ArenaObservables, IReadOnlyArenaObservables>();
            arena.Bind<Subject<const SimEvent*>, Observable<const SimEvent*>>().Instance(Events);
            arena.Bind<Observable<UnscheduledLocalCommand>>().Instance(
                Services.Get<Observable<UnscheduledLocalCommand>>());
            Obs = &arena.Get<ArenaObservables>();
            scene.AddObject("Arena", [](SceneObject& object) { AddArenaSound(object); });
        });
        Engine.Step(3);
    }
    template <class Event>
    void Tell(const Event& event)
    {
        Events.Publish(&event);
    }
    bool IsHeard(const std::string& address)
    {
        return Engine.Assets.Get<AudioClip>(address).use_count() > 2; // beside the store and this question
    }
    int CountSounds() { return Engine.Mixer.PlayingCount() - 1; } // beside the music

    Subject<const SimEvent*> Events;
    ArenaObservables* Obs = nullptr;
    ::Engine Engine{TestOptions()};
};

TEST_F(ArenaSoundTest, PlaysTheMusicOfTheBattleWhileItsSceneLives)
{
    EXPECT_EQ(Engine.Music.CurrentWish()->ClipData->Clip(), Engine.Assets.Get<AudioClip>("Music/battle_meadow"));
    Obs->SetPauseMenuRaised(true);
    Engine.Step(0.1);
    EXPECT_LT(Engine.Music.CurrentWish()->Volume, 0.5f) << "in the background";
    Engine.Scenes.CloseAll();
    EXPECT_EQ(Engine.Music.CurrentWish(), nullptr);
}

TEST_F(ArenaSoundTest, SoundsSoftenAStormOfHits)
{
    const Nexus& nexus = *World().Querier->Bases.TryGetNexus(TeamNumber::HomeTeam);
    const auto hit = [&] { Tell(NexusTookDamageEvent(nexus, Damage(5, 0, 0, 0, 0, 0), 100)); };
    for (int i = 0; i < 100; ++i)
        hit();
    EXPECT_EQ(CountSounds(), 1);
    Engine.Step(0.1);
    hit();
    EXPECT_EQ(CountSounds(), 1) << "too early";
    Engine.Step(1);
    hit();
    EXPECT_EQ(CountSounds(), 1);
}

TEST_F(ArenaSoundTest, HearsWhatIsNearWhateverHappensFarAway)
{
    const ArenaSounds::Kind blow{.Address = "Sounds/hit", .SecondsBetween = 1, .MaxSecondsLate = 0.095f};
    auto& sounds = Engine.Scenes.Find("Battle")->Services().Get<ArenaSounds>();
    sounds.Play(blow, {1000, 0, 1000});
    EXPECT_EQ(CountSounds(), 0);
    sounds.Play(blow, {});
    EXPECT_EQ(CountSounds(), 1);
}

TEST_F(ArenaSoundTest, KeepsQuietAboutTheEnemysBuildingSites)
{
    const BaseQuerier& bases = World().Querier->Bases;
    for (const TeamNumber team : {TeamNumber::AwayTeam, TeamNumber::HomeTeam}) {
        Tell(NexusUpgradeResourceResearchedEvent(*bases.TryGetNexus(team), 1));
        EXPECT_EQ(IsHeard("Sounds/upgrade"), team == TeamNumber::HomeTeam);
    }
}

TEST_F(ArenaSoundTest, KeepsQuietAboutAPartnersSlugs)
{
    SimPlayer& partner = *World().Players->TryGetPlayer(2);
    partner.CurrentTeam = Local().Player.CurrentTeam;
    for (SimPlayer* player : {&partner, &Local().Player}) {
        AddSlug(*player);
        for (const UnitGroup& group : World().Querier->Units.GetGroups())
            if (group.Owner().TryGetPlayerOwner() == player)
                Tell(GroupSpawnedEvent(group));
        EXPECT_EQ(IsHeard("Sounds/spawn"), player == &Local().Player);
    }
}

TEST_F(ArenaSoundTest, AcknowledgesOrdersThatShowTheirEffectLater)
{
    const SimCommand_QueueUnitToTrain order;
    Services.Get<Subject<UnscheduledLocalCommand>>().Publish({&Local().Player, order});
    EXPECT_EQ(CountSounds(), 1);
    Services.Get<Subject<UnscheduledLocalCommand>>().Publish({nullptr, order});
    EXPECT_EQ(CountSounds(), 1) << "somebody else's";
    Services.Get<Subject<UnscheduledLocalCommand>>().Publish({&Local().Player, SimCommand_UpgradeResourceNexus()});
    EXPECT_EQ(CountSounds(), 1) << "heard itself";
}

TEST_F(ArenaSoundTest, LetsGorvaldsSpeakNowAndThen)
{
    Engine.Step(0.4);
    const Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(1);
    const std::string voice = "Voices/" + gorvald.ResId();
    EXPECT_TRUE(IsHeard(voice + "_greets"));
    Engine.Step(2);

    const auto hurt = [&] { Tell(GorvaldHealthChangedEvent(gorvald, Damage(5, 0, 0, 0, 0, 0), 100)); };
    hurt();
    EXPECT_TRUE(IsHeard(voice + "_hurts"));
    Engine.Step(2);
    hurt();
    EXPECT_FALSE(IsHeard(voice + "_hurts")) << "not at every blow";

    Services.Get<Subject<UnscheduledLocalCommand>>().Publish({&Local().Player, SimCommand_MoveGorvald()});
    EXPECT_TRUE(IsHeard(voice + "_moves"));
}

TEST_F(ArenaSoundTest, LetsEachAbilitySoundLikeItself)
{
    const Gorvald& gorvald = *World().Querier->Bases.TryGetGorvald(1);
    std::map<GorvaldAbilitySlotFlags, std::string> sounds{
        {GorvaldAbilitySlotFlags::Offensive, "Sounds/ability_offense"},
        {GorvaldAbilitySlotFlags::Support, "Sounds/ability_support"},
        {GorvaldAbilitySlotFlags::Recovery, "Sounds/ability_recovery"},
    };
    for (const GorvaldAbility& ability : Local().Player.Abilities.All) { // none has been used: all cool down alike
        Tell(GorvaldAbilityUsedEvent(gorvald, &ability));
        const auto sound = sounds.extract(ability.AbilityData->SlotFlags);
        EXPECT_TRUE(sound && IsHeard(sound.mapped())) << ability.AbilityData->ResourceId;
    }
    for (const auto& [slot, other] : sounds)
        EXPECT_FALSE(IsHeard(other));
}

TEST_F(ArenaSoundTest, LetsEachKindOfSlugGoWithAWordOfItsOwn)
{
    const UnitAgent& slug = AddSlug();
    Tell(SlugDestroyedEvent(slug));
    EXPECT_TRUE(IsHeard("Sounds/" + slug.Data->ResourceId + "_dies"));
    EXPECT_FALSE(IsHeard("Sounds/slug_dies"));
}

TEST_F(ArenaSoundTest, CalmsDownAfterTheBattle)
{
    Obs->TryEndGame({LocalGameOverReasonType::Victory});
    Engine.Step(0.1);
    EXPECT_EQ(Engine.Music.CurrentWish(), nullptr);
    EXPECT_TRUE(IsHeard("Sounds/victory"));
    Engine.Step(6);
    Engine.Step(0.1);
    EXPECT_EQ(Engine.Music.CurrentWish()->ClipData->Clip(), Engine.Assets.Get<AudioClip>("Music/calm"));
}
