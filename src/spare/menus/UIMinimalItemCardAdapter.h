#pragma once
#include "engine/container/Container.h"
#include "menus/items/LoadoutItemCards.h"

// Shows in its object, in short, the item that the services of its scene or template hold.
class UIMinimalItemCardAdapter final : public Component
{
public:
    static constexpr bool NeedsRect = true;

    void Inject(Container& services) override
    {
        AddLoadoutMinimalItemCard(Object(), services.Get<const IItemInstance>(), false);
    }
};
