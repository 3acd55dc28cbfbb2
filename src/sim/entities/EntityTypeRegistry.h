#pragma once
#include "sim/entities/EntityTable.h"

#include <array>
#include <memory>

namespace QvSim
{

// All entity tables of a battle, by type id.
class EntityTypeRegistry
{
public:
    template <class T>
    EntityTable<T>& Table() // makes the table, still without its pool, when it is first asked for
    {
        std::unique_ptr<IEntityTable>& table = _tables[T::TypeId];
        if (!table) {
            table = std::make_unique<EntityTable<T>>();
            _inOrder.push_back(table.get());
        }
        return static_cast<EntityTable<T>&>(*table);
    }
    template <class T>
    T* Get(EntityRef ref) // none when the entity is gone or of another kind
    {
        return Table<T>().TryGet(ref);
    }
    BaseEntity* GetBase(EntityRef ref) const
    {
        IEntityTable* table = ref.TypeId() < _tables.size() ? _tables[ref.TypeId()].get() : nullptr;
        return table ? table->TryGetBase(ref) : nullptr;
    }

    void RecycleAllMarkedEntities()
    {
        for (IEntityTable* table : _inOrder)
            table->RecycleAllMarked();
    }
    IEntityTable* TryGetTable(std::uint16_t typeId) const // for the state hash and dumps
    {
        return typeId < _tables.size() ? _tables[typeId].get() : nullptr;
    }

    static constexpr std::uint16_t TypeIdLimit = 128;

private:
    std::array<std::unique_ptr<IEntityTable>, TypeIdLimit> _tables;
    std::vector<IEntityTable*> _inOrder;
};

} // namespace QvSim
