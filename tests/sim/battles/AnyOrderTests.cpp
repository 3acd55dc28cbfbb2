/*
 * Throws random orders at two copies of one battle and checks that both end in the same state,
 * whatever the orders say. AnyOrders picks a command type and then fills its fields by their type,
 * mixing values that fit with some that don't. The fixed seeds make a failing run repeatable.
 */
#include "base/Random.h"
#include "data/ContentFolder.h"
#include "sim/battles/Battle.h"
#include "sim/battles/BattleState.h"
#include "sim/battles/Fixture.h"

#include <gtest/gtest.h>

using namespace QvSim;

namespace
{
// Orders of any kind about anything, as a changed game may send them.
class AnyOrders
{
public:
    AnyOrders(std::int32_t seed, SimWorld& world, const BattleFile& file) : _random(seed), _world(world)
    {
        for (const BattlePlayer& player : file.Players)
            for (const auto* items : {&player.Slugs, &player.SpecialSlugs, &player.Buildings, &player.Abilities})
                for (const BattleItem& item : *items)
                    _ids.push_back(item.Id);
    }
    SimCommand Next()
    {
        // The kind is drawn first and its fields are filled next. The player is written last, so
        // that it stays within 1 to 4.
        SimCommand order = AnyKind(std::make_index_sequence<std::variant_size_v<SimCommand>>());
        std::visit([this](auto& each) { Fill(each); }, order);
        BaseOf(order).PlayerNumber = 1 + Below(4);
        return order;
    }
    // From 0 to limit - 1, as long as NextInt gives no negative number. A limit of 0 would divide
    // by zero.
    int Below(std::size_t limit) { return _random.NextInt() % static_cast<int>(limit); }

private:
    template <std::size_t... Kinds>
    SimCommand AnyKind(std::index_sequence<Kinds...>)
    {
        SimCommand order;
        // A variant's emplace needs its index at compile time, so the fold below compares each
        // kind and makes the one that was drawn.
        const int wanted = Below(sizeof...(Kinds));
        ((int(Kinds) == wanted ? void(order.emplace<Kinds>()) : void()), ...);
        return order;
    }
    template <PlainRecord Record>
    void Fill(Record& record)
    {
        // Goes through the fields and picks the overload by type; a nested record comes back here.
        Record::Fields::VisitAll(record, [this](std::string_view, auto& value, bool) { this->Fill(value); });
    }
    void Fill(std::string& id) { id = _ids[Below(_ids.size())]; }
    void Fill(std::int64_t& frame) { frame = Below(100); }
    void Fill(std::int32_t& number) // or a place
    {
        using Limits = std::numeric_limits<std::int32_t>;
        const std::int32_t any[] = {Limits::min(), -1, Limits::max(), Below(6), Below(6), Below(26) << 16};
        number = any[Below(std::size(any))];
    }
    void Fill(std::uint64_t& entity) // or the one behind it, which may not be there
    {
        IEntityTable* table = nullptr;
        // Draws again while the type has no table or an empty one, so the world must hold at least
        // one entity.
        while (!table || table->Count() == 0)
            table = _world.EntityTables.TryGetTable(static_cast<std::uint16_t>(Below(EntityTypeRegistry::TypeIdLimit)));
        entity = table->EntityAt(Below(table->Count())).Ref.GlobalId + (Below(10) == 0);
    }
    template <class Choice>
        requires std::is_enum_v<Choice>
    void Fill(Choice& choice)
    {
        // From -1 to 10, which may lie outside the enum.
        choice = static_cast<Choice>(Below(12) - 1);
    }
    template <class Value>
    void Fill(std::vector<Value>& values)
    {
        values.resize(static_cast<std::size_t>(Below(5)));
        for (Value& value : values)
            Fill(value);
    }

    SeededRandom _random;
    SimWorld& _world;
    std::vector<std::string> _ids{"", "1", "nobody"};
};
} // namespace

TEST(AnyOrder, LeavesTheBattleWholeAndAlikeEverywhere)
{
    Data::ContentFolder content = Data::ContentFolder::FromEnvironment();
    BattleFile file = ReadBattle("alliance");
    file.Online = true;
    file.Players.push_back(file.Players[0]);
    file.Players.back().Number = 0;
    file.Players.back().JoinsAs = 2;
    for (int seed = 0; seed < 5; ++seed) {
        Battle one(file, content, {}), other(file, content, {});
        // Entities are looked up in the first battle only; their ids fit the second as long as
        // both stay alike.
        AnyOrders orders(seed, one.World(), file);
        while (!one.IsOver() && one.Frame < 600) {
            for (int count = orders.Below(8); count > 0; --count) {
                const SimCommand order = orders.Next();
                one.OrderAt(one.Frame + 1, order);
                other.OrderAt(one.Frame + 1, order);
            }
            one.PlayFrame();
            other.PlayFrame();
        }
        ASSERT_EQ(FirstDifference(ReadState(one.World()), ReadState(other.World())), "") << seed;
    }
}
