#pragma once
#include "base/Fields.h"
#include "items/instances/ItemInstances.h"

namespace Data
{
struct ItemAffixInstanceDataT;
struct ItemInstanceDataT;
} // namespace Data

// A loadout as devices in a match tell it to each other.
struct MsgData_ItemAffixInstance {
    std::string AffixId;
    std::vector<std::uint8_t> AttribQLevels; // by the attribute's place in the affix recipe

    MsgData_ItemAffixInstance& PopulateFromDataT(const Data::ItemAffixInstanceDataT& stored);
    Data::ItemAffixInstanceDataT ToDataT() const;

    using Fields = FieldsOf<&MsgData_ItemAffixInstance::AffixId, &MsgData_ItemAffixInstance::AttribQLevels>;
};

struct MsgData_ItemInstance {
    Data::ItemCategoryType Category{};
    Data::ItemRarityType Rarity{};
    std::int32_t Level = 0;
    std::string ResId;
    std::string InstanceId;
    std::vector<MsgData_ItemAffixInstance> Affixes;
    std::vector<std::string> ChildrenIds;

    // Without children: the items of a loadout come one by one.
    static MsgData_ItemInstance FromItemInstance(const IItemInstance& item);
    // As saves and records have it. What is in lists is added to those here.
    MsgData_ItemInstance& PopulateFromDataT(const Data::ItemInstanceDataT& stored);
    Data::ItemInstanceDataT ToDataT() const;

    using Fields =
        FieldsOf<&MsgData_ItemInstance::Category, &MsgData_ItemInstance::Rarity, &MsgData_ItemInstance::Level,
                 &MsgData_ItemInstance::ResId, &MsgData_ItemInstance::InstanceId, &MsgData_ItemInstance::Affixes,
                 &MsgData_ItemInstance::ChildrenIds>;
};

struct MsgData_PlayerLoadout {
    std::int32_t PlayerLevel = 0;
    MsgData_ItemInstance Gorvald;
    std::vector<MsgData_ItemInstance> Slugs;
    std::vector<MsgData_ItemInstance> Abilities;
    std::vector<MsgData_ItemInstance> Buildings;

    using Fields =
        FieldsOf<&MsgData_PlayerLoadout::PlayerLevel, &MsgData_PlayerLoadout::Gorvald, &MsgData_PlayerLoadout::Slugs,
                 &MsgData_PlayerLoadout::Abilities, &MsgData_PlayerLoadout::Buildings>;
};
