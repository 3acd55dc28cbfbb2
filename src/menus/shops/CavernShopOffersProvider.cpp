#include "menus/shops/CavernShopOffersProvider.h"

#include "base/Log.h"
#include "base/Random.h"
#include "engine/assets/Assets.h"
#include "engine/container/Container.h"
#include "items/generation/SeededRolls.h"
#include "items/prices/ItemAppraiser.h"
#include "schema/places_generated.h"

namespace
{
int DrawBetween(SeededRandom& random, int least, int most)
{
    return most <= least ? least : least + random.NextInt() % (most - least + 1);
}

std::shared_ptr<ShopOffer> MakeOffer(const Data::ShopConfigData& shop)
{
    auto offer = std::make_shared<ShopOffer>();
    offer->ShopId = shop.ShopId()->str();
    offer->LimitedQuantity = true;
    return offer;
}

std::shared_ptr<ShopOffer> MakeGambleOffer(const Data::ShopConfigData& shop, const RolledItemRecipe& recipe) // or none
{
    if (recipe.ItemCategory == Data::ItemCategoryType::GorvaldAbility)
        return nullptr;
    auto offer = MakeOffer(shop);
    offer->Price = ItemAppraiser::AppraiseItemPurchaseValue(recipe, CurrencyType::Basic, shop.PriceMultiplier());
    offer->For = recipe;
    return offer;
}
} // namespace

void CavernShopOffersProvider::Inject(Container& services)
{
    _profile = &services.Get<ILocalProfile>();
    _gameTime = &services.Get<GameTimeProvider>();
    _library = &services.Get<const Data::QvDataLibrary>();
}

CavernShopOffersProvider::Shop CavernShopOffersProvider::ReadShop(Container& services, const std::string& id)
{
    const std::string address = "Shops/" + id;
    const auto file = services.Get<Assets>().Get<std::string>(address);
    return Data::Load<Data::ShopConfigData>(file ? *file : "", address);
}

ShopScheduleDetails CavernShopOffersProvider::GetCurrentShopSchedule(const Shop& shop) const
{
    return ShopScheduleDetails::At(*_gameTime->CurrentServerTimeUTC(), *shop);
}

CavernShopOffersProvider::Period CavernShopOffersProvider::GetCurrentShopPeriod(const Shop& shop)
{
    const ShopScheduleDetails schedule = GetCurrentShopSchedule(shop);
    Period& period = _curPeriodDict[shop->ShopId()->str()];
    if (!period || period->CurrentSchedule != schedule) // also when the device's clock was put right
        period = std::make_shared<const ShopPeriodInstance>(MakePeriod(*shop, schedule));
    return period;
}

ShopPeriodInstance CavernShopOffersProvider::MakePeriod(const Data::ShopConfigData& shop,
                                                        const ShopScheduleDetails& schedule) const
{
    const auto seed = static_cast<std::int32_t>(schedule.PeriodIndex);
    const SeededRolls rolls(seed + 1); // 0 would be no seed
    ShopPeriodInstance period{schedule, {}};
    if (period.IsAvailablePeriod())
        period.Offers = Stock(shop, seed);
    return period;
}

CavernShopOffersProvider::Offers CavernShopOffersProvider::Stock(const Data::ShopConfigData& shop,
                                                                 std::int32_t seed) const
{
    const std::vector<const Data::ShopContentsData*> sets(shop.Contents()->begin(), shop.Contents()->end());
    const auto drawn = WeightedPick(sets, [](const auto* set) { return set->ChanceWeight(); }, seed);
    if (!drawn)
        return {};
    Offers offers;
    std::vector<std::string> kinds;
    SeededRandom random(seed); // for how many there are, and nothing that depends on the player
    const auto add = [&](const auto* generators, auto makeOffer) {
        for (const auto* wanted : Data::Each(generators))
            for (int left = DrawBetween(random, wanted->MinNum(), wanted->MaxNum()); left > 0; --left)
                if (const auto recipe = MakeRecipe(shop, *wanted, kinds))
                    if (std::shared_ptr<ShopOffer> offer = makeOffer(*recipe)) {
                        kinds.push_back(recipe->ResId);
                        offers.push_back(std::move(offer));
                    }
    };
    add((*drawn)->SpecificItemGenerators(), [&](const auto& recipe) { return MakeSpecificOffer(shop, recipe); });
    add((*drawn)->GambleItemGenerators(), [&](const auto& recipe) { return MakeGambleOffer(shop, recipe); });
    return offers;
}

std::optional<RolledItemRecipe> CavernShopOffersProvider::MakeRecipe(const Data::ShopConfigData& shop,
                                                                     const Data::ShopItemGeneratorData& wanted,
                                                                     const std::vector<std::string>& offeredKinds) const
{
    const ItemDropTableHolder tables(*_library);
    const std::string named = Data::Text(shop.DropTableId());
    const ItemDropTable* table = named.empty() ? nullptr : tables.GetItemDropTable(named);
    if (!table)
        table = &tables.DefaultDropTable();
    const auto levelAt = [this](int delta) {
        return std::clamp(_profile->PlayerLevel() + delta, 1, ItemDefGenerator::MaxItemLevel);
    };
    const int level = Random::Range(levelAt(wanted.MinDeltaLevel()), levelAt(wanted.MaxDeltaLevel()) + 1);
    const Data::ItemCategoryType category =
        wanted.ItemCategory() ? *wanted.ItemCategory() : ItemDefGenerator::GetRandomItemCategoryType(*table);
    const auto kind = table->TryGetRandomResId(category, level, offeredKinds);
    if (!kind)
        return {};
    return RolledItemRecipe{.ItemCategory = category,
                            .MinItemRarity = wanted.MinRarity(),
                            .MaxItemRarity = wanted.MaxRarity(),
                            .ResId = *kind,
                            .ItemGenContext = {.DropTable = table,
                                               .MinItemLevel = level,
                                               .MaxItemLevel = level,
                                               .MagicFindBonus = wanted.MagicFindBonus()}};
}

std::shared_ptr<ShopOffer> CavernShopOffersProvider::MakeSpecificOffer(const Data::ShopConfigData& shop,
                                                                       const RolledItemRecipe& recipe) const
{
    const ItemInstanceDefinition item = ItemDefGenerator(*_library).GenerateSpecificItem(recipe);
    std::shared_ptr<IItemInstance> made = ItemInstanceFactory(*_library).TryCreateItem(item);
    if (!made || item.ItemCategory == Data::ItemCategoryType::GorvaldAbility) { // abilities come with their Gorvald
        Log::Error(std::string("Failed to create item instance for definition: ") +
                   Data::EnumNameItemCategoryType(item.ItemCategory) + ": " + item.ResourceId);
        return nullptr;
    }
    auto offer = MakeOffer(shop);
    offer->Price = ItemAppraiser::AppraiseItemPurchaseValue(item, CurrencyType::Basic, shop.PriceMultiplier());
    offer->For = std::move(made);
    return offer;
}
