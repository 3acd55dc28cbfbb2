#include "items/loadouts/MsgData_PlayerLoadout.h"

#include "schema/items_forms.h"

namespace
{
template <class T>
void Append(std::vector<T>& to, const std::optional<std::vector<T>>& from)
{
    if (from)
        to.insert(to.end(), from->begin(), from->end());
}
} // namespace

MsgData_ItemAffixInstance& MsgData_ItemAffixInstance::PopulateFromDataT(const Data::ItemAffixInstanceDataT& stored)
{
    AffixId = stored.AffixId.value_or("");
    Append(AttribQLevels, stored.AttribQLevels);
    return *this;
}

Data::ItemAffixInstanceDataT MsgData_ItemAffixInstance::ToDataT() const
{
    return {.AffixId = AffixId, .AttribQLevels = AttribQLevels};
}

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

MsgData_ItemInstance& MsgData_ItemInstance::PopulateFromDataT(const Data::ItemInstanceDataT& stored)
{
    Category = stored.Category;
    Rarity = stored.Rarity;
    Level = stored.Level;
    ResId = stored.ResId.value_or("");
    InstanceId = stored.InstanceId.value_or("");
    if (stored.Affixes)
        for (const Data::ItemAffixInstanceDataT& affix : *stored.Affixes)
            Affixes.emplace_back().PopulateFromDataT(affix);
    Append(ChildrenIds, stored.ChildrenIds);
    return *this;
}

Data::ItemInstanceDataT MsgData_ItemInstance::ToDataT() const
{
    Data::ItemInstanceDataT stored{.Category = Category,
                                   .Rarity = Rarity,
                                   .Level = Level,
                                   .ResId = ResId,
                                   .InstanceId = InstanceId,
                                   .Affixes = std::vector<Data::ItemAffixInstanceDataT>(),
                                   .ChildrenIds = ChildrenIds};
    for (const MsgData_ItemAffixInstance& affix : Affixes)
        stored.Affixes->push_back(affix.ToDataT());
    return stored;
}
