#pragma once
#include "items/instances/ItemInstances.h"
#include "reactive/Subject.h"

#include <memory>

// The items of one category that a player owns, in the order in which they came. It tells whoever listens what comes
// and goes.
class ItemInstanceCollection
{
public:
    using Item = std::shared_ptr<IItemInstance>;

    explicit ItemInstanceCollection(Data::ItemCategoryType category) : ItemCategory(category) {}

    const Data::ItemCategoryType ItemCategory;
    const std::vector<Item>& AllItems() const { return _items; }
    const Observable<Item>& OnItemAdded() const { return _added; }
    const Observable<Item>& OnItemRemoved() const { return _removed; }

    void AddItem(const Item& item)
    {
        _items.push_back(item);
        _added.Publish(item);
    }
    void RemoveItem(const Item& item)
    {
        const auto place = std::ranges::find(_items, item);
        if (place != _items.end())
            _items.erase(place);
        _removed.Publish(item);
    }

private:
    std::vector<Item> _items;
    Subject<Item> _added;
    Subject<Item> _removed;
};
