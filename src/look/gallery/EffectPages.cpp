/*
 * Builds two gallery pages on the same kind of stage, one of looping particle effects and one of
 * moving sprites. A helper sets up the camera, another stands a labelled object on the ground, and
 * each page then hangs its own components on the objects it gets back. The clips are shared
 * pointers, so one clip can serve several objects. Clips find the parts they move by child name,
 * so these names must agree with the tracks.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/Puppet.h"
#include "engine/animation/Timeline.h"
#include "engine/assets/Assets.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/TextRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "look/gallery/PageParts.h"

namespace
{
// Looks at a stage eight units high, from the front and a little from above.
void AddStage(Scene& scene, const Color& background)
{
    Camera& camera = scene.AddObject("Camera").Add<Camera>();
    camera.FieldOfView = 10;
    camera.Background = background;
    // The ray from here passes through {0, 1, 0}, one unit above the middle of the stage, so
    // objects standing on the ground sit around the middle of the view.
    camera.Aim({0, 26, -42}, {0, -25, 42});
}

SceneObject& AddPlace(Scene& scene, const std::string& name, Vector2 place)
{
    SceneObject& object = scene.AddObject(name);
    object.SetPosition(Vector3::OnGround(place));
    SceneObject& words = object.AddChild("Words");
    // Negative z is towards the camera, so the name lies in front of the object's foot and not
    // behind it.
    words.SetLocalPosition({0, 0, -1.3f});
    words.Add<TextRenderer>(name, TextStyle{.Size = 0.3f});
    return object;
}

void AddEffect(Scene& scene, const std::string& name, Vector2 place, const ParticleSettings& settings, float size,
               float lifetime, float radius)
{
    auto& particles = AddPlace(scene, name, place).Add<ParticleSystem>(settings);
    particles.StartSize = size;
    particles.StartLifetime = lifetime;
    particles.EmitterRadius = radius;
    particles.IsLooping = true;
}
} // namespace

void BuildParticlesPage(Scene& scene)
{
    AddStage(scene, Color::Hex(0x26324a));
    Assets& assets = scene.Services().Get<Assets>();

    ParticleSettings fire;
    fire.Rate = 60;
    fire.Speed = 1.6f;
    fire.Lift = 0.95f;
    fire.IsGlowing = true;
    // The last colour has no opacity, so a flame fades out instead of vanishing at the end of its
    // life.
    fire.ColorOverLifetime = {Color::Hex(0xffa040, 0.2f), Color::Hex(0xff7a20, 0.45f), Color::Hex(0xc02000, 0)};
    AddEffect(scene, "Fire", {-4.5f, 1}, fire, 0.9f, 1, 0.3f);

    ParticleSettings healing;
    healing.Picture = assets.Get<Picture>("Pictures/effects/heal");
    healing.Rate = 10;
    healing.Lift = 1;
    healing.EndSize = 0.6f;
    AddEffect(scene, "Healing", {-1.5f, 1}, healing, 0.5f, 1.5f, 0.8f);

    ParticleSettings snow;
    snow.Picture = assets.Get<Picture>("Pictures/effects/snow");
    snow.Spin = 90;
    snow.Rate = 14;
    snow.Speed = 0.6f;
    snow.EndSize = 1;
    AddEffect(scene, "Snow", {1.5f, 1}, snow, 0.35f, 1.6f, 1);

    ParticleSettings splinters;
    splinters.Picture = assets.Get<Picture>("Pictures/effects/splinter");
    splinters.Burst = 14;
    // With no steady rate, the splinters come from the burst alone.
    splinters.Rate = 0;
    splinters.Speed = 4;
    splinters.Gravity = 8;
    splinters.Spin = 360;
    splinters.EndSize = 0.8f;
    AddEffect(scene, "Splinters", {4.5f, 1}, splinters, 0.4f, 0.9f, 0.1f);
}

void BuildAnimationPage(Scene& scene)
{
    AddStage(scene, Color::Hex(0x9ccf8a));
    Assets& assets = scene.Services().Get<Assets>();
    auto picture = [&assets](const char* name) { return assets.Get<Picture>(name); };

    // The poses are static because the motion refers to this array instead of holding a copy. One
    // round of both takes 0.4 seconds.
    static constexpr PuppetPose steps[]{{.Seconds = 0.2f, .Stretch = {1.15f, 0.85f}},
                                        {.Seconds = 0.2f, .Stretch = {0.9f, 1.15f}, .Rise = 0.12f, .Lean = 6}};
    static constexpr PuppetMotion walk{steps, true};
    SceneObject& walker = AddPlace(scene, "Puppet", {-3.6f, 0});
    // The sprite starts without a picture; the puppet is given one through Wear below.
    walker.Add<SpriteRenderer>(nullptr, 2.2f);
    auto& puppet = walker.Add<Puppet>();
    puppet.Wear({.Front = picture("SlugIcons/slug_dotling")});
    puppet.Play(walk);
    RingRenderer::AddShadow(walker, 0.8f);

    // A clip turns and stretches the parts below its object.
    auto sway = std::make_shared<AnimationClip>(
        AnimationClip{"Sway",
                      1.6f,
                      {{"Body", AnimatedProperty::ScaleX, {{0, 1}, {0.4f, 1.12f}, {0.8f, 1}, {1.2f, 0.92f}, {1.6f, 1}}},
                       {"Body", AnimatedProperty::ScaleY, {{0, 1}, {0.4f, 0.9f}, {0.8f, 1}, {1.2f, 1.1f}, {1.6f, 1}}},
                       {"Star", AnimatedProperty::PositionX, {{0, -1}, {0.8f, 1}, {1.6f, -1}}},
                       {"Star", AnimatedProperty::Alpha, {{0, 1}, {0.8f, 0.3f}, {1.6f, 1}}}}});
    // The children must be called Body and Star, as in the clip. Each track ends on the value it
    // began with, so the loop has no jump.
    SceneObject& tower = AddPlace(scene, "Timeline", {0, 0});
    tower.AddChild("Body").Add<SpriteRenderer>(picture("Pictures/slug_towers/slug_cinder"), 2.4f);
    SceneObject& star = tower.AddChild("Star");
    // The clip moves the star only along x, so its height of 2.6 comes from here.
    star.SetLocalPosition({0, 2.6f, 0});
    star.Add<SpriteRenderer>(picture("Pictures/hud/star"), 0.6f);
    tower.Add<Timeline>(sway, Timeline::AtEnd::Loop);
    RingRenderer::AddShadow(tower, 1);

    auto hop = std::make_shared<AnimationClip>(
        AnimationClip{"Hop", 0.6f, {{"Body", AnimatedProperty::PositionY, {{0, 0}, {0.3f, 0.9f}, {0.6f, 0}}}}});
    auto states = std::make_shared<AnimatorStates>();
    // Rest reuses the clip of the tower. The hopper has a Body but no Star, so only the Body
    // tracks have a part to move here.
    states->States = {{"Rest", sway, true}, {"Hop", hop, false}};
    states->Steps = {{"", "Hop", AnimatorStates::When::Triggered, "hop", 0}, {"Hop", "Rest"}};
    SceneObject& hopper = AddPlace(scene, "Animator", {3.6f, 0});
    hopper.AddChild("Body").Add<SpriteRenderer>(picture("SlugIcons/slug_zoomer"), 2.2f);
    // The name must be the one in the step above. Setting it at once makes the page open with a
    // hop.
    hopper.Add<Animator>(states).SetTrigger("hop");
    RingRenderer::AddShadow(hopper, 0.8f);
}
