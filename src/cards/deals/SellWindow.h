#pragma once
#include "schema/types_generated.h"

#include <memory>

class SceneObject;
struct IItemInstance;

int DetermineSellPrice(Data::ItemRarityType rarity); // in coins

// Shows an owned item and what it brings, and sells it when the player says so.
void ShowSellWindow(const SceneObject& near, std::shared_ptr<IItemInstance> item);
