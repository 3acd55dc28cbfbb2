/*
 * Turns a context into a drop: currency follows the level, the number of items the size, and each
 * item is generated from a recipe. Free drops use one open recipe that remembers the kinds already
 * rolled; queued drops read theirs from two fixed lists.
 */
#include "items/rewards/LootGenerator.h"

#include <iterator>

namespace
{
constexpr int CurrencyPerLevel = 50;

constexpr auto Unit = Data::ItemCategoryType::Unit;
constexpr auto Gorvald = Data::ItemCategoryType::Gorvald;
constexpr auto Building = Data::ItemCategoryType::Building;
constexpr auto Normal = Data::ItemRarityType::Normal;
constexpr auto Uncommon = Data::ItemRarityType::Uncommon;
constexpr auto Elite = Data::ItemRarityType::Elite;

const LootItemRecipe StartingQueue[] = {
    {Building, Normal, 1, "bldg_basic"},
    {Unit, Uncommon},
    {Gorvald, Uncommon, 2},
    {Unit, Elite, 2},
    {Unit, Uncommon},
    {Unit, Elite},
};
const LootItemRecipe LoopingQueue[] = {
    {Gorvald},        {Unit, Uncommon}, {Building},
    {Unit},           {Unit, Elite},    {Building, Uncommon},
    {Unit, Uncommon}, {Gorvald},        {std::nullopt, Elite},
    {Unit},           {Unit},           {Gorvald, Elite},
    {Unit},           {Unit, Uncommon}, {Building},
};

// The index counts on through both lists and must not be negative. With 6 starting and 15 looping
// entries, 5 is the last starting one, 6 the first looping one, and 21 gives (21 - 6) % 15 = 0,
// the first looping one again.
const LootItemRecipe& QueueEntry(int index)
{
    constexpr int starting = std::size(StartingQueue);
    constexpr int looping = std::size(LoopingQueue);
    return index < starting ? StartingQueue[index] : LoopingQueue[(index - starting) % looping];
}

int NumberOfItems(LootDropSize size)
{
    return static_cast<int>(size) + 1;
}
} // namespace

LootDrop LootGenerator::GenerateLootDrop(const LootContext& context) const
{
    LootDrop drop{.StandardCurrency = context.ALevel * CurrencyPerLevel};
    LootItemRecipe anything;
    for (int i = 0; i < NumberOfItems(context.Size); ++i) {
        drop.Items.push_back(Items.GenerateSpecificItem(context, anything));
        // The next roll has to avoid this kind too.
        anything.OtherKinds.push_back(drop.Items.back().ResourceId);
    }
    return drop;
}

LootDrop LootGenerator::GenerateQueuedLootDrop(const LootContext& context, int queueIndex) const
{
    // Level 3 gives 150.
    LootDrop drop{.StandardCurrency = context.GivesStandardCurrency ? context.ALevel * CurrencyPerLevel : 0};
    for (int i = 0; i < NumberOfItems(context.Size); ++i)
        drop.Items.push_back(Items.GenerateSpecificItem(context, QueueEntry(queueIndex + i)));
    return drop;
}
