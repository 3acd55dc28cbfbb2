#pragma once
#include "items/instances/ItemInstances.h"

// What the player reads about a kind. In a battle every kind is an item; tests and tools may bring bare ones.
namespace ItemText
{
inline std::string NameOf(const QvSim::IDataInstance& kind)
{
    const auto* item = dynamic_cast<const IItemInstance*>(&kind);
    return item && !item->ItemDef.ItemName.empty() ? item->ItemDef.ItemName : kind.ResourceId;
}
inline std::string DescriptionOf(const QvSim::IDataInstance& kind)
{
    const auto* item = dynamic_cast<const IItemInstance*>(&kind);
    return item ? item->ItemDef.Descrip : "";
}
} // namespace ItemText
