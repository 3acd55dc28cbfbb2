#include "look/assets/GameAssetsScriptable.h"

#include "engine/assets/Assets.h"

namespace
{
// Each colour has its shapes: blue is round, green a leaf, red a triangle.
TeamColor MakeColor(Assets& assets, const std::string& name, const Color& color)
{
    return {
        .ColorTextMain = color,
        .ColorChromeStrong = color,
        .ColorTexture = color,
        .SpriteGorvaldSlotIcon = assets.Get<Picture>("Pictures/marks/team_" + name),
        .SpriteRing = assets.Get<Picture>("Pictures/marks/ring_" + name),
    };
}
} // namespace

GameAssetsScriptable::GameAssetsScriptable(Assets& assets)
    : ItemAssets(assets),
      ItemColors(assets),
      StatIcons(assets),
      CurrencyBasicSprite(assets.Get<Picture>("Pictures/hud/coin")),
      CurrencyPremiumSprite(assets.Get<Picture>("Pictures/hud/gem"))
{
    const TeamColor blue = MakeColor(assets, "blue", Color::Hex(0x3d7de0));
    const TeamColor green = MakeColor(assets, "green", Color::Hex(0x2fa968));
    const TeamColor red = MakeColor(assets, "red", Color::Hex(0xe2503f));
    TeamColors = {blue, red, {blue, green}, {red}};
}
