#include "profile/ProfileInterface.h"
#include "profile/saves/LocalSaveManager.h"

using Data::ItemCategoryType;
using Response = ProfileInterface::Response;

namespace
{
constexpr double LootMilliseconds = 100;

Data::ItemInstanceReferenceDataT Reference(const ItemInstanceDefinition& item)
{
    return {.Category = item.ItemCategory, .InstanceId = item.InstanceId};
}

std::vector<Data::ItemInstanceDataT> Stored(const std::vector<ItemInstanceDefinition>& items)
{
    std::vector<Data::ItemInstanceDataT> stored;
    for (const ItemInstanceDefinition& item : items)
        stored.push_back(item.ToItemInstanceData());
    return stored;
}

// The first one that the player's level allows, or else the first.
template <class Items>
auto FirstToFightWith(const Items& owned, int playerLevel)
{
    return *std::ranges::min_element(owned, {},
                                     [playerLevel](const auto& item) { return item->ItemDef.ItemLevel > playerLevel; });
}
} // namespace

Task<Response> ProfileInterface::SellItem(const ItemInstanceDefinition& item, int price)
{
    return Run({
        .Changes = {.ItemsDeleted = {{Reference(item)}}, .CurrencyBasicReceived = {{{.Amount = price}}}},
        .Refuse = [=, this] { return RefuseLoss({item}); },
    });
}

Task<Response> ProfileInterface::BuyItem(const ItemInstanceDefinition& item, int price, const std::string& source)
{
    const PurchasePrice cost{CurrencyType::Basic, price};
    return Run({
        .Changes = {.CurrencyBasicSpent = {{{.Amount = price}}}, .ItemsReceived = Stored({item})},
        .Refuse = [=, this] { return RefusePurchase({item}, cost); },
        .Also = [=, this] { _analytics.ReportBuyItem(item, cost, source); },
    });
}

Task<Response> ProfileInterface::CraftItem(const std::vector<ItemInstanceDefinition>& used,
                                           const ItemInstanceDefinition& result, int price)
{
    const PurchasePrice cost{CurrencyType::Basic, price};
    Operation operation{
        .Changes = {.CurrencyBasicSpent = {{{.Amount = price}}},
                    .ItemsReceived = Stored({result}),
                    .ItemsDeleted = std::vector<Data::ItemInstanceReferenceDataT>()},
        .Refuse =
            [=, this] {
                const std::int32_t error = RefuseLoss(used, &result);
                return error == ProfileError::None ? RefusePurchase({result}, cost) : error;
            },
        .Also = [=, this] { _analytics.ReportBuyItem(result, cost, "craft"); },
    };
    for (const ItemInstanceDefinition& item : used)
        operation.Changes.ItemsDeleted->push_back(Reference(item));
    return Run(std::move(operation));
}

Task<Response> ProfileInterface::PurchaseCaravanOffer(const std::vector<ItemInstanceDefinition>& items, int price,
                                                      int offerIndex)
{
    const auto place = static_cast<std::size_t>(offerIndex);
    return Run({
        .Changes = {.CurrencyBasicSpent = {{{.Amount = price}}}, .ItemsReceived = Stored(items)},
        .Refuse =
            [=, this] {
                if (offerIndex < 0)
                    throw std::out_of_range("There is no offer " + std::to_string(offerIndex));
                return RefusePurchase(items, {CurrencyType::Basic, price});
            },
        .Also =
            [=, this] {
                auto& purchases = _save.Data().ShopCaravanIndexPurchases;
                if (!purchases)
                    purchases.emplace();
                if (purchases->size() <= place)
                    purchases->resize(place + 1);
                ++(*purchases)[place];
                _analytics.ReportBuyCaravanOffer(items, price, offerIndex);
            },
    });
}

const std::vector<std::int32_t>& ProfileInterface::CaravanPurchasesIn(std::int64_t period)
{
    Data::LocalSaveDataT& save = _save.Data();
    const bool isNew = std::exchange(save.ShopCaravanPeriodIndex, period) != period;
    if (isNew || !save.ShopCaravanIndexPurchases)
        save.ShopCaravanIndexPurchases.emplace();
    return *save.ShopCaravanIndexPurchases;
}

Task<Response> ProfileInterface::PurchaseShopOffer(const std::string& shopId,
                                                   const std::vector<ItemInstanceDefinition>& items,
                                                   const PurchasePrice& price)
{
    Operation operation{
        .Changes = {.ItemsReceived = Stored(items)},
        .Refuse = [=, this] { return RefusePurchase(items, price); },
        .Also = [=, this] { _analytics.ReportBuyShopOffer(shopId, items, price); },
    };
    if (price.Currency == CurrencyType::Premium)
        operation.Changes.CurrencyPremiumSpent = {{.Amount = price.Cost}};
    else
        operation.Changes.CurrencyBasicSpent = {{.Amount = price.Cost}};
    return Run(std::move(operation));
}

Task<Response> ProfileInterface::BuyLoot(const LootContext& context, int price, bool addXP)
{
    Profile::XResponseT changes = _rewards.GenerateDebugRewards(context, addXP);
    changes.CurrencyBasicSpent = {{.Amount = price}};
    return Run({
        .Changes = std::move(changes),
        .Milliseconds = LootMilliseconds,
        .Refuse = [=, this] { return RefusePayment(CurrencyType::Basic, price); },
    });
}

Task<Response> ProfileInterface::DeleteItem(const IItemInstance& item)
{
    return Run({.Changes = {.ItemsDeleted = {{Reference(item.ItemDef)}}}});
}

Task<Response> ProfileInterface::EquipSlugIntoBuilding(const std::shared_ptr<BuildingItemInstance>& building,
                                                       const SlugItemInstance& slug)
{
    return Run({
        .Changes = {.UnitEquipped = {{{.UnitInstanceId = slug.ItemDef.InstanceId,
                                       .BuildingInstanceId = building->ItemDef.InstanceId}}}},
        .Refuse =
            [building] {
                return std::ssize(building->EquippedSlugIds) < building->Slots ? ProfileError::None
                                                                               : ProfileError::NoFreeSlugSlot;
            },
    });
}

Task<Response> ProfileInterface::RemoveSlugFromBuilding(const BuildingItemInstance& building,
                                                        const SlugItemInstance& slug)
{
    return Run({.Changes = {.UnitRemoved = {{{.UnitInstanceId = slug.ItemDef.InstanceId,
                                              .BuildingInstanceId = building.ItemDef.InstanceId}}}}});
}

Task<bool> ProfileInterface::EquipAbilityIntoGorvald(const Profile::XGorvaldAbilityEquippedT& equipped)
{
    _profile.Inventory.EquipAbilityIntoGorvald(equipped.AbilityInstanceId.value_or(""),
                                               equipped.GorvaldInstanceId.value_or(""));
    return _save.Save();
}

Task<bool> ProfileInterface::RemoveAbilityFromGorvald(const Profile::XGorvaldAbilityRemovedT& removed)
{
    _profile.Inventory.RemoveAbilityIntoGorvald(removed.AbilityInstanceId.value_or(""),
                                                removed.GorvaldInstanceId.value_or(""));
    return _save.Save();
}

Task<bool> ProfileInterface::SaveLoadout(int index, const PlayerItemLoadout& loadout)
{
    _profile.Inventory.Loadouts.SetLoadout(index, loadout.CreateSavedLoadout());
    return _save.Save();
}

void ProfileInterface::SaveFirstLoadout()
{
    ILocalInventory& owned = _profile.Inventory;
    const auto saved = owned.Loadouts.AllSavedLoadouts();
    PlayerItemLoadout loadout;
    if (!saved.empty())
        loadout = PlayerItemLoadout(saved.front(), owned, _items);
    if (loadout.IsValid())
        return;
    if (!loadout.Gorvald && owned.AllGorvalds().Count() > 0)
        loadout.Gorvald = FirstToFightWith(owned.AllGorvalds(), _profile.PlayerLevel());
    if (loadout.Slugs.NumEquipped() == 0 && owned.AllSlugs().Count() > 0)
        loadout.Slugs.Set(FirstToFightWith(owned.AllSlugs(), _profile.PlayerLevel()), 0);
    SaveLoadout(0, loadout).Forget();
}
