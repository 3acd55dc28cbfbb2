#pragma once
#include "engine/math/Vector2.h"
#include "menus/items/LoadoutChanges.h"

#include <functional>

class SceneObject;

// What an item in a list of choices offers.
struct ItemOffer {
    bool IsEquipped = false; // in this loadout, wherever
    bool CanChange = true;   // else the button is off
    bool HasButton = true;   // a Gorvald is replaced, never taken off
    const char* Take = "Equip";
    const char* Leave = "Unequip";
};

// A small tile with a button that equips or unequips it.
void AddLoadoutGridItemCard(SceneObject& cell, const LoadoutChanges::Item& item, const ItemOffer& offer,
                            std::function<void()> onPressedPortrait, std::function<void()> onPressedAction);
inline constexpr Vector2 LoadoutGridItemCardSize{134, 216};

// An item in short: what it does, and the four values that matter most, or a Gorvald's abilities.
void AddLoadoutMinimalItemCard(SceneObject& place, const IItemInstance& item);
