#include "engine/TestEngine.h"
#include "engine/animation/PlayableDirectorUtility.h"
#include "engine/animation/PuppetTimeline.h"
#include "engine/scene/Scene.h"
#include <gtest/gtest.h>

struct SequenceTest : testing::Test {
    SequenceTest()
    {
        Engine.Scenes.Open("Test", [this](Scene& scene) { Root = &scene.AddObject("Figure"); });
    }

    Timeline& AddTimeline(const char* name)
    {
        auto clip = std::make_shared<AnimationClip>(AnimationClip{name, 1, {}});
        return Root->AddChild(name).Add<Timeline>(std::move(clip));
    }

    ::Engine Engine{TestOptions()};
    SceneObject* Root = nullptr;
};

TEST_F(SequenceTest, TimelinesOfAGroupTakeTurnsAndOnlyOneIsActive)
{
    Timeline &a = AddTimeline("A"), &b = AddTimeline("B"), &c = AddTimeline("C");
    const auto mode = SequencingMode::SelectInOrder;
    PlayableDirectorUtility player({{{{&a, &b, &c}}, "Attack", false, Timeline::AtEnd::Hold},
                                    {PlayableDirectorSequenceConfig::WithDirectorsOrNull(mode, {&b}), "Idle"},
                                    {PlayableDirectorSequenceConfig::WithDirectorsOrNull(mode, {nullptr}), "Death"}});
    const auto active = [&] {
        std::string names;
        for (const Timeline* director : player.AllDirectors())
            if (director->Object().IsActive())
                names += director->Object().Name;
        return names;
    };
    EXPECT_EQ(player.AllDirectors().size(), 3u);
    EXPECT_EQ(active(), "");
    EXPECT_FALSE(player.GetCanPlay("Death"));
    EXPECT_FALSE(player.GetCanPlay("Dance"));

    for (const char* expected : {"A", "B", "C", "A", "B"}) {
        player.Play("Attack");
        EXPECT_EQ(active(), expected);
    }
    Engine.Step(0.4);
    EXPECT_FALSE(b.IsFinished());
    Engine.Step(0.7);
    EXPECT_TRUE(b.IsFinished());
    player.Play("Idle");
    EXPECT_EQ(active(), "B");
    EXPECT_EQ(b.Time, 0);
    player.Stop();
    EXPECT_EQ(player.CurrentlyPlayingInfo()->GroupId, NameKey("Idle")) << "also when it has stopped";
    EXPECT_EQ(player.TryGetCurrentlyPlayingInfo("Idle")->PlayableDirector, &b);
    EXPECT_FALSE(player.TryGetCurrentlyPlayingInfo("Attack"));

    player.Reset();
    EXPECT_EQ(active(), "");
    EXPECT_FALSE(player.CurrentlyPlayingInfo());
    player.Play("Attack");
    EXPECT_EQ(active(), "A") << "they begin again";
}

TEST_F(SequenceTest, GroupsSayWhichTimeTheyFollow)
{
    Timeline &game = AddTimeline("Game"), &menu = AddTimeline("Menu"), &byHand = AddTimeline("ByHand");
    using enum Timeline::TimeSource;
    PlayableDirectorUtility inBattle({{{{&game}}, "Play", {}, {}, Game}}),
        inMenu({{{{&menu}}, "Play", {}, {}, Unscaled}}), still({{{{&byHand}}, "Play", {}, {}, Manual}});
    for (PlayableDirectorUtility* player : {&inBattle, &inMenu, &still})
        player->Play("Play");
    Engine.Clock.TimeScale = 0.5f;
    Engine.Step(0.4);
    EXPECT_NEAR(game.Time, 0.2f, 0.001f);
    EXPECT_NEAR(menu.Time, 0.4f, 0.001f);
    EXPECT_EQ(byHand.Time, 0);
}

TEST_F(SequenceTest, MistakesOfATemplateAreToldAtOnce)
{
    Timeline &own = AddTimeline("Own"), &foreign = AddTimeline("Foreign");
    using Groups = std::vector<PlayableDirectorUtility::GroupConfig>;
    EXPECT_THROW(PlayableDirectorUtility(Groups{{{{&own}}, "Idle"}, {{{&own}}, "Idle"}}), std::invalid_argument);
    EXPECT_THROW(PlayableDirectorUtility(Groups{{{{&own}, SequencingMode(1)}, "Idle"}}), std::invalid_argument);
    PlayableDirectorUtility player(Groups{{{{&own}}, "Idle"}, {{}, "Death"}});
    EXPECT_THROW(player.Play("Death"), std::invalid_argument);
    EXPECT_THROW(player.SetActiveDirector("Idle", foreign), std::invalid_argument);
}

TEST_F(SequenceTest, PuppetsFollowTheTimelinesBelowThem)
{
    static constexpr PuppetPose poses[]{{.Seconds = 0.5f}, {.Seconds = 0.5f, .Rise = 1}};
    static constexpr PuppetMotion jump{poses};
    auto& sprite = Root->Add<SpriteRenderer>();
    auto& puppet = Root->Add<Puppet>();
    auto& timeline = Root->AddChild("Jump").Add<PuppetTimeline>(jump);
    Engine.Step(0.25);
    Engine.Step(0.25);
    EXPECT_NEAR(sprite.Rise, 1, 0.51f);
    timeline.Speed = 0;
    Engine.Step(5);
    EXPECT_FALSE(puppet.IsFinished()) << "time stands still";
    timeline.Speed = 1;
    Engine.Step(1);
    Engine.Step(0.1);
    EXPECT_TRUE(puppet.IsFinished());
    EXPECT_NEAR(sprite.Rise, 1, 0.001f);
}
