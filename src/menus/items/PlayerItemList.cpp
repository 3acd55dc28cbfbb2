#include "cards/ItemTile.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "look/windows/UIWindow.h"
#include "menus/items/ItemDetails.h"
#include "menus/items/UIPlayerInventory.h"

using Data::ItemCategoryType;

namespace
{
constexpr Vector2 WindowSize{1212, 640};
constexpr Vector2 LineSize{344, 104};
constexpr Vector2 TileSize{108, 108};
constexpr Vector2 DetailsSize{380, 420};
constexpr int FarBelow = 2; // levels

void AddLine(SceneObject& cell, const IItemInstance& item, std::function<void()> onPressed)
{
    const ItemInstanceDefinition& definition = item.ItemDef;
    Container& services = cell.Services();
    SceneObject& line = AddPanel(cell, "Line", LineSize - Vector2(10, 8));
    ItemTile& tile = AddItemTile(line, "Tile", TileSize, definition);
    tile.Rect().SetAnchor(Anchor::Left).SetAnchoredPosition({52, 3});
    tile.Object().SetLocalScale({0.7f, 0.7f, 1});    // frames are drawn for larger ones
    tile.Level->Object().Parent()->SetActive(false); // it stands in the line

    const auto addWords = [&](const char* name, const std::string& words, Vector2 corner, const Color& color) {
        Text& text = AddWords(line, name, words, Look::TextSize, color);
        text.Style.Alignment = TextAlignment::Left;
        text.Rect().Place(corner, {108, corner.Y > 0 ? -14.0f : 16.0f}, {LineSize.X - 134, 34});
    };
    const auto& colors = services.Get<GameAssetsScriptable>().ItemColors;
    addWords("Title", definition.ItemName, Anchor::UpperLeft, colors.TextColorForRarity(definition.ItemRarity));
    addWords("Level", "Lvl " + std::to_string(definition.ItemLevel), Anchor::LowerLeft,
             GenerateColorFromLevelDiff(services.Get<ILocalProfile>().PlayerLevel(), definition.ItemLevel));
    auto& button = line.Add<Button>();
    button.OnPress.Subscribe([&line] { PlaySound(line, "click"); });
    button.OnPress.Subscribe(std::move(onPressed));
}
} // namespace

Color GenerateColorFromLevelDiff(int playerLevel, int itemLevel)
{
    if (itemLevel > playerLevel)
        return Look::Worse;
    return itemLevel < playerLevel - FarBelow ? Look::QuietInk : Look::Ink;
}

void RaiseItemList(const SceneObject& near, ItemCategoryType kind)
{
    UIWindow& window = OpenWindow(near, "ItemList", "All items", WindowSize);
    SceneObject& made = window.Object().AddChild("List", [](SceneObject& screen) {
        screen.Rect()->Fill(20, 20, 28, 52);
        UIPlayerInventory& list = AddPlayerInventory(
            screen,
            {ItemCategoryType::Gorvald, ItemCategoryType::GorvaldAbility, ItemCategoryType::Unit,
             ItemCategoryType::Building},
            [](ItemCategoryType) { return LineSize; }, DetailsSize.X);
        list.AddToCell = [](SceneObject& cell, const auto& item, std::function<void()> onPressed) {
            AddLine(cell, *item, std::move(onPressed));
        };
        list.AddChosen = [](SceneObject& place, const IItemInstance& item) {
            AddItemDetails(place, item, DetailsSize);
        };
        list.ChosenParent = &screen.AddChild("Details");
        list.ChosenParent->Rect()->Place(Anchor::UpperRight, {0, -40}, DetailsSize);
        list.SellButton = &AddButton(screen, "Sell", Plate::Yellow, {"Sell", "Pictures/hud/coin"});
        list.SellButton->Rect().Place(Anchor::LowerRight, {}, {DetailsSize.X, Look::Thumb});
    });
    made.Get<UIPlayerInventory>()->ShowKind(kind);
}
