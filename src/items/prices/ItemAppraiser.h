#pragma once
#include "items/generation/ItemDefGenerator.h"
#include "items/prices/PurchasePrice.h"

// What items cost in shops, and what a player gets for them. Prices are cut to whole steps, and are one step at least.
namespace ItemAppraiser
{
PurchasePrice AppraiseItemPurchaseValue(const ItemInstanceDefinition& item, CurrencyType currency,
                                        float priceMultiplier = 1);
PurchasePrice AppraiseItemSellValue(const ItemInstanceDefinition& item, CurrencyType currency,
                                    float priceMultiplier = 1);
// Before it is rolled, its best outcome counts for a quarter of the price, and its worst for the rest.
PurchasePrice AppraiseItemPurchaseValue(const RolledItemRecipe& recipe, CurrencyType currency,
                                        float priceMultiplier = 1);

PurchasePrice MultiplyAndRoundPriceValue(const PurchasePrice& price, float multiplier);
} // namespace ItemAppraiser
