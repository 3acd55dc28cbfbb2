#include "cards/ItemCover.h"

#include "base/Clock.h"
#include "cards/ItemTile.h"
#include "cards/UIItemBorderEffects.h"
#include "engine/container/Container.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"

namespace
{
constexpr float SecondsToTurn = 0.3f;
constexpr float SecondsOfRays = 20; // for a whole turn
constexpr float BeyondTile = 76;    // that the rays reach, on both sides together
constexpr float FrameWidth = 16;
constexpr float LightSize = 104; // around the sign of its kind
} // namespace

void ItemCover::Inject(Container& services)
{
    _clock = &services.Get<Clock>();
}

void ItemCover::Update()
{
    Rays->SetLocalRotation(Quaternion::Euler(0, 0, static_cast<float>(_clock->UnscaledTime()) * -360 / SecondsOfRays));
    if (!_isTurning)
        return;
    _turned += _clock->UnscaledFrameTime() / SecondsToTurn;
    Show();
    if (_turned >= 1)
        Object().Destroy();
}

// It narrows to its edge and widens again as the face, while the rays burst and fade.
void ItemCover::Show()
{
    const float share = std::min(_turned, 1.0f);
    const bool isFace = share >= 0.5f;
    const Vector3 turned{std::max(0.02f, std::abs(1 - 2 * share)), 1, 1};
    Back->SetActive(!isFace);
    Back->SetLocalScale(turned);
    Tile->Face->Object().SetActive(isFace);
    Tile->Face->Object().SetLocalScale(turned);
    Tile->Level->Object().Parent()->SetActive(isFace);
    Rays->SetLocalScale({1 + share * 0.6f, 1 + share * 0.6f, 1});
    Rays->Get<Image>()->Tint = Colors::White.WithAlpha(1 - share);
}

ItemCover& AddItemCover(ItemTile& tile, const ItemInstanceDefinition& item)
{
    SceneObject& made = tile.Object().AddChild("Cover", [&](SceneObject& cover) {
        cover.Rect()->Fill();
        const Vector2 size = tile.Rect().Size();
        const float reach = (size.X + size.Y) / 2 + BeyondTile;
        SceneObject& rays = AddPicture(cover, "Rays", "Pictures/hud/rays", {reach, reach}).Object();
        auto& sparks = cover.AddChild("BorderEffects").Add<UIItemBorderEffects>();
        sparks.Rect().Fill();
        sparks.Configure(item.ItemRarity);
        SceneObject& back = cover.AddChild("Back");
        back.Rect()->Fill();
        AddSheet(back, "Frame", FrameOfRarity(item.ItemRarity)).TakesHits = true;
        Image& plate = AddPicture(back, "Plate", PicturePtr(), {});
        plate.KeepsAspect = false;
        plate.Rect().Fill(FrameWidth);
        plate.Tint = ColorOfRarity(item.ItemRarity);
        plate.Radius = 13;
        Image& light =
            AddPicture(back, "Light", PicturePtr(), {LightSize, LightSize}); // a slug is as orange as legends
        light.Tint = Look::Paper;
        light.Radius = LightSize / 2;
        const auto& colors = cover.Services().Get<GameAssetsScriptable>().ItemColors;
        AddPicture(back, "Kind", colors.SpriteForItemCategory(item.ItemCategory), {76, 76});
        cover.AddWith<ItemCover>([&](ItemCover& it) {
            it.Tile = &tile;
            it.Back = &back;
            it.Rays = &rays;
        });
    });
    return *made.Get<ItemCover>();
}
