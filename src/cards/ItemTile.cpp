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
constexpr float FrameWidth = 16; // that the picture keeps clear of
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
        return Color::Hex(0x5b8fd8);
    case ItemRarityType::Legendary:
        return Color::Hex(0xf0a52e);
    default:
        return Color::Hex(0xb9bccb);
    }
}

SceneObject& AddRarityChip(SceneObject& parent, ItemRarityType rarity, const std::string& after)
{
    SceneObject& chip = parent.AddChild("Rarity");
    chip.Rect()->SetSizeDelta({after.empty() ? 150.0f : 172.0f, 34});
    AddSheet(chip, "Sheet", "Pictures/panels/chip").Tint = ColorOfRarity(rarity);
    AddWords(chip, "Text", Data::EnumNameItemRarityType(rarity) + after, Look::SmallSize).Rect().Fill(8, 8, 0, 0);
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
