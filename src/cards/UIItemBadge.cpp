#include "cards/UIItemBadge.h"

#include "cards/ItemCover.h"
#include "cards/ItemTile.h"
#include "cards/UIItemCard.h"
#include "cards/stats/UIStats.h"
#include "engine/container/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"
#include "profile/LocalProfile.h"

using Data::StatType;

namespace
{
constexpr int MostStats = 3;
constexpr float StatWidth = 40;

// The first ones that the item has tell how strong it is.
constexpr StatType PrimaryStats[] = {StatType::MaxHealth, StatType::AttackRange, StatType::Attack,  StatType::Offense,
                                     StatType::Support,   StatType::Recovery,    StatType::Utility, StatType::Cooldown};

void AddStrength(SceneObject& face, const IItemInstance& item)
{
    const auto& assets = face.Services().Get<GameAssetsScriptable>();
    if (const auto* slug = dynamic_cast<const SlugItemInstance*>(&item))
        AddPicture(face, "Archetype", assets.ItemAssets.GetArchetypeInfo(slug->Archetype).Icon, {})
            .Rect()
            .Place(Anchor::UpperLeft, {14, -20}, {32, 32});
    SceneObject& row = face.AddChild("Stats");
    row.Rect()->Place(Anchor::Lower, {0, 20}, {StatWidth * MostStats, 48});
    int count = 0;
    for (const StatType stat : PrimaryStats) {
        const auto reading = StatHelper::TryRead(item.ReadOnlySelfStats(), stat, false);
        if (!reading || count == MostStats)
            continue;
        AddUIPrimaryStat(row, assets.StatIcons.GetIcon(stat), *reading)
            .Place(Anchor::Left, {StatWidth * static_cast<float>(count), 0}, {StatWidth, 48});
        ++count;
    }
}
} // namespace

void UIItemBadge::Press()
{
    if (Cover && Settings.PressingBadgeIdentifies) {
        std::exchange(Cover, nullptr)->TurnOver();
        PlaySound(Object(), "upgrade");
    } else if (Settings.PressingBadgeOpensCard) {
        RaiseItemCard(Object(), *Item, Settings.MaxLevel);
    }
    OnPressedBadge.Publish(*this);
}

UIItemBadge& AddUIItemBadge(SceneObject& parent, std::string name, std::shared_ptr<IItemInstance> item,
                            UIItemBadge::Config config)
{
    const ItemInstanceDefinition& definition = item->ItemDef;
    const int maxLevel = config.MaxLevel.value_or(parent.Services().Get<ILocalProfile>().PlayerLevel());
    ItemTile& tile = AddItemTile(parent, std::move(name), UIItemBadge::Size, definition);
    tile.SetEquippable(definition.ItemLevel <= maxLevel);
    tile.Picture->Rect().Fill(18, 14, 62, 14);
    AddStrength(tile.Face->Object(), *item);

    ItemCover* cover = config.Identified ? nullptr : &AddItemCover(tile, definition);
    UIItemBadge& badge = tile.Object().Add<UIItemBadge>();
    badge.Item = std::move(item);
    badge.Settings = config;
    badge.Tile = &tile;
    badge.Cover = cover;
    tile.MakeButton([&badge] { badge.Press(); });
    return badge;
}
