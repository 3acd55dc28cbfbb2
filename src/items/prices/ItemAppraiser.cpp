#include "items/prices/ItemAppraiser.h"

#include <algorithm>
#include <cmath>

using Data::ItemRarityType;

namespace
{
constexpr float SellPriceBaseMultiplier = 0.3f;
constexpr float AffixQualityMultiplier = 0.02f;

float PricePerLevel(CurrencyType currency)
{
    return currency == CurrencyType::Basic ? 100.0f : 5.0f;
}

float RarityPriceMultiplier(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Uncommon:
        return 1.5f;
    case ItemRarityType::Elite:
        return 2.0f;
    case ItemRarityType::Legendary:
        return 3.0f;
    default:
        return 1.0f;
    }
}

// The sum of the qualities of all affixes, if each is the best.
float MaxAffixQuality(ItemRarityType rarity)
{
    switch (rarity) {
    case ItemRarityType::Uncommon:
        return 10;
    case ItemRarityType::Elite:
        return 20;
    case ItemRarityType::Legendary:
        return 40;
    default:
        return 0;
    }
}

PurchasePrice Rounded(float value, CurrencyType currency)
{
    const int step = currency == CurrencyType::Basic ? 5 : 1;
    return {currency, std::max(static_cast<int>(value) / step * step, step)};
}

PurchasePrice Price(float base, float rarityFactor, float affixQuality, CurrencyType currency, float priceMultiplier)
{
    const float value = base * rarityFactor + base * (affixQuality * AffixQualityMultiplier);
    return Rounded(std::trunc(value) * priceMultiplier, currency);
}
} // namespace

PurchasePrice ItemAppraiser::AppraiseItemPurchaseValue(const ItemInstanceDefinition& item, CurrencyType currency,
                                                       float priceMultiplier)
{
    int quality = 0;
    for (const ItemAffixInstance& affix : item.Affixes)
        for (const ItemAttributeInstance& attribute : affix.Attributes)
            quality += attribute.QLevel;
    return Price(PricePerLevel(currency) * static_cast<float>(item.ItemLevel), RarityPriceMultiplier(item.ItemRarity),
                 static_cast<float>(quality), currency, priceMultiplier);
}

PurchasePrice ItemAppraiser::AppraiseItemSellValue(const ItemInstanceDefinition& item, CurrencyType currency,
                                                   float priceMultiplier)
{
    return MultiplyAndRoundPriceValue(AppraiseItemPurchaseValue(item, currency, priceMultiplier),
                                      SellPriceBaseMultiplier);
}

PurchasePrice ItemAppraiser::AppraiseItemPurchaseValue(const RolledItemRecipe& recipe, CurrencyType currency,
                                                       float priceMultiplier)
{
    constexpr float luck = 0.25f;
    const auto expect = [&](float (*valueOf)(ItemRarityType)) {
        const float worst = valueOf(recipe.MinItemRarity);
        return worst + (valueOf(recipe.MaxItemRarity) - worst) * luck;
    };
    const ItemGenerationContext& context = recipe.ItemGenContext;
    const float itemLevel = static_cast<float>(context.MinItemLevel + context.MaxItemLevel) * 0.5f;
    return Price(PricePerLevel(currency) * itemLevel, expect(RarityPriceMultiplier), expect(MaxAffixQuality), currency,
                 priceMultiplier);
}

PurchasePrice ItemAppraiser::MultiplyAndRoundPriceValue(const PurchasePrice& price, float multiplier)
{
    return Rounded(static_cast<float>(price.Cost) * multiplier, price.Currency);
}
