#include "menus/items/LoadoutItemCards.h"

#include "cards/ItemTile.h"
#include "cards/ItemWords.h"
#include "cards/UIItemCard.h"
#include "cards/stats/UIStats.h"
#include "engine/container/Container.h"
#include "engine/layout/ColumnLayout.h"
#include "engine/layout/GridLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/parts/KindName.h"

using Data::StatType;

namespace
{
constexpr Vector2 TileSize{100, 100};
constexpr Vector2 PortraitSize{146, 146};

void AddAttributes(SceneObject& column, const IItemInstance& item, float width)
{
    const auto& assets = column.Services().Get<GameAssetsScriptable>();
    SceneObject& grid = AddGrid(column, "Attributes", {(width - 8) / 2, 40}, 6);
    grid.Get<GridLayout>()->Columns = 2;
    for (const StatType stat : {StatType::MaxHealth, StatType::Attack, StatType::Defense, StatType::AttackRange,
                                StatType::Offense, StatType::Support, StatType::Utility}) // the last are a Gorvald's
        if (const auto reading = StatHelper::TryRead(item.ReadOnlySelfStats(), stat, false))
            AddUIStat(grid, Data::EnumNameStatType(stat), assets.StatIcons.GetIcon(stat), *reading);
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
    button.Rect().Place(Anchor::Upper, {0, -122}, {126, 82});
    button.Content->Rect()->Fill(8, 8, 14, 8);
    button.Content->GetBelow<Text>(true)->Style.Size = 23;
    button.SetInteractable(offer.CanChange);
}

void AddLoadoutMinimalItemCard(SceneObject& place, const IItemInstance& item)
{
    const ItemInstanceDefinition& definition = item.ItemDef;
    const float width = place.Rect()->Size().X;
    const Color color =
        place.Services().Get<GameAssetsScriptable>().ItemColors.TextColorForRarity(definition.ItemRarity);
    ScrollArea& area = AddScrollArea(place, "Short");
    area.Rect().Fill();
    SceneObject& column = *area.Content;
    column.Get<ColumnLayout>()->Align = Anchor::Upper;

    SceneObject& head = column.AddChild("Head");
    head.Rect()->SetSizeDelta({width, PortraitSize.Y + 8});
    ItemTile& tile = AddItemTile(head, "Portrait", PortraitSize, definition);
    tile.Rect().Place(Anchor::Upper, {0, -2}, PortraitSize);
    tile.Level->Object().Parent()->SetActive(false); // it stands below
    Text& name = AddParagraph(column, "Name", ItemWords::AffixedName(definition), width, 30, color);
    SceneObject& row = AddRow(column, "Rarity");
    if (definition.ItemRarity != Data::ItemRarityType::Normal)
        AddRarityChip(row, definition.ItemRarity);
    AddWords(row, "Level", "Lvl " + std::to_string(definition.ItemLevel));
    AddAttributes(column, item, width);
    AddAbilityLines(column, item, width);
    Text& about = AddParagraph(column, "Description", PurposeOf(definition), width, 22, Look::QuietInk);
    name.Style.Alignment = about.Style.Alignment = TextAlignment::Center;
}
