/*
 * Fills a player's start from a computer opponent's recipe, and tells whether his Gorvald,
 * abilities, slugs and buildings are all plain.
 */
#include "sim/battles/BattleFile.h"

#include "schema/design_generated.h"

#include <algorithm>

namespace QvSim
{

// Overwrites these five fields alone: Computer and the items stay as they were.
void BattlePlayer::BeginAs(const Data::AiRecipeData& opponent)
{
    Energy = opponent.AiEnergy();
    Workers = opponent.AiWorkers();
    SlugTowers = opponent.AiUnitTowers();
    DefenseTowers = opponent.AiDefenseTowers();
    EnergyMultiplier = opponent.AiMPEnergyMultiplier();
}

bool BattlePlayer::HasPlainItems() const
{
    const auto arePlain = [](const std::vector<BattleItem>& items) {
        return std::ranges::all_of(items, &BattleItem::IsPlain);
    };
    return Gorvald.IsPlain() && arePlain(Abilities) && arePlain(Slugs) && arePlain(SpecialSlugs) && arePlain(Buildings);
}

} // namespace QvSim
