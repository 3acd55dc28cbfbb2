#include "cards/ItemTile.h"

#include "base/Text.h"
#include "engine/container/Container.h"
#include "engine/layout/FitContent.h"
#include "engine/layout/RowLayout.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/ArenaAssetLibrary.h"
#include "look/assets/GameAssetsScriptable.h"

using Data::ItemCategoryType;
using Data::ItemRarityType;

namespace
{
constexpr float PaleOpacity = 0.5f;
constexpr float FrameWidth = 16;                  // that the picture keeps clear of
constexpr float ChipHeight = 34, ChipPadding = 6; // between two of them
} // namespace

PicturePtr FindItemPicture(const SceneObject& near, ItemCategoryType category, const std::string& resourceId,
                           const std::optional<Color>& owner)
{
    Container& services = near.Services();
    const TeamColorScriptable& colors = services.Get<GameAssetsScriptable>().TeamColors;
    return services.Get<ArenaAssetLibrary>().IconsOf(category).TryGet(
        resourceId, owner.value_or(colors.GetPlayerColor(QvSim::TeamNumber::HomeTeam, 1).ColorTexture));
}

const char* FrameOfRarity(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Uncommon:
        return "Pictures/frames/uncommon";
    case ItemRarityType::Elite:
        return "Pictures/frames/elite";
    case ItemRarityType::Legendary:
        return "Pictures/frames/legendary";
    default:
        return "Pictures/frames/normal";
    }
}

Color ColorOfRarity(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Uncommon:
        return Color::Hex(0x5fbf7a);
    case ItemRarityType::Elite:
        return Color::Hex(0x6a9be2);
    case ItemRarityType::Legendary:
        return Color::Hex(0xf0a52e);
    default:
        return Color::Hex(0xb9bccb);
    }
}

SceneObject& AddRarityChip(SceneObject& parent, ItemRarityType rarity)
{
    SceneObject& chip = parent.AddChild("Rarity");
    chip.Rect()->SetSizeDelta({162, ChipHeight});
    AddSheet(chip, "Sheet", "Pictures/panels/chip").Tint = ColorOfRarity(rarity);
    AddWords(chip, "Text", Data::EnumNameItemRarityType(rarity), Look::SmallSize).Rect().Fill(8, 8, 0, 0);
    return chip;
}

SceneObject& AddRarityChip(SceneObject& parent, ItemRarityType least, ItemRarityType most)
{
    if (least == most)
        return AddRarityChip(parent, least);
    SceneObject& chip = parent.AddChild("Rarities");
    Image& start = AddSheet(chip, "Least", "Pictures/panels/chip");
    Image& end = AddSheet(chip, "Most", "Pictures/panels/chip"); // over the round end of the other one
    start.Tint = ColorOfRarity(least);
    end.Tint = ColorOfRarity(most);
    const auto addWords = [](Image& sheet, const std::string& words, float covered) {
        Text& text = AddWords(sheet.Object(), "Text", words, Look::LeastSize); // both fit on an offer
        text.Rect().Fill(0, covered, 0, 0);
        return text.PreferredSize(0) + 2 * ChipPadding + covered;
    };
    const float left = addWords(start, Data::EnumNameItemRarityType(least) + std::string(" -"), ChipPadding);
    const float right = addWords(end, Data::EnumNameItemRarityType(most), 0);
    start.Rect().Place(Anchor::Left, {}, {left, ChipHeight});
    end.Rect().Place(Anchor::Right, {}, {right, ChipHeight});
    chip.Rect()->SetSizeDelta({left + right - ChipPadding, ChipHeight});
    return chip;
}

void ItemTile::Show(const ItemInstanceDefinition& item)
{
    ShowPicture(FindItemPicture(Object(), item.ItemCategory, item.ResourceId, _owner), item.ItemRarity, item.ItemLevel);
}

void ItemTile::ShowPicture(PicturePtr picture, ItemRarityType rarity, int level)
{
    Frame->Picture = FindPicture(Object(), FrameOfRarity(rarity));
    Picture->Picture = std::move(picture);
    Level->Set(Format("Lvl {0}", level));
    Level->Object().Parent()->SetActive(level > 0);
}

void ItemTile::SetChosen(bool isChosen)
{
    Ring->SetActive(isChosen);
}

void ItemTile::SetEquippable(bool isEquippable)
{
    Face->Alpha = isEquippable ? 1 : PaleOpacity;
    Level->Style.Color = isEquippable ? Look::Ink : Look::Worse;
}

Button& ItemTile::MakeButton(std::function<void()> onPress)
{
    Frame->TakesHits = true;
    auto& button = Object().Add<Button>();
    button.OnPress.Subscribe([this] { PlaySound(Object(), "click"); });
    if (onPress)
        button.OnPress.Subscribe(std::move(onPress));
    return button;
}

ItemTile& AddItemTile(SceneObject& parent, std::string name, Vector2 size)
{
    SceneObject& object = parent.AddChild(std::move(name), [&](SceneObject& tile) {
        tile.Rect()->SetSizeDelta(size);
        Image& ring = AddSheet(tile, "Ring", "Pictures/frames/chosen");
        ring.Rect().Fill(-10);
        ring.Object().SetActive(false);
        SceneObject& face = tile.AddChild("Face");
        face.Rect()->Fill();
        Image& frame = AddSheet(face, "Frame", "Pictures/frames/normal");
        Image& picture = AddPicture(face, "Picture", PicturePtr(), {});
        picture.Rect().Fill(FrameWidth);
        SceneObject& chip = tile.AddChild("Level");
        chip.Rect()->SetAnchor(Anchor::Lower).SetSizeDelta({82, 36});
        AddSheet(chip, "Sheet", "Pictures/panels/chip");
        Text& level = AddWords(chip, "Text", "", 22);
        level.Rect().Fill(6, 6, 0, 0);

        auto& made = tile.Add<ItemTile>();
        made.Frame = &frame;
        made.Picture = &picture;
        made.Level = &level;
        made.Face = &face.Add<CanvasGroup>();
        made.Ring = &ring.Object();
    });
    return *object.Get<ItemTile>();
}

ItemTile& AddItemTile(SceneObject& parent, std::string name, Vector2 size, const ItemInstanceDefinition& item)
{
    ItemTile& tile = AddItemTile(parent, std::move(name), size);
    tile.Show(item);
    return tile;
}
