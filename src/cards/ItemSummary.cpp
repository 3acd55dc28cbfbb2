#include "cards/ItemSummary.h"

#include "cards/ItemTile.h"
#include "cards/ItemWords.h"
#include "cards/UIItemBadge.h"
#include "engine/container/Container.h"
#include "engine/ui/Text.h"
#include "look/Build.h"
#include "look/assets/GameAssetsScriptable.h"

void AddItemSummary(SceneObject& place, std::shared_ptr<IItemInstance> item)
{
    const ItemInstanceDefinition& definition = item->ItemDef;
    AddUIItemBadge(place, "Badge", item).Rect().Place(Anchor::Left, {}, UIItemBadge::Size);
    const float left = UIItemBadge::Size.X + 32;
    SceneObject& column = AddColumn(place, "About");
    column.Rect()->Place(Anchor::UpperLeft, {left, -8}, {440, 200});
    const auto& colors = place.Services().Get<GameAssetsScriptable>().ItemColors;
    AddParagraph(column, "Name", ItemWords::AffixedName(definition), 440, 30,
                 colors.TextColorForRarity(definition.ItemRarity));
    AddRarityChip(column, definition.ItemRarity);
    AddParagraph(column, "Description", definition.Descrip, 440, Look::TextSize, Look::QuietInk);
}
