#pragma once
#include "items/instances/ItemInstanceCollection.h"
#include "items/loadouts/PlayerItemLoadout.h"
#include "items/prices/PurchasePrice.h"
#include "profile/LocalLoadouts.h"
#include "profile/SavedValue.h"
#include "reactive/ReactiveList.h"
#include "reactive/ReactiveProperty.h"

class ItemInstanceFactory;
namespace Data
{
struct LocalSaveDataT;
} // namespace Data

struct CurrencyChange {
    CurrencyType Currency{};
    int Delta = 0;
    int NewTotal = 0;
};

// What the player owns: currencies, slugs, buildings, Gorvalds and saved loadouts. Abilities belong to their Gorvald.
// All of it stands in the save; items are objects made from their records there.
class LocalInventory final : public IOwnedItems
{
public:
    using Item = std::shared_ptr<IItemInstance>;
    template <class Kind>
    using Items = ReactiveList<std::shared_ptr<Kind>>; // in the order in which they came

    explicit LocalInventory(Data::LocalSaveDataT& save);
    void Load(const ItemInstanceFactory& items); // makes the save's items, in place of those that are there

    LocalLoadouts Loadouts;

    const SavedValue<int>& CurrencyBasic() const { return _currencyBasic; }
    const SavedValue<int>& CurrencyPremium() const { return _currencyPremium; }
    const Observable<CurrencyChange>& OnCurrencyChanged() const { return _currencyChanged; }
    int GetCurrencyAmount(CurrencyType currency) const { return Balance(currency); }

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

    // Only the operations of the profile change it, and save it.
    void SetCurrency(CurrencyType currency, int newTotal);
    void ModifyCurrency(CurrencyType currency, int deltaAmount);
    // One that the game doesn't know stands in the save only, and abilities come with their Gorvald.
    void AddItem(const Data::ItemInstanceDataT& item, const ItemInstanceFactory& items);
    // Nothing happens for no item, nor for an id that no item bears.
    void AddSlug(const std::shared_ptr<SlugItemInstance>& slug);
    void AddBuilding(const std::shared_ptr<BuildingItemInstance>& building);
    void AddGorvald(const std::shared_ptr<GorvaldItemInstance>& gorvald);
    void DeleteItem(Data::ItemCategoryType category, const std::string& instanceId); // a slug leaves its buildings, too
    void EquipSlugIntoBuilding(const std::string& slugInstanceId, std::string_view buildingInstanceId);
    void RemoveSlugFromBuilding(const std::string& slugInstanceId, std::string_view buildingInstanceId);
    void EquipAbilityIntoGorvald(const std::string& abilityId, std::string_view gorvaldInstanceId);
    void RemoveAbilityIntoGorvald(const std::string& abilityId, std::string_view gorvaldInstanceId);

private:
    using Records = std::vector<Data::ItemInstanceDataT>;
    Records& RecordsOf(Data::ItemCategoryType category); // not of abilities
    int& Balance(CurrencyType currency) const;
    void Show(Data::ItemInstanceDataT& record, const ItemInstanceFactory& items);
    template <class Kind>
    void Show(Items<Kind>& items, const std::shared_ptr<Kind>& item);
    template <class Kind>
    void Delete(Items<Kind>& items, const std::string& instanceId);
    template <class Kind>
    void Hide(Items<Kind>& items, const std::shared_ptr<Kind>& item);
    void SaveChildren(const IItemInstance& item, const std::vector<std::string>& childrenIds);

    Data::LocalSaveDataT& _save;
    Subject<Unit> _changed;
    SavedValue<int> _currencyBasic, _currencyPremium;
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
