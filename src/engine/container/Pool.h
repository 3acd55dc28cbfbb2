#pragma once
#include "engine/container/Factory.h"

// Any pool, as seen by those who fill pools.
class IMemoryPool
{
public:
    virtual ~IMemoryPool() = default;
    virtual int TotalCount() const = 0; // waiting or handed out
    virtual void ExpandBy(int count) = 0;
};

// How a pool makes its items, and how many it has from the start.
template <class Item>
class PoolItems : public Maker<Item>
{
public:
    Maker<Item>& FirstSize(int count)
    {
        Count = count;
        return *this;
    }
    int Count = 0;
};

// Keeps items that come and go often. The one that came back last goes out first; an empty pool grows by one.
// Derived pools say in the hooks what happens to an item.
template <class Item, class... Arguments>
class Pool : public Injectable, public IMemoryPool
{
public:
    using ItemType = Item;

    ~Pool() override = default;

    Item& Spawn(Arguments... arguments)
    {
        while (!_waiting.empty() && IsGone(_waiting.back())) {
            _waiting.pop_back();
            --_totalCount;
        }
        if (_waiting.empty())
            ExpandBy(1);
        Item& item = *_waiting.back().Object;
        _waiting.pop_back();
        OnSpawned(item);
        Reinitialize(std::forward<Arguments>(arguments)..., item);
        return item;
    }
    void Despawn(Item& item)
    {
        if (std::ranges::any_of(_waiting, [&](const Waiting& one) { return one.Object == &item && !IsGone(one); }))
            throw std::logic_error("This item is in its pool already");
        Keep(item);
        OnDespawned(item);
    }

    int TotalCount() const override { return _totalCount; }
    void ExpandBy(int count) override
    {
        for (int i = 0; i < count; i++) {
            Item* item = Items.Make(*_services);
            if (!item)
                throw std::logic_error("The template of this pool has no such component");
            Keep(*item);
            ++_totalCount;
            OnCreated(*item);
        }
    }
    void Clear() // drops the items that wait
    {
        _totalCount -= static_cast<int>(_waiting.size());
        for (const Waiting& item : std::exchange(_waiting, {}))
            if (!IsGone(item))
                OnDestroyed(*item.Object);
    }

    void Fill(Container& services)
    {
        _services = &services;
        ExpandBy(Items.Count);
    }

    PoolItems<Item> Items;

protected:
    virtual void OnCreated(Item&) {}
    virtual void OnSpawned(Item&) {}
    virtual void Reinitialize(Arguments..., Item&) {}
    virtual void OnDespawned(Item&) {} // it is among the waiting ones already
    virtual void OnDestroyed(Item&) {}

private:
    struct Waiting {
        Item* Object;
        Handle<Component> AsComponent; // that somebody may destroy meanwhile
    };
    void Keep(Item& item)
    {
        Waiting& waiting = _waiting.emplace_back(Waiting{&item, {}});
        if constexpr (std::derived_from<Item, Component>)
            waiting.AsComponent = &item;
    }
    static bool IsGone(const Waiting& item) { return std::derived_from<Item, Component> && !item.AsComponent; }

    Container* _services = nullptr;
    std::vector<Waiting> _waiting;
    int _totalCount = 0;
};

template <class PoolClass, class... Interfaces>
PoolItems<typename PoolClass::ItemType>& Container::BindPool(std::string_view id)
{
    auto made = std::make_unique<PoolClass>();
    PoolClass& pool = *made;
    Bind<PoolClass, IMemoryPool, Interfaces...>(id).Own(std::move(made)).Eager().Then([&pool](Container& services) {
        pool.Fill(services);
    });
    return pool.Items;
}
