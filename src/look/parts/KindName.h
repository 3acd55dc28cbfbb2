#pragma once
#include "items/instances/ItemInstances.h"

// The name of a slug, building or ability as the player reads it.
inline std::string NameOf(const QvSim::IDataInstance& kind)
{
    const auto* item = dynamic_cast<const IItemInstance*>(&kind); // in tests and tools it may be none
    return item && !item->ItemDef.ItemName.empty() ? item->ItemDef.ItemName : kind.ResourceId;
}

// What it does, in one plain sentence: the first one of its description.
inline std::string PurposeOf(const ItemInstanceDefinition& item)
{
    return item.Descrip.substr(0, item.Descrip.find(". "));
}
inline std::string PurposeOf(const QvSim::IDataInstance& kind)
{
    const auto* item = dynamic_cast<const IItemInstance*>(&kind);
    return item ? PurposeOf(item->ItemDef) : "";
}
