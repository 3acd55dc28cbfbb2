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
    SeededRandom random(seed); // for how many there are, and nothing that depends on the player
    const auto add = [&offers](std::shared_ptr<ShopOffer> offer) {
        if (offer)
            offers.push_back(std::move(offer));
    };
    for (const auto* wanted : Data::Each((*drawn)->SpecificItemGenerators()))
        for (int left = DrawBetween(random, wanted->MinNum(), wanted->MaxNum()); left > 0; --left)
            add(MakeSpecificOffer(shop, *wanted));
    for (const auto* wanted : Data::Each((*drawn)->GambleItemGenerators()))
        for (int left = DrawBetween(random, wanted->MinNum(), wanted->MaxNum()); left > 0; --left)
            add(MakeGambleOffer(shop, *wanted));
    return offers;
}

RolledItemRecipe CavernShopOffersProvider::MakeRecipe(const Data::ShopConfigData& shop,
                                                      const Data::ShopItemGeneratorData& wanted) const
{
    const std::string table = Data::Text(shop.DropTableId());
    const int level = _profile->PlayerLevel(), highest = ItemDefGenerator::MaxItemLevel;
    RolledItemRecipe recipe;
    if (wanted.ItemCategory())
        recipe.ItemCategory = *wanted.ItemCategory();
    recipe.MinItemRarity = wanted.MinRarity();
    recipe.MaxItemRarity = wanted.MaxRarity();
    recipe.ItemGenContext = {.DropTable =
                                 table.empty() ? nullptr : ItemDropTableHolder(*_library).GetItemDropTable(table),
                             .MinItemLevel = std::clamp(level + wanted.MinDeltaLevel(), 1, highest),
                             .MaxItemLevel = std::clamp(level + wanted.MaxDeltaLevel(), 1, highest),
                             .MagicFindBonus = wanted.MagicFindBonus()};
    return recipe;
}

std::shared_ptr<ShopOffer> CavernShopOffersProvider::MakeSpecificOffer(const Data::ShopConfigData& shop,
                                                                       const Data::ShopItemGeneratorData& wanted) const
{
    const ItemInstanceDefinition item = ItemDefGenerator(*_library).GenerateSpecificItem(MakeRecipe(shop, wanted));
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

std::shared_ptr<ShopOffer> CavernShopOffersProvider::MakeGambleOffer(const Data::ShopConfigData& shop,
                                                                     const Data::ShopItemGeneratorData& wanted) const
{
    RolledItemRecipe recipe = MakeRecipe(shop, wanted);
    ItemGenerationContext& context = recipe.ItemGenContext;
    context.MinItemLevel = context.MaxItemLevel = Random::Range(context.MinItemLevel, context.MaxItemLevel + 1);
    const ItemDropTable& table =
        context.DropTable ? *context.DropTable : ItemDropTableHolder(*_library).DefaultDropTable();
    if (!recipe.ItemCategory)
        recipe.ItemCategory = ItemDefGenerator::GetRandomItemCategoryType(table);
    if (recipe.ItemCategory == Data::ItemCategoryType::GorvaldAbility)
        return nullptr;
    recipe.ResId = table.TryGetRandomResId(*recipe.ItemCategory, context.MinItemLevel).value_or("");

    auto offer = MakeOffer(shop);
    offer->Price = ItemAppraiser::AppraiseItemPurchaseValue(recipe, CurrencyType::Basic, shop.PriceMultiplier());
    offer->For = std::move(recipe);
    return offer;
}
