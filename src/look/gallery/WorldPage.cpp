/*
 * Builds a small battlefield that brings the world's renderers together: merged ground meshes,
 * sprites with shadows, animated slugs with rings and health bars, a line, particles, and text
 * both free and on a canvas. The camera comes first, then the ground, and the things are placed on
 * it by ground coordinates from 0 to 24. Team colours are shared blocks, so the slugs of a team
 * and its building refer to the same one.
 */
#include "engine/animation/Animator.h"
#include "engine/animation/Puppet.h"
#include "engine/assets/Assets.h"
#include "engine/draw/BarRenderer.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/RingRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/TextRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UIRect.h"
#include "engine/ui/WorldCanvas.h"
#include "look/Build.h"
#include "look/gallery/PageParts.h"

namespace
{
constexpr int Width = 24, Depth = 24;

// All tiles that wear the same picture become one mesh.
void AddGround(Scene& scene, Assets& assets)
{
    // The pieces point at this tile, so it must live until they are merged at the end of the
    // function.
    const Mesh tile = Mesh::Tile();
    std::map<std::string, std::vector<Mesh::Piece>> pieces;
    for (int x = 0; x < Width; x++)
        for (int z = 0; z < Depth; z++) {
            // The path runs along the diagonal, three tiles wide: for x = 5 it covers z = 4, 5 and
            // 6.
            bool isPath = std::abs(x - z) <= 1;
            // A fixed formula instead of chance, so the ground is the same each time. Paths have
            // kinds 1 to 3, other ground 1 to 4: x = 5, z = 1 gives 53, remainder 1, so ground_2.
            // That makes seven meshes at most.
            int kind = (x * 7 + z * 13 + x * z) % (isPath ? 3 : 4) + 1;
            pieces[(isPath ? "path_" : "ground_") + std::to_string(kind)].push_back(
                {&tile, 0, Matrix4::Move({float(x) + 0.5f, 0, float(z) + 0.5f})});
        }
    SceneObject& ground = scene.AddObject("Ground");
    auto earth = std::make_shared<Material>("Earth");
    ground
        .Add<MeshRenderer>(std::make_shared<const Mesh>(Mesh::Walls({Width, Depth}, 2, Color::Hex(0x8a6a4a))),
                           std::vector<MaterialPtr>{earth})
        .Order = -1;
    for (const auto& [name, tiles] : pieces) {
        auto material = std::make_shared<Material>(name, assets.Get<Picture>("Pictures/tiles/meadow/" + name));
        ground.Add<MeshRenderer>(std::make_shared<const Mesh>(Mesh::Merge(tiles)), std::vector<MaterialPtr>{material});
    }
}

SceneObject& AddThing(Scene& scene, Assets& assets, const std::string& picture, Vector2 place, float height)
{
    SceneObject& thing = scene.AddObject(picture);
    thing.SetPosition(Vector3::OnGround(place));
    thing.Add<SpriteRenderer>(assets.Get<Picture>(picture), height);
    // The shadow grows with the thing: a slug 1.1 high gets 0.44, a tree 2.4 high gets 0.96.
    RingRenderer::AddShadow(thing, height * 0.4f);
    return thing;
}

constexpr PuppetPose Steps[]{{.Seconds = 0.18f, .Stretch = {1.1f, 0.88f}},
                             {.Seconds = 0.18f, .Stretch = {0.93f, 1.1f}, .Rise = 0.08f, .Lean = 5}};
constexpr PuppetMotion Walk{Steps, true};

void AddSlug(Scene& scene, Assets& assets, const std::string& kind, Vector2 place,
             const std::shared_ptr<TintBlock>& owner, float health)
{
    SceneObject& slug = AddThing(scene, assets, "SlugIcons/" + kind, place, 1.1f);
    auto& puppet = slug.Add<Puppet>();
    // Takes the picture from the sprite that AddThing has just made, so it is looked up only once,
    // and adds the owner's colours.
    puppet.Wear({.Front = slug.Get<SpriteRenderer>()->Picture}, owner);
    puppet.Play(Walk);
    slug.Add<RingRenderer>(0.45f, owner->Team);
    SceneObject& bar = slug.AddChild("Health");
    // Above the sprite, which is 1.1 high. As a child, the bar moves along with the slug.
    bar.SetLocalPosition({0, 1.5f, 0});
    bar.Add<BarRenderer>(0.9f, owner->Team).Share = health;
    bar.Get<BarRenderer>()->Notches = 5;
}

void AddSparks(Scene& scene)
{
    SceneObject& sparks = scene.AddObject("Sparks");
    sparks.SetPosition({10, 0.2f, 15});
    ParticleSettings settings;
    settings.Gravity = 3;
    settings.Speed = 3;
    settings.Lift = 0.8f;
    settings.IsGlowing = true;
    // The sparks go from pale yellow to red and end with no opacity.
    settings.ColorOverLifetime = {Color::Hex(0xfff0a0), Color::Hex(0xff7a20), Color::Hex(0xff2000, 0)};
    sparks.Add<ParticleSystem>(settings).IsLooping = true;
}

// Lies on the tilted ground.
void AddSign(Scene& scene)
{
    SceneObject& sign = scene.AddObject("Sign");
    sign.Add<WorldCanvas>().Layer = WorldLayer::Marks;
    sign.Rect()->SetSize({420, 110});
    // Slightly above the ground, so that the two surfaces do not lie in the same plane.
    sign.SetPosition({9.5f, 0.02f, 6.2f});
    // The 90 degrees lay the sign flat; the 45 turn it towards the camera, which looks along the
    // diagonal.
    sign.SetRotation(Quaternion::Euler(90, 45, 0));
    // The canvas is measured in interface units: 420 by 110 becomes 4.2 by 1.1 in the world, and
    // letters of 44 become 0.44.
    sign.SetLocalScale({0.01f, 0.01f, 0.01f});
    sign.Add<Image>().Tint = Color::Hex(0x2a2440, 0.75f);
    sign.Get<Image>()->Radius = 30;
    AddWords(sign, "Words", "Mind the <color=#ffd34e>slugs</color>", 44, Look::Paper).Rect().Fill();
}
} // namespace

void BuildWorldPage(Scene& scene)
{
    Assets& assets = scene.Services().Get<Assets>();
    Camera& camera = scene.AddObject("Camera").Add<Camera>();
    camera.FieldOfView = 10;
    camera.Background = Color::Hex(0x6fb7c9);
    // Steps back 62 units from the middle of the ground against the direction of view, to about
    // {-23.8, 35.8, -23.8}. The far place with a narrow angle keeps perspective slight.
    camera.Aim(Vector3{12, 0, 12} - Normalized(Vector3{1, -1, 1}) * 62, {1, -1, 1});
    AddGround(scene, assets);

    auto blue = std::make_shared<TintBlock>(Color::Hex(0x3f8efc), Color::Hex(0x3f8efc));
    auto red = std::make_shared<TintBlock>(Color::Hex(0xe5533d), Color::Hex(0xe5533d));
    const char* kinds[] = {"slug_boulderback", "slug_cinder",    "slug_dotling",
                           "slug_drummer",     "slug_frostbell", "slug_mender"};
    // Three rows of four. Slug 5 stands in column 1 of row 1, at {10.2, 11.2}. Teams alternate and
    // there are six kinds, so a kind is always on the same side.
    for (int i = 0; i < 12; i++)
        AddSlug(scene, assets, kinds[i % 6], {8.5f + float(i % 4) * 1.7f, 9.0f + float(i / 4) * 2.2f},
                i % 2 ? blue : red, 0.25f + float(i) * 0.07f);
    AddThing(scene, assets, "Pictures/buildings/nexus", {16, 15}, 3.2f).Get<SpriteRenderer>()->OwnerColors = blue;
    AddThing(scene, assets, "Pictures/props/meadow/tree", {6.5f, 14.5f}, 2.4f);
    AddThing(scene, assets, "Pictures/props/meadow/tree", {14.5f, 7.5f}, 2.2f);
    AddThing(scene, assets, "Pictures/props/meadow/rock", {7.4f, 7.4f}, 1);

    SceneObject& path = scene.AddObject("Path");
    auto& line = path.Add<LineRenderer>();
    // Lifted to 0.1 so that the line stays clear of the ground.
    line.Points = {{7, 0.1f, 8}, {9, 0.1f, 12.5f}, {12, 0.1f, 13.5f}, {15, 0.1f, 14}};
    line.Width = 0.16f;
    line.StartColor = Colors::White.WithAlpha(0.2f);
    line.EndColor = Color::Hex(0xfff3a0);

    SceneObject& words = scene.AddObject("Gain");
    words.SetPosition({12.5f, 2.2f, 9});
    words.Add<TextRenderer>("<color=#ffe36b>+25</color> energy");

    AddSparks(scene);
    AddSign(scene);
}
