#pragma once
#include "items/generation/ItemDefGenerator.h"
#include "items/rewards/LootDrop.h"

// Fills loot drops.
class LootGenerator
{
public:
    explicit LootGenerator(const Data::QvDataLibrary& library) : Items(library) {}

    const ItemDefGenerator Items;

    // Every item is rolled freely, each of another kind.
    LootDrop GenerateLootDrop(const LootContext& context) const;
    // The rewards of a new player, one after another from this place of the queue on; then a second list, over and
    // over.
    LootDrop GenerateQueuedLootDrop(const LootContext& context, int queueIndex) const;
};
