#pragma once
#include "reactive/Event.h"
#include "sim/entities/BaseEntity.h"
#include "sim/state/State.h"

#include <cstdint>
#include <deque>
#include <stdexcept>
#include <utility>
#include <vector>

namespace QvSim
{

// What the registry knows of a table without knowing its entities' class.
class IEntityTable
{
public:
    virtual ~IEntityTable() = default;
    virtual std::uint16_t TypeId() const = 0;
    virtual int Count() const = 0;
    virtual BaseEntity& EntityAt(int index) = 0;
    virtual BaseEntity* TryGetBase(EntityRef ref) = 0;
    virtual bool TryMarkForRecycle(EntityRef ref) = 0;
    virtual void RecycleAllMarked() = 0;
};

// All entities of one kind: a pool made at set-up, of which the first Count() in dense order are live.
// That order is part of the battle's result. Recycling one moves the last live entity into its place.
// An entity class names its table: `static constexpr std::uint16_t TypeId` and `static constexpr int PoolSize`.
template <class T>
class EntityTable final : public IEntityTable
{
public:
    // Makes the pool by calling `construct(std::deque<T>&)` once for each entity, which emplaces exactly one.
    template <class Construct>
    void Populate(Construct construct);
    void Populate()
    {
        Populate([](std::deque<T>& pool) { pool.emplace_back(); });
    }

    std::uint16_t TypeId() const override { return T::TypeId; }
    int Count() const override { return _count; } // marked entities count until the frame ends
    bool HasRoom() const { return _count < static_cast<int>(_order.size()); }
    T& operator[](int index) const { return *_order[index]; }
    BaseEntity& EntityAt(int index) override { return (*this)[index]; }

    T* TryCreateNew(); // none when the pool is used up
    T* TryGet(EntityRef ref) const;
    BaseEntity* TryGetBase(EntityRef ref) override { return TryGet(ref); }
    bool TryMarkForRecycle(EntityRef ref) override; // false when it is marked already or gone
    void RecycleAllMarked() override;
    bool RecycleNow(EntityRef ref); // without waiting for the end of the frame, so never while the table is walked

    Event<T&> OnEntityCreated;  // not configured yet
    Event<T&> OnEntityRecycled; // once it is marked

    // To be walked: the live entities that the predicate accepts, in dense order. One made meanwhile comes last.
    template <class Predicate>
    class Sequence;
    template <class Predicate>
    Sequence<Predicate> Where(Predicate accepts) const
    {
        return Sequence<Predicate>(*this, std::move(accepts));
    }
    auto Active() const // what most loops want: all but those that end with this frame
    {
        return Where([](const T& entity) { return !entity.IsMarkedForDestroy(); });
    }

private:
    struct Entry {
        std::uint16_t GenerationId = 0;
        int DataIndex = 0;
    };

    void Recycle(std::uint16_t id);

    std::deque<T> _pool;
    std::vector<T*> _order;
    std::vector<Entry> _entries; // by instance id; 0 names nothing
    std::vector<std::uint16_t> _freeIds;
    std::vector<std::uint16_t> _markedIds;
    std::uint16_t _nextNewId = 1;
    int _count = 0;

public:
    using State = StateOf<&EntityTable::_freeIds, &EntityTable::_nextNewId>; // beside the entities: who comes next
};

template <class T>
template <class Predicate>
class EntityTable<T>::Sequence
{
public:
    Sequence(const EntityTable& table, Predicate accepts) : _table(table), _accepts(std::move(accepts)) {}

    struct End {
    };
    class Iterator
    {
    public:
        explicit Iterator(const Sequence& sequence) : _sequence(sequence) { SkipOthers(); }
        T& operator*() const { return _sequence._table[_index]; }
        void operator++()
        {
            ++_index;
            SkipOthers();
        }
        bool operator==(End) const { return _index >= _sequence._table.Count(); }

    private:
        void SkipOthers()
        {
            while (_index < _sequence._table.Count() && !_sequence._accepts(_sequence._table[_index]))
                ++_index;
        }
        const Sequence& _sequence;
        int _index = 0;
    };
    Iterator begin() const { return Iterator(*this); }
    End end() const { return {}; }
    int Count() const
    {
        int count = 0;
        for (Iterator i = begin(); i != end(); ++i)
            ++count;
        return count;
    }

private:
    const EntityTable& _table;
    Predicate _accepts;
};

template <class T>
template <class Construct>
void EntityTable<T>::Populate(Construct construct)
{
    if (!_pool.empty())
        throw std::logic_error("Table already populated");
    for (int i = 0; i < T::PoolSize; ++i)
        construct(_pool);
    for (T& entity : _pool)
        _order.push_back(&entity);
    _entries.resize(_pool.size() + 1);
    _freeIds.reserve(_pool.size());
    _markedIds.reserve(_pool.size());
}

template <class T>
T* EntityTable<T>::TryCreateNew()
{
    if (!HasRoom())
        return nullptr;
    std::uint16_t id = _nextNewId;
    if (_freeIds.empty()) {
        ++_nextNewId;
    } else {
        id = _freeIds.back();
        _freeIds.pop_back();
    }
    T& entity = (*this)[_count];
    _entries[id].DataIndex = _count++;
    entity._isMarked = false;
    entity.Ref = EntityRef(T::TypeId, _entries[id].GenerationId, id);
    OnEntityCreated.Publish(entity);
    return &entity;
}

// Orders may name anything, also what never was: the entity itself has the last word.
template <class T>
T* EntityTable<T>::TryGet(EntityRef ref) const
{
    const std::size_t id = ref.InstanceId();
    const int index = id < _entries.size() ? _entries[id].DataIndex : _count;
    return index < _count && (*this)[index].Ref == ref ? &(*this)[index] : nullptr;
}

template <class T>
bool EntityTable<T>::TryMarkForRecycle(EntityRef ref)
{
    T* entity = TryGet(ref);
    if (!entity || entity->_isMarked)
        return false;
    entity->_isMarked = true;
    _markedIds.push_back(ref.InstanceId());
    entity->OnDestroy();
    OnEntityRecycled.Publish(*entity);
    return true;
}

template <class T>
void EntityTable<T>::RecycleAllMarked()
{
    for (const std::uint16_t id : _markedIds)
        Recycle(id);
    _markedIds.clear();
}

template <class T>
void EntityTable<T>::Recycle(std::uint16_t id)
{
    Entry& entry = _entries[id];
    const int last = --_count;
    std::swap(_order[entry.DataIndex], _order[last]);
    _entries[(*this)[entry.DataIndex].Ref.InstanceId()].DataIndex = entry.DataIndex;
    ++entry.GenerationId;
    _freeIds.push_back(id);
}

template <class T>
bool EntityTable<T>::RecycleNow(EntityRef ref)
{
    if (!TryGet(ref))
        return false;
    TryMarkForRecycle(ref);
    std::erase(_markedIds, ref.InstanceId());
    Recycle(ref.InstanceId());
    return true;
}

} // namespace QvSim
