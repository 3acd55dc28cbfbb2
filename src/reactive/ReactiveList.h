/*
 * Wraps a vector and publishes each change after making it, so handlers already see the new state.
 * Add, Remove and Clear all go through Insert or RemoveAt, which tell the item with its index
 * first, then the count. Indices are not checked: Insert takes 0 to Count(), RemoveAt needs one
 * below Count().
 */
#pragma once
#include "reactive/Subject.h"

template <class T>
struct ListChange {
    std::size_t Index;
    T Item;
};

// A list that tells what is added and removed, once it is. The streams tell changes only.
template <class T>
class ReactiveList
{
public:
    ReactiveList() = default;
    explicit ReactiveList(std::vector<T> items) : _items(std::move(items)) {}

    std::size_t Count() const { return _items.size(); }
    const T& operator[](std::size_t index) const { return _items[index]; }
    const std::vector<T>& Items() const { return _items; }
    auto begin() const { return _items.begin(); }
    auto end() const { return _items.end(); }
    bool Contains(const T& item) const { return std::find(begin(), end(), item) != end(); }

    void Add(T item) { Insert(Count(), std::move(item)); }
    void Insert(std::size_t index, T item)
    {
        _items.insert(_items.begin() + static_cast<std::ptrdiff_t>(index), item);
        _added.Publish({index, std::move(item)});
        // Read anew, as a handler of the added item may have changed the list: if it adds a second
        // item to a list of one, both calls tell 2.
        _count.Publish(Count());
    }
    void RemoveAt(std::size_t index)
    {
        // Taken out before the erase, since handlers get the item when the list no longer holds
        // it.
        T item = std::move(_items[index]);
        _items.erase(_items.begin() + static_cast<std::ptrdiff_t>(index));
        _removed.Publish({index, std::move(item)});
        _count.Publish(Count());
    }
    // The first that equals it. False when there is none.
    bool Remove(const T& item)
    {
        const auto found = std::find(begin(), end(), item);
        if (found == end())
            return false;
        RemoveAt(static_cast<std::size_t>(found - begin()));
        return true;
    }
    void Clear() // the last first
    {
        // Three items go as indices 2, 1, 0, so no remaining item has to shift.
        while (!_items.empty())
            RemoveAt(Count() - 1);
    }

    Observable<ListChange<T>> Added() const { return _added; }
    Observable<ListChange<T>> Removed() const { return _removed; }
    Observable<std::size_t> CountChanges() const { return _count; }

private:
    std::vector<T> _items;
    Subject<ListChange<T>> _added;
    Subject<ListChange<T>> _removed;
    Subject<std::size_t> _count;
};
