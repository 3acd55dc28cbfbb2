#include "items/loadouts/LoadoutOfBattlePlayer.h"

#include "base/SimulationLCG.h"
#include "base/Text.h"
#include "items/instances/ItemInstanceFactory.h"
#include "items/loadouts/LoadoutFromRecipe.h"
#include "schema/design_generated.h"
#include "schema/items_forms.h"
#include "sim/battles/LoadoutFromRecords.h"

#include <algorithm>
#include <stdexcept>

using namespace QvSim;

namespace
{
Data::ItemInstanceDataT ToStoredItem(const BattleItem& item, Data::ItemCategoryType category, std::size_t place)
{
    Data::ItemInstanceDataT stored{.Category = category,
                                   .Rarity = item.Rarity,
                                   .Level = item.Level,
                                   .ResId = item.Id,
                                   .InstanceId = ToText(static_cast<int>(place)),
                                   .Affixes = std::vector<Data::ItemAffixInstanceDataT>()};
    for (const BattleAffix& affix : item.Affixes)
        stored.Affixes->push_back(
            {affix.Id, std::vector<std::uint8_t>(affix.Qualities.begin(), affix.Qualities.end())});
    return stored;
}

[[noreturn]] void Refuse(const BattleItem& item)
{
    throw std::runtime_error("A loadout can't have the item " + item.Id);
}

template <class Item>
void Fill(TypedLoadoutSlots<Item>& slots, const std::vector<BattleItem>& items, Data::ItemCategoryType category,
          const ItemInstanceFactory& factory,
          std::shared_ptr<Item> (ItemInstanceFactory::*create)(const Data::ItemInstanceDataT&) const)
{
    for (std::size_t place = 0; place < items.size(); ++place) {
        std::shared_ptr<Item> item = (factory.*create)(ToStoredItem(items[place], category, place));
        if (!item || !slots.TryAdd(std::move(item)))
            Refuse(items[place]);
    }
}

// Items with rarities and affixes, and all that they add to each other.
SimPlayerLoadout LoadoutFromItems(const BattlePlayer& player, const Data::QvDataLibrary& library)
{
    using enum Data::ItemCategoryType;
    const ItemInstanceFactory factory(library);
    PlayerItemLoadout items;
    if (!player.Gorvald.Id.empty()) {
        items.Gorvald = factory.TryCreateGorvald(ToStoredItem(player.Gorvald, Gorvald, 0));
        if (!items.Gorvald)
            Refuse(player.Gorvald);
    }
    Fill(items.GorvaldAbilities, player.Abilities, GorvaldAbility, factory,
         &ItemInstanceFactory::TryCreateGorvaldAbility);
    Fill(items.Slugs, player.Slugs, Unit, factory, &ItemInstanceFactory::TryCreateSlug);
    Fill(items.SpecialSlugs, player.SpecialSlugs, Unit, factory, &ItemInstanceFactory::TryCreateSlug);
    Fill(items.Buildings, player.Buildings, Building, factory, &ItemInstanceFactory::TryCreateBuilding);
    SimPlayerLoadout loadout = items.CreateSimLoadout();
    BattlePlayer worker; // no item: it is what its record says
    worker.Worker = player.Worker;
    loadout.WorkerData = LoadoutFromRecords(worker, library).WorkerData;
    return loadout;
}
} // namespace

SimPlayerLoadout LoadoutOfBattlePlayer(const BattlePlayer& player, const Data::QvDataLibrary& library)
{
    if (player.Loadout.empty())
        return player.HasPlainItems() ? LoadoutFromRecords(player, library) : LoadoutFromItems(player, library);
    const auto recipe = library.LoadoutRecipes.TryGet(player.Loadout);
    if (!recipe)
        throw std::runtime_error("There is no loadout recipe " + player.Loadout);
    SimulationLCG::Seed(player.Number);
    return LoadoutFromRecipe(*recipe, player.Level, library).CreateSimLoadout();
}
