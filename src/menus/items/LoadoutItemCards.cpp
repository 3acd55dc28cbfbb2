#include "menus/items/LoadoutItemCards.h"

#include "cards/ItemTile.h"
#include "cards/ItemWords.h"
#include "cards/UIItemCard.h"
#include "cards/stats/UIStats.h"
#include "engine/container/Container.h"
#include "engine/layout/GridLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/parts/KindName.h"
#include "look/tooltips/WhyLocked.h"

using Data::StatType;

namespace
{
constexpr Vector2 TileSize{100, 100};
constexpr float PortraitSize = 112;
constexpr float HeadHeight = 146; // the picture with its level; a very long name takes more
constexpr float NameHeight = 108; // above the facts
constexpr float PurposeHeight = 58;
constexpr int MostValues = 4;
constexpr int MostImprovements = 4;
constexpr float ImprovementHeight = 30;

// The longer a name is, the smaller are its letters: all of it can be read.
void FitName(Text& name)
{
    for (const float size : {26.0f, Look::TextSize, Look::SmallSize, Look::LeastSize}) {
        name.Style.Size = size;
        if (name.Size().Y <= NameHeight)
            return;
    }
}

// Returns its height.
float AddHead(SceneObject& place, const IItemInstance& item)
{
    ItemTile& tile = AddItemTile(place, "Portrait", {PortraitSize, PortraitSize}, item.ItemDef);
    tile.Rect().Place(Anchor::UpperLeft, {2, -6}, {PortraitSize, PortraitSize});
    tile.SetEquippable(item.ItemDef.ItemLevel <= place.Services().Get<ILocalProfile>().PlayerLevel());
    const float left = PortraitSize + 16;
    Text& name =
        AddWords(place, "Name", ItemWords::AffixedName(item.ItemDef), 26,
                 place.Services().Get<GameAssetsScriptable>().ItemColors.TextColorForRarity(item.ItemDef.ItemRarity));
    name.Style.Alignment = TextAlignment::Left;
    name.Shrinks = false;
    name.VerticalAlign = 1;
    name.Rect().Place(Anchor::UpperLeft, {left, 0}, {place.Rect()->Size().X - left - 44, NameHeight});
    FitName(name);
    const float factsDown = std::max(94.0f, name.Size().Y + 20);
    AddItemFacts(place, item)
        .Rect()
        ->SetAnchor(Anchor::UpperLeft)
        .SetPivot(Anchor::Left)
        .SetAnchoredPosition({left, -factsDown});
    return std::max(HeadHeight, factsDown + 18);
}

void AddValues(SceneObject& place, const IItemInstance& item, float down)
{
    const auto& icons = place.Services().Get<GameAssetsScriptable>().StatIcons;
    const float width = place.Rect()->Size().X;
    SceneObject& grid = AddGrid(place, "Attributes", {(width - 16) / 2, 38}, 0);
    grid.Get<GridLayout>()->Spacing = {16, 0};
    grid.Get<GridLayout>()->Columns = 2;
    grid.Rect()->Place(Anchor::UpperLeft, {0, -down}, {width, 76});
    int count = 0;
    for (const StatType stat : {StatType::MaxHealth, StatType::Attack, StatType::Defense, StatType::AttackRange,
                                StatType::Offense, StatType::Support, StatType::Utility}) // the last are a Gorvald's
        if (const auto reading = StatHelper::TryRead(item.ReadOnlySelfStats(), stat, false);
            reading && count++ < MostValues)
            AddUIStat(grid, std::string(StatHelper::NameOf(stat)), icons.GetIcon(stat), *reading);
}

// What it has beyond others of its kind, or a Gorvald's abilities.
void AddSpecialties(SceneObject& place, const IItemInstance& item, float down)
{
    const float width = place.Rect()->Size().X;
    SceneObject& column = AddColumn(place, "Specialties", 0);
    column.Rect()->SetAnchor(Anchor::UpperLeft).SetPivot(Anchor::UpperLeft).SetAnchoredPosition({0, -down});
    if (item.ItemDef.ItemCategory == Data::ItemCategoryType::Gorvald) {
        AddAbilityLines(column, item, width, place.Rect()->Size().Y - down);
        return;
    }
    const ItemAttributes attributes = item.ItemDef.CombinedAttributes();
    const int room = static_cast<int>((place.Rect()->Size().Y - down) / ImprovementHeight);
    for (const ItemAttributeInstance& attribute : attributes | std::views::take(std::min(room, MostImprovements))) {
        Text& line =
            AddWords(column, "Attribute", ItemWords::Describe(attribute, item.ItemDef.ItemCategory), 22, Look::Better);
        line.Style.Alignment = TextAlignment::Left;
        FixSize(line, width, ImprovementHeight);
    }
}
} // namespace

void AddTeamMark(SceneObject& tile)
{
    AddPicture(tile, "Equipped", "Pictures/hud/check", {}).Rect().Place(Anchor::Right, {16, 0}, {44, 44});
}

void AddLoadoutGridItemCard(SceneObject& cell, const LoadoutChanges::Item& item, const ItemOffer& offer,
                            std::function<void()> onPressedPortrait, std::function<void()> onPressedAction)
{
    ItemTile& tile = AddItemTile(cell, "Portrait", TileSize, item->ItemDef);
    tile.Rect().Place(Anchor::Upper, {0, -4}, TileSize);
    tile.SetEquippable(offer.CanChange);
    if (item->ItemDef.ItemLevel <= cell.Services().Get<ILocalProfile>().PlayerLevel())
        tile.Level->Style.Color = Look::Ink; // else it is off for another reason
    tile.MakeButton(std::move(onPressedPortrait));
    if (offer.IsEquipped || offer.IsInTeam)
        AddTeamMark(tile.Object());
    if (!offer.HasButton)
        return;
    Button& button =
        AddButton(cell, offer.IsEquipped ? "Unequip" : "Equip", offer.IsEquipped ? Plate::Paper : Plate::Blue,
                  offer.IsEquipped ? offer.Leave : offer.Take, std::move(onPressedAction));
    button.Rect().Place(Anchor::Upper, {0, -118}, {126, 86});
    button.Content->Rect()->Fill(8, 8, 14, 8);
    button.Content->GetBelow<Text>(true)->Style.Size = 23;
    button.SetInteractable(offer.CanChange);
    SayWhyLocked(button, [why = offer.WhyNot] { return why; });
}

void AddLoadoutMinimalItemCard(SceneObject& place, const IItemInstance& item, bool showsDetails)
{
    const float head = AddHead(place, item);
    if (showsDetails) {
        SceneObject& details = place.AddChild("Details");
        details.Rect()->Fill(0, 0, 0, head + 8);
        AddItemParticulars(details, item);
        return;
    }
    const float width = place.Rect()->Size().X;
    Text& purpose = AddParagraph(place, "Description", PurposeOf(item.ItemDef), width, 22);
    purpose.Rect().Place(Anchor::UpperLeft, {0, -head}, {width, PurposeHeight});
    AddLine(place, "Line", width).Rect().Place(Anchor::UpperLeft, {0, -head - PurposeHeight}, {width, 4});
    AddValues(place, item, head + PurposeHeight + 6);
    AddSpecialties(place, item, head + PurposeHeight + 86);
}
