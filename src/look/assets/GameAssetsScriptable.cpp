/*
 * Puts together the team colours and shared signs once, at construction. MakeColor derives a whole
 * TeamColor from a name, a colour and a rim, and the constructor then adjusts red.
 */
#include "look/assets/GameAssetsScriptable.h"

#include "engine/assets/Assets.h"

namespace
{
// Each colour has its shapes: blue is round, green a leaf or rounded square, red a triangle or diamond.
TeamColor MakeColor(Assets& assets, const std::string& name, const Color& color, const Color& rim)
{
    // The name completes the addresses of the marks, so "blue" takes "Pictures/marks/ring_blue",
    // and a new team needs an icon, a ring and a patch under its name. Energy and health signs are
    // the same for all teams. The patch goes six tenths of the way to white: a channel at 0.5
    // becomes 0.8.
    return {
        .ColorTextMain = color,
        .ColorChromeStrong = color,
        .ColorTexture = color,
        .ColorRim = rim,
        .SpriteGorvaldSlotIcon = assets.Get<Picture>("Pictures/marks/team_" + name),
        .SpriteEnergyLarge = assets.Get<Picture>("Pictures/hud/energy"),
        .SpriteHealthBar = assets.Get<Picture>("Pictures/hud/stat_maxhealth"),
        .SpriteRing = assets.Get<Picture>("Pictures/marks/ring_" + name),
        .SpritePatch = assets.Get<Picture>("Pictures/marks/patch_" + name),
        .ColorPatch = Lerp(color, Colors::White, 0.6f),
        .ColorPatchEdge = color,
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
    const TeamColor blue = MakeColor(assets, "blue", Color::Hex(0x3d7de0), Color::Hex(0xbfe0ff));
    const TeamColor green = MakeColor(assets, "green", Color::Hex(0x2fa968), Color::Hex(0xc4f6ce));
    TeamColor red = MakeColor(assets, "red", Color::Hex(0xe2503f), Color::Hex(0xb01808));
    // Red doesn't keep the pale patch and the edge that MakeColor gave it. Both must be replaced
    // before TeamColors is put together from it.
    red.ColorPatch = Color::Hex(0xc93a2c);
    red.ColorPatchEdge = Color::Hex(0x5a0f10);
    TeamColors = {blue, red, {blue, green}, {red}};
}
