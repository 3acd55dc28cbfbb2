/*
 * Folds the state of entities and players into one 64-bit number. Entities come first, by type id
 * and then by their place in the table, and players follow in the list's order. Since each byte is
 * mixed into the result of those before it, the order, the choice and the width of the values are
 * all part of the hash: devices agree only if they add the same ones alike.
 */
#include "sim/battles/StateHash.h"

#include "sim/components/Capturable.h"
#include "sim/components/Destructible.h"
#include "sim/players/PlayerList.h"
#include "sim/players/SimPlayer.h"
#include "sim/world/SimWorld.h"

#include <type_traits>

namespace QvSim
{

namespace
{
// FNV-1a over little-endian bytes.
class Hash
{
public:
    template <class Integer>
    void Add(Integer value)
    {
        // Unsigned, so that shifting brings in zeros: an int32 of -1 adds four bytes of FF. Taking
        // the low byte first by arithmetic makes the result independent of the machine's byte
        // order.
        auto bits = static_cast<std::make_unsigned_t<Integer>>(value);
        for (std::size_t i = 0; i < sizeof bits; ++i) {
            Value = (Value ^ (bits & 0xFF)) * 0x100000001B3;
            bits = static_cast<decltype(bits)>(bits >> 4 >> 4);
        }
    }
    std::uint64_t Value = 0xCBF29CE484222325;
};
} // namespace

std::uint64_t StateHash(SimWorld& world)
{
    Hash hash;
    for (std::uint16_t typeId = 0; typeId < EntityTypeRegistry::TypeIdLimit; ++typeId) {
        IEntityTable* table = world.EntityTables.TryGetTable(typeId);
        for (int i = 0; table && i < table->Count(); ++i) {
            BaseEntity& entity = table->EntityAt(i);
            const IDestructibleEntity* destructible = entity.AsDestructible();
            const ICapturableEntity* capturable = entity.AsCapturable();
            hash.Add(entity.Ref.GlobalId);
            hash.Add(entity.Position.X.Raw());
            hash.Add(entity.Position.Y.Raw());
            // An entity without health or capture still adds -1, so each entity adds the same
            // number of values. The braces refuse a narrowing conversion and fix the width at four
            // bytes.
            hash.Add(std::int32_t{destructible ? destructible->Body.Health : -1});
            hash.Add(std::int32_t{capturable ? capturable->OwnershipFactor.Raw() : -1});
        }
    }
    for (const auto& player : world.Players->AllPlayers()) {
        hash.Add(std::int32_t{player->PlayerNumber.Value});
        hash.Add(player->Energy.Raw());
        hash.Add(std::int32_t{player->SlugPen.CountSlugs()});
    }
    return hash.Value;
}

} // namespace QvSim
