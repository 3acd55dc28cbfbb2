#pragma once
#include "items/instances/ItemInstanceCollection.h"
#include "items/loadouts/PlayerItemLoadout.h"
#include "items/prices/PurchasePrice.h"
#include "profile/LocalLoadouts.h"
#include "reactive/ReactiveList.h"
#include "reactive/ReactiveProperty.h"

struct CurrencyChange {
    CurrencyType Currency{};
    int Delta = 0;
    int NewTotal = 0;
};

// What the player owns: currencies, slugs, buildings, Gorvalds and saved loadouts. Abilities belong to their Gorvald.
class LocalInventory final : public IOwnedItems
{
public:
    using Item = std::shared_ptr<IItemInstance>;
    template <class Kind>
    using Items = ReactiveList<std::shared_ptr<Kind>>; // in the order in which they came

    explicit LocalInventory(LocalLoadouts::Records& savedLoadouts) : Loadouts(savedLoadouts) {}

    LocalLoadouts Loadouts;

    const ReadOnlyReactiveProperty<int>& CurrencyBasic() const { return _currencyBasic; }
    const ReadOnlyReactiveProperty<int>& CurrencyPremium() const { return _currencyPremium; }
    const Observable<CurrencyChange>& OnCurrencyChanged() const { return _currencyChanged; }
    int GetCurrencyAmount(CurrencyType currency) const { return Balance(currency).Value(); }

    const Items<SlugItemInstance>& AllSlugs() const { return _slugs; }
    const Items<BuildingItemInstance>& AllBuildings() const { return _buildings; }
    const Items<GorvaldItemInstance>& AllGorvalds() const { return _gorvalds; }
    std::shared_ptr<SlugItemInstance> TryGetSlugInstance(std::string_view instanceId) const override;
    std::shared_ptr<BuildingItemInstance> TryGetBuildingInstance(std::string_view instanceId) const override;
    std::shared_ptr<GorvaldItemInstance> TryGetGorvaldInstance(std::string_view instanceId) const override;

    // The same items, whatever their kind. There are no abilities among them.
    const ItemInstanceCollection& GetItemCollection(Data::ItemCategoryType category) const;
    const std::vector<Item>& AllItems(Data::ItemCategoryType category) const
    {
        return GetItemCollection(category).AllItems();
    }
    Item TryGetItemInstance(Data::ItemCategoryType category, std::string_view instanceId) const;
    const Observable<Item>& OnItemAdded() const { return _itemAdded; }
    const Observable<Item>& OnItemRemoved() const { return _itemRemoved; } // it is in no saved loadout any more

    // Only the operations of the profile change it, together with the save.
    void SetCurrency(CurrencyType currency, int newTotal);
    // Nothing happens for no item, nor for an id that no item bears.
    void AddSlug(std::shared_ptr<SlugItemInstance> slug);
    void AddBuilding(std::shared_ptr<BuildingItemInstance> building);
    void AddGorvald(std::shared_ptr<GorvaldItemInstance> gorvald);
    void DeleteItem(Data::ItemCategoryType category, const std::string& instanceId); // a slug leaves its buildings, too
    void EquipSlugIntoBuilding(const std::string& slugInstanceId, std::string_view buildingInstanceId);
    void RemoveSlugFromBuilding(const std::string& slugInstanceId, std::string_view buildingInstanceId);

private:
    const ReactiveProperty<int>& Balance(CurrencyType currency) const;
    template <class Kind>
    void Add(Items<Kind>& items, std::shared_ptr<Kind> item);
    template <class Kind>
    void Delete(Items<Kind>& items, std::string_view instanceId);

    ReactiveProperty<int> _currencyBasic;
    ReactiveProperty<int> _currencyPremium;
    Subject<CurrencyChange> _currencyChanged;
    Items<SlugItemInstance> _slugs;
    Items<BuildingItemInstance> _buildings;
    Items<GorvaldItemInstance> _gorvalds;
    ItemInstanceCollection _collections[4] = {
        ItemInstanceCollection(Data::ItemCategoryType::Unit),
        ItemInstanceCollection(Data::ItemCategoryType::Gorvald),
        ItemInstanceCollection(Data::ItemCategoryType::GorvaldAbility),
        ItemInstanceCollection(Data::ItemCategoryType::Building),
    };
    Subject<Item> _itemAdded;
    Subject<Item> _itemRemoved;
};

using ILocalInventory = const LocalInventory; // for whoever may only look
