#include "items/generation/ItemRarityGenerator.h"

#include "base/Random.h"

using Data::ItemRarityType;

namespace
{
constexpr int LegendaryFactor = 250;
constexpr int EliteFactor = 600;
constexpr float BaseChanceLegendary = 0.005f;
constexpr float BaseChanceElite = 0.05f;
constexpr float BaseChanceUncommon = 0.1f;

// Never gets beyond the factor, however much magic find there is.
int CalculateMagicFind(int magicFind, int factor)
{
    return magicFind + factor == 0 ? 0 : magicFind * factor / (magicFind + factor);
}

float Chance(float base, int magicFind)
{
    return base + static_cast<float>(magicFind) * base / 100;
}
} // namespace

ItemRarityType ItemRarityGenerator::GetRarityUsingMagicFind(int magicFind)
{
    const float legendary = Random::Unit();
    const float elite = Random::Unit();
    const float uncommon = Random::Unit();
    if (legendary < Chance(BaseChanceLegendary, CalculateMagicFind(magicFind, LegendaryFactor)))
        return ItemRarityType::Legendary;
    if (elite < Chance(BaseChanceElite, CalculateMagicFind(magicFind, EliteFactor)))
        return ItemRarityType::Elite;
    if (uncommon < Chance(BaseChanceUncommon, magicFind))
        return ItemRarityType::Uncommon;
    return ItemRarityType::Normal;
}
