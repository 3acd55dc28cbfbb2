#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/layout/ShrinkToFit.h"
#include "menus/items/UIItemSlot.h"
#include "menus/team/UIPlayerLoadoutPanel.h"

namespace
{
constexpr float Width = 1036;
constexpr float MagicWidth = 112; // at the right edge
constexpr float TileSize = 90, TileDown = 11;
constexpr float Pitch = 102;
constexpr float GorvaldLeft = 18, SlugsLeft = 172, TowersLeft = 638;
constexpr float SignWidth = 36;
} // namespace

UIPlayerLoadoutPanel& AddPlayerLoadoutStrip(SceneObject& paper)
{
    SceneObject& room = paper.AddChild("Room");
    room.Rect()->Fill(0, MagicWidth, 0, 0);
    SceneObject& made = room.AddChild("Team", [&paper](SceneObject& team) {
        team.Rect()->Place(Anchor::Left, {}, {Width, UIPlayerLoadoutPanel::StripHeight});
        team.Add<ShrinkToFit>();
        auto& panel = team.Add<UIPlayerLoadoutPanel>();
        panel.AddSlot({LoadoutItemType::Gorvald, 0}, "Gorvald", {GorvaldLeft, -TileDown}, TileSize);
        const auto addRow = [&](LoadoutItemType type, const std::string& name, const char* sign, float left) {
            AddPicture(team, name + "Sign", sign, {})
                .Rect()
                .Place(Anchor::UpperLeft, {left - 14 - SignWidth, -38}, {SignWidth, SignWidth});
            for (int i = 0; i < UIPlayerLoadoutPanel::SlotCount; ++i)
                panel.AddSlot({type, i}, name + std::to_string(i + 1),
                              {left + Pitch * static_cast<float>(i), -TileDown}, TileSize);
        };
        addRow(LoadoutItemType::Unit, "Slugs", "Pictures/hud/kind_slug", SlugsLeft);
        addRow(LoadoutItemType::Tower, "Towers", "Pictures/hud/kind_building", TowersLeft);
        panel.AddNoTowers({TowersLeft, -40});

        SceneObject& magic = paper.AddChild("Magic");
        magic.Rect()->Place(Anchor::Right, {-12, 2}, {MagicWidth - 14, 104});
        AddPicture(magic, "Sign", "Pictures/hud/stat_magicfind", {}).Rect().Place(Anchor::UpperLeft, {8, 0}, {38, 38});
        panel.MagicFind = &AddWords(magic, "MagicFind", "0", 26);
        panel.MagicFind->Rect().Place(Anchor::UpperRight, {-4, -3}, {46, 32});
        Text& words = AddWords(magic, "Words", "Magic Find", Look::SmallSize, Look::QuietInk);
        words.Shrinks = false; // two lines
        words.Rect().Place(Anchor::Lower, {0, 6}, {80, 52});
    });
    return *made.Get<UIPlayerLoadoutPanel>();
}
