#pragma once
#include "sim/kinds/BattleItem.h"

#include <string>

namespace QvSim
{

class DynamicStatBag;

// A kind: something that a player brings into battles, with its values at the player's level. Whoever owns the item
// fills it before a battle; the battle only reads it.
struct IDataInstance {
    std::string ResourceId;

    virtual ~IDataInstance() = default;
    virtual const DynamicStatBag& AllLinkedStats() const = 0; // after all that the player's items change
    virtual BattleItem ToBattleItem() const = 0;              // what it was made from
};

} // namespace QvSim
