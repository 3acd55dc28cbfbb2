/*
 * Tries the tables that hold all entities, with two small kinds made for the purpose. A table has
 * a fixed number of places; an entity is first marked, then recycled, and its place goes to a
 * later one. A reference is made of type, generation and instance id, and it has to match in all
 * three to find anything. That is how an old reference is kept from finding whoever lives in its
 * place now.
 */
#include "sim/entities/EntityTypeRegistry.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
// Counts how often it was ended, so that a second end shows.
struct Pebble final : BaseEntity {
    static constexpr std::uint16_t TypeId = 7;
    static constexpr int PoolSize = 3;
    int Ends = 0;
    void OnDestroy() override { ++Ends; }
};

struct Boulder final : BaseEntity {
    static constexpr std::uint16_t TypeId = 8;
    static constexpr int PoolSize = 1;
};

// Lists the active entities in the order in which the table goes through them. Marked ones are
// left out, though they still count.
std::vector<int> InstanceIds(const EntityTable<Pebble>& table)
{
    std::vector<int> ids;
    for (const Pebble& pebble : table.Active())
        ids.push_back(pebble.Ref.InstanceId());
    return ids;
}
} // namespace

TEST(EntityTable, ReusesTheLastFreedPlaceUnderANewGeneration)
{
    EntityTypeRegistry registry;
    EntityTable<Pebble>& table = registry.Table<Pebble>();
    table.Populate();
    for (int i = 0; i < 3; ++i)
        table.TryCreateNew();
    EXPECT_EQ(table.TryCreateNew(), nullptr);
    EXPECT_EQ(InstanceIds(table), (std::vector{1, 2, 3}));

    // Copies, because the entities get new references when their places are used again.
    const EntityRef first = table[0].Ref;
    const EntityRef second = table[1].Ref;
    EXPECT_TRUE(table.TryMarkForRecycle(first));
    EXPECT_TRUE(table.TryMarkForRecycle(second));
    EXPECT_FALSE(table.TryMarkForRecycle(first)) << "it ends only once";
    EXPECT_EQ(table.TryGet(first)->Ends, 1);
    EXPECT_EQ(table.Count(), 3) << "it stays until the frame ends";
    EXPECT_EQ(InstanceIds(table), (std::vector{3}));

    registry.RecycleAllMarkedEntities();
    EXPECT_EQ(table.TryGet(first), nullptr);
    EXPECT_EQ(table.TryGet(EntityRef(Pebble::TypeId, 1, 1)), nullptr) << "nobody has been given this one yet";
    // The second was freed last and comes back first, now in generation 1.
    EXPECT_EQ(table.TryCreateNew()->Ref, EntityRef(Pebble::TypeId, 1, 2));
    EXPECT_EQ(table.TryCreateNew()->Ref, EntityRef(Pebble::TypeId, 1, 1));
    EXPECT_EQ(table.TryGet(first), nullptr) << "an old reference never finds the new entity";
    EXPECT_EQ(InstanceIds(table), (std::vector{3, 2, 1})) << "the last took the place of the first that went";
}

TEST(EntityTable, TellsOfEachLifeAndCanEndOneAtOnce)
{
    EntityTable<Pebble> table;
    table.Populate();
    std::string told;
    table.OnEntityCreated.Subscribe([&](Pebble& pebble) { told += "+" + std::to_string(pebble.Ref.InstanceId()); });
    table.OnEntityRecycled.Subscribe([&](Pebble& pebble) { told += "-" + std::to_string(pebble.Ref.InstanceId()); });
    const EntityRef first = table.TryCreateNew()->Ref;
    const EntityRef second = table.TryCreateNew()->Ref;
    table.TryMarkForRecycle(second);
    // Works for a marked entity and also for one that is not; the third call finds nobody and says
    // so.
    EXPECT_TRUE(table.RecycleNow(second));
    EXPECT_TRUE(table.RecycleNow(first));
    EXPECT_FALSE(table.RecycleNow(first));
    EXPECT_EQ(told, "+1+2-2-1");
    // The second was marked before it was recycled, and that mark must not end it again.
    table.RecycleAllMarked(); // nobody a second time
    EXPECT_EQ(table.Count(), 0);
    // The first was freed last, so its place is the next one given.
    EXPECT_EQ(table.TryCreateNew()->Ref.InstanceId(), 1);
}

TEST(EntityTable, AnswersOnlyReferencesOfItsOwnKind)
{
    EntityTypeRegistry registry;
    registry.Table<Pebble>().Populate();
    registry.Table<Boulder>().Populate();
    const EntityRef pebble = registry.Table<Pebble>().TryCreateNew()->Ref;
    // Has the same generation and instance id as the pebble, so only the type keeps the two apart.
    registry.Table<Boulder>().TryCreateNew();

    EXPECT_NE(registry.Get<Pebble>(pebble), nullptr);
    EXPECT_EQ(registry.Get<Boulder>(pebble), nullptr);
    EXPECT_EQ(registry.GetBase(pebble), registry.Get<Pebble>(pebble));
    // In turn: no reference, a place not yet given out, a generation to come, a type without a
    // table, and all bits set.
    for (const EntityRef unknown :
         {EntityRef(), EntityRef(7, 0, 2), EntityRef(7, 1, 1), EntityRef(99, 0, 1), EntityRef(~std::uint64_t{0})})
        EXPECT_EQ(registry.GetBase(unknown), nullptr) << unknown.GlobalId;
    EXPECT_THROW(registry.Table<Pebble>().Populate(), std::logic_error);
}
