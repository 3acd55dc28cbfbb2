#include "base/Log.h"
#include "base/Text.h"
#include "engine/TestEngine.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Puppet.h"
#include "engine/animation/Timeline.h"
#include <gtest/gtest.h>

namespace
{
// Lifts the part "Body" by as much as the time says, up to its length.
AnimationClipPtr Lift(const std::string& name, float seconds, float height = 0)
{
    AnimationClip clip{
        name,
        seconds,
        {{"Body", AnimatedProperty::PositionY, {{0, 0}, {seconds, height ? height : seconds}}, Easing::Linear}}};
    return std::make_shared<const AnimationClip>(std::move(clip));
}
} // namespace

class AnimationTest : public testing::Test
{
protected:
    AnimationTest()
    {
        Engine.Scenes.Open("World", [this](Scene& scene) {
            Root = &scene.AddObject("Root");
            Body = &Root->AddChild("Body");
        });
    }
    float Height() const { return Body->LocalPosition().Y; }

    ::Engine Engine{TestOptions()};
    SceneObject* Root = nullptr;
    SceneObject* Body = nullptr;
};

TEST_F(AnimationTest, TimelinesHoldLoopOrStopAtTheirEnd)
{
    struct Case {
        Timeline::AtEnd End;
        float Time;
        bool IsPlaying;
    };
    for (Case c : {Case{Timeline::AtEnd::Hold, 1, true}, Case{Timeline::AtEnd::Loop, 0.25f, true},
                   Case{Timeline::AtEnd::Stop, 0, false}}) {
        auto& timeline = Root->Add<Timeline>(Lift("Lift", 1), c.End);
        Engine.Step(0.5);
        EXPECT_NEAR(Height(), 0.5f, 0.001f);
        timeline.Speed = 3;
        Engine.Step(0.25);
        EXPECT_NEAR(timeline.Time, c.Time, 0.001f);
        EXPECT_EQ(timeline.IsPlaying(), c.IsPlaying);
        timeline.Destroy();
    }
}

TEST_F(AnimationTest, AnimatorsFollowTriggersAndReturnWhenAClipIsOver)
{
    auto states = std::make_shared<AnimatorStates>();
    using When = AnimatorStates::When;
    states->States = {
        {"Rest", Lift("Rest", 1, 0.1f), true}, {"Hop", Lift("PlaceholderHop", 1), false}, {"Run", nullptr, true}};
    states->Steps = {{"", "Hop", When::Triggered, "hop"}, {"Hop", "Rest"}, {"Rest", "Run", When::Above, "speed", 2}};
    auto& animator = Root->Add<Animator>(states);
    animator.Replaced = {{"PlaceholderHop", Lift("HighHop", 1, 8)}};
    EXPECT_EQ(animator.StateName(), "Rest");
    EXPECT_TRUE(animator.Has("hop"));
    EXPECT_FALSE(animator.Has("jump"));

    animator.SetTrigger("hop");
    Engine.Step(0.1);
    EXPECT_EQ(animator.StateName(), "Hop");
    Engine.Step(0.5);
    EXPECT_NEAR(Height(), 4, 0.001f); // the clip that stands in
    EXPECT_NEAR(animator.StateTime(), 0.5f, 0.001f);
    animator.Speed = 0;
    Engine.Step(3);
    EXPECT_NEAR(animator.StateTime(), 0.5f, 0.001f);
    animator.Speed = 1;
    Engine.Step(0.6);
    EXPECT_EQ(animator.StateName(), "Rest");
    animator.SetNumber("speed", 3);
    Engine.Step(0.1);
    EXPECT_EQ(animator.StateName(), "Run");

    animator.Play("Hop");
    EXPECT_EQ(animator.StateTime(), 0);
    auto position = Log::Position();
    animator.Play("Fly");
    EXPECT_EQ(animator.StateName(), "Hop");
    EXPECT_EQ(Log::Since(position).size(), 1u);
}

TEST_F(AnimationTest, PuppetsFlowFromPoseToPoseAndFinishUnlessTheyLoop)
{
    static constexpr PuppetPose poses[]{{.Seconds = 0.1f}, {.Seconds = 0.1f, .Stretch = {2, 1}, .Lean = 10}};
    static constexpr PuppetMotion bow{poses, false, true}, sway{poses, true};
    const PicturePtr calm = Picture::FromPixels(PixelImage(2, 2)), busy = Picture::FromPixels(PixelImage(2, 2));
    auto& sprite = Root->Add<SpriteRenderer>();
    auto& puppet = Root->Add<Puppet>();
    puppet.Wear({.Front = calm, .Action = busy});

    puppet.Play(bow);
    EXPECT_EQ(sprite.Picture, busy);
    Engine.Step(0.05);
    EXPECT_NEAR(sprite.Stretch.X, 1.5f, 0.001f);
    EXPECT_NEAR(sprite.Roll, -5, 0.001f) << "forwards is to the right";
    puppet.Face(false, true);
    Engine.Step(0.05);
    EXPECT_NEAR(sprite.Roll, 10, 0.001f) << "and to the left when it looks there";
    EXPECT_FALSE(puppet.IsFinished());
    Engine.Step(0.1);
    EXPECT_TRUE(puppet.IsFinished());
    EXPECT_NEAR(sprite.Stretch.X, 2, 0.001f) << "it holds the last pose";

    puppet.Play(sway);
    EXPECT_EQ(sprite.Picture, calm);
    Engine.Step(1);
    EXPECT_FALSE(puppet.IsFinished());
}

TEST_F(AnimationTest, ClipsChangeWhatTheirTracksName)
{
    std::string tracks;
    for (const auto& [property, value] : {std::pair("PositionX", 1),
                                          {"PositionY", 2},
                                          {"PositionZ", 3},
                                          {"RotationX", 10},
                                          {"RotationY", 20},
                                          {"RotationZ", 30},
                                          {"ScaleX", 4},
                                          {"ScaleY", 5},
                                          {"ScaleZ", 6},
                                          {"Red", 7},
                                          {"Green", 8},
                                          {"Blue", 9},
                                          {"Alpha", 0},
                                          {"Active", 0}})
        tracks +=
            Format(R"({0}{"Path":"Body","Property":"{1}","Keys":[0,{2}]})", tracks.empty() ? "" : ",", property, value);
    auto clip = AnimationClip::Read("{\"Tracks\":[" + tracks + "]}");
    ASSERT_TRUE(clip) << clip.Why();
    auto& sprite = Body->Add<SpriteRenderer>();
    ClipPose(std::make_shared<const AnimationClip>(*clip), *Root).Show(0);
    EXPECT_EQ(Body->LocalPosition(), Vector3(1, 2, 3));
    EXPECT_EQ(Body->LocalRotation(), Quaternion::Euler(10, 20, 30));
    EXPECT_EQ(Body->LocalScale(), Vector3(4, 5, 6));
    EXPECT_EQ(sprite.Tint, (Color{7, 8, 9, 0}));
    EXPECT_FALSE(Body->IsActive());
}

TEST(AnimationClip, IsReadFromContentOrRefusedWithAReason)
{
    auto clip = AnimationClip::Read(
        R"({"Name":"Hop","Seconds":2,"Tracks":[{"Path":"Body","Property":"ScaleY","Keys":[0,1, 1,3]}]})");
    ASSERT_TRUE(clip) << clip.Why();
    struct Case {
        float Time, Value;
    };
    for (Case c : {Case{-1, 1}, Case{0, 1}, Case{0.25f, 1.3125f}, Case{0.5f, 2}, Case{1, 3}, Case{9, 3}})
        EXPECT_NEAR(clip->Tracks[0].At(c.Time), c.Value, 0.001f) << c.Time;

    for (const char* wrong : {"", R"({"Tracks":[{"Path":"","Property":"Width","Keys":[0,1]}]})",
                              R"({"Tracks":[{"Path":"","Property":"ScaleY","Keys":[0,1,2]}]})",
                              R"({"Tracks":[{"Path":"","Property":"ScaleY","Keys":[1,1, 0,2]}]})"})
        EXPECT_FALSE(AnimationClip::Read(wrong)) << wrong;
}

TEST(NameKey, IsTheSameForTheSameNameOnly)
{
    EXPECT_EQ(NameKey("speed"), NameKey(std::string("spe") + "ed"));
    EXPECT_NE(NameKey("speed"), NameKey("Speed"));
    EXPECT_EQ(NameKey(""), NameKey());
}
