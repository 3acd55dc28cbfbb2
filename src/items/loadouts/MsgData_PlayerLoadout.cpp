#include "items/loadouts/MsgData_PlayerLoadout.h"

MsgData_ItemInstance MsgData_ItemInstance::FromItemInstance(const IItemInstance& item)
{
    const ItemInstanceDefinition& definition = item.ItemDef;
    MsgData_ItemInstance message{.Category = definition.ItemCategory,
                                 .Rarity = definition.ItemRarity,
                                 .Level = definition.ItemLevel,
                                 .ResId = definition.ResourceId,
                                 .InstanceId = definition.InstanceId};
    for (const ItemAffixInstance& affix : definition.Affixes) {
        MsgData_ItemAffixInstance& told = message.Affixes.emplace_back(affix.AffixId);
        for (const ItemAttributeInstance& attribute : affix.Attributes)
            told.AttribQLevels.push_back(static_cast<std::uint8_t>(attribute.QLevel));
    }
    return message;
}
