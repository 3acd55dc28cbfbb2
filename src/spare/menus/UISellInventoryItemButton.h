#pragma once
#include "engine/ui/Button.h"

// Offers to sell an item.
class UISellInventoryItemButton final : public Component
{
public:
    Button* SellButton = nullptr; // set by the template
};
