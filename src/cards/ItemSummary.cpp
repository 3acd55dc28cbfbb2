#include "cards/ItemSummary.h"

#include "cards/ItemTile.h"
#include "cards/ItemWords.h"
#include "cards/UIItemBadge.h"
#include "engine/container/Container.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"

SceneObject& AddItemSummary(SceneObject& place, std::shared_ptr<IItemInstance> item)
{
    const ItemInstanceDefinition& definition = item->ItemDef;
    const Vector2 badgeSize = UIItemBadge::SizeOf(definition.ItemCategory);
    AddUIItemBadge(place, "Badge", item).Rect().Place(Anchor::Left, {}, badgeSize);
    const float left = badgeSize.X + 32, width = place.Rect()->Size().X - left;
    SceneObject& column = AddColumn(place, "About");
    column.Rect()->Place(Anchor::UpperLeft, {left, -8}, {width, 200});
    const auto& colors = place.Services().Get<GameAssetsScriptable>().ItemColors;
    AddParagraph(column, "Name", ItemWords::AffixedName(definition), width, 30,
                 colors.TextColorForRarity(definition.ItemRarity));
    AddRarityChip(column, definition.ItemRarity);
    AddParagraph(column, "Description", definition.Descrip, width, Look::TextSize, Look::QuietInk);
    return column;
}
