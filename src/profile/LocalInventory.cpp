#include "profile/LocalInventory.h"

#include "data/forms/IdList.h"

#include <stdexcept>

using Data::ItemCategoryType;

namespace
{
template <class List>
auto Find(const List& items, std::string_view instanceId) -> std::remove_cvref_t<decltype(*items.begin())>
{
    for (const auto& item : items)
        if (item->ItemDef.InstanceId == instanceId)
            return item;
    return nullptr;
}
} // namespace

std::shared_ptr<SlugItemInstance> LocalInventory::TryGetSlugInstance(std::string_view instanceId) const
{
    return Find(_slugs, instanceId);
}
std::shared_ptr<BuildingItemInstance> LocalInventory::TryGetBuildingInstance(std::string_view instanceId) const
{
    return Find(_buildings, instanceId);
}
std::shared_ptr<GorvaldItemInstance> LocalInventory::TryGetGorvaldInstance(std::string_view instanceId) const
{
    return Find(_gorvalds, instanceId);
}

const ItemInstanceCollection& LocalInventory::GetItemCollection(ItemCategoryType category) const
{
    return _collections[static_cast<std::size_t>(category)];
}

LocalInventory::Item LocalInventory::TryGetItemInstance(ItemCategoryType category, std::string_view instanceId) const
{
    return Find(AllItems(category), instanceId);
}

const ReactiveProperty<int>& LocalInventory::Balance(CurrencyType currency) const
{
    switch (currency) {
    case CurrencyType::Basic:
        return _currencyBasic;
    case CurrencyType::Premium:
        return _currencyPremium;
    }
    throw std::out_of_range("Unrecognized currency type: " + std::to_string(static_cast<int>(currency)));
}

void LocalInventory::SetCurrency(CurrencyType currency, int newTotal)
{
    const int before = GetCurrencyAmount(currency);
    Balance(currency).Set(newTotal);
    _currencyChanged.Publish({currency, newTotal - before, newTotal});
}

template <class Kind>
void LocalInventory::Add(Items<Kind>& items, std::shared_ptr<Kind> item)
{
    if (!item)
        return;
    items.Add(item);
    _collections[static_cast<std::size_t>(item->ItemDef.ItemCategory)].AddItem(item);
    _itemAdded.Publish(item);
}

template <class Kind>
void LocalInventory::Delete(Items<Kind>& items, std::string_view instanceId)
{
    const std::shared_ptr<Kind> item = Find(items, instanceId);
    if (!item)
        return;
    items.Remove(item);
    Loadouts.RemoveItem(*item);
    _collections[static_cast<std::size_t>(item->ItemDef.ItemCategory)].RemoveItem(item);
    _itemRemoved.Publish(item);
}

void LocalInventory::AddSlug(std::shared_ptr<SlugItemInstance> slug)
{
    Add(_slugs, std::move(slug));
}
void LocalInventory::AddBuilding(std::shared_ptr<BuildingItemInstance> building)
{
    Add(_buildings, std::move(building));
}
void LocalInventory::AddGorvald(std::shared_ptr<GorvaldItemInstance> gorvald)
{
    Add(_gorvalds, std::move(gorvald));
}

void LocalInventory::DeleteItem(ItemCategoryType category, const std::string& instanceId)
{
    switch (category) {
    case ItemCategoryType::Unit:
        for (const auto& building : _buildings)
            Data::RemoveFirst(building->EquippedSlugIds, instanceId);
        return Delete(_slugs, instanceId);
    case ItemCategoryType::Building:
        return Delete(_buildings, instanceId);
    case ItemCategoryType::Gorvald:
        return Delete(_gorvalds, instanceId);
    case ItemCategoryType::GorvaldAbility:
        return;
    }
}

void LocalInventory::EquipSlugIntoBuilding(const std::string& slugInstanceId, std::string_view buildingInstanceId)
{
    if (const auto building = TryGetBuildingInstance(buildingInstanceId))
        building->EquippedSlugIds.push_back(slugInstanceId);
}
void LocalInventory::RemoveSlugFromBuilding(const std::string& slugInstanceId, std::string_view buildingInstanceId)
{
    if (const auto building = TryGetBuildingInstance(buildingInstanceId))
        Data::RemoveFirst(building->EquippedSlugIds, slugInstanceId);
}
